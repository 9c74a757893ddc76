import { type Feature, readBody, readRequiredTexts } from '../http'

/** Simulates machine translation by adding the language code to the text. */
export const machineTranslation: Feature = {
  name: 'machine-translation',

  routes({ admin }) {
    admin.post('/translations/translate-text', async (c) => {
      const body = await readBody(c)
      const { text } = readRequiredTexts(body, 'text')
      const languages = [body.languages ?? []].flat().map(String)
      const translations = Object.fromEntries(languages.map((code) => [code, `[${code}] ${text}`]))
      return c.json({ success: true, data: { translations } })
    })
  },
}
