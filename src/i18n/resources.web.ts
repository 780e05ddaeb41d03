import { loadPatiently } from '@/base/loadPatiently';
import { english } from './english';
import type * as phone from './resources';

/** The app doesn't draw before: after these it begins in English. */
const ATTEMPTS = 3;

/** English is there at once; a browser in another language doesn't have to download the French texts. */
export const resources: typeof phone.resources = { en: english };

export const loadTexts: typeof phone.loadTexts = (language) => {
  if (language !== 'fr-CA' || resources['fr-CA']) return undefined;
  return loadPatiently(() => import('./french'), ATTEMPTS).then(({ french }) => {
    resources['fr-CA'] = french;
  });
};
