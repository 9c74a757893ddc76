import { useEffect, useRef, useState } from 'react'
import type { ShownTexts } from '../shownTexts'
import { ConversationControlBar } from './ConversationControlBar'
import { ConversationMessageBubble, ConversationTypingIndicator } from './ConversationMessageBubble'
import { LineWords } from './LineWords'
import { RoleChoice } from './RoleChoice'
import { type Conversation, type ConversationMessage, lineText, roleNames } from './service'
import { type Role, useRolePlay } from './useRolePlay'

interface Props {
  conversation: Conversation
  lines: ConversationMessage[]
  texts: ShownTexts
  onEnd: () => void
}

/** One attempt, from the choice of a role to the last line. */
export function RolePlay({ conversation, lines, texts, onEnd }: Props) {
  const [role, setRole] = useState<Role>()
  const { shown, typing, heard, ...play } = useRolePlay({ lines, role, onEnd })

  const names = roleNames(conversation)

  const end = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (shown.length || typing) end.current?.scrollIntoView({ behavior: 'smooth', block: 'end' })
  }, [shown, typing])

  return (
    <>
      <div role="log">
        <ol className="space-y-4">
          {shown.map((line, place) => {
            const isUserRole = line.role === role
            const isActive = isUserRole && place === shown.length - 1
            return (
              <ConversationMessageBubble
                key={line.id}
                message={line}
                onPlayAudio={play.playLine}
                showVietnamese={texts.meaning}
                showIPA={texts.ipa}
                isUserRole={isUserRole}
                roleAName={names.a || 'App'}
                roleBName={names.b || 'You'}
                isActive={isActive}
                highlightedContent={
                  isUserRole && (
                    <LineWords text={lineText(line)} heard={isActive ? heard : undefined} />
                  )
                }
              />
            )
          })}
          {typing && <ConversationTypingIndicator isUser={typing === role} />}
        </ol>
      </div>
      <div ref={end} className="grow scroll-mb-8" />
      <ConversationControlBar
        disabled={!play.mayRecord}
        showVietnamese={texts.meaning}
        showIPA={texts.ipa}
        onToggleHint={texts.toggleMeaning}
        onToggleIPA={texts.toggleIpa}
        onToggleRecording={play.toggleRecording}
        onNextMessage={play.goOn}
        isListening={play.isRecording}
        isAnalyzing={play.isTranscribing}
        isProcessingNext={play.isLocked}
        nextButtonDisabled={!play.mayGoOn}
      />
      <RoleChoice conversation={conversation} isOpen={!role} onChoose={setRole} />
    </>
  )
}
