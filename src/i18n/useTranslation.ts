import { useSyncExternalStore } from 'react';
import { i18n, type Translate } from './i18n';
import type { Namespace } from './keys';

const getLanguage = () => i18n.language;

/**
 * Returns a function for the texts of a namespace, optionally below a key prefix. Renders the view again when the
 * language changes.
 */
export function useTranslation<N extends Namespace = 'common', const P extends string = ''>(
  namespace?: N,
  { keyPrefix }: { keyPrefix?: P } = {},
): { t: Translate<N, P>; i18n: typeof i18n } {
  useSyncExternalStore(i18n.onChange, getLanguage, getLanguage);
  return { t: i18n.bind(namespace, keyPrefix), i18n };
}
