/*
 * Creates or edits a reward, depending on whether one is passed in. The record form holds the
 * values, validates them and calls save, which turns them into multipart form data for the
 * service. Refused pictures are tracked apart from those values, because a refused file never
 * becomes a form value. The shared gamification form draws the frame, and the fields that are
 * special to rewards are passed to it as children.
 */
import { Coins, Gift } from 'lucide-react'
import { useState } from 'react'
import { isJson, findPictureProblem } from '@/admin/kit/checks'
import { Badge, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { useObjectUrl } from '@/ui/useObjectUrl'
import { FileField } from '@/ui/FileField'
import { GamificationForm } from '../gamification/GamificationForm'
import { alertRefusal } from '../gamification/parts'
import { createReward, updateReward } from './service'
import { REWARD_CATEGORY_OPTIONS, type Reward, getRewardCategoryLabel } from './types'

interface AdminRewardFormProps {
  reward?: Reward
  onSaved: (saved: Partial<Reward> | null | undefined) => void
  onCancel: () => void
}

export function AdminRewardForm({ reward, onSaved, onCancel }: AdminRewardFormProps) {
  // Why the last file was refused. The form keeps the picture that was chosen before that file.
  const [fileError, setFileError] = useState<string | false>(false)
  // A reward without is_active falls back to is_available, and a new one starts switched on. Price
  // and metadata are edited as text: a price of 50 becomes "50", and stored metadata is indented
  // by two spaces.
  const form = useRecordForm({
    initial: {
      name: reward?.name ?? '',
      description: reward?.description ?? '',
      category: reward?.category ?? 'avatar',
      price: String(reward?.price ?? ''),
      is_active: reward?.is_active ?? reward?.is_available ?? true,
      metadata: reward?.metadata == null ? '' : JSON.stringify(reward.metadata, null, 2),
      image_file: undefined as File | undefined,
    },
    // A field is valid when its entry is false. For the price, "0" passes, while "" and "-1" fail;
    // the empty string needs its own check because Number('') is 0. A picture is required only for
    // a new reward, as an existing one can keep its stored picture.
    validate: ({ name, description, category, price, metadata, image_file }) => ({
      name: !name.trim() && 'Tên phần thưởng là bắt buộc',
      description: !description.trim() && 'Mô tả là bắt buộc',
      category: !category && 'Danh mục là bắt buộc',
      price: !(price !== '' && Number(price) >= 0) && 'Giá phải lớn hơn hoặc bằng 0',
      metadata: metadata.trim() !== '' && !isJson(metadata) && 'Metadata phải là JSON hợp lệ',
      image_file: !reward && !image_file && 'Hình ảnh là bắt buộc cho phần thưởng mới',
    }),
    save({ metadata, ...values }) {
      // Rewrites the JSON compactly, so "{ "a": 1 }" is sent as "{"a":1}". JSON.parse throws on
      // malformed text, so this relies on validate having passed. Blank text stays an empty
      // string, which leads to the fallback in the list below.
      const metadataText = metadata.trim() && JSON.stringify(JSON.parse(metadata))
      const body = toFormData([
        ['name', values.name],
        ['description', values.description],
        ['category', values.category],
        ['price', values.price],
        ['is_active', values.is_active],
        // Send 'null' to delete stored metadata: the server keeps fields that are missing.
        ['metadata', metadataText || (reward?.metadata == null ? null : 'null')],
        ['image_file', values.image_file],
      ])
      return reward ? updateReward(reward.id, body) : createReward(body)
    },
    // Unwraps the response, so the parent gets the saved record itself, which may be missing.
    onSaved: ({ data }) => onSaved(data),
    onRefused: alertRefusal,
  })
  const { category, price, image_file } = form.values
  // A newly chosen file is previewed before the stored picture, which shows again if there is no
  // such file.
  const picture = useObjectUrl(image_file) ?? reward?.image_url

  return (
    <GamificationForm
      form={{
        ...form,
        // Remove the file error, so that the errors of the form's validation can show.
        submit(element) {
          setFileError(false)
          return form.submit(element)
        },
      }}
      noun="phần thưởng"
      isNew={!reward}
      example="Avatar phi hành gia"
      picture={<RewardPicture address={picture} />}
      summary={
        <p className="mt-1 flex items-center gap-2 text-sm">
          <Badge tone="purple">{getRewardCategoryLabel(category)}</Badge>
          <Coins aria-hidden className="size-4" /> {price || 0} coins
        </p>
      }
      onCancel={onCancel}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField label="Danh mục *" {...form.field('category')}>
          <Options of={REWARD_CATEGORY_OPTIONS} />
        </SelectField>
        <TextField
          label="Giá (coins) *"
          type="number"
          inputMode="numeric"
          min={0}
          step={1}
          placeholder="50"
          {...form.field('price')}
        />
      </div>
      <FileField
        label={`Hình ảnh phần thưởng${reward ? '' : ' *'}`}
        kind="image"
        alt="Preview"
        value={image_file}
        stored={reward?.image_url}
        choose="Nhấn để chọn hình ảnh"
        hint="PNG, JPG, GIF (tối đa 5MB)"
        errors={fileError ? [fileError] : form.errorsOf('image_file')}
        onChange={(file) => {
          // A refused file sets only the error, so an earlier valid choice stays in the form and
          // would still be sent. A valid file clears the error and replaces the value. When no
          // file is passed, the error goes but the value stays.
          const problem = file ? findPictureProblem(file) : false
          setFileError(problem)
          if (file && !problem) form.set('image_file', file)
        }}
      />
      <div>
        <TextArea
          label="Metadata (JSON)"
          rows={4}
          placeholder='{"rarity": "rare", "animated": true}'
          {...form.field('metadata')}
        />
        <p className="mt-1 text-sm text-slate-600">
          Thông tin bổ sung về phần thưởng dưới dạng JSON (tùy chọn)
        </p>
      </div>
    </GamificationForm>
  )
}

/**
 * Shows a gift icon when the address is null, undefined or empty. The alt text is empty so that
 * screen readers skip the picture.
 */
export const RewardPicture = ({ address }: { address?: string | null }) =>
  address ? (
    <img
      src={address}
      alt=""
      className="size-12 shrink-0 rounded-lg object-cover ring-1 ring-line"
    />
  ) : (
    <span className="inline-flex size-12 shrink-0 items-center justify-center rounded-lg bg-purple-100">
      <Gift aria-hidden className="size-6 text-purple-800" />
    </span>
  )
