/*
 * Checks two results for the same connection state: the one status to show, and whether Wi-Fi can
 * be used. Each row changes a few fields of a state in which everything works, so it shows just
 * what leads to its results.
 */
import { expect, test } from 'vitest';
import { ConnectionConfig as Config } from '@/base/catalogue/statusCodes';
import { ClientStatus } from '@/state/wifi/types';
import { type ConnectionState, getConnectionConfig, isOnWifi } from './connectionConfig';

const fine: ConnectionState = {
  isBluetoothOn: true,
  isOnline: true,
  hasTimeDrift: false,
  clientStatus: ClientStatus.CONNECTED,
  isBtConnected: true,
  isWifiConnected: true,
};
const noBluetooth = { isBtConnected: false };
const noWifi = { isWifiConnected: false };
/**
 * Changes both fields, because a Bluetooth link can't exist while the phone's Bluetooth is off.
 */
const off = { isBluetoothOn: false, isBtConnected: false };

// Some rows combine problems to pin down which one wins: Bluetooth being off beats missing
// internet, unless Wi-Fi is connected; missing internet beats a time drift; and a time drift beats
// a lost cloud connection.
test.each<[Config, Partial<ConnectionState>, boolean]>([
  [Config.BLE_AND_WIFI, {}, true],
  [Config.BLE_ONLY, noWifi, false],
  [Config.WIFI_ONLY, noBluetooth, true],
  [Config.NO_CONNECTION, { ...noBluetooth, ...noWifi }, false],
  [Config.BLUETOOTH_OFF, { ...off, ...noWifi, isOnline: false }, false],
  [Config.WIFI_ONLY, off, true],
  [Config.NO_INTERNET, { ...noBluetooth, isOnline: false, hasTimeDrift: true }, false],
  [Config.NO_INTERNET_BUT_BLE, { isOnline: false }, false],
  [Config.TIME_DRIFT, { ...noBluetooth, hasTimeDrift: true, clientStatus: ClientStatus.DISCONNECTED }, false],
  [Config.TIME_DRIFT_BUT_BLE, { hasTimeDrift: true }, false],
  [Config.NO_CLOUD_CONNECTION, { ...noBluetooth, clientStatus: ClientStatus.DISCONNECTED }, false],
  [Config.NO_CLOUD_CONNECTION_BUT_BLE, { clientStatus: ClientStatus.DISCONNECTED }, false],
  // While the phone is still connecting to the cloud, there is no error, but Wi-Fi can't be used yet.
  [Config.BLE_AND_WIFI, { clientStatus: ClientStatus.CONNECTING }, false],
])('%s: %j; usable over Wi-Fi: %s', (config, changes, hasWifi) => {
  const links = { ...fine, ...changes };
  expect(getConnectionConfig(links)).toBe(config);
  expect(isOnWifi(links)).toBe(hasWifi);
});
