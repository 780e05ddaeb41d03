import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Returns a function that explains how to reset the appliance. The explanation leads back to the search, so that the
 * appliance can be paired again.
 */
export function useResetInstructions(deviceCategory: string) {
  const { t } = useTranslation('portal', { keyPrefix: 'factoryResetInstructionDrawer' });
  return () => {
    modalPortal.show('InfoDrawer', {
      title: t('title'),
      bodyText: t('body', { context: DeviceCategoryShortCodeMap[deviceCategory] }),
      bodyTextAlign: 'auto',
      buttons: [{ children: t('button'), variant: 'secondary', closeOnPress: true, onPress: goBack }],
    });
  };
}
