/*
 * Lists an exercise's questions as cards and links to the pages where questions, options and
 * sample answers are managed. The data flows down from the tab to a card and on to its answer
 * lists, and nothing is fetched or stored here. Deleting is handed up to the parent through
 * onDelete, so a card disappears once the parent passes a new questions array.
 */
import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { adminAddressOf } from '@/admin/addresses'
import { Badge } from '@/admin/kit/parts'
import type { ListeningQuestion } from '@/admin/records/listening/types'
import { Button, buttonClass } from '@/ui/Button'

interface QuestionsTabProps {
  exerciseId: number
  questions: ListeningQuestion[]
  /**
   * Gets the whole question, whereas the card's own onDelete takes no argument because the tab has
   * already bound the question to it.
   */
  onDelete: (question: ListeningQuestion) => void
}

export const QuestionsTab = ({ exerciseId, questions, onDelete }: QuestionsTabProps) => (
  <>
    <div className="mb-4 flex items-center justify-between gap-2">
      <h2 className="text-lg font-semibold">Questions</h2>
      <Link
        to={adminAddressOf('listeningQuestionCreate', { exerciseId })}
        className={buttonClass()}
      >
        <Plus aria-hidden className="size-5" /> Add Question
      </Link>
    </div>
    {questions.length === 0 && (
      <p className="py-10 text-center text-slate-600">No questions added yet.</p>
    )}
    <div className="space-y-4">
      {questions.map((question) => (
        <Question
          key={question.id}
          exerciseId={exerciseId}
          question={question}
          onDelete={() => onDelete(question)}
        />
      ))}
    </div>
  </>
)

interface QuestionProps {
  exerciseId: number
  question: ListeningQuestion
  onDelete: () => void
}

/**
 * Draws one question. The options block is limited to the type "mcq", while the sample answers
 * block is shown for every type. Both lists may be missing from the record: optional chaining then
 * passes undefined on, and the block shows its empty text.
 */
function Question({ exerciseId, question, onDelete }: QuestionProps) {
  const { id, type, points, question_text, instruction, options, sample_answers } = question
  // Shared by the edit, options and sample answers links, which need both ids to build their
  // address.
  const params = { exerciseId, questionId: id }
  return (
    <article className="rounded-xl border border-line p-4">
      <div className="flex flex-wrap items-center gap-2">
        <Badge tone="blue">{type?.replace('_', ' ').toUpperCase()}</Badge>
        <span className="grow text-sm text-slate-600">
          {points} {points === 1 ? 'point' : 'points'}
        </span>
        <Link
          to={adminAddressOf('listeningQuestionEdit', params)}
          className={buttonClass('quiet', 'text-sm')}
        >
          Edit
        </Link>
        <Button look="quiet" className="text-sm" onClick={onDelete}>
          Delete
        </Button>
      </div>
      <h3 className="mt-1 font-semibold">{question_text}</h3>
      {instruction && <p className="text-slate-600">{instruction}</p>}
      {type === 'mcq' && (
        <Answers
          title="Options:"
          emptyText="No options added yet."
          manageLabel="Manage Options"
          to={adminAddressOf('listeningQuestionOptions', params)}
        >
          {options?.map(({ id: key, content, is_correct }) => (
            <li key={key} className={is_correct ? 'font-medium text-green-800' : ''}>
              {content}
              {is_correct && ' ✓'}
            </li>
          ))}
        </Answers>
      )}
      <Answers
        title="Sample Answers:"
        emptyText="No sample answers added yet."
        manageLabel="Manage Sample Answers"
        to={adminAddressOf('listeningSampleAnswers', params)}
      >
        {sample_answers?.map(({ id: key, answer_text, explanation }) => (
          <li key={key}>
            {answer_text}
            {explanation && <p className="text-sm text-slate-600">{explanation}</p>}
          </li>
        ))}
      </Answers>
    </article>
  )
}

interface AnswersProps {
  title: string
  emptyText: string
  manageLabel: string
  to: string
  /**
   * Must be the mapped array itself, passed as the one child, because its length decides between
   * the list and the empty text. With a second child beside the map, React would pass an outer
   * array of two, and the length would be 2 even for an empty list.
   */
  children?: ReactNode[]
}

/**
 * Falls back to an empty array when children is undefined, so a missing list and an empty one look
 * the same: length 0 shows emptyText. The manage link is drawn in both cases, so the first entry
 * can be added from there.
 */
const Answers = ({ title, emptyText, manageLabel, to, children = [] }: AnswersProps) => (
  <div className="mt-3">
    <h4 className="text-sm font-medium">{title}</h4>
    {children.length ? (
      <ul className="list-disc space-y-1 pl-5">{children}</ul>
    ) : (
      <p className="text-sm text-slate-600">{emptyText}</p>
    )}
    <Link to={to} className="inline-flex min-h-8 items-center text-sm text-link underline">
      {manageLabel}
    </Link>
  </div>
)
