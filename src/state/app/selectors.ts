import { createSelector } from '@/state/access/createSelector';
import type { RootState } from '@/state/slices';
import { ThemeTypes } from '@/ui/design/tokens/names';

export const notificationEnabledSelector = (state: RootState) => state.App.notificationEnabled;
export const notificationSettingsSelector = (state: RootState) => state.App.notificationSettings;
export const androidPhoneLocationSelector = (state: RootState) => state.App.androidPhoneLocationEnabled;
export const androidAppLocationSelector = (state: RootState) => state.App.androidAppLocationEnabled;
export const androidScanAndConnectSelector = (state: RootState) => state.App.androidScanAndConnectEnabled;
export const iosBluetoothPeripheralSelector = (state: RootState) => state.App.iosBluetoothPeripheralEnabled;
export const deviceInfoSelector = (state: RootState) => state.App.deviceInfo;
export const themeSelector = (state: RootState) => state.App.theme || ThemeTypes.DARK;
export const logoutCounterSelector = (state: RootState) => state.App.logoutCounter;
export const hasTimeDriftSelector = (state: RootState) => state.App.hasTimeDrift;
export const measurementPreferenceSelector = (state: RootState) => state.App.measurementPreference;

export const androidBluetoothRequirementsSelector = createSelector(
  [androidPhoneLocationSelector, androidAppLocationSelector, androidScanAndConnectSelector],
  (androidPhoneLocationEnabled, androidAppLocationEnabled, androidScanAndConnectEnabled) => ({
    androidPhoneLocationEnabled,
    androidAppLocationEnabled,
    androidScanAndConnectEnabled,
  }),
);
