import { screen, within } from '@testing-library/react'
import { Fragment } from 'react'
import { Route, Routes } from 'react-router'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import AdminRoutes from './routes'

test.each([
  '/admin/conversations/1',
  '/admin/flashcards/1',
  '/admin/flashcards/1/progress',
  '/admin/listening-exercises/1',
  '/admin/listening-exercises/1/progress',
  '/admin/tasks/1',
  '/admin/writing/1',
])('the breadcrumb and the back button lead to the pages above %s', async (address) => {
  connectLocalServer()
  await signInAs('admin')
  const routes = <AdminRoutes Guard={Fragment} NotFoundPage={Fragment} />
  renderAt(
    address,
    <Routes>
      <Route path="/admin/*" element={routes} />
    </Routes>,
  )
  const breadcrumb = await screen.findByRole('navigation', { name: 'Breadcrumb' })
  const steps = address.slice(1).split('/')
  const pages = steps.map((_, i) => `/${steps.slice(0, i + 1).join('/')}`)
  const links = within(breadcrumb).getAllByRole('link')
  expect(links.map((link) => link.getAttribute('href'))).toEqual(pages)
  for (const back of screen.queryAllByRole('link', { name: /^quay lại$/i })) {
    expect(back).toHaveAttribute('href', pages.at(-2))
  }
})
