/** All other texts of this language, in one chunk that loads beside the first page that needs them. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
