import { english } from './english';
import { french } from './french';

type French = typeof french;

/** Every text of the app, by language and namespace. */
export const resources: { en: typeof english; 'fr-CA'?: French } = { en: english, 'fr-CA': french };

/** Only the browser has texts to wait for. */
export const loadTexts = (_language: string): Promise<void> | undefined => undefined;
