import { useEffect, useRef, useState } from 'react'
import type { AnnotationVisibility } from '../annotationVisibility'
import { ConversationControlBar } from './ConversationControlBar'
import { ConversationMessageBubble, ConversationTypingIndicator } from './ConversationMessageBubble'
import { LineWords } from './LineWords'
import { RoleChoice } from './RoleChoice'
import { type Conversation, type ConversationMessage, getLineText, getRoleNames } from './service'
import { type Role, useRolePlay } from './useRolePlay'

interface Props {
  conversation: Conversation
  lines: ConversationMessage[]
  annotationVisibility: AnnotationVisibility
  onEnd: () => void
}

/** Runs the conversation once, from the choice of a role to the last line. */
export function RolePlay({ conversation, lines, annotationVisibility, onEnd }: Props) {
  const [role, setRole] = useState<Role>()
  const { visibleLines, typingRole, pronunciation, ...rolePlay } = useRolePlay({
    lines,
    role,
    onEnd,
  })

  const names = getRoleNames(conversation)

  const listEnd = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (visibleLines.length || typingRole)
      listEnd.current?.scrollIntoView({ behavior: 'smooth', block: 'end' })
  }, [visibleLines, typingRole])

  return (
    <>
      <div role="log">
        <ol className="space-y-4">
          {visibleLines.map((line, index) => {
            const isUserRole = line.role === role
            const isActive = isUserRole && index === visibleLines.length - 1
            return (
              <ConversationMessageBubble
                key={line.id}
                message={line}
                onPlayAudio={rolePlay.playLine}
                showVietnamese={annotationVisibility.isMeaningVisible}
                showIPA={annotationVisibility.isIpaVisible}
                isUserRole={isUserRole}
                roleAName={names.a || 'App'}
                roleBName={names.b || 'You'}
                isActive={isActive}
                highlightedContent={
                  isUserRole && (
                    <LineWords
                      text={getLineText(line)}
                      pronunciation={isActive ? pronunciation : undefined}
                    />
                  )
                }
              />
            )
          })}
          {typingRole && <ConversationTypingIndicator isUser={typingRole === role} />}
        </ol>
      </div>
      <div ref={listEnd} className="grow scroll-mb-8" />
      <ConversationControlBar
        disabled={!rolePlay.canRecord}
        showVietnamese={annotationVisibility.isMeaningVisible}
        showIPA={annotationVisibility.isIpaVisible}
        onToggleHint={annotationVisibility.toggleMeaning}
        onToggleIPA={annotationVisibility.toggleIpa}
        onToggleRecording={rolePlay.toggleRecording}
        onNextMessage={rolePlay.goToNextLine}
        isStarting={rolePlay.isStarting}
        isListening={rolePlay.isRecording}
        isAnalyzing={rolePlay.isTranscribing}
        isProcessingNext={rolePlay.isLocked}
        nextButtonDisabled={!rolePlay.canGoToNextLine}
      />
      <RoleChoice conversation={conversation} isOpen={!role} onChoose={setRole} />
    </>
  )
}
