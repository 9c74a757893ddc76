import { act, screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import SpeakingPage from './SpeakingPage'

test('can be finished after an attempt at the last sentence in which the service wrote a word differently', async () => {
  const server = connectLocalServer()
  await signInAs('learner')
  const { players } = stubSounds()
  connectMicrophone()
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Recordings are not needed'))
  const data = ['Eleven dogs.', 'Eleven cats.'].map((text_en, order) => ({
    id: order + 1,
    order,
    start_time: order,
    end_time: order + 1,
    text_en,
  }))
  server.replaceResponse('/listening/exercises/1/subtitles', 200, { data })
  const user = renderAt(
    '/speaking/1',
    <Routes>
      <Route path="/speaking/:speakingId" element={<SpeakingPage />} />
    </Routes>,
  )
  const press = async (name: string | RegExp) =>
    user.click(await screen.findByRole('button', { name }))
  /** Ends the sound of the new sentence. Until then, the record button is disabled. */
  const endSound = async (soundCount: number) => {
    await waitFor(() => expect(players).toHaveLength(soundCount))
    act(() => players.at(-1)!.report('ended'))
  }
  const readAloud = async (text: string, hypothesis: string, score: number) => {
    await server.score(text, { hypothesis, score })
    await press('Bắt đầu ghi âm')
    await press('Dừng ghi âm')
    await screen.findByText(`${score}%`)
  }
  await endSound(1)
  await readAloud('Eleven dogs.', '11 dogs', 80)
  expect(screen.queryByRole('button', { name: 'Câu tiếp theo' })).toBeNull()
  await press(/^Tiếp/)
  await endSound(2)
  await readAloud('Eleven cats.', '.', 0) // a silent recording
  expect(screen.queryByRole('button', { name: 'Hoàn thành' })).toBeNull()
  await readAloud('Eleven cats.', '11 cats', 90)
  await press('Hoàn thành')
  await screen.findByText(/Thời gian học/)
})
