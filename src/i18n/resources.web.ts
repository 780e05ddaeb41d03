import { english } from './english';
import type * as phone from './resources';

/** English is there at once; a browser in another language doesn't have to download the French texts. */
export const resources: typeof phone.resources = { en: english };

export const loadTexts: typeof phone.loadTexts = (language) => {
  if (language !== 'fr-CA' || resources['fr-CA']) return undefined;
  return import('./french').then(({ french }) => {
    resources['fr-CA'] = french;
  });
};
