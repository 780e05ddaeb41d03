import { useCallback } from 'react';
import type { PromiseError } from '@/base/errors';
import { useTranslation } from '@/i18n/useTranslation';

/** Gives the function that turns a request's error into the text to show. */
export function useErrorTranslation() {
  const { t } = useTranslation();
  return useCallback(
    (error: Partial<PromiseError> | null | undefined): string | undefined =>
      // A failure without a key of its own may carry an empty one.
      error?.translationKey ? t(error.translationKey, error.translationVariables) : error?.message,
    [t],
  );
}
