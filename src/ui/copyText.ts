import { toast } from './toast'

/** Copies a text, then shows the message. Shows nothing if the browser refuses to copy. */
export async function copyText(text: string, message?: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch (failure) {
    if (!runCopyCommand(text)) return console.warn('Nothing was copied:', failure)
  }
  if (message) toast.success(message)
}

/** An older way to copy. Unlike `navigator.clipboard`, it also works in the browsers inside chat apps. */
function runCopyCommand(text: string): boolean {
  // The browser copies what this listener sets. So the text needn't be selected in the page, where a dialog would take
  // the focus back.
  const setText = (event: ClipboardEvent) => {
    event.clipboardData!.setData('text/plain', text)
    event.preventDefault()
  }
  document.addEventListener('copy', setText, true)
  const isCopied = document.execCommand('copy')
  document.removeEventListener('copy', setText, true)
  return isCopied
}
