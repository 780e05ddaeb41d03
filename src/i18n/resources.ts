import type { Language } from '@/platform/locale';
import { english } from './english';
import { french } from './french';
import type { Namespace } from './keys';
import type { TextTable } from './translator';

/** All texts of a language. Missing texts are shown in English. */
export type LanguageTexts = Readonly<Record<Namespace, TextTable>>;

type English = typeof english;
type Translated<Texts> = {
  [Key in keyof Texts]: Texts[Key] extends string ? string : Translated<Texts[Key]>;
};

/** Texts that every language must have. The omitted groups contain texts that users of some languages never see. */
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

/** Texts that are already loaded, keyed by language. */
export const resources: Partial<Record<Language, LanguageTexts>> = all;

/**
 * Loads the texts of a language. Returns undefined if they are already loaded. Phones have all texts from the start,
 * and browsers use `resources.web.ts`.
 */
export const loadTexts = (_language: string, _attempts?: number): Promise<void> | undefined => undefined;
