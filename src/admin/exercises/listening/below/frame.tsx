import type { ReactNode } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { PageTitle } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { FormFrame } from '@/admin/kit/useRecordForm'
import { fetchAdminListeningExercise } from '@/admin/records/listening/service'
import type { ListeningExercise } from '@/admin/records/listening/types'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast, toastFailure } from '@/ui/toast'

/** What a page calls the console, the list, and an exercise without a title. */
type Words = readonly [home: string, list: string, exercise: string]

export const exerciseWords: Words = ['Trang chủ', 'Bài tập Nghe', 'Bài tập']
export const questionWords: Words = ['Trang Chủ', 'Bài Nghe', 'Bài Nghe']

interface HeaderProps {
  words: Words
  /** The exercise's title, or an empty text. */
  exercise: string
  title: string
  /** The page's name in the breadcrumb, where it isn't its title. */
  crumb?: string
  text: string
}

/** The way from the console to a page below an exercise, and its heading. */
export function ExerciseHeader({ words, exercise, title, crumb = title, text }: HeaderProps) {
  const { pathname } = useLocation()
  const [home, list, nameless] = words
  return (
    <>
      <Breadcrumb
        items={[
          { label: home, link: adminAddresses.home },
          { label: list, link: adminAddresses.listeningExercises },
          { label: exercise || nameless, link: useExerciseAddress() },
          { label: crumb, link: pathname },
        ]}
      />
      <PageTitle title={title} text={text} />
    </>
  )
}

/** The page of the exercise that the address names. */
export const useExerciseAddress = () =>
  adminAddressOf('listeningExercise', { id: useParams().exerciseId! })

/** Leads there, to the tab that one left: it is called as the addresses of its pages. */
export function useWayBack() {
  const navigate = useNavigate()
  const to = useExerciseAddress()
  const state = { tab: useLocation().pathname.split('/')[4] }
  return { link: { to, state }, back: () => navigate(to, { state }) }
}

/**
 * The exercise's title, empty if it couldn't be loaded. It is missing during the first load alone, so that a
 * later one doesn't take the page away with what was typed there.
 */
export function useExerciseTitle(notLoaded: string) {
  const { data, loading, failure } = useLoaded(useParams().exerciseId!, (id) =>
    fetchAdminListeningExercise(id).catch(toastFailure(notLoaded)),
  )
  return loading && !data && !failure ? undefined : (data?.data.title ?? '')
}

interface Place {
  exerciseId: string
  /** Returns to the exercise. */
  back: () => void
}

type Texts = Pick<HeaderProps, 'words' | 'title' | 'crumb'> & { loading: string }

interface AddingPageProps extends Texts {
  /** The line under the title. */
  text: (exerciseTitle: string) => string
  notLoaded: string
  children: (place: Place) => ReactNode
}

/** A page that adds a record to an exercise. It does so without the exercise's title too. */
export function AddingPage({ text, loading, notLoaded, children, ...header }: AddingPageProps) {
  const exerciseId = useParams().exerciseId!
  const { link, back } = useWayBack()
  const title = useExerciseTitle(notLoaded)
  if (title === undefined) return <Loading label={loading} />
  return (
    <>
      <ExerciseHeader {...header} exercise={title} text={text(title)} />
      <FormFrame value={{ listAt: link.to }}>{children({ exerciseId, back })}</FormFrame>
    </>
  )
}

interface EditingPageProps<Child> extends Texts {
  text: (exerciseTitle: string, record: Child) => string
  /** The address's name for the record's id, and the exercise's list that has the record. */
  param: string
  list: (exercise: ListeningExercise) => Child[] | null | undefined
  notFound: string
  children: (record: Child, place: Place) => ReactNode
}

/** A page about a record below an exercise. Without the record it leads back to the exercise. */
export function EditingPage<Child extends { id: number }>({
  text,
  loading,
  param,
  list,
  notFound,
  children,
  ...header
}: EditingPageProps<Child>) {
  const params = useParams()
  const exerciseId = params.exerciseId!
  const id = params[param]!
  const { link, back } = useWayBack()
  const { data } = useLoadedOrLeave(
    { exerciseId, id },
    async () => {
      const { data: exercise } = await fetchAdminListeningExercise(exerciseId).catch(
        toastFailure('Không thể tải dữ liệu'),
      )
      const record = list(exercise)?.find((one) => String(one.id) === id)
      if (record) return { title: exercise.title, record }
      toast.error(notFound)
      throw new Error(notFound)
    },
    link.to,
  )
  if (!data || String(data.record.id) !== id) return <Loading label={loading} />
  const { title, record } = data
  return (
    <>
      <ExerciseHeader {...header} exercise={title} text={text(title, record)} />
      {children(record, { exerciseId, back })}
    </>
  )
}
