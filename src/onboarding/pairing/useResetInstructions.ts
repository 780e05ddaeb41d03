import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Shows how an appliance is reset. From there people go back to the search, to pair it again. */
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
