/*
 * Offers to continue the setup of a manual cook on a mini oven. The button exists only while the
 * device list contains such an oven. Pressing it logs the click and opens a drawer for choosing
 * one, and the choice leads to the oven's cook setup with the temperatures, the rest time and one
 * probe passed along.
 */
import { SMART_TOAF_MODEL_PREFIX as MINI_OVEN } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { useConnectivity } from '@/state/device/useConnectivity';
import type { NavBarButtonProps } from '@/ui/design/navBar/NavBarButton';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { CookingParams } from './cookingParams';
import type { ProbeEntry } from './probeEntry';

interface Setup {
  cookingParams: CookingParams;
  selectedProbes: readonly ProbeEntry[];
  /** Passed on to the oven's set-up unchanged. */
  analytics: object | undefined;
}

/** Returns a button that takes the settings over to a mini oven's cook. Undefined if there is no oven. */
export function useMiniOvenButton({
  cookingParams,
  selectedProbes,
  analytics,
}: Setup): NavBarButtonProps | undefined {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  const { navigate } = useAppNavigation();
  const hasOven = useConnectivity(
    MINI_OVEN,
    ({ getCategoryDevicesSorted }) => getCategoryDevicesSorted(true).length > 0,
  );
  // This return has to stay below the hook calls, because React needs the same hooks in the same
  // order at each render.
  if (!hasOven) return undefined;

  // The rest time defaults to 0, because multiplying undefined by 60 below would give NaN. 5
  // minutes are passed on as 300 seconds.
  const { targetTemp, removeTemp, restTime = 0 } = cookingParams;
  const selectOven = () => {
    logClick(SCREENS.THERMOMETER_MANUAL, {
      component_name: 'link_mini_oven_button',
      feature_code: 'cook_control_manual',
    });
    modalPortal.show('SelectDeviceDrawer', {
      modelNumber: MINI_OVEN,
      allowSelectingDisconnected: true,
      showProbeLimitWarning: selectedProbes.length > 1,
      // Only the first chosen probe goes along, even if several are selected. With none selected,
      // its address is undefined.
      onDeviceSelected: ({ device_id: deviceId = '' }) =>
        navigate(SCREENS.SETUP_COOK_MODAL, {
          screen: SCREENS.OVEN_COOKING_FUNCTIONS,
          params: {
            deviceId,
            probeSettings: { targetTemp, removeTemp, restTime: restTime * 60 },
            analytics,
            probeAddress: selectedProbes[0]?.address,
          },
        }),
    });
  };
  return {
    icon: 'addMiniOven',
    accessibilityLabel: t('cookInMiniOven'),
    backgroundColor: 'surfacePrimaryCard',
    onPress: selectOven,
  };
}
