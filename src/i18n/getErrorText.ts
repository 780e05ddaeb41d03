import type { PromiseError } from '@/base/errors';
import { i18n, type Translate } from './i18n';
import { isSpokenByServices } from './languages';

/** What the user reads of a request's error. */
export const getErrorText = (
  error: Partial<PromiseError> | null | undefined,
  t: Translate = i18n.t,
): string | undefined =>
  // A failure without a key of its own may carry an empty one.
  error?.translationKey ? t(error.translationKey, error.translationVariables) : error?.message;

/**
 * The same of a GraphQL service, which says in English alone why it refuses: in another language that is no text for a
 * screen, and what a failed connection says is none in any.
 */
export function getServiceErrorText(
  error: { name?: string; message?: string } | null | undefined,
): string | undefined {
  if (!error) return undefined;
  const isRefusal = !(error instanceof Error) || error.name === 'CombinedGraphQLErrors';
  return isRefusal && isSpokenByServices(i18n.language) ? error.message : i18n.t('error.somethingWentWrong');
}
