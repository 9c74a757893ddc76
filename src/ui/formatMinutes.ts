/** A length of time as "1:05"; clocks that must not jump when the tenth minute comes begin as "01:05". */
export const formatMinutes = (seconds: number, minuteDigits = 1) =>
  `${String(Math.floor(seconds / 60)).padStart(minuteDigits, '0')}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`
