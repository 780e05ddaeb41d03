import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';

/** Error message without a retry button. Use `LoadFailure` if the request can be repeated. */
export const DefaultError = memo(function DefaultError() {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return <PageError isFailure={true} text={t('somethingWentWrong')} />;
});
