/** Every text of this language, in one chunk that loads when the language is needed. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
