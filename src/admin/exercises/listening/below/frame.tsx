import type { ReactNode } from 'react'
import { useLocation, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { PageTitle } from '@/admin/kit/parts'
import { LoadedRecord } from '@/admin/kit/StoredRecord'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { FormContext } from '@/admin/kit/formContext'
import { fetchAdminListeningExercise } from '@/admin/records/listening/service'
import type { ListeningExercise } from '@/admin/records/listening/types'
import { ApiFailure } from '@/api/client'
import { waitForSavesOf } from '@/api/runningSaves'
import { returning, useNavigateIfOpen } from '@/ui/navigation'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'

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

/** Returns a link and a function that lead back to the place on the exercise's page from where the user came. */
export function useBackToExercise() {
  const navigate = useNavigateIfOpen()
  const to = useExerciseAddress()
  const state = { ...returning.state, tab: useLocation().pathname.split('/')[4] }
  return { link: { to, state }, goBack: () => navigate(to, { state }) }
}

/**
 * Returns the exercise's title, or an empty text if it failed to load. The title is undefined only during the first
 * load, while the page shows a loading indicator. During a reload, the page must stay visible, because its form may
 * contain unsaved input.
 */
export function useExerciseTitle(onFailure: () => void) {
  const { data, loading, failure } = useLoaded(
    useParams().exerciseId!,
    fetchAdminListeningExercise,
    onFailure,
  )
  return loading && !data && !failure ? undefined : (data?.data.title ?? '')
}

interface ExerciseContext {
  exerciseId: string
  goBack: () => void
}

type Texts = Pick<HeaderProps, 'labels' | 'title' | 'breadcrumbLabel'> & { loadingText: string }

interface AddingPageProps extends Texts {
  /** Returns the text below the title. */
  getHeaderText: (exerciseTitle: string) => string
  loadErrorText: string
  children: (context: ExerciseContext) => ReactNode
}

/** A page that adds a record to an exercise. It also works if the exercise's title fails to load. */
export function AddingPage({
  getHeaderText,
  loadingText,
  loadErrorText,
  children,
  ...header
}: AddingPageProps) {
  const exerciseId = useParams().exerciseId!
  const { link, goBack } = useBackToExercise()
  const listAddress = link.to // the exercise's page lists the added records
  const exerciseTitle = useExerciseTitle(() => toast.error(loadErrorText))
  if (exerciseTitle === undefined) return <Loading label={loadingText} />
  return (
    <>
      <ExerciseHeader
        {...header}
        exerciseTitle={exerciseTitle}
        text={getHeaderText(exerciseTitle)}
      />
      <FormContext value={{ listAddress }}>{children({ exerciseId, goBack })}</FormContext>
    </>
  )
}

interface EditingPageProps<Part> extends Texts {
  getHeaderText: (exerciseTitle: string, part: Part) => string
  /** Name of the route parameter with the part's id. */
  partIdParam: string
  getParts: (exercise: ListeningExercise) => Part[] | null | undefined
  notFoundText: string
  children: (part: Part, context: ExerciseContext) => ReactNode
}

/**
 * A page for one part of an exercise, such as a question. If the part isn't found, the exercise opens instead.
 */
export function EditingPage<Part extends { id: number }>({
  getHeaderText,
  loadingText,
  partIdParam,
  getParts,
  notFoundText,
  children,
  ...header
}: EditingPageProps<Part>) {
  const params = useParams()
  const exerciseId = params.exerciseId!
  const partId = params[partIdParam]!
  const { link, goBack } = useBackToExercise()
  const loaded = useLoadedOrLeave(
    { exerciseId, partId },
    async () => {
      await waitForSavesOf(partId)
      const { data: exercise } = await fetchAdminListeningExercise(exerciseId)
      const part = getParts(exercise)?.find(({ id }) => String(id) === partId)
      if (!part) throw new Error(notFoundText)
      return { exerciseTitle: exercise.title, part }
    },
    link.to,
    (failure) =>
      toast.error(failure instanceof ApiFailure ? 'Không thể tải dữ liệu' : notFoundText),
  )
  const { data } = loaded
  const isPreviousPart = data && String(data.part.id) !== partId
  if (!data || isPreviousPart) return <Loading label={loadingText} />
  const { exerciseTitle, part } = data
  return (
    <>
      <ExerciseHeader
        {...header}
        exerciseTitle={exerciseTitle}
        text={getHeaderText(exerciseTitle, part)}
      />
      <LoadedRecord key={part.id} record={part} loaded={loaded}>
        {(latestPart) => children(latestPart, { exerciseId, goBack })}
      </LoadedRecord>
    </>
  )
}
