/*
 * Gives access to the Bluetooth slice and its parts. The selectors return the stored values
 * themselves, without copying, so a result stays identical until the reducer replaces that part.
 */
import type { RootState } from '@/state/slices';

/** The whole slice. For the state of the phone's Bluetooth adapter, use `deviceBtStateSelector`. */
export const btStateSelector = (state: RootState) => state.Bluetooth;
export const deviceBtStateSelector = (state: RootState) => state.Bluetooth.btState;
export const peripheralToProbeAddressSelector = (state: RootState) =>
  state.Bluetooth.peripheralToProbeAddressMap;
export const btUniqueDeviceSelector = (state: RootState) => state.Bluetooth.uniqueDevices;
export const reconnectDeviceIdsSelector = (state: RootState) => state.Bluetooth.reconnectDeviceIds;
/**
 * A record, not a list: its keys are those that `removePendingRules` takes.
 */
export const pendingAlertRulesSelector = (state: RootState) => state.Bluetooth.owedRules;
export const pendingAlertsSelector = (state: RootState) => state.Bluetooth.untoldAlerts;
