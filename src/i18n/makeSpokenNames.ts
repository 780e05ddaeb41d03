import { useTranslation } from './useTranslation';

/**
 * The names of controls that show only a picture: screen readers say them, nobody sees them, and the text tables have
 * none. Gives the hook that answers them in the app's language.
 */
export const makeSpokenNames =
  <Names extends Record<string, string>>(english: Names, french: Record<keyof Names, string>) =>
  (): Record<keyof Names, string> =>
    useTranslation().i18n.language === 'fr-CA' ? french : english;
