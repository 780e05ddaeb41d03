import type { PromiseError } from '@/base/errors';
import { i18n, type Translate } from './i18n';

/** What the user reads of a request's error. */
export const getErrorText = (
  error: Partial<PromiseError> | null | undefined,
  t: Translate = i18n.t,
): string | undefined =>
  // A failure without a key of its own may carry an empty one.
  error?.translationKey ? t(error.translationKey, error.translationVariables) : error?.message;
