import { ArrowLeft } from 'lucide-react'
import { type ReactNode, useLayoutEffect } from 'react'
import { Link } from 'react-router'
import { createRefusalToasts } from '@/admin/exercises/forms'
import { toEditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { DetailCard } from '@/admin/kit/details'
import { DeleteDialog, EditPlace } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningQuestion } from '@/admin/records/listening/types'
import type { Data } from '@/api/responses'
import { Button, buttonClass } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { EditingPage, exerciseLabels, useBackToExercise } from './frame'

/** Texts, requests and form fields. The page for options and the page for sample answers each pass their own. */
interface AnswersPageProps<Item, Values extends object> {
  labels: typeof exerciseLabels
  title: string
  breadcrumbLabel: string
  /** Text before the question, in the line below the title. */
  text: string
  loadingText: string
  list: { title: string; empty: string; edit: string; remove: string }
  form: {
    title: { create: string; edit: string }
    save: { create: string; edit: string }
    cancel: string
    back: string
  }
  toasts: {
    created: string
    updated: string
    notSaved: string
    deleted: string
    notDeleted: string
  }
  deleteDialog: { title: string; message: (item: Item) => string }
  load: (questionId: number) => Promise<Data<Item[]>>
  /** Builds the request body for `create` and `update`. */
  createBody: (questionId: number, values: Values) => Partial<Item>
  create(body: Partial<Item>): Promise<unknown>
  update(id: number, body: Partial<Item>): Promise<unknown>
  remove: (id: number) => Promise<unknown>
  /** Returns the form's initial values. `item` is undefined for a new one. */
  getInitialValues: (item?: Item) => Values
  validate: (values: Values) => Record<string, string | false>
  renderFields: (form: ReturnType<typeof useRecordForm<Values, Partial<Item>>>) => ReactNode
  children: (item: Item) => ReactNode
}

/** Lists the options or sample answers of a question, beside the form to add and edit them. */
export const AnswersPage = <Item extends { id: number }, Values extends object>(
  settings: AnswersPageProps<Item, Values>,
) => (
  <EditingPage
    labels={settings.labels}
    title={settings.title}
    breadcrumbLabel={settings.breadcrumbLabel}
    getHeaderText={(_, { question_text }: ListeningQuestion) =>
      `${settings.text} "${question_text ?? ''}"`
    }
    loadingText={settings.loadingText}
    partIdParam="questionId"
    getParts={({ questions }) => questions}
    notFoundText="Không tìm thấy câu hỏi"
  >
    {({ id }) => <Answers key={id} questionId={id} settings={settings} />}
  </EditingPage>
)

interface PartProps<Item, Values extends object> {
  questionId: number
  settings: AnswersPageProps<Item, Values>
}

function Answers<Item extends { id: number }, Values extends object>({
  questionId,
  settings,
}: PartProps<Item, Values>) {
  const { link } = useBackToExercise()
  const items = useLoadedOrLeave(questionId, settings.load, link.to, () =>
    toast.error('Không thể tải dữ liệu'),
  )
  const [deleting, openDeleteDialog] = useOpening<Item>()
  // A form is always shown: for the answer being edited, or else for a new one.
  const [editing, edit] = useOpening<Item | undefined>()
  useLayoutEffect(() => {
    if (!editing) edit(undefined)
  }, [editing, edit])

  if (!items.data) return <Loading label={settings.loadingText} />
  const { data } = items.data
  const answerList = toEditableList(items, 'data')
  return (
    <div className="grid items-start gap-5 lg:grid-cols-3">
      <DetailCard title={settings.list.title} className="lg:col-span-2">
        {data.length === 0 && <p className="text-slate-600">{settings.list.empty}</p>}
        <ul className="divide-y divide-line">
          {data.map((item) => (
            <li key={item.id} className="flex items-center gap-2 py-3">
              <div className="min-w-0 grow">{settings.children(item)}</div>
              <Button
                look="quiet"
                className="text-sm"
                disabled={editing?.isSaving}
                onClick={() => edit(item)}
              >
                {settings.list.edit}
              </Button>
              <Button look="quiet" className="text-sm" onClick={() => openDeleteDialog(item)}>
                {settings.list.remove}
              </Button>
            </li>
          ))}
        </ul>
      </DetailCard>
      <div className="space-y-4">
        <EditPlace opening={editing} list={answerList}>
          {({ key, record, close, onSaved }) => (
            <AnswerForm
              questionId={questionId}
              settings={settings}
              item={record}
              takesFocus={key > 1}
              onSaved={onSaved}
              onCancel={close}
            />
          )}
        </EditPlace>
        <Link {...link} className={buttonClass('secondary', 'w-full')}>
          <ArrowLeft aria-hidden className="size-5" /> {settings.form.back}
        </Link>
      </div>
      <DeleteDialog
        opening={deleting}
        list={answerList}
        title={settings.deleteDialog.title}
        message={settings.deleteDialog.message}
        remove={({ id }) => settings.remove(id)}
        errorText={settings.toasts.notDeleted}
        onDeleted={({ id }) => {
          toast.success(settings.toasts.deleted)
          if (editing?.record?.id === id) editing.close()
        }}
        closesAnyway
      />
    </div>
  )
}

interface AnswerFormProps<Item, Values extends object> extends PartProps<Item, Values> {
  item: Item | undefined
  takesFocus: boolean
  onSaved: (savedFields: Partial<Item>) => void
  onCancel: () => void
}

function AnswerForm<Item extends { id: number }, Values extends object>({
  questionId,
  settings,
  item,
  takesFocus,
  onSaved,
  onCancel,
}: AnswerFormProps<Item, Values>) {
  const mode = item ? 'edit' : 'create'
  const form = useRecordForm<Values, Partial<Item>>({
    initial: () => settings.getInitialValues(item),
    validate: settings.validate,
    async save(values) {
      const body = settings.createBody(questionId, values)
      await (item ? settings.update(item.id, body) : settings.create(body))
      return body
    },
    onSaved(sent) {
      toast.success(item ? settings.toasts.updated : settings.toasts.created)
      onSaved(sent)
    },
    ...createRefusalToasts(settings.toasts.notSaved),
  })
  return (
    <DetailCard title={settings.form.title[mode]}>
      <Form takesFocus={takesFocus} onSubmit={form.submit} className="space-y-4">
        {settings.renderFields(form)}
        <FormButtons
          onCancel={item && onCancel} // the form for a new answer stays open
          cancel={settings.form.cancel}
          save={settings.form.save[mode]}
          form={form}
        />
      </Form>
    </DetailCard>
  )
}
