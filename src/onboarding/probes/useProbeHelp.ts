/*
 * Provides the help for the step that registers probes, as modals opened on demand. The general
 * information is only text, while the tips lead on to the troubleshooting screen and the notice
 * about incompatible probes to an update that the caller supplies. Nothing is shown until one of
 * the returned functions is called.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getStore } from '@/state/access/store';
import { categoryIdByShortCodeSelector, deviceCategorySelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Returns functions that open help about the probes in a hub's docks. */
export function useProbeHelp(nestLimit: number) {
  const { t: tInfo } = useTranslation('portal', { keyPrefix: 'registerProbeInfoModal' });
  const { t: tTips } = useTranslation('portal', { keyPrefix: 'dontSeeProbeDrawer' });
  const { t: tFirmware } = useTranslation('portal', { keyPrefix: 'incompatibleFirmwareModal' });
  const { t: tCommon } = useTranslation('common', { keyPrefix: 'deviceCategoryName' });
  const navigation = useAppNavigation();

  // Reads the store when the button is pressed instead of subscribing to it, so changes to the
  // categories don't render the calling screen again.
  function openHelp() {
    const state = getStore().getState();
    const deviceCategoryId = categoryIdByShortCodeSelector(state, { shortCode: 'ST' });
    const category = deviceCategorySelector(state, { deviceCategoryId });
    navigation.navigate(SCREENS.TROUBLESHOOTING, {
      deviceCategoryId,
      title: tCommon('ST'),
      analytics: { screen_content: category?.name },
    });
  }

  return {
    showInfo() {
      modalPortal.show('InfoModal', { isInfo: true, size: 'small', description: tInfo('description') });
    },
    showTips() {
      modalPortal.show('InfoDrawer', {
        title: tTips('title', { count: nestLimit }),
        bodyText: tTips('description'),
        bodyTextAlign: 'auto',
        buttons: [{ children: tTips('button'), variant: 'secondary', closeOnPress: true, onPress: openHelp }],
      });
    },
    // `probeNumber` can hold several numbers, already joined, such as '2,3'. The first button
    // closes the modal and runs `openUpdate`; the second only closes it.
    showIncompatible(probeNumber: string, openUpdate: () => void) {
      modalPortal.show('InfoModal', {
        title: tFirmware('title'),
        description: tFirmware('description', { probeNumber }),
        buttons: [
          { text: tFirmware('button'), closeOnPress: true, onPress: openUpdate },
          { text: tFirmware('button2'), closeOnPress: true },
        ],
      });
    },
  };
}
