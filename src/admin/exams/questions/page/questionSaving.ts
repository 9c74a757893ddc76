import { useRef } from 'react'
import { isGone } from '@/admin/kit/actions'
import { mayHaveArrived } from '@/api/request'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  fetchAdminExamQuestions,
  updateAdminExamQuestion,
  updateAdminExamQuestionOption,
} from '../service'
import type { AdminExamQuestion } from '../types'
import { type PageOption, pageOptionBody } from './pageOptions'

export interface QuestionToSave {
  type: string
  body: FormData
  options: PageOption[]
}

/**
 * Saves a question and then its options, one after the other. What a save that failed in part has done
 * is remembered: the next one goes on from there, creates nothing again and deletes nothing twice.
 */
export function useQuestionSaving(examId: string, question?: AdminExamQuestion) {
  const stored = useRef({
    questionId: question?.id,
    /** By the keys of the form. */
    optionIds: new Map<string, number>(),
    left: new Set(question?.options?.map(({ id }) => id)),
    /** What the exam had before a creation whose answer got lost. */
    before: undefined as AdminExamQuestion[] | undefined,
  })

  return async ({ type, body, options }: QuestionToSave) => {
    const { optionIds, left, before } = stored.current
    const idOf = ({ id, key }: PageOption) => id ?? optionIds.get(key)
    const missing = options.find((option) => !idOf(option))
    const isCreating = !stored.current.questionId || Boolean(missing)
    const now = isCreating || before ? (await fetchAdminExamQuestions(examId)).data : []

    if (before) {
      // What was made without our knowing takes the place of what is still to be made.
      const isMeant = (one: AdminExamQuestion) =>
        !before.some(({ id }) => id === one.id) &&
        one.type === type &&
        one.content === body.get('content')
      stored.current.questionId ??= now.find(isMeant)?.id
      const optionsIn = (questions: AdminExamQuestion[]) =>
        questions.find(({ id }) => id === stored.current.questionId)?.options ?? []
      const known = new Set([...left, ...optionsIn(before).map(({ id }) => id)])
      const made = optionsIn(now).find(({ id }) => !known.has(id))
      if (made) left.add(made.id)
      if (made && missing) optionIds.set(missing.key, made.id)
      stored.current.before = undefined
    }
    const note = (failure: unknown) => {
      if (mayHaveArrived(failure)) stored.current.before = now
      throw failure
    }
    let { questionId } = stored.current
    if (questionId) {
      await updateAdminExamQuestion(examId, questionId, body)
    } else {
      questionId = (await createAdminExamQuestion(examId, body).catch(note)).data.id
      stored.current.questionId = questionId
    }

    const failures: unknown[] = []
    const goOn = (log: string) => (failure: unknown) => {
      console.warn(log, failure)
      failures.push(failure)
    }
    const kept = new Set(options.map(idOf))
    for (const id of left) {
      if (kept.has(id)) continue
      await deleteAdminExamQuestionOption(questionId, id)
        // The last answer may have got lost.
        .catch((failure: unknown) => {
          if (!isGone(failure)) throw failure
        })
        .then(() => left.delete(id), goOn(`Failed to delete option ${id}:`))
    }
    for (const option of options) {
      const id = idOf(option)
      const optionFields = pageOptionBody(option, options, type)
      if (id) {
        await updateAdminExamQuestionOption(questionId, id, optionFields).catch(
          goOn(`Failed to update option ${id}:`),
        )
      } else {
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(note)
        optionIds.set(option.key, data.id)
        left.add(data.id)
      }
    }
    if (failures.length) throw failures[0]
  }
}
