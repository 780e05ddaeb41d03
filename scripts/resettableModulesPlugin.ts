import type { Plugin } from 'vite';

/**
 * Matches the modules whose variables tests can reset. Variables in other folders hold the phone's own state, or are
 * set once when the app starts.
 */
const ROOMS = /\/src\/(account|comments|cooking|devices|history|onboarding)\/(?!.*\.test\.)/;
/** This module keeps its variables: its connections stay open when a test closes the app. */
const SESSION = '/devices/iot/session.ts';

const EMPTY_COLLECTION =
  /^(?:export )?const (\w+)(?:: .+)? = new (?:Map|Set)(?:<(?:.+|\n(?: +.+\n)+)>)?\(\);$/gm;
const VARIABLE = /^let (\w+)(?:: .+?)?(?: = (.+))?;$/gm;

/** Vite plugin that lets tests reset the variables of each module, as when the phone closes the app. */
export const resettableModulesPlugin: Plugin = {
  name: 'resettable-modules',
  enforce: 'pre',
  transform(code, id) {
    if (!ROOMS.test(id) || id.endsWith(SESSION)) return undefined;
    const steps = [
      ...[...code.matchAll(EMPTY_COLLECTION)].map(([, name]) => `${name}.clear();`),
      ...[...code.matchAll(VARIABLE)].map(([, name, value]) => `${name} = ${value} as never;`),
    ];
    if (steps.length === 0) return undefined;
    // Append to the last line, so that the line numbers in error messages stay correct.
    return `${code}globalThis.moduleResets?.set(${JSON.stringify(id)}, () => { ${steps.join(' ')} });`;
  },
};
