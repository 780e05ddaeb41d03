import type { PromiseError } from '@/base/errors';
import { DEFAULT_LANGUAGE } from '@/platform/locale';
import { i18n, type Translate } from './i18n';

/** What the user reads of a request's error. */
export const getErrorText = (
  error: Partial<PromiseError> | null | undefined,
  t: Translate = i18n.t,
): string | undefined =>
  // A failure without a key of its own may carry an empty one.
  error?.translationKey ? t(error.translationKey, error.translationVariables) : error?.message;

/** The same of a service that says in English alone why it refuses. In another language that is no text for a screen. */
export function getServiceErrorText(error: { message?: string } | null | undefined): string | undefined {
  if (!error) return undefined;
  return i18n.language === DEFAULT_LANGUAGE ? error.message : i18n.t('error.somethingWentWrong');
}
