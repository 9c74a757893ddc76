import { expect, test } from 'vitest'
import { cardStyles, studyListAvatarColor, studyListInitials } from './looks'

test.each([
  ['Travel words', 'TW', 'indigo'],
  ['apple', 'AP', 'green'],
  ['a  b', 'A', 'green'],
  ['🍎 Fruits', '🍎F', 'indigo'],
  ['   ', '', 'blue'],
  [undefined, 'SL', 'blue'],
])('shows a list called %j without a picture as the letters %j on %s', (title, letters, color) => {
  expect(studyListInitials(title)).toBe(letters)
  expect(studyListAvatarColor(title)).toContain(color)
})

test('shows the details on a card in a transparent shade of the chosen text colour', () => {
  const style = { font: { size: '20px', family: 'Georgia', weight: 'bold' } }
  const colors = { text: '#336699', background: 'url(//example.com)' }
  expect(cardStyles({ style: { ...style, colors } })).toMatchObject({
    card: { color: '#336699', backgroundColor: 'url(//example.com)' },
    description: { color: '#33669999' },
    counts: { color: '#336699CC' },
    date: { color: '#33669980', fontSize: 'calc(calc(20rem / 16) * 0.75)' },
  })
})
