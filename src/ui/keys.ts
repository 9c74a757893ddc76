/**
 * Whether a key belongs to a word that an input method composes, such as the Enter that ends it. Safari tells
 * that one by its code alone.
 */
export const isComposing = ({
  isComposing,
  keyCode,
}: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>) => isComposing || keyCode === 229
