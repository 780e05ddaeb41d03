/*
 * Gathers the state and rules that the details screens of all appliances share. The appliance's
 * data comes from the store, the removal and reset requests are tracked separately, and their
 * results decide when the screen closes. Row components ask the returned functions whether a row
 * is shown, what a press does and whether it has an arrow. Two further hooks build the connect
 * button and the placeholder values from the same appliance data.
 */
import { useEffect, useMemo, useState } from 'react';
import { getFamily } from '@/base/catalogue/appliances';
import type { ApplianceDetailsRow } from '@/devices/sharing/applianceDetails';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { formatPercent } from '@/i18n/formatPercent';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logEvent, setScreen } from '@/platform/analytics';
import { toSupportedLanguage } from '@/platform/locale';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useCloseScreenWhen } from '@/state/hooks/useCloseScreenWhen';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { ViewWrapperProps } from '@/ui/shared/screen/ViewWrapper';
import { type ApplianceData, useAppliance } from './useAppliance';
import { useRemovalRequest } from './useRemovalRequest';

export interface DetailsParams {
  deviceId: string;
  /** Whether to open the main tabs instead of the previous screen once the appliance was removed. */
  popToTop?: boolean;
  /** Additional attributes of the screen's view event. */
  analytics?: Record<string, unknown>;
}

export interface ApplianceDetailsProps {
  route: { params: DetailsParams };
}

export type PressedRow = Pick<ApplianceDetailsRow, 'actionType' | 'key'>;

/**
 * Returns what the details of all kinds of appliances need: the appliance's data, the user's permissions and the state
 * of a removal or reset. Closes the screen when the appliance is removed.
 */
export function useApplianceDetails({ deviceId, popToTop, analytics }: DetailsParams) {
  // After the record is gone, this still holds the last known data, so the values below stay valid
  // until the screen has closed.
  const { appliance, isRemoved } = useAppliance(deviceId);
  const { role, isConnected, hasNewUpdate, modelNumber } = appliance;
  const { checkForUpdate } = useSliceActions('Device');
  const translateError = useErrorTranslation();

  // The slice's state may describe a request for another appliance, so it is narrowed to this one
  // by its id.
  const removal = useRemovalRequest(
    useAppSelector((state) => state.Device.removeDeviceState),
    deviceId,
  );
  const reset = useRemovalRequest(
    useAppSelector((state) => state.Device.resetDeviceState),
    deviceId,
  );
  const isRemoving = Boolean(removal?.loading);
  const isResetting = Boolean(reset?.loading);
  const isBusy = isRemoving || isResetting;

  const [isShareRemoved, setIsShareRemoved] = useState(false);
  // A record that vanishes during a running request doesn't close the screen by itself: the
  // request's result decides. Without a request, for example after a removal elsewhere, the
  // missing record is enough.
  useCloseScreenWhen(
    Boolean(removal?.data || reset?.data || isShareRemoved || (isRemoved && !isBusy)),
    popToTop,
  );

  // The effect compares analytics by reference. Callers must pass a stable object, or each render
  // sends another screen event.
  useEffect(() => {
    setScreen({ screen_name: SCREENS.APPLIANCE_DETAILS, ...analytics, extra_attributes: { role } });
  }, [analytics, role]);

  // Checks again whenever the appliance reconnects, and stops once an update is known.
  useEffect(() => {
    if (isConnected && !hasNewUpdate) checkForUpdate({ deviceId });
  }, [isConnected, hasNewUpdate, deviceId, checkForUpdate]);

  const { canRead, canWrite } = useRolePermission({ role });
  // A reset error takes precedence over a removal error in the general message, and is also
  // returned separately for the reset dialog.
  return {
    appliance,
    canRead,
    canWrite,
    isRemoving,
    isResetting,
    isBusy,
    resetError: reset?.error ? translateError(reset.error) : undefined,
    error: translateError(reset?.error ?? removal?.error) || undefined,
    // A row without a list of supported models is shown for every model, provided the user may
    // read it.
    hasRow: ({ key, supportedDevice }: ApplianceDetailsRow) =>
      canRead(key) && (supportedDevice?.includes(modelNumber) ?? true),
    /** Returns the action of a row. Undefined if the user may only read it. */
    getPress: ({ key, actionType }: ApplianceDetailsRow, onPress: (press: PressedRow) => void) =>
      canWrite(key) && actionType ? () => onPress({ actionType, key }) : undefined,
    // Rows with other action types can still be pressed but get no arrow.
    hasArrow: ({ key, actionType }: ApplianceDetailsRow) =>
      canWrite(key) && (actionType === 'navigate' || actionType === 'drawer'),
    removeSharedAppliance: () =>
      modalPortal.show('RemoveSharedApplianceDrawer', {
        deviceId,
        sharedDeviceId: appliance.sharedDeviceId,
        // The drawer reports success through this callback, which sets the flag that closes the
        // screen.
        onSuccess: () => setIsShareRemoved(true),
      }),
  };
}

export type ApplianceDetailsState = ReturnType<typeof useApplianceDetails>;

/** Returns the footer button that connects the appliance. Empty while the appliance is connected. */
export function useConnectButton(deviceId: string, { isConnected, modelNumber }: ApplianceData) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const { connect } = useSliceActions('Device');
  // Memoized so that the footer keeps its identity until the connection, the model or the texts
  // change.
  return useMemo((): ViewWrapperProps['footer'] => {
    // Offer no connection for appliances that this app can't control.
    if (isConnected || !getFamily(modelNumber)) return [];
    const onPress = () => {
      connect({ deviceId, modelNumber });
      logEvent('reconnect_appliance', { screen_location: 'my_appliances' });
    };
    return [{ children: t('connectButton'), onPress }];
  }, [isConnected, connect, deviceId, modelNumber, t]);
}

/** Returns the values for the placeholders in the texts of the rows. */
export function useStringParams(deviceId: string, appliance: ApplianceData, ownerEmail: string) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const { t: tCommon } = useTranslation();
  const { batteryLevel, language = '' } = appliance;
  // Compares with undefined because a level of 0 is a valid reading. A connected hub at 64 shows
  // 64 percent, and a disconnected one shows dashes even if a level is still stored.
  const isBatteryKnown = appliance.isConnected && batteryLevel !== undefined;
  // The keys are the placeholder names used in the row texts, so renaming one here breaks the
  // texts that contain it.
  return {
    device_name: appliance.name,
    wifi_option: appliance.isWifiConnected ? appliance.ssid : t('disconnected'),
    bt_status: t(appliance.isBtConnected ? 'connected' : 'disconnected'),
    hub_battery_level: isBatteryKnown ? formatPercent(batteryLevel) : '- - -',
    model_number: appliance.modelNumber,
    serial_number: appliance.serialNumber,
    hw_version: appliance.hardwareVersion,
    manifest_version: appliance.firmwareVersion,
    device_id: deviceId,
    weight_unit: t(appliance.isWeighedInGrams ? 'grams' : 'ounces'),
    screen_brightness: formatPercent(appliance.brightness),
    owner_email: ownerEmail,
    language_settings: tCommon(`language.${toSupportedLanguage(language)}`),
  };
}

type StringParams = ReturnType<typeof useStringParams>;

export interface DetailsRowProps {
  item: ApplianceDetailsRow;
  stringParams: StringParams;
  deviceId: string;
  details: ApplianceDetailsState;
  handleItemOnPress: (press: PressedRow) => void;
}
