import { useState } from 'react'
import type { Opening } from '@/admin/kit/opening'
import { DetailValues } from '@/admin/kit/details'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import type { Conversation } from '@/admin/records/conversation/types'
import { fetchAdminVoices } from '@/admin/records/voice/service'
import { SelectField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { VoiceOptions } from './VoiceOptions'

/** Ids of the voices for the two roles. */
export const noVoices = { voice_a: '', voice_b: '' }
export type RoleVoices = typeof noVoices

interface ConversationAudioGenerationModalProps {
  conversation: Conversation
  voices: RoleVoices
  onChange: (voices: RoleVoices) => void
  isGenerating: boolean
  onGenerate: () => void
}

/** The dialog that generates speech for all messages of a conversation, with one voice for each role. */
export const ConversationAudioGenerationModal = ({
  opening,
  ...rest
}: ConversationAudioGenerationModalProps & { opening: Opening<null> | null }) =>
  opening && <OpenModal key={opening.key} close={opening.close} {...rest} />

function OpenModal({
  conversation: { title, role_a_name, role_b_name },
  voices,
  onChange,
  isGenerating,
  onGenerate,
  close,
}: ConversationAudioGenerationModalProps & { close: () => void }) {
  const [isIncomplete, setIsIncomplete] = useState(false)
  const voicesResponse = useLoaded(null, () => fetchAdminVoices({ active: 1, per_page: 100 }))
  const isWaiting = isGenerating || voicesResponse.loading

  const cancel = () => {
    onChange(noVoices)
    close()
  }
  const renderVoiceField = (name: keyof RoleVoices, role: string) => (
    <SelectField
      label={`Giọng nói cho ${role}`}
      hasRequiredMark
      required
      disabled={isWaiting}
      value={voices[name]}
      onChange={(id) => {
        setIsIncomplete(false)
        onChange({ ...voices, [name]: id })
      }}
    >
      <option value="">{voicesResponse.loading ? 'Đang tải...' : 'Chọn giọng nói...'}</option>
      <VoiceOptions voices={voicesResponse.data?.data} />
    </SelectField>
  )
  return (
    <Modal isOpen title="Tạo âm thanh cho cuộc trò chuyện" isBusy={isGenerating} onClose={cancel}>
      <Form
        className="space-y-4"
        onSubmit={() => (voices.voice_a && voices.voice_b ? onGenerate() : setIsIncomplete(true))}
      >
        <div className="rounded-xl bg-slate-100 p-4">
          <DetailValues
            values={[
              ['Cuộc trò chuyện:', title],
              ['Vai trò A:', role_a_name || 'App'],
              ['Vai trò B:', role_b_name || 'User'],
            ]}
          />
        </div>
        <IfLoadFailed of={voicesResponse}>Không thể tải danh sách giọng đọc.</IfLoadFailed>
        {isIncomplete && <Notice kind="error">Vui lòng chọn giọng nói cho cả hai vai trò.</Notice>}
        {renderVoiceField('voice_a', role_a_name || 'Vai trò A')}
        {renderVoiceField('voice_b', role_b_name || 'Vai trò B')}
        <FormButtons
          form={{ busy: isWaiting }}
          save="Tạo âm thanh"
          saving={isGenerating ? 'Đang tạo...' : 'Tạo âm thanh'}
          onCancel={cancel}
        />
      </Form>
    </Modal>
  )
}
