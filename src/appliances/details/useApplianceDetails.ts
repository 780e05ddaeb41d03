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
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useLeaving } from '@/state/hooks/useLeaving';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { ViewWrapperProps } from '@/ui/shared/screen/ViewWrapper';
import { type ApplianceFacts, useAppliance } from './useAppliance';
import { useOwnRequest } from './useOwnRequest';

export interface DetailsParams {
  deviceId: string;
  /** Once the appliance is gone the first page follows, instead of the one before. */
  popToTop?: boolean;
  /** Goes with the report that the screen was opened. */
  analytics?: Record<string, unknown>;
}

export interface ApplianceDetailsProps {
  route: { params: DetailsParams };
}

/** What pressing a row asks for. */
export type RowPress = Pick<ApplianceDetailsRow, 'actionType' | 'key'>;

/** What the details of all appliances have in common: what they know, whom they show it, and when they close. */
export function useApplianceDetails({ deviceId, popToTop, analytics }: DetailsParams) {
  const { appliance, isGone } = useAppliance(deviceId);
  const { role, isConnected, hasNewUpdate, modelNumber } = appliance;
  const { checkForUpdate } = useSliceActions('Device');
  const translateError = useErrorTranslation();

  const removal = useOwnRequest(
    useAppSelector((state) => state.Device.removeDeviceState),
    deviceId,
  );
  const reset = useOwnRequest(
    useAppSelector((state) => state.Device.resetDeviceState),
    deviceId,
  );
  const isRemoving = Boolean(removal?.loading);
  const isResetting = Boolean(reset?.loading);
  const isBusy = isRemoving || isResetting;

  const [isGivenBack, setIsGivenBack] = useState(false);
  useLeaving(Boolean(removal?.data || reset?.data || isGivenBack || (isGone && !isBusy)), popToTop);

  useEffect(() => {
    setScreen({ screen_name: SCREENS.APPLIANCE_DETAILS, ...analytics, extra_attributes: { role } });
  }, [analytics, role]);

  useEffect(() => {
    if (isConnected && !hasNewUpdate) checkForUpdate({ deviceId });
  }, [isConnected, hasNewUpdate, deviceId, checkForUpdate]);

  const { canRead, canWrite } = useRolePermission({ role });
  return {
    appliance,
    canRead,
    canWrite,
    isRemoving,
    isResetting,
    isBusy,
    resetError: reset?.error ? translateError(reset.error) : undefined,
    error: translateError(reset?.error ?? removal?.error) || undefined,
    /** Whether the user is shown a row, and it fits the appliance. */
    hasRow: ({ key, supportedDevice }: ApplianceDetailsRow) =>
      canRead(key) && (supportedDevice?.includes(modelNumber) ?? true),
    /** Without a way to use a row it only informs. */
    getPress: ({ key, actionType }: ApplianceDetailsRow, onPress: (press: RowPress) => void) =>
      canWrite(key) && actionType ? () => onPress({ actionType, key }) : undefined,
    hasArrow: ({ key, actionType }: ApplianceDetailsRow) =>
      canWrite(key) && (actionType === 'navigate' || actionType === 'drawer'),
    /** Ends a guest's use of the appliance. */
    giveBack: () =>
      modalPortal.show('RemoveSharedApplianceDrawer', {
        deviceId,
        sharedDeviceId: appliance.sharedDeviceId,
        onSuccess: () => setIsGivenBack(true),
      }),
  };
}

export type ApplianceDetailsView = ReturnType<typeof useApplianceDetails>;

/** The button at the foot while the appliance is out of reach. */
export function useConnectButton(deviceId: string, { isConnected, modelNumber }: ApplianceFacts) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const { connect } = useSliceActions('Device');
  return useMemo((): ViewWrapperProps['footer'] => {
    // The search is for appliances that this app controls.
    if (isConnected || !getFamily(modelNumber)) return [];
    const onPress = () => {
      connect({ deviceId, modelNumber });
      logEvent('reconnect_appliance', { screen_location: 'my_appliances' });
    };
    return [{ children: t('connectButton'), onPress }];
  }, [isConnected, connect, deviceId, modelNumber, t]);
}

/** What the names in braces of the rows' values stand for. */
export function useStringParams(deviceId: string, appliance: ApplianceFacts, ownerEmail: string) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const { t: tCommon } = useTranslation();
  const { batteryLevel, language = '' } = appliance;
  const isBatteryKnown = appliance.isConnected && batteryLevel !== undefined;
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

export interface RowProps {
  item: ApplianceDetailsRow;
  stringParams: StringParams;
  deviceId: string;
  details: ApplianceDetailsView;
  handleItemOnPress: (press: RowPress) => void;
}
