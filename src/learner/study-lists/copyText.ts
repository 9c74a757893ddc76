import { toast } from '@/ui/toast'

/** Puts a text on the clipboard and says so; a browser that refuses says it itself. */
export async function copyText(text: string, message: string) {
  try {
    await navigator.clipboard.writeText(text)
    toast.success(message)
  } catch (failure) {
    console.warn('Nothing was copied:', failure)
  }
}
