/**
 * Tells whether the page's host is `localhost`, `[::1]` or a four-part 127.x.x.x address.
 */
const loopback = /^127(\.(25[0-5]|2[0-4]\d|[01]?\d?\d)){3}$/

export const isLocalHost = (name: string) =>
  name === 'localhost' || name === '[::1]' || loopback.test(name)

export const IS_LOCALHOST = isLocalHost(window.location.hostname)
