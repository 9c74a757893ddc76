/** The oldest browsers that scripts and styles are written for. The compiler's types of the browser go with them. */
export const browsers = ['safari15.4', 'ios15.4', 'chrome109', 'firefox115']
