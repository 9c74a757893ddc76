/** The texts of the first pages and of the bars around all pages, in one chunk. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
