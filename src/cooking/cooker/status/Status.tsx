import { memo, useEffect } from 'react';
import { View } from 'react-native';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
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
import { getHolder } from '@/state/guidedCookingV2/heldCooker';
import { usePromise } from '@/state/hooks/usePromise';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { processTypeSelector, sessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useStable } from '@/ui/shared/useStable';
import { ApplianceStatus } from './ApplianceStatus';
import { getStatusData } from './applianceStatus';
import { getPressStep } from './pressStep';
import { useStatusPress } from './useStatusPress';

interface Props {
  deviceId: string;
  handleOpenSetCook: () => void;
}

const NO_DEVICE: DeviceRecord = {};

/** Failures that only this app knows: there is no update of which the cloud could hear that they were seen. */
const OTA_FAILED_STATUS_CODES_FROM_APP: readonly number[] = [
  OtaStatus.CLIENT_STATUS_FAILED,
  OtaStatus.CHECK_FOR_UPDATE_FAILED,
  OtaStatus.FAILED_SEND_COMMAND,
];

/** An update's end is news until somebody has seen it. */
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

/** What the appliance of the screen does, and the way out of what stands in its way. */
export const Status = memo(function Status({ deviceId, handleOpenSetCook }: Props) {
  // Texts are looked up where the status is worked out.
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

  const holder = useAppSelector((state) => getHolder(state, props));
  const sessionId = useAppSelector((state) => sessionIdSelector(state, props)) ?? holder;
  const cookType = useAppSelector((state) => processTypeSelector(state, { processId: sessionId }));
  const showEndCook = useMayEndCook({ deviceId, sessionId });
  const recipeId = device.recipeId === undefined ? undefined : String(device.recipeId);
  const recipeName = useAppSelector((state) =>
    holder
      ? uniqueProcessSelector(state, { processId: holder })?.recipeName
      : recipeNameSelector(state, { recipeId }),
  );
  const ownDeviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const gcConnectedDeviceId = holder ? deviceId : ownDeviceId;

  const scan = usePromise(useAppSelector(({ Bluetooth }) => Bluetooth.scanForDeviceAndConnectState));
  const categoryId = device.category_id || SMART_COOKER_CATEGORY;
  // The cloud has yet to say whether the cooker is there, and nobody is sent to turn it on before that.
  const isAwaited =
    categoryId === SMART_COOKER_CATEGORY && isConnected && device.is_wifi_connected === undefined;
  const clientStatus = isAwaited ? ClientStatus.CONNECTING : linkStatus;
  const { isReconnecting, press } = useStatusPress({ deviceId, categoryId, handleOpenSetCook });

  const situation = { hasTimeDrift, appUpdateNeeded, clientStatus, otaStatus, showEndCook };
  const { statusObject, color } = getStatusData({
    ...situation,
    device,
    name,
    recipeName,
    gcConnectedDeviceId,
    isInternetReachable,
  });
  const isLinked = !!device.state?.gc_link;
  const step = getPressStep({
    ...situation,
    categoryId,
    isConnected,
    operatingState: device.state?.operating_state,
    isRunning,
    isLinked,
    isGuidedHere: !!gcConnectedDeviceId,
    // A guided cook is over for the cooker once the recipe has let go of it.
    hasSession: !!sessionId && (cookType !== COOKING_CATEGORY.GUIDED_COOKING || isLinked),
    hasProbes: !!device.registered_list?.length,
  });
  const onPress = useStable(() => step && press(step));

  if (Object.keys(statusObject).length === 0) return null;
  return (
    <View style={styles.frame}>
      <ApplianceStatus
        {...statusObject}
        variant={color.statusColor}
        textColor={color.textColor}
        iconBackColor={color.iconBackColor}
        iconColor={color.iconColor}
        loading={statusObject.loading || scan.loading || isReconnecting}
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
