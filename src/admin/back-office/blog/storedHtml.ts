/** The editor puts this invisible character where the cursor is. */
const cursorPlaceholder = '\uFEFF'
const nonBreakingSpace = '\u00A0'

/**
 * Converts the editor's content to HTML that looks right without the editor's styles. The editor puts bullets
 * and numbers into the same kind of list, and each line of code into its own element.
 */
export function toStoredHtml(root: HTMLElement): string {
  const content = root.cloneNode(true) as HTMLElement
  for (const listMarker of content.querySelectorAll('.ql-ui')) listMarker.remove()
  // The editor marks the cursor with this element: keep only the text typed in it.
  for (const cursor of content.querySelectorAll('.ql-cursor')) {
    cursor.replaceWith((cursor.textContent ?? '').replaceAll(cursorPlaceholder, ''))
  }

  splitMixedLists(content)
  keepRepeatedSpaces(content)
  joinCodeLines(content)
  return content.innerHTML
}

function splitMixedLists(content: HTMLElement) {
  for (const mixedList of content.querySelectorAll('ol')) {
    let list: HTMLElement | undefined
    for (const item of mixedList.querySelectorAll('li')) {
      const tag = item.getAttribute('data-list') === 'bullet' ? 'ul' : 'ol'
      if (list?.localName !== tag) {
        list = document.createElement(tag)
        mixedList.before(list)
      }
      item.removeAttribute('data-list')
      list.append(item)
    }
    mixedList.remove()
  }
}

/** Makes repeated spaces non-breaking, because browsers would show them as one space outside the editor. */
function keepRepeatedSpaces(content: HTMLElement) {
  const textNodes = document.createTreeWalker(content, NodeFilter.SHOW_TEXT)
  while (textNodes.nextNode()) {
    const node = textNodes.currentNode as Text
    if (!node.parentElement!.closest('.ql-code-block')) {
      node.data = node.data.replace(/ (?= )/g, nonBreakingSpace)
    }
  }
}

function joinCodeLines(content: HTMLElement) {
  for (const block of content.querySelectorAll('.ql-code-block-container')) {
    const code = document.createElement('pre')
    const lines = [...block.children].map((line) => line.textContent)
    const lineBreakIgnoredInPre = '\n'
    code.textContent = lineBreakIgnoredInPre + lines.join('\n')
    block.replaceWith(code)
  }
}
