import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';

export const DefaultError = memo(function DefaultError() {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return <PageError text={t('somethingWentWrong')} />;
});
