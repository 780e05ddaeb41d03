import { createReducer, type UnknownAction } from '@reduxjs/toolkit';
import { isDeepEqual } from '@/base/isDeepEqual';
import { readOwner } from '@/state/access/applianceRequest';
import { addRequestCases } from '@/state/access/promiseState';
import { deviceActionCreators } from '@/state/device/actions';
import { updateDeviceMap } from '@/state/device/updates';
import { processActionCreators } from '@/state/process/actions';
import { bluetoothActionCreators as actions } from './actions';
import type { BluetoothSliceState, DiscoveredPeripheral, HeardAlert } from './types';

const initialState: BluetoothSliceState = {
  btState: '',
  isScanProbe: false,
  isScanDevice: false,
  peripherals: {},
  scannedPeripherals: {},
  uniqueDevices: {},
  peripheralToDeviceMap: {},
  peripheralToProbeAddressMap: {},
  defaultMtuDevices: [],
  reconnectDeviceIds: [],
  owedRules: {},
  untoldAlerts: [],
};

/** A start that no hub ever got leaves its rules behind. */
const KEPT_RULES = 100;
/** An alert that came when its cook was over leaves its record behind. */
const KEPT_ALERTS = 50;

/** The hub may have reminded of an alert meanwhile. */
const isSameAlert = (one: HeardAlert) => (other: HeardAlert) =>
  one.sessionId === other.sessionId &&
  one.triggeredNotification.notification_id === other.triggeredNotification.notification_id;

function forgetAlerts(state: BluetoothSliceState, sessionId: string) {
  state.untoldAlerts = state.untoldAlerts.filter((alert) => alert.sessionId !== sessionId);
}

/** Each keeps its phases in the member of its name followed by "State". */
const requestNames = [
  'turnOnBt',
  'checkIfAvailableAndConnect',
  'scanForDeviceAndConnect',
  'scanForDevice',
  'connect',
  'reconnectAndSetup',
  'disconnect',
  'initializeWifiSetup',
  'connectToWifi',
  'registerDevice',
  'registerAndConnectToWifi',
  'registerDeviceAndSubscribe',
  'connectToCloud',
  'fileTransfer',
  'reboot',
] as const;

type Peripherals = BluetoothSliceState['peripherals'];

function addPeripheral(peripherals: Peripherals, found: DiscoveredPeripheral): Peripherals {
  // The phone repeats its reports many times a second; the list that shows them need not draw again.
  return isDeepEqual(peripherals[found.id], found) ? peripherals : { ...peripherals, [found.id]: found };
}

const seldomReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setBtState, (state, { payload }) => {
      Object.assign(state, payload);
    })
    .addCase(actions.mapPeripheralToDevice, (state, { payload }) => {
      state.peripheralToDeviceMap[payload.peripheralId] = payload.deviceId;
    })
    .addCase(actions.removePeripheralToDeviceMap, (state, { payload }) => {
      delete state.peripheralToDeviceMap[payload.peripheralId];
    })
    .addCase(actions.mapPeripheralToProbeAddress, (state, { payload }) => {
      state.peripheralToProbeAddressMap[payload.peripheralId] = payload.probeAddress;
    })
    .addCase(actions.removeAllDevices, (state) => {
      state.uniqueDevices = {};
    })
    .addCase(actions.startReconnectId, (state, { payload: deviceId }) => {
      state.reconnectDeviceIds.push(deviceId);
    })
    .addCase(actions.stopReconnectId, (state, { payload: deviceId }) => {
      state.reconnectDeviceIds = state.reconnectDeviceIds.filter((id) => id !== deviceId);
    })
    .addCase(actions.stopReconnect, (state) => {
      state.reconnectDeviceIds.length = 0;
    })
    .addCase(actions.oweRules, (state, { payload }) => {
      Object.assign(state.owedRules, payload);
      for (const key of Object.keys(state.owedRules).slice(0, -KEPT_RULES)) delete state.owedRules[key];
    })
    .addCase(actions.settleRules, (state, { payload: keys }) => {
      for (const key of keys) delete state.owedRules[key];
    })
    .addCase(actions.oweAlert, (state, { payload: alert }) => {
      const others = state.untoldAlerts.filter((other) => !isSameAlert(alert)(other));
      state.untoldAlerts = [...others, alert].slice(-KEPT_ALERTS);
    })
    .addCase(actions.settleAlerts, (state, { payload: alerts }) => {
      state.untoldAlerts = state.untoldAlerts.filter((alert) => !alerts.some(isSameAlert(alert)));
    })
    .addCase(processActionCreators.removeProcessSuccess, (state, { payload }) => {
      // Somebody may have ended the cook in vain.
      if (!payload.userIntended) forgetAlerts(state, String(payload.sessionId));
    })
    .addCase(deviceActionCreators.deregisterAllRecordedDataById, (state, { payload }) =>
      forgetAlerts(state, payload.id),
    );
  for (const name of requestNames) {
    addRequestCases(
      builder,
      `${name}State` as const,
      {
        loading: actions[name],
        success: actions[`${name}Success` as const],
        failed: actions[`${name}Failed` as const],
      },
      readOwner,
    );
  }
  addRequestCases(builder, 'scanForDeviceAndConnectState', { reset: actions.scanForDeviceAndConnectReset });
});

/** Reports and discoveries come many times a second, so they skip the drafts that the other cases work on. */
export function bluetoothReducer(
  state: BluetoothSliceState = initialState,
  action: UnknownAction,
): BluetoothSliceState {
  if (actions.updateDevice.match(action)) {
    const uniqueDevices = updateDeviceMap(state.uniqueDevices, action.payload);
    return uniqueDevices === state.uniqueDevices ? state : { ...state, uniqueDevices };
  }
  if (actions.addPeripheral.match(action)) {
    const peripherals = addPeripheral(state.peripherals, action.payload);
    const scannedPeripherals = addPeripheral(state.scannedPeripherals, action.payload);
    const isKnown = peripherals === state.peripherals && scannedPeripherals === state.scannedPeripherals;
    return isKnown ? state : { ...state, peripherals, scannedPeripherals };
  }
  return seldomReducer(state, action);
}
