import { memo, useEffect } from 'react';
import { View } from 'react-native';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import {
  deviceOtaStateSelector,
  deviceSelector,
  distinctNameSelector,
  isDeviceRunningSelector,
} from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { useDevice } from '@/state/device/useDevice';
import { currentDeviceIdSelector, recipeNameSelector } from '@/state/guidedCooking/selectors';
import { getReservingSessionId } from '@/state/guidedCookingV2/reservedCooker';
import { usePromise } from '@/state/hooks/usePromise';
import { isInternetReachableSelector, isReconnectingSelector } from '@/state/network/selectors';
import {
  isCookEndingSelector,
  processTypeSelector,
  sessionIdSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { ApplianceStatus } from './ApplianceStatus';
import { getStatusAction } from './statusAction';
import { getStatusData } from './statusData';
import { useStatusAction } from './useStatusAction';

interface Props {
  deviceId: string;
  handleOpenSetCook: () => void;
}

const NO_DEVICE: DeviceRecord = {};

/**
 * Statuses of firmware updates that failed in the app. The cloud has no record of these failures, so they can't be
 * marked as seen there.
 */
const OTA_FAILED_STATUS_CODES_FROM_APP: readonly number[] = [
  OtaStatus.CLIENT_STATUS_FAILED,
  OtaStatus.CHECK_FOR_UPDATE_FAILED,
  OtaStatus.FAILED_SEND_COMMAND,
];

/** Marks the result of a finished firmware update as seen. */
function useUpdateSeen(deviceId: string, otaStatus: number | null): void {
  const { otaReset, updateOtaStatus } = useSliceActions('Device');
  useEffect(() => {
    if (deviceOtaStateSelector(getStore().getState(), { deviceId })) otaReset({ deviceId });
  }, [otaReset, deviceId]);
  useEffect(() => {
    const isOver = otaStatus === OtaStatus.SUCCESS || hasOtaFailed(otaStatus);
    if (!isOver || OTA_FAILED_STATUS_CODES_FROM_APP.includes(otaStatus)) return;
    updateOtaStatus({ deviceId, ota: { is_new: false } });
  }, [updateOtaStatus, deviceId, otaStatus]);
}

/** Banner with the status of the screen's appliance. Its button offers a solution if there is a problem. */
export const Status = memo(function Status({ deviceId, handleOpenSetCook }: Props) {
  // Also re-renders the banner when the language changes, because `getStatusData` reads the translations without a
  // hook.
  const { t } = useTranslation('components', { keyPrefix: 'applianceStatus.actions' });
  const styles = useStyles();
  const props = { deviceId };
  const device = useAppSelector((state) => deviceSelector(state, props)) ?? NO_DEVICE;
  const name = useAppSelector((state) => distinctNameSelector(state, props));
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const linkStatus = useAppSelector(clientStatusSelector);
  const isInternetReachable = useAppSelector(isInternetReachableSelector) === true;
  const hasTimeDrift = !!useAppSelector(hasTimeDriftSelector);
  const { isConnected, otaStatus, appVersionNotCompatibleWithFW: appUpdateNeeded } = useDevice(props);
  useUpdateSeen(deviceId, otaStatus);

  const reservingSessionId = useAppSelector((state) => getReservingSessionId(state, props));
  const sessionId = useAppSelector((state) => sessionIdSelector(state, props)) ?? reservingSessionId;
  const isCookEnding = useAppSelector((state) =>
    isCookEndingSelector(state, { sessionId: sessionId ?? device.state?.session_id }),
  );
  const cookType = useAppSelector((state) => processTypeSelector(state, { processId: sessionId }));
  const showEndCook = useCanEndCook({ deviceId, sessionId });
  const recipeId = device.recipeId === undefined ? undefined : String(device.recipeId);
  const recipeName = useAppSelector((state) =>
    reservingSessionId
      ? uniqueProcessSelector(state, { processId: reservingSessionId })?.recipeName
      : recipeNameSelector(state, { recipeId }),
  );
  const ownDeviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const gcConnectedDeviceId = reservingSessionId ? deviceId : ownDeviceId;

  const scan = usePromise(useAppSelector(({ Bluetooth }) => Bluetooth.scanForDeviceAndConnectState));
  const categoryId = device.category_id || SMART_COOKER_CATEGORY;
  // True until the cloud has reported whether the cooker is online. Until then, the app doesn't ask the user to turn it
  // on.
  const isAwaited =
    categoryId === SMART_COOKER_CATEGORY && isConnected && device.is_wifi_connected === undefined;
  const clientStatus = isAwaited ? ClientStatus.CONNECTING : linkStatus;
  const isReconnectingToCloud = useAppSelector(isReconnectingSelector);
  const { isReconnecting, press } = useStatusAction({ deviceId, categoryId, handleOpenSetCook });

  const situation = { hasTimeDrift, appUpdateNeeded, clientStatus, otaStatus, showEndCook };
  const { statusObject, color } = getStatusData({
    ...situation,
    // While the app reconnects to the cloud, only the text says so. The button still offers to connect.
    ...(isReconnectingToCloud && { clientStatus: ClientStatus.CONNECTING }),
    device,
    name,
    recipeName,
    gcConnectedDeviceId,
    isInternetReachable,
  });
  const isLinked = !!device.state?.gc_link;
  const step = getStatusAction({
    ...situation,
    categoryId,
    isConnected,
    operatingState: device.state?.operating_state,
    isRunning,
    isLinked,
    isGuidedHere: !!gcConnectedDeviceId,
    // Don't count the cook of a guided recipe that no longer uses the cooker.
    hasSession: !!sessionId && (cookType !== COOKING_CATEGORY.GUIDED_COOKING || isLinked),
    hasProbes: !!device.registered_list?.length,
  });
  const isEnding = isCookEnding && (step === 'endCook' || step === 'askToEnd');
  const onPress = useStableCallback(() => step && press(step));

  if (Object.keys(statusObject).length === 0) return null;
  return (
    <View style={styles.frame}>
      <ApplianceStatus
        {...statusObject}
        variant={color.statusColor}
        textColor={color.textColor}
        iconBackColor={color.iconBackColor}
        iconColor={color.iconColor}
        loading={statusObject.loading || scan.loading || isReconnecting || isEnding}
        disabled={isEnding}
        progressPercent={otaStatus === OtaStatus.LOADING ? device.ota_session?.progress_percent : undefined}
        actionLabel={step && t(step)}
        onPress={step && onPress}
      />
    </View>
  );
});

const useStyles = makeStyles(({ deviceInfo, spacing }) => {
  const inset = deviceInfo.isSmallMobile ? spacing.m : spacing.sm;
  return { frame: { paddingHorizontal: inset, paddingBottom: inset } };
});
