import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityFailure, ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { playToEnd } from '@/learner/activity-kit/audio/playback'
import { takePlayer } from '@/learner/activity-kit/audio/players'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { settings } from '@/settings'
import { useLoadedOnce } from '@/ui/useLoaded'
import { useAnnotationVisibility } from '../annotationVisibility'
import { RolePlay } from './RolePlay'
import { fetchConversation } from './service'

async function loadConversation(id: string) {
  try {
    const { data: conversation } = await fetchConversation(id)
    if (!conversation) return null
    const lines = [...(conversation.messages ?? [])].sort((a, b) => a.order - b.order)
    prefetchAudio(
      lines.map(({ sentence }) => sentence?.audio),
      'conversation',
    )
    return { conversation, lines }
  } catch (error) {
    console.error('Error loading conversations:', error)
    throw error
  }
}

/** Plays a sound when the completion screen opens, and stops the sound when the screen closes. */
function useCompletionSound(isCompleted: boolean) {
  useEffect(() => {
    if (!isCompleted) return
    const playback = new AbortController()
    const player = takePlayer(`${settings.apiBase}/audio/effect/lesson-completed.wav`, 0.8)
    playToEnd(player, playback).catch((error: unknown) =>
      console.error('Error playing completion audio:', error),
    )
    return () => playback.abort()
  }, [isCompleted])
}

function ConversationPage() {
  const { t } = useTranslation()
  const { conversationId = '' } = useParams()
  const loaded = useLoadedOnce(conversationId, loadConversation)
  const attempt = useLessonAttempt({
    logMessage: 'Error updating progress:',
    isReady: loaded.data !== undefined,
  })
  const annotationVisibility = useAnnotationVisibility({ isInitiallyVisible: false })
  useCompletionSound(attempt.stage === 'finished')

  const renderFailure = (textKey: string) => (
    <ActivityFailure
      title={t('standardPages:conversation.errorOccurred')}
      text={t(`standardPages:conversation.${textKey}`)}
      button={t('standardPages:conversation.backToCourseList')}
    />
  )
  return (
    <ActivityFrame
      title={t('standardPages:conversation.title')}
      loaded={loaded}
      loadingText={t('standardPages:writing.loadingLesson')}
      errorScreen={renderFailure('loadError')}
      notFoundScreen={renderFailure('notFound')}
      attempt={attempt}
    >
      {({ conversation, lines }) => {
        const { title, description, translations, lesson_id } = conversation
        const introduction = translations?.description || description
        return (
          <>
            <ActivityHeader
              title={translations?.title || title || 'Cuộc trò chuyện'}
              backUrl={addresses.lessons}
              lessonId={lesson_id}
            />
            <div className="mx-auto flex w-full max-w-2xl grow flex-col gap-5 px-4 pt-5 pb-4">
              {introduction && <p className="rounded-2xl bg-white p-4 shadow-sm">{introduction}</p>}
              <RolePlay
                conversation={conversation}
                lines={lines}
                annotationVisibility={annotationVisibility}
                onEnd={() => void attempt.finish({ task_id: null })}
              />
            </div>
          </>
        )
      }}
    </ActivityFrame>
  )
}
export default lessonPage(ConversationPage)
