import { screen } from '@testing-library/react'
import type { UserEvent } from '@testing-library/user-event'

/** Finds the lesson with the id 2 in the open tree of lessons and chooses it. */
export async function chooseLesson(user: UserEvent) {
  await user.click(screen.getByLabelText('Tìm kiếm bài học'))
  await user.paste('greetings: new words')
  await user.click(await screen.findByRole('button', { name: 'Greetings: New words' }))
}
