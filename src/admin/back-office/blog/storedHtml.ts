/**
 * The editor's text as other pages can show it. The editor keeps bullets and numbers in one kind of list, and
 * code line by line; both need its own styles to look right.
 */
export function storedHtml(root: HTMLElement): string {
  const text = root.cloneNode(true) as HTMLElement
  for (const mark of text.querySelectorAll('.ql-ui')) mark.remove()
  // It holds the cursor's place while nothing is typed in a new format.
  for (const cursor of text.querySelectorAll('.ql-cursor')) {
    cursor.replaceWith((cursor.textContent ?? '').replaceAll('\uFEFF', ''))
  }

  for (const mixed of text.querySelectorAll('ol')) {
    let list: HTMLElement | undefined
    for (const item of mixed.querySelectorAll('li')) {
      const tag = item.getAttribute('data-list') === 'bullet' ? 'ul' : 'ol'
      if (list?.localName !== tag) {
        list = document.createElement(tag)
        mixed.before(list)
      }
      item.removeAttribute('data-list')
      list.append(item)
    }
    mixed.remove()
  }
  // Elsewhere, several blanks would show as one.
  const texts = document.createTreeWalker(text, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const node = texts.currentNode as Text
    if (!node.parentElement!.closest('.ql-code-block')) {
      node.data = node.data.replace(/ (?= )/g, '\u00A0')
    }
  }
  for (const block of text.querySelectorAll('.ql-code-block-container')) {
    const code = document.createElement('pre')
    // The first line break of a `pre` doesn't count.
    code.textContent = `\n${[...block.children].map((line) => line.textContent).join('\n')}`
    block.replaceWith(code)
  }
  return text.innerHTML
}
