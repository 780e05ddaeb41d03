import { useSyncExternalStore } from 'react';
import { i18n, type Translate } from './i18n';
import type { Namespace } from './keys';

const getLanguage = () => i18n.language;

/** The texts of a namespace, under a key prefix if one is given. The view is drawn again when the language changes. */
export function useTranslation<N extends Namespace = 'common', const P extends string = ''>(
  namespace?: N,
  { keyPrefix }: { keyPrefix?: P } = {},
): { t: Translate<N, P>; i18n: typeof i18n } {
  useSyncExternalStore(i18n.onChange, getLanguage, getLanguage);
  return { t: i18n.bind(namespace, keyPrefix), i18n };
}
