import { useIsFocused } from '@react-navigation/native';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getStore } from '@/state/access/store';
import { categoryIdByShortCodeSelector, deviceCategorySelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { TroubleshootingBody } from './TroubleshootingBody';

/**
 * Returns a function that shows help for appliances that aren't found, with a link to the category's help pages. The
 * help closes when `hasFoundHub` changes.
 */
export function useTroubleshooting(deviceCategory: string, hasFoundHub = false) {
  const { t } = useTranslation('portal', { keyPrefix: 'troubleshootSetupDeviceDrawer' });
  const { t: tCommon } = useTranslation('common', { keyPrefix: 'deviceCategoryName' });
  const navigation = useAppNavigation();
  // Closes the help when the screen loses the focus, or when a hub is found.
  const own = useCloseDialogWithView(useIsFocused() && `hub found: ${hasFoundHub}`);
  const shortCode = DeviceCategoryShortCodeMap[deviceCategory] ?? 'SC';

  function openHelp() {
    const state = getStore().getState();
    const deviceCategoryId = categoryIdByShortCodeSelector(state, { shortCode });
    const category = deviceCategorySelector(state, { deviceCategoryId });
    navigation.navigate(SCREENS.TROUBLESHOOTING, {
      deviceCategoryId,
      title: tCommon(shortCode),
      analytics: { screen_content: category?.name },
    });
  }

  return () => {
    own(
      modalPortal.show('InfoDrawer', {
        title: t('title', { context: shortCode }),
        ...(shortCode === 'SO'
          ? { bodyText: t('body', { context: shortCode }), bodyTextAlign: 'left' }
          : { bodyComponent: <TroubleshootingBody shortCode={shortCode} /> }),
        buttons: [
          {
            children: t('button', { context: shortCode }),
            variant: 'secondary',
            closeOnPress: true,
            onPress: openHelp,
          },
        ],
      }),
    );
  };
}
