import { afterEach, expect, test, vi } from 'vitest';
import { firstNameSelector } from '@/state/auth/selectors';
import { startTestStore } from '@/testing/testStore';
import { appActionCreators as actions } from './actions';
import { androidBluetoothRequirementsSelector, themeSelector } from './selectors';

afterEach(() => {
  vi.useRealTimers();
});

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    setAppState: 'APP_SET_STATE',
    loadDeviceInfo: 'APP_LOAD_DEVICE_INFO',
    checkBluetoothRequirements: 'APP_CHECK_BLUETOOTH_REQUIREMENTS',
    checkBluetoothRequirementsSuccess: 'APP_CHECK_BLUETOOTH_REQUIREMENTS_SUCCESS',
    checkBluetoothRequirementsFailed: 'APP_CHECK_BLUETOOTH_REQUIREMENTS_FAILED',
    turnOnAndroidBluetoothRequirements: 'APP_ANDROID_BLUETOOTH_REQUIREMENTS',
    turnOnAndroidBluetoothRequirementsSuccess: 'APP_ANDROID_BLUETOOTH_REQUIREMENTS_SUCCESS',
    turnOnAndroidBluetoothRequirementsFailed: 'APP_ANDROID_BLUETOOTH_REQUIREMENTS_FAILED',
    requestNotificationPermission: 'APP_REQUEST_NOTIFICATION_PERMISSION',
    requestCriticalAlertPermission: 'APP_REQUEST_CRITICAL_ALERT_PERMISSION',
    displayTabbar: 'DISPLAY_TABBAR',
    setWaitingForConnection: 'APP_SET_WAITING_FOR_CONNECTION',
    setTheme: 'SET_APP_THEME_TYPE',
    getTheme: 'GET_APP_THEME_TYPE',
    setRequestingPermissions: 'APP_SET_REQUESTING_PERMISSIONS',
    clearRequestingPermissions: 'APP_CLEAR_REQUESTING_PERMISSIONS',
    setUtmTags: 'APP_SET_UTM_TAGS',
    removeUtmTags: 'APP_REMOVE_UTM_TAGS',
    setHasTimeDrift: 'APP_SET_HAS_TIME_DRIFT',
    setMeasurementPreference: 'APP_SET_MEASUREMENT_PREFERENCE',
  });
});

test('setAppState replaces whole fields, and new unit choices are merged with earlier ones', () => {
  const { dispatch, getState } = startTestStore();
  dispatch(actions.setAppState({ deviceInfo: { MODEL: 'one', BRAND: 'two' }, logoutCounter: 2 }));
  dispatch(actions.setAppState({ deviceInfo: { MODEL: 'three' } }));
  dispatch(actions.setMeasurementPreference({ weight: 'lb', thickness: 'in' }));
  dispatch(actions.setMeasurementPreference({ weight: 'kg' }));
  expect(getState().App).toMatchObject({ theme: 'dark', showTabbar: true, logoutCounter: 2 });
  expect(getState().App.deviceInfo).toEqual({ MODEL: 'three' });
  expect(getState().App.measurementPreference).toEqual({ weight: 'kg', thickness: 'in' });
});

test('the time of a permission request is kept until it is cleared', () => {
  vi.useFakeTimers({ now: 5000 });
  const { dispatch, getState } = startTestStore();
  dispatch(actions.setRequestingPermissions());
  expect(getState().App.requestingPermissions).toBe(5000);
  dispatch(actions.clearRequestingPermissions());
  expect(getState().App).not.toHaveProperty('requestingPermissions');
});

test('the Bluetooth requirements stay the same object until one of them changes', () => {
  const { dispatch, getState } = startTestStore();
  const before = androidBluetoothRequirementsSelector(getState());
  dispatch(actions.setHasTimeDrift(true));
  expect(androidBluetoothRequirementsSelector(getState())).toBe(before);
  dispatch(actions.setAppState({ androidAppLocationEnabled: true }));
  expect(androidBluetoothRequirementsSelector(getState())).toEqual({
    androidPhoneLocationEnabled: false,
    androidAppLocationEnabled: true,
    androidScanAndConnectEnabled: false,
  });
});

test('an empty stored theme counts as dark, and a signed-out user has no first name', () => {
  const { dispatch, getState } = startTestStore();
  dispatch(actions.setAppState({ theme: '' as never }));
  expect(themeSelector(getState())).toBe('dark');
  expect(firstNameSelector(getState())).toBeUndefined();
});
