import { toast } from '@/ui/toast'

export async function copyText(text: string, message: string) {
  try {
    await navigator.clipboard.writeText(text)
    toast.success(message)
  } catch (failure) {
    console.warn('Nothing was copied:', failure)
  }
}
