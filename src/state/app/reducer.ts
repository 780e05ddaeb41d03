import { createReducer } from '@reduxjs/toolkit';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { appActionCreators as actions } from './actions';
import type { AppSliceState } from './types';

const initialState: AppSliceState = {
  notificationEnabled: false,
  androidLocationPermission: '',
  androidBluetoothScanPermission: '',
  androidBluetoothConnectPermission: '',
  androidPhoneLocationEnabled: false,
  androidAppLocationEnabled: false,
  androidScanAndConnectEnabled: false,
  iosBluetoothPeripheralEnabled: false,
  logoutCounter: 0,
  showTabbar: true,
  waitingForConnection: false,
  deviceInfo: {},
  theme: ThemeTypes.DARK,
  hasTimeDrift: false,
  measurementPreference: {},
};

export const appReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setAppState, (state, { payload }) => {
      Object.assign(state, payload);
    })
    .addCase(actions.displayTabbar, (state, { payload }) => {
      state.showTabbar = payload;
    })
    .addCase(actions.setWaitingForConnection, (state, { payload }) => {
      state.waitingForConnection = payload;
    })
    .addCase(actions.setTheme, (state, { payload }) => {
      state.theme = payload;
    })
    .addCase(actions.setRequestingPermissions, (state) => {
      state.requestingPermissions = Date.now();
    })
    .addCase(actions.clearRequestingPermissions, (state) => {
      delete state.requestingPermissions;
    })
    .addCase(actions.setHasTimeDrift, (state, { payload }) => {
      state.hasTimeDrift = payload;
    })
    .addCase(actions.setMeasurementPreference, (state, { payload }) => {
      Object.assign(state.measurementPreference, payload);
    });
});
