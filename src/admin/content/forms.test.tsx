import type { Audio } from '@/admin/records/audio/types'
import { apiStorageUrl } from '@/api/media'
import type { VocabularyCategory } from '@/admin/records/category/types'
import type { ConversationHint, ConversationMessage } from '@/admin/records/conversation/types'
import { LEVEL_CODES } from '@/admin/records/level/options'
import type { Voice } from '@/admin/records/voice/types'
import {
  setUpRecordFormTests,
  doNothing,
  picture,
  buttonPress,
  lastVoice,
  recording,
  testNewRecord,
  testRecordForm,
} from '@/testing/recordForms'
import { AudioForm } from './audios/AudioForm'
import { ConversationHintForm } from './conversations/ConversationHintForm'
import { ConversationMessageForm } from './conversations/ConversationMessageForm'
import { StoryForm } from './stories/StoryForm'
import type { Story } from './stories/types'
import { TopicGenerationForm } from './TopicGenerationForm'
import { AiVocabularyGenerationForm } from './vocabulary/AiVocabularyGenerationForm'
import { VocabularyCategoryForm } from './vocabulary-categories/VocabularyCategoryForm'
import { VoiceForm } from './voices/VoiceForm'

setUpRecordFormTests()

const audio: Audio = {
  id: 77,
  audioable_type: String.raw`App\Models\Lesson`,
  audioable_id: 5,
  voice_id: lastVoice.id,
  audio_url: 'audio/old.mp3',
  is_default: true,
}

testRecordForm('recording', {
  record: audio,
  form: (stored) => <AudioForm audio={stored} onSaved={doNothing} onCancel={doNothing} />,
  entered: { 'File Audio *': recording },
  sent: { audio_url: undefined },
  sentNew: { audio_file: recording },
})

testRecordForm<ConversationHint>('hint of a conversation', {
  record: {
    id: 77,
    type: 'image',
    content: 'What do you see?',
    conversation_message_id: 2,
    order: 4,
    is_active: false,
    image: 'images/old.png',
  },
  form: (hint) => (
    <ConversationHintForm
      conversationId="1"
      hint={hint}
      onSuccess={doNothing}
      onCancel={doNothing}
    />
  ),
  entered: { type: 'image', 'Áp dụng cho tin nhắn': 2, 'Hình ảnh': picture },
  sent: { image: undefined },
  sentNew: { image: picture },
  pictureUrl: apiStorageUrl,
})

const sentence = { id: 1, name: 'Good morning, my name is Anna.' }

testRecordForm<ConversationMessage>('line of a conversation', {
  record: {
    id: 77,
    role: 'b',
    message: sentence.name,
    expected_response: 'Hello Anna',
    sentence_id: sentence.id,
    sentence,
    order: 4,
    is_active: false,
    voice_id: lastVoice.id,
    translations: { vi: { name: 'Chào buổi sáng' } },
  },
  form: (message) => (
    <ConversationMessageForm
      conversationId="1"
      message={message}
      nextOrder={1}
      onSuccess={doNothing}
      onCancel={doNothing}
    />
  ),
  entered: { 'Giọng đọc (Voice)': lastVoice.id, 'Câu từ ngân hàng câu': sentence.name },
  sent: { sentence: undefined },
  sentNew: { translations: undefined },
})

testNewRecord('sentences generated with AI', {
  record: { topic: 'Airports', level: 'B1', count: 7 },
  form: () => (
    <TopicGenerationForm
      kind="sentences"
      initialProvider="gemini"
      providerHelp=""
      topicHint=""
      levels={LEVEL_CODES}
      count={{ label: 'Số lượng câu', max: 50, help: '' }}
      save="Tạo câu"
      saving="Đang tạo..."
      onGenerated={doNothing}
      failureText={String}
    />
  ),
  entered: { aiProvider: 'chatgpt' },
})

testNewRecord('words generated with AI', {
  record: { level: 'B1', category: 'Sports', count: 50 },
  form: () => <AiVocabularyGenerationForm onClose={doNothing} onSuccess={async () => {}} />,
  entered: { aiProvider: 'chatgpt', 'Cấp độ *': 'B1' },
})

testRecordForm<Story>('story', {
  record: {
    id: 77,
    title: 'The fox',
    content_en: 'A fox saw some grapes.',
    content_vi: 'Con cáo thấy nho.',
    level_id: 2,
    is_active: false,
    thumbnail_url: 'https://example.com/old.png',
    audios: [audio],
    translations: { vi: { title: 'Con cáo', content: 'Con cáo thấy nho.' } },
  },
  form: (story) => <StoryForm story={story} onSaved={doNothing} onCancel={doNothing} />,
  entered: {
    'Cấp độ': 2,
    'Ảnh thumbnail': picture,
    'Add Audio': buttonPress,
    File: recording,
    Voice: lastVoice.name,
    Default: true,
  },
  sent: { thumbnail_url: undefined, audios: undefined },
  sentNew: {
    content_vi: '',
    thumbnail: picture,
    'audios[0][file]': recording,
    'audios[0][voice_id]': lastVoice.id,
    'audios[0][is_default]': 1,
  },
})

testRecordForm<Voice>('voice', {
  record: { id: 77, name: 'Lan', gender: 'neutral', accent: 'Irish', is_active: false },
  form: (voice) => <VoiceForm voice={voice} onSaved={doNothing} onCancel={doNothing} />,
})

testRecordForm<VocabularyCategory>('category of words', {
  record: {
    id: 77,
    name: 'Weather',
    description: 'Rain and sun',
    image: 'images/old.png',
    order: 4,
    is_active: false,
    translations: { vi: { name: 'Thời tiết', description: 'Mưa và nắng' } },
  },
  form: (category) => (
    <VocabularyCategoryForm category={category} onClose={doNothing} onSuccess={doNothing} />
  ),
  entered: { 'Hình ảnh': picture },
  sent: { image: undefined, is_active: 0 },
  sentNew: { image: picture },
})
