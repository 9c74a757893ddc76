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

  nestLists(content)
  keepRepeatedSpaces(content)
  joinCodeLines(content)
  return writeHtml(content)
}

/**
 * Returns the content's `innerHTML`. The address of an inserted photo contains the whole photo, and browsers take up to
 * 0.1 s to write it, after each key. So the addresses are inserted afterwards.
 */
function writeHtml(content: HTMLElement) {
  const addresses: string[] = []
  for (const image of content.querySelectorAll('img[src^="data:"]')) {
    const address = image.getAttribute('src')!
    if (/[&"<>\u00A0]/.test(address)) continue // the browser has to escape it
    addresses.push(address)
    image.setAttribute('src', 'data:,"')
  }
  // Only an attribute can look like this: in a text, `&` becomes `&amp;`.
  return content.innerHTML.replaceAll(' src="data:,&quot;"', () => ` src="${addresses.shift()}"`)
}

/**
 * The editor puts the items of all levels into one list. Nest the lists, so that numbers continue after an indented
 * item, as they do in the editor.
 */
function nestLists(content: HTMLElement) {
  for (const flatList of content.querySelectorAll('ol')) {
    /** The list to which the last item of each level belongs. */
    const lists: HTMLElement[] = []
    /** The last number of each level. */
    const numbers: number[] = []
    for (const item of flatList.querySelectorAll('li')) {
      const level = Number(/ql-indent-(\d)/.exec(item.className)?.[1] ?? 0)
      const tag = item.getAttribute('data-list') === 'bullet' ? 'ul' : 'ol'
      numbers.length = level + 1
      if (tag === 'ol') numbers[level] = (numbers[level] ?? 0) + 1
      lists.splice(lists[level]?.localName === tag ? level + 1 : level)
      while (lists.length <= level) {
        const list = document.createElement(tag)
        const outerList = lists.at(-1)
        // An item with a class is aligned, and would also align the items inside it.
        const outerItem = outerList?.querySelector(':scope > li:last-child:not([class])')
        if (outerList) (outerItem ?? outerList).append(list)
        else flatList.before(list)
        lists.push(list)
      }
      const list = lists[level]!
      const isContinued = tag === 'ol' && !list.hasChildNodes() && numbers[level]! > 1
      if (isContinued) list.setAttribute('start', String(numbers[level]))
      item.removeAttribute('data-list')
      item.classList.remove(`ql-indent-${level}`)
      if (!item.className) item.removeAttribute('class')
      list.append(item)
    }
    flatList.remove()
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
