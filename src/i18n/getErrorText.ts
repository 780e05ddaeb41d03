import type { PromiseError } from '@/base/errors';
import { i18n, type Translate } from './i18n';
import { isServiceLanguage } from './languages';

/** Returns the text that tells the user about a failed request. */
export const getErrorText = (
  error: Partial<PromiseError> | null | undefined,
  t: Translate = i18n.t,
): string | undefined =>
  // Use `message` if `translationKey` is missing or an empty string.
  error?.translationKey ? t(error.translationKey, error.translationVariables) : error?.message;

/**
 * Returns the text that tells the user about a failed GraphQL request. If the service has refused the request, this is
 * the service's explanation. The services only write English, so users of other languages get a general text. All users
 * get the general text if the connection has failed.
 */
export function getServiceErrorText(
  error: { name?: string; message?: string } | null | undefined,
): string | undefined {
  if (!error) return undefined;
  const isServiceError = !(error instanceof Error) || error.name === 'CombinedGraphQLErrors';
  return isServiceError && isServiceLanguage(i18n.language)
    ? error.message
    : i18n.t('error.somethingWentWrong');
}
