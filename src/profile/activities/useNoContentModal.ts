import { useTranslation } from '@/i18n/useTranslation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Returns a function that tells the user that the content no longer exists. */
export function useNoContentModal(): () => void {
  const { t } = useTranslation('portal', { keyPrefix: 'noContentModal' });
  return () =>
    void modalPortal.show('InfoModal', {
      size: 'small',
      title: t('title'),
      description: t('description'),
      buttons: [{ text: t('button'), closeOnPress: true }],
    });
}
