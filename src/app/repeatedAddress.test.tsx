import { screen, waitFor } from '@testing-library/react'
import { Link } from 'react-router'
import { expect, test } from 'vitest'
import { currentAddress, renderAt } from '@/testing/render'
import { useBackPastRepeatedAddress } from './repeatedAddress'

/** After a lesson, the list of lessons replaces it, so the history contains the list once more. */
function Page() {
  useBackPastRepeatedAddress()
  return (
    <>
      <Link to="/lessons">List</Link>
      <Link to="/writing/1">Lesson</Link>
      <Link to="/lessons" replace>
        End of the lesson
      </Link>
    </>
  )
}

async function takeLessons(count: number, user: ReturnType<typeof renderAt>) {
  for (let i = 0; i < count; i += 1) {
    await user.click(screen.getByText('Lesson'))
    await user.click(screen.getByText('End of the lesson'))
  }
}

test('after several lessons, one press of the back button leaves the list of lessons', async () => {
  const user = renderAt('/courses', <Page />)
  await user.click(await screen.findByText('List'))
  await takeLessons(3, user)
  window.history.back()
  await waitFor(() => expect(currentAddress()).toBe('/courses'))
})

test('stays in the client if the visit began at the list of lessons', async () => {
  window.history.pushState(null, '', '/another-site')
  window.history.pushState(null, '', '/lessons')
  const user = renderAt('/lessons', <Page />)
  await screen.findByText('List')
  await takeLessons(2, user)
  window.history.back()
  await waitFor(() => expect(window.history.state).toMatchObject({ idx: 0 }))
  await new Promise((done) => setTimeout(done, 100))
  expect(currentAddress()).toBe('/lessons')
})
