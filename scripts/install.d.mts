export function run(command: string, args: string[], env?: Record<string, string>): void
export function installPackages(): void
export function installChromium(): void
export function findChromium(): string | undefined
