import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';

/** For what can't be asked for again; everything else is a `LoadFailure`. */
export const DefaultError = memo(function DefaultError() {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  return <PageError isFailure={true} text={t('somethingWentWrong')} />;
});
