/**
 * Checks whether a key press belongs to an input method, such as the Enter that ends a composed
 * word. For this Enter, Safari sets only the key code.
 */
export const isComposing = ({
  isComposing,
  keyCode,
}: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>) => isComposing || keyCode === 229
