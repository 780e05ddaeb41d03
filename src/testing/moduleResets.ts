/**
 * Functions that reset a module's variables, by module. `scripts/resettableModulesPlugin.ts` makes the app's modules
 * add theirs.
 */
const globals = globalThis as { moduleResets?: Map<string, () => void> };

export function clearModuleResets(): void {
  globals.moduleResets = new Map();
}

/**
 * Resets the variables of all modules, as when the phone closes the app. Otherwise a restarted app in a test would
 * remember what was never stored.
 */
export function resetModuleVariables(): void {
  for (const reset of globals.moduleResets?.values() ?? []) reset();
}
