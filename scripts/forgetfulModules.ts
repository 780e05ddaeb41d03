import type { Plugin } from 'vite';

/** The rooms of the app's workers. What other rooms hold stands for the phone, or is handed to them once. */
const ROOMS = /\/src\/(account|comments|cooking|devices|history|onboarding)\/(?!.*\.test\.)/;
/** Its connections outlive the app in a test, too. */
const SESSION = '/devices/iot/session.ts';

const EMPTY_COLLECTION = /^(?:export )?const (\w+)(?:: .+)? = new (?:Map|Set)(?:<.+>)?\(\);$/gm;
const VARIABLE = /^let (\w+)(?:: .+?)?(?: = (.+))?;$/gm;

/** In tests each module can forget what it remembers, as when the phone closes the app. */
export const forgetfulModules: Plugin = {
  name: 'forgetful-modules',
  enforce: 'pre',
  transform(code, id) {
    if (!ROOMS.test(id) || id.endsWith(SESSION)) return undefined;
    const steps = [
      ...[...code.matchAll(EMPTY_COLLECTION)].map(([, name]) => `${name}.clear();`),
      ...[...code.matchAll(VARIABLE)].map(([, name, value]) => `${name} = ${value} as never;`),
    ];
    if (steps.length === 0) return undefined;
    // On the last line, so that all others keep their numbers.
    return `${code}globalThis.forgetters?.set(${JSON.stringify(id)}, () => { ${steps.join(' ')} });`;
  },
};
