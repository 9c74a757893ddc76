import type { ReactNode } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { PageTitle } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { FormContext } from '@/admin/kit/useRecordForm'
import { fetchAdminListeningExercise } from '@/admin/records/listening/service'
import type { ListeningExercise } from '@/admin/records/listening/types'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast, toastFailure } from '@/ui/toast'

/** Breadcrumb labels for the admin home page, the exercise list and an exercise without a title. */
type BreadcrumbLabels = Record<'home' | 'list' | 'untitledExercise', string>

export const exerciseLabels: BreadcrumbLabels = {
  home: 'Trang chủ',
  list: 'Bài tập Nghe',
  untitledExercise: 'Bài tập',
}
export const questionLabels: BreadcrumbLabels = {
  home: 'Trang Chủ',
  list: 'Bài Nghe',
  untitledExercise: 'Bài Nghe',
}

interface HeaderProps {
  labels: BreadcrumbLabels
  /** The exercise's title, or an empty text if it failed to load. */
  exerciseTitle: string
  title: string
  /** The page's label in the breadcrumb. The default is the title. */
  breadcrumbLabel?: string
  text: string
}

/** Shows the breadcrumb and the heading of a page that belongs to an exercise. */
export function ExerciseHeader({
  labels,
  exerciseTitle,
  title,
  breadcrumbLabel = title,
  text,
}: HeaderProps) {
  const { pathname } = useLocation()
  const exerciseAddress = useExerciseAddress()
  return (
    <>
      <Breadcrumb
        items={[
          { label: labels.home, link: adminAddresses.home },
          { label: labels.list, link: adminAddresses.listeningExercises },
          { label: exerciseTitle || labels.untitledExercise, link: exerciseAddress },
          { label: breadcrumbLabel, link: pathname },
        ]}
      />
      <PageTitle title={title} text={text} />
    </>
  )
}

/** Returns the address of the exercise's page, with the id from the current address. */
export const useExerciseAddress = () =>
  adminAddressOf('listeningExercise', { id: useParams().exerciseId! })

/** Returns a link and a function that lead back to the exercise's page and open the tab the user came from. */
export function useBackToExercise() {
  const navigate = useNavigate()
  const to = useExerciseAddress()
  const state = { tab: useLocation().pathname.split('/')[4] }
  return { link: { to, state }, back: () => navigate(to, { state }) }
}

/**
 * Returns the exercise's title, or an empty text if it failed to load. It is undefined only during the first load:
 * a reload must not replace the page with a loading indicator, because its form may contain unsaved input.
 */
export function useExerciseTitle(loadErrorText: string) {
  const { data, loading, failure } = useLoaded(useParams().exerciseId!, (id) =>
    fetchAdminListeningExercise(id).catch(toastFailure(loadErrorText)),
  )
  return loading && !data && !failure ? undefined : (data?.data.title ?? '')
}

interface ExerciseContext {
  exerciseId: string
  back: () => void
}

type Texts = Pick<HeaderProps, 'labels' | 'title' | 'breadcrumbLabel'> & { loadingText: string }

interface AddingPageProps extends Texts {
  /** Returns the text below the title. */
  getText: (exerciseTitle: string) => string
  loadErrorText: string
  children: (place: ExerciseContext) => ReactNode
}

/** A page that adds a record to an exercise. It also works if the exercise's title fails to load. */
export function AddingPage({
  getText,
  loadingText,
  loadErrorText,
  children,
  ...header
}: AddingPageProps) {
  const exerciseId = useParams().exerciseId!
  const { link, back } = useBackToExercise()
  const title = useExerciseTitle(loadErrorText)
  if (title === undefined) return <Loading label={loadingText} />
  return (
    <>
      <ExerciseHeader {...header} exerciseTitle={title} text={getText(title)} />
      <FormContext value={{ listAddress: link.to }}>{children({ exerciseId, back })}</FormContext>
    </>
  )
}

interface EditingPageProps<Child> extends Texts {
  getText: (exerciseTitle: string, record: Child) => string
  /** Name of the route parameter with the record's id. */
  idParam: string
  getRecords: (exercise: ListeningExercise) => Child[] | null | undefined
  notFoundText: string
  children: (record: Child, place: ExerciseContext) => ReactNode
}

/** A page for one record of an exercise. If the record isn't found, it returns to the exercise. */
export function EditingPage<Child extends { id: number }>({
  getText,
  loadingText,
  idParam,
  getRecords,
  notFoundText,
  children,
  ...header
}: EditingPageProps<Child>) {
  const params = useParams()
  const exerciseId = params.exerciseId!
  const id = params[idParam]!
  const { link, back } = useBackToExercise()
  const { data } = useLoadedOrLeave(
    { exerciseId, id },
    async () => {
      const { data: exercise } = await fetchAdminListeningExercise(exerciseId).catch(
        toastFailure('Không thể tải dữ liệu'),
      )
      const record = getRecords(exercise)?.find((candidate) => String(candidate.id) === id)
      if (record) return { title: exercise.title, record }
      toast.error(notFoundText)
      throw new Error(notFoundText)
    },
    link.to,
  )
  const isPreviousRecord = data && String(data.record.id) !== id
  if (!data || isPreviousRecord) return <Loading label={loadingText} />
  const { title, record } = data
  return (
    <>
      <ExerciseHeader {...header} exerciseTitle={title} text={getText(title, record)} />
      {children(record, { exerciseId, back })}
    </>
  )
}
