import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { AppSliceState, MeasurementPreference } from './types';

/** `shouldOpenSettings`: if the permission is denied, open the app's page in the phone's settings. */
type PermissionRequest = { shouldOpenSettings?: boolean } | undefined;

export interface CampaignTags {
  source?: string;
  medium?: string;
  campaign?: string;
}

export const appActionCreators = {
  setAppState: createAction<Partial<AppSliceState>>('APP_SET_STATE'),
  loadDeviceInfo: createAction('APP_LOAD_DEVICE_INFO'),
  checkBluetoothRequirements: createAction('APP_CHECK_BLUETOOTH_REQUIREMENTS'),
  checkBluetoothRequirementsSuccess: createAction('APP_CHECK_BLUETOOTH_REQUIREMENTS_SUCCESS'),
  checkBluetoothRequirementsFailed: createAction<PromiseError>('APP_CHECK_BLUETOOTH_REQUIREMENTS_FAILED'),
  turnOnAndroidBluetoothRequirements: createAction('APP_ANDROID_BLUETOOTH_REQUIREMENTS'),
  turnOnAndroidBluetoothRequirementsSuccess: createAction('APP_ANDROID_BLUETOOTH_REQUIREMENTS_SUCCESS'),
  turnOnAndroidBluetoothRequirementsFailed: createAction<PromiseError>(
    'APP_ANDROID_BLUETOOTH_REQUIREMENTS_FAILED',
  ),
  requestNotificationPermission: createAction<PermissionRequest>('APP_REQUEST_NOTIFICATION_PERMISSION'),
  requestCriticalAlertPermission: createAction<PermissionRequest>('APP_REQUEST_CRITICAL_ALERT_PERMISSION'),
  displayTabbar: createAction<boolean>('DISPLAY_TABBAR'),
  setWaitingForConnection: createAction<boolean>('APP_SET_WAITING_FOR_CONNECTION'),
  setTheme: createAction<ThemeType>('SET_APP_THEME_TYPE'),
  /** Loads the stored theme and dispatches it with `setTheme`. */
  getTheme: createAction('GET_APP_THEME_TYPE'),
  setRequestingPermissions: createAction('APP_SET_REQUESTING_PERMISSIONS'),
  clearRequestingPermissions: createAction('APP_CLEAR_REQUESTING_PERMISSIONS'),
  setUtmTags: createAction<CampaignTags>('APP_SET_UTM_TAGS'),
  removeUtmTags: createAction('APP_REMOVE_UTM_TAGS'),
  setHasTimeDrift: createAction<boolean>('APP_SET_HAS_TIME_DRIFT'),
  setMeasurementPreference: createAction<MeasurementPreference>('APP_SET_MEASUREMENT_PREFERENCE'),
};
