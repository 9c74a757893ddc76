import { fireEvent, screen } from '@testing-library/react'
import { test } from 'vitest'
import { earnXp } from '#server/engagement/experience'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { UserMenu } from './UserMenu'

test('shows the level from another device when the learner returns to the app', async () => {
  const { store } = connectLocalServer()
  const { id } = await signInAs('learner')
  renderAt('/', <UserMenu LanguagePicker={() => <></>} />)
  await screen.findByText('Lv.4')
  earnXp(store, id, 'practice', { xp: 500 })
  fireEvent(document, new Event('visibilitychange'))
  await screen.findByText('Lv.9')
})
