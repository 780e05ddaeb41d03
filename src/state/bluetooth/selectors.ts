import type { RootState } from '@/state/slices';

/** The whole slice; the phone's adapter state is `deviceBtStateSelector`. */
export const btStateSelector = (state: RootState) => state.Bluetooth;
export const deviceBtStateSelector = (state: RootState) => state.Bluetooth.btState;
export const peripheralToProbeAddressSelector = (state: RootState) =>
  state.Bluetooth.peripheralToProbeAddressMap;
export const btUniqueDeviceSelector = (state: RootState) => state.Bluetooth.uniqueDevices;
export const reconnectDeviceIdsSelector = (state: RootState) => state.Bluetooth.reconnectDeviceIds;
export const owedRulesSelector = (state: RootState) => state.Bluetooth.owedRules;
export const untoldAlertsSelector = (state: RootState) => state.Bluetooth.untoldAlerts;
