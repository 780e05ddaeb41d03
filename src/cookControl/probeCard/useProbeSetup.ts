/*
 * Shows a drawer with two ways to set up a cook, manual or from presets. The hook supplies
 * translation and navigation, and the function it returns reads the store when called, so the
 * component using it does not subscribe to the hub.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { getStore } from '@/state/access/store';
import { isHubReachable } from '@/state/device/connectivity';
import { deviceSelector } from '@/state/device/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface ProbeIds {
  /** The hub. */
  deviceId: string;
  probeAddress: string;
}

/**
 * Offers to set up a cook for a probe that has none. `ProbeCardDrawer` will do it with the probe's picture and battery;
 * this is the only place that has to know.
 */
export function useProbeSetup() {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerApplianceCard' });
  const { navigate } = useAppNavigation();

  return ({ deviceId, probeAddress }: ProbeIds) => {
    const state = getStore().getState();
    // For a hub that is not in the store, the model number is simply undefined and the drawer
    // still opens.
    const hub = deviceSelector(state, { deviceId }) ?? {};
    const analytics = { model_number: hub.device?.model_number, screen_content_id: probeAddress };
    // Calling `open` only builds a press handler. It runs while the buttons are being made, but
    // logging and navigation wait for the press.
    const open = (content: 'manual' | 'presets') => () => {
      logClick(SCREENS.COOK_CONTROL_MAIN, {
        component_name: ComponentNames.probe_drawer_setup_cook,
        feature_code: 'cook_control',
        component_content: content,
      });
      navigate(SCREENS.SETUP_COOK_MODAL, {
        screen: content === 'manual' ? SCREENS.THERMOMETER_MANUAL : SCREENS.PRESETS,
        params: { deviceId, probeAddress, analytics },
      });
    };
    // Reachability changes the title alone; both buttons are offered either way. The title is a
    // finished string, so it does not follow a connection change while the drawer is open.
    modalPortal.show('InfoDrawer', {
      title: t(isHubReachable(hub, clientStatusSelector(state)) ? 'setupCook' : 'planACook'),
      buttons: [
        { children: t('manual'), variant: 'tertiaryOnSurface', closeOnPress: true, onPress: open('manual') },
        {
          children: t('presets'),
          variant: 'tertiaryOnSurfaceAccent',
          closeOnPress: true,
          onPress: open('presets'),
        },
      ],
    });
  };
}
