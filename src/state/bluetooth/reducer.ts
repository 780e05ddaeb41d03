import { createReducer, type UnknownAction } from '@reduxjs/toolkit';
import { isDeepEqual } from '@/base/isDeepEqual';
import { getRequestIds } from '@/state/access/applianceRequestState';
import { addRequestCases } from '@/state/access/promiseState';
import { deviceActionCreators } from '@/state/device/actions';
import { updateDeviceMap } from '@/state/device/updates';
import { processActionCreators } from '@/state/process/actions';
import { bluetoothActionCreators as actions } from './actions';
import type { BluetoothSliceState, DiscoveredPeripheral, ReceivedAlert } from './types';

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

/** Maximum number of unconfirmed rules. Rules of a cook that never reached its hub would otherwise stay for ever. */
const MAX_PENDING_RULES = 100;
/** Maximum number of pending alerts. Alerts that arrive after the end of their cook would otherwise stay for ever. */
const MAX_PENDING_ALERTS = 50;

/**
 * Whether two alerts come from the same rule of the same cook. Other fields may differ, because the hub repeats alerts
 * as reminders.
 */
const isSameAlert = (one: ReceivedAlert) => (other: ReceivedAlert) =>
  one.sessionId === other.sessionId &&
  one.triggeredNotification.notification_id === other.triggeredNotification.notification_id;

function removeCookAlerts(state: BluetoothSliceState, sessionId: string) {
  state.untoldAlerts = state.untoldAlerts.filter((alert) => alert.sessionId !== sessionId);
}

/** Requests that have their own state. The state's field is this name followed by `State`. */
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
  // Return the same list if nothing has changed, so that views don't render again. Phones report each peripheral many
  // times a second.
  return isDeepEqual(peripherals[found.id], found) ? peripherals : { ...peripherals, [found.id]: found };
}

const otherActionsReducer = createReducer(initialState, (builder) => {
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
    .addCase(actions.addPendingRules, (state, { payload }) => {
      Object.assign(state.owedRules, payload);
      for (const key of Object.keys(state.owedRules).slice(0, -MAX_PENDING_RULES))
        delete state.owedRules[key];
    })
    .addCase(actions.removePendingRules, (state, { payload: keys }) => {
      for (const key of keys) delete state.owedRules[key];
    })
    .addCase(actions.addPendingAlert, (state, { payload: alert }) => {
      const others = state.untoldAlerts.filter((other) => !isSameAlert(alert)(other));
      state.untoldAlerts = [...others, alert].slice(-MAX_PENDING_ALERTS);
    })
    .addCase(actions.removePendingAlerts, (state, { payload: alerts }) => {
      state.untoldAlerts = state.untoldAlerts.filter((alert) => !alerts.some(isSameAlert(alert)));
    })
    .addCase(processActionCreators.removeProcessSuccess, (state, { payload }) => {
      // Keep the alerts if the user ended the cook: the appliance may refuse to end it, and the cook then continues.
      if (!payload.userIntended) removeCookAlerts(state, String(payload.sessionId));
    })
    .addCase(deviceActionCreators.deregisterAllRecordedDataById, (state, { payload }) =>
      removeCookAlerts(state, payload.id),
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
      getRequestIds,
    );
  }
  addRequestCases(builder, 'scanForDeviceAndConnectState', { reset: actions.scanForDeviceAndConnectReset });
});

/**
 * Handles reports and discoveries without Immer's drafts, which are too slow for actions that arrive many times a
 * second.
 */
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
  return otherActionsReducer(state, action);
}
