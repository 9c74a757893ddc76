/*
 * Shows the form that creates or changes an achievement. `useRecordForm` holds the values, with
 * the amounts as texts while they are edited; `validate` checks these texts and `save` turns them
 * into numbers. `GamificationForm` receives the form together with a picture and a summary, which
 * are made from the current values and so follow the input.
 */
import { Award } from 'lucide-react'
import { Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { SelectField, TextField } from '@/ui/fields'
import { GamificationForm } from '../gamification/GamificationForm'
import { alertRefusal } from '../gamification/parts'
import { AchievementIcon, Rewards } from './parts'
import { createAchievement, updateAchievement } from './service'
import { ACHIEVEMENT_TYPE_OPTIONS, type Achievement } from './types'

interface AdminAchievementFormProps {
  /**
   * Undefined for a new achievement. This decides the initial values, the `isNew` mark and the
   * request that saves.
   */
  achievement: Achievement | undefined
  /**
   * Gets the `data` of the response as it is, so the caller must also handle a partial or missing
   * record.
   */
  onSaved: (saved: Partial<Achievement> | null | undefined) => void
  onCancel: () => void
}

export function AdminAchievementForm({
  achievement,
  onSaved,
  onCancel,
}: AdminAchievementFormProps) {
  // An amount of 0 becomes an empty field because of `||`, and the placeholder shows instead.
  // `is_active` needs `??`, because `||` would turn an inactive achievement into an active one.
  const form = useRecordForm({
    initial: {
      name: achievement?.name ?? '',
      description: achievement?.description ?? '',
      icon: achievement?.icon ?? '',
      type: achievement?.type ?? 'xp',
      requirement_value: String(achievement?.requirement_value || ''),
      xp_reward: String(achievement?.xp_reward || ''),
      coin_reward: String(achievement?.coin_reward || ''),
      is_active: achievement?.is_active ?? true,
    },
    // Each entry is a message, or false if the value is fine. An empty amount counts as 0: that is
    // too low for the requirement, but allowed for one of the rewards. The negated comparison for
    // the requirement also refuses texts that aren't numbers, since NaN is never greater than 0.
    validate: (values) => ({
      name: !values.name.trim() && 'Tên huy hiệu là bắt buộc',
      description: !values.description.trim() && 'Mô tả là bắt buộc',
      type: !values.type && 'Loại huy hiệu là bắt buộc',
      requirement_value:
        !(Number(values.requirement_value) > 0) && 'Giá trị yêu cầu phải lớn hơn 0',
      xp_reward: Number(values.xp_reward) < 0 && 'Phần thưởng XP không được âm',
      coin_reward: Number(values.coin_reward) < 0 && 'Phần thưởng coin không được âm',
      rewards:
        !(Number(values.xp_reward) > 0 || Number(values.coin_reward) > 0) &&
        'Phải có ít nhất một loại phần thưởng (XP hoặc coin)',
    }),
    save(values) {
      // The numbers must come after the spread, or the texts would replace them. An empty reward
      // is sent as 0.
      const fields = {
        ...values,
        requirement_value: Number(values.requirement_value),
        xp_reward: Number(values.xp_reward),
        coin_reward: Number(values.coin_reward),
      }
      return achievement ? updateAchievement(achievement.id, fields) : createAchievement(fields)
    },
    onSaved: ({ data }) => onSaved(data),
    onRefused: alertRefusal,
  })
  const { values } = form
  // "rewards" isn't an input but a rule for both rewards together: XP "" with 5 coins passes,
  // while two empty fields don't. Its message therefore appears below the pair.
  const rewardErrors = form.errorsOf('rewards')
  // Shared by the three number fields. Each adds its own minimum: 1 for the requirement, 0 for the
  // rewards.
  const amount = { type: 'number', inputMode: 'numeric', step: 1 } as const

  return (
    <GamificationForm
      form={form}
      noun="huy hiệu"
      isNew={!achievement}
      example="Người mới bắt đầu"
      picture={<AchievementIcon key={values.icon} icon={values.icon} />}
      summary={<Rewards xp={Number(values.xp_reward)} coins={Number(values.coin_reward)} />}
      onCancel={onCancel}
    >
      <div>
        <TextField
          label="URL Icon"
          type="url"
          placeholder="https://example.com/icon.png"
          value={values.icon}
          onChange={(icon) => form.set('icon', icon)}
        />
        {values.icon && (
          <p className="mt-2 flex items-center gap-2 text-sm">
            <AchievementIcon key={values.icon} icon={values.icon} alt="Icon preview" /> Preview
          </p>
        )}
      </div>
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField label="Loại huy hiệu *" {...form.field('type')}>
          <Options of={ACHIEVEMENT_TYPE_OPTIONS} />
        </SelectField>
        <TextField
          label="Giá trị yêu cầu *"
          placeholder="100"
          {...amount}
          min={1}
          {...form.field('requirement_value')}
        />
      </div>
      <fieldset data-invalid={rewardErrors && true}>
        <legend className="mb-2 flex items-center gap-2 font-semibold">
          <Award aria-hidden className="size-5 text-brand-strong" /> Phần thưởng
        </legend>
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField
            label="Phần thưởng XP"
            placeholder="0"
            {...amount}
            min={0}
            {...form.field('xp_reward')}
          />
          <TextField
            label="Phần thưởng Coin"
            placeholder="0"
            {...amount}
            min={0}
            {...form.field('coin_reward')}
          />
        </div>
        {rewardErrors && (
          <p role="alert" className="mt-1 text-sm text-red-700">
            {rewardErrors}
          </p>
        )}
      </fieldset>
    </GamificationForm>
  )
}
