/*
 * Chooses what the screen of one oven shows: a link to the recipe that uses it, the running cook,
 * or the page for starting a cook. SmartToaf reads the route and hands the oven's id to
 * ControlOfOven, which reads the store and picks the body. The navigation bar stays the same for
 * all three bodies, and its settings button comes from useSettingsButton.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { OvenActiveCook } from '@/cooking/oven/active/OvenActiveCook';
import { GuidedCookingInProgress } from '@/cooking/oven/cards/GuidedCookingInProgress';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { type ReopenParams, useReopenSettingsDrawer } from '@/devices/settings/useReopenSettingsDrawer';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceDeviceStateSelector,
  deviceNameSelector,
  hasNewUpdateSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { recipeIdFromDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { applianceStateSelector, hasProcessSelector, sessionIdSelector } from '@/state/process/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { Landing } from './Landing';

interface Props {
  route: { params?: ReopenParams };
}

/** Screen that shows and controls a mini oven. */
export function SmartToaf({ route: { params } }: Props) {
  const { deviceId = '', reopenSettingsDrawer } = params ?? {};
  useReopenSettingsDrawer({ deviceId, reopenSettingsDrawer });
  // The key resets the state when a link or a notification opens another oven on this screen.
  return <ControlOfOven key={deviceId} deviceId={deviceId} />;
}

function ControlOfOven({ deviceId }: { deviceId: string }) {
  // One argument object for the selectors below, which all look up data by the oven's id.
  const props = { deviceId };
  useCloseScreenWithAppliance(deviceId);
  const name = useAppSelector((state) => deviceNameSelector(state, props));
  const recipeId = useAppSelector((state) => recipeIdFromDeviceIdSelector(state, props));
  const hasActiveCook = useAppSelector((state) => hasProcessSelector(state, props));
  // Whether the cook still waits for Start on the oven and can be cancelled.
  const isBlocked = useAppSelector((state) => {
    // Takes two steps: the oven's id leads to the session, and the session's id leads to the state
    // of the appliance.
    const processId = sessionIdSelector(state, props);
    return applianceStateSelector(state, { processId }) === ApplianceSessionState.ATTENDED_BLOCK;
  });
  // Runs for all three bodies, and is told whether this screen is the focused one.
  useApplianceStateHandler({ deviceId, hasActiveCook, isFocused: useIsFocused() });
  const settingsButton = useSettingsButton(deviceId);

  // The order matters. A recipe comes first, even if the oven is cooking, because the cook is then
  // controlled from the recipe. A cook that still waits for Start counts as no cook here, so the
  // user can choose another one.
  function getBody() {
    if (recipeId) return <GuidedCookingInProgress recipeId={recipeId} />;
    return hasActiveCook && !isBlocked ? (
      <OvenActiveCook deviceId={deviceId} />
    ) : (
      <Landing deviceId={deviceId} />
    );
  }
  // The wrapper doesn't scroll because Landing contains its own ScrollView. It adds padding just
  // for the recipe link; Landing sets its own.
  return (
    <ViewWrapper
      navBar={
        <NavBar
          title={name}
          leftComponent="backButton"
          hasBorderBottom={false}
          rightComponent={settingsButton}
        />
      }
      hasPaddingForChildren={!!recipeId}
      isScrollable={false}
    >
      {getBody()}
    </ViewWrapper>
  );
}

/**
 * Returns the props of the settings button and, as a side effect, looks for an update of the oven.
 */
function useSettingsButton(deviceId: string) {
  const { t } = useTranslation('components');
  const { checkForUpdate } = useSliceActions('Device');
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // Converted to a boolean because the stored flag can be a number such as 1.
  const hasNewUpdate = useAppSelector((state) => !!hasNewUpdateSelector(state, { deviceId }));
  const isUpdating = useAppSelector(
    (state) => deviceDeviceStateSelector(state, { deviceId }) === DeviceState.OTA_IN_PROGRESS,
  );
  // Asks again when the oven changes or when a known update disappears, for example after it was
  // installed. While an update is known, there is nothing to ask.
  useEffect(() => {
    if (!hasNewUpdate) checkForUpdate({ deviceId });
  }, [hasNewUpdate, deviceId, checkForUpdate]);

  // During the installation the update is still known, but announcing it would ask the user for
  // something that is already happening.
  const hasBadge = hasNewUpdate && !isUpdating;
  // Either false or the translated text. The label below drops false, so it becomes "Appliance
  // Settings, Update Available" or just "Appliance Settings" without a stray comma.
  const update = hasBadge && t('applianceDetailList.updateAvailable');
  return {
    icon: 'settings',
    hasBadge,
    accessibilityLabel: [t('applianceDetails.applianceSettings'), update].filter(Boolean).join(', '),
    onPress() {
      logClick(SCREENS.OVEN_CONTROL, {
        feature_code: 'quick_settings',
        component_name: ComponentNames.quick_settings.quick_settings_button,
        component_content_id: deviceId,
        model_number,
      });
      modalPortal.show('DeviceSettingsDrawer', { deviceId });
    },
  } as const;
}
