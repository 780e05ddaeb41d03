import { useCallback } from 'react';
import type { PromiseError } from '@/base/errors';
import { getErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';

/** Returns a function that turns a request's error into a text for the user. */
export function useErrorTranslation() {
  const { t } = useTranslation();
  return useCallback((error: Partial<PromiseError> | null | undefined) => getErrorText(error, t), [t]);
}
