/** Texts of the navigation bars and of the pages that open first, such as the sign-in page. */
export default import.meta.glob('./*.json', { eager: true, import: 'default' })
