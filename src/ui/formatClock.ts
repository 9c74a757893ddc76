/** Formats seconds as "1:05", or as "01:05" with two minute digits. */
export const formatClock = (seconds: number, minuteDigits = 1) =>
  `${String(Math.floor(seconds / 60)).padStart(minuteDigits, '0')}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`
