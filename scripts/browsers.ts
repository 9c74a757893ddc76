/** The oldest supported browsers. Keep the `lib` settings of the compiler in line with them. */
export const browsers = ['safari15.4', 'ios15.4', 'chrome109', 'firefox115']
