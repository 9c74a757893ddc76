/** For want of a network the service worker gives answers that it kept, and marks them with this header. */
export const keptHeader = 'x-kept-answer'

/** How many such answers have come: whoever loads something learns by it whether all of that is new. */
export const kept = { answers: 0 }
