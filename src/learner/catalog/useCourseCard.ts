import { useState } from 'react'
import { addresses } from '@/addresses'
import type { Course } from '@/records/course'
import type { User } from '@/records/user'
import { statusOf, recoverLostResponse, withTimeout } from '@/api/request'
import { courseService } from '@/offline/courseService'
import { useAuth } from '@/session/AuthProvider'
import { tryReloadForMissingChunk } from '@/session/page'
import { refreshLevel } from '@/session/gamification'
import { updateCurrentUser, currentUser } from '@/session/user'
import { createSameUserCheck } from '@/session/userChange'
import { useAction } from '@/ui/action'
import { isDialogOpen, useIsPageOpen } from '@/ui/navigation'
import { noteCourseUse } from './courseUse'
import {
  activateCourse,
  addFavoriteCourse,
  enrollCourse,
  removeFavoriteCourse,
  verifyCoursePassword,
} from './service'

/** A 401 and a 403 read "wrong password" on purpose, also for a course without a password. */
function enrollmentError(failure: unknown) {
  const status = statusOf(failure)
  return status === 401 || status === 403
    ? 'courses:courseCard.incorrectPassword'
    : 'courses:courseCard.cannotEnrollCourse'
}

/** Returns false if the learner was already enrolled. Throws any other failure again. */
function acceptExistingEnrollment(failure: unknown) {
  if (statusOf(failure) !== 409) throw failure
  return false
}

let lastActivation: Promise<unknown> = Promise.resolve()

/** Sends one activation after another, because the server keeps the one that arrives last. */
function activateInBackground(id: number) {
  const isSameUser = createSameUserCheck()
  lastActivation = lastActivation
    .then(() => isSameUser() && withTimeout(activateCourse(id)))
    .catch((failure: unknown) => console.error('Background courseActive error:', failure))
}

/** Returns the state and actions of a course card. The returned errors are translation keys. */
export function useCourseCard(course: Course, openLessons: () => void) {
  const { user } = useAuth()
  const { id } = course
  const serverFavorite = Boolean(course.is_favorite)
  const [favorite, setFavorite] = useState({ serverFavorite, isFavorite: serverFavorite })
  const { isFavorite } = favorite
  /** True after an enrolment that the loaded course doesn't contain yet. */
  const [hasEnrolled, setHasEnrolled] = useState(false)
  const isEnrolled = hasEnrolled || Boolean(course.enrollment?.is_enrolled)
  const [isAskingPassword, setIsAskingPassword] = useState(false)
  const [error, setError] = useState<string>()
  const [favoriteError, setFavoriteError] = useState<string>()
  const isPageOpen = useIsPageOpen()

  // Use the server's value only when it changes. An unchanged value can be out of date, because the course may have
  // been requested before the learner pressed the button.
  if (favorite.serverFavorite !== serverFavorite)
    setFavorite({ serverFavorite, isFavorite: serverFavorite })

  const setActiveCourse = (learner: User, otherFields: Partial<User> = {}) =>
    updateCurrentUser(learner.id, { course_active: id, course, ...otherFields })

  function resumeCourse(learner: User) {
    activateInBackground(id)
    setActiveCourse(learner, {
      recently_accessed_lesson: courseService.getRecentlyAccessedLesson(course),
    })
  }

  const [toggleFavorite, isSavingFavorite] = useAction(async () => {
    if (!user) return
    setFavoriteError(undefined)
    try {
      const saveFavorite = isFavorite ? removeFavoriteCourse : addFavoriteCourse
      await saveFavorite(user.id, id).catch(
        recoverLostResponse(
          async () =>
            Boolean((await courseService.fetchAfterLostResponse(id))?.is_favorite) !== isFavorite,
        ),
      )
      if (currentUser()?.id !== user.id) return
      setFavorite((old) => ({ ...old, isFavorite: !isFavorite }))
      void courseService.rememberFavorite(id, !isFavorite)
    } catch {
      setFavoriteError('courses:courseCard.errorOccurred')
    }
  })

  const [askPassword] = useAction(async () => {
    setError(undefined)
    try {
      // Load the dialog's code before rendering the dialog. If loading failed during rendering, an error page would
      // replace the whole page.
      await import('./CoursePasswordModal')
      setIsAskingPassword(true)
    } catch (failure) {
      await tryReloadForMissingChunk(failure)
      setError('courses:courseCard.cannotEnrollCourse')
    }
  })

  const [enroll, isEnrolling] = useAction(async (password?: string) => {
    if (!user) return setError('courses:courseCard.pleaseLoginToEnroll')
    setError(undefined)
    const hasUsedCourseSince = noteCourseUse()
    try {
      if (password) await verifyCoursePassword(id, password)
      const isNewEnrollment = await enrollCourse(id, { password })
        .catch(
          recoverLostResponse(
            async () => (await courseService.fetchAfterLostResponse(id))?.enrollment?.is_enrolled,
          ),
        )
        .then(() => true, acceptExistingEnrollment)
      if (currentUser()?.id !== user.id) return
      setHasEnrolled(true)
      void courseService.rememberEnrollment(id)
      refreshLevel()
      // The lessons page shows the new course as soon as this course is active.
      const isWaitingForLessons = window.location.pathname === addresses.lessons
      // The learner may have gone on with the open course, left the page, or be typing another course's password.
      const hasMovedOn =
        hasUsedCourseSince() ||
        (!isWaitingForLessons && (!isPageOpen() || (!password && isDialogOpen())))
      // Enrolling has activated this course on the server. A learner who has moved on keeps the previous one.
      const courseToKeep = hasMovedOn && currentUser()?.course_active
      if (courseToKeep) activateInBackground(courseToKeep)
      else if (isNewEnrollment) {
        activateInBackground(id) // another enrolment may have activated the previous course again
        setActiveCourse(user)
      } else resumeCourse(user)
      if (!hasMovedOn && !isWaitingForLessons) openLessons()
    } catch (failure) {
      setError(enrollmentError(failure))
    }
    setIsAskingPassword(false)
  })

  function start() {
    if (!user) return setError('courses:courseCard.pleaseLoginToEnroll')
    if (!isEnrolled) return void (course.has_password ? askPassword() : enroll())
    noteCourseUse()
    if (user.course_active === id) setActiveCourse(user)
    else resumeCourse(user)
    openLessons()
  }

  return {
    isEnrolled,
    isFavorite,
    toggleFavorite,
    isSavingFavorite,
    favoriteError,
    start,
    enroll,
    isBusy: isEnrolling,
    error,
    isAskingPassword,
    stopAsking() {
      setIsAskingPassword(false)
      setError(undefined)
    },
  }
}
