/** The texts of the first pages and of the navigation bars. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
