/*
 * Gives components a function that turns an error into translated text, renewed only when `t`
 * changes.
 */
import { useCallback } from 'react';
import type { PromiseError } from '@/base/errors';
import { getErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';

export function useErrorTranslation() {
  const { t } = useTranslation();
  return useCallback((error: Partial<PromiseError> | null | undefined) => getErrorText(error, t), [t]);
}
