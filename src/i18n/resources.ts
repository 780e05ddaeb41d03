import type { Language } from '@/platform/locale';
import { english } from './english';
import { french } from './french';
import type { Namespace } from './keys';
import type { Table } from './translator';

/** Every text of a language; what it lacks is shown in English. */
export type Tables = Readonly<Record<Namespace, Table>>;

type English = typeof english;
type Translated<Texts> = {
  [Key in keyof Texts]: Texts[Key] extends string ? string : Translated<Texts[Key]>;
};

/** What each language has to have. Of the groups that are left out its readers may not get to see everything. */
interface Translation {
  common: Translated<English['common']>;
  components: Translated<
    Omit<English['components'], 'guidedCookingBottomContent' | 'guidedCookingStepCard' | 'probeDisplayCard'>
  >;
  errors: Translated<English['errors']>;
  portal: Translated<Omit<English['portal'], 'guidedCooking' | 'selectDeviceDrawer'>>;
  screens: Translated<Omit<English['screens'], 'guidedCooking'>>;
}

const all = { en: english, 'fr-CA': french } satisfies Record<Language, Translation>;

/** The texts that are there already. */
export const resources: Partial<Record<Language, Tables>> = all;

/** Only the browser has texts to wait for. */
export const loadTexts = (_language: string, _attempts?: number): Promise<void> | undefined => undefined;
