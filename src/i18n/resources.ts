import type { Language } from '@/platform/locale';
import { english } from './english';
import { french } from './french';
import type { Namespace } from './keys';
import type { Table } from './translator';

/** Every text of a language; what it lacks is shown in English. */
export type Tables = Readonly<Record<Namespace, Table>>;

const all: Record<Language, Tables> = { en: english, 'fr-CA': french };

/** The texts that are there already. */
export const resources: Partial<typeof all> = all;

/** Only the browser has texts to wait for. */
export const loadTexts = (_language: string, _attempts?: number): Promise<void> | undefined => undefined;
