/** All texts that the first pages don't need, in a single file. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
