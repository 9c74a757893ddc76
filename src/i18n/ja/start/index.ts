/** The texts of the first pages and of the navigation bars, in a single file. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
