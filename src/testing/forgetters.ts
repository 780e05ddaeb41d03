/** By module, how it forgets what it remembers. `scripts/forgetfulModules.ts` lets the app's modules fill this in. */
const world = globalThis as { forgetters?: Map<string, () => void> };

export function awaitModules(): void {
  world.forgetters = new Map();
}

/** The phone closes the app. Its modules live on in a test, and would know at the next start what nobody has stored. */
export function forgetAll(): void {
  for (const forget of world.forgetters?.values() ?? []) forget();
}
