/**
 * Declares the functions of `install.mjs` for callers written in TypeScript.
 */
export function installPackages(): void
export function installChromium(): void
export function findChromium(): string | undefined
