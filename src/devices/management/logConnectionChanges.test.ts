/*
 * Runs the saga in a test store and reads its notes back from the mocked crash reporting. The
 * order of the reports matters, because the saga remembers which appliances are disconnected and
 * notes only changes.
 */
import { expect, test, vi } from 'vitest';
import { sentryAddBreadcrumb } from '@/platform/crashReporting';
import { deviceActionCreators } from '@/state/device/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { logConnectionChanges } from './logConnectionChanges';

vi.mock('@/platform/crashReporting');

test('the log gets one line when an appliance is disconnected, and one when it is connected again', () => {
  // The name is there to be left out: a note that contained it would fail the exact comparison
  // below.
  const appliance = (model_number: string) => ({
    is_wifi_connected: 1,
    device: { model_number, device_name: 'Sam’s' },
  });
  const { dispatch } = startTestStore({
    families: [logConnectionChanges],
    state: {
      Device: { uniqueDevices: { pot: appliance('TP21-6-WIFI'), hub: appliance('TV12-4D-HUB') } },
      Network: { netInfo: { type: 'wifi', isInternetReachable: true, details: null } },
    },
  });
  const report = (is_wifi_connected: number) =>
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected } }));
  // Only the second and fourth reports change anything (1 to 0, then 0 to 1). The others repeat
  // the known state and must add no line.
  for (const isOn of [1, 0, 0, 1, 1]) report(isOn);
  // Gives the hub a second link, so that losing the cloud next adds a line for the pot alone.
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_bt_connected: 1 } }));
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));

  const notes = vi
    .mocked(sentryAddBreadcrumb)
    .mock.calls.map(([{ message, data }]) => ({ message, ...data }));
  const moment = { deviceId: 'pot', bluetooth: undefined, network: 'wifi', internet: true };
  expect(notes).toEqual([
    { ...moment, message: 'Appliance lost', link: 'applianceLost', cloud: 'connected', wifi: 0 },
    { ...moment, message: 'Appliance found', link: 'connected', cloud: 'connected', wifi: 1 },
    { ...moment, message: 'Appliance lost', link: 'cloudLost', cloud: 'disconnected', wifi: 1 },
  ]);
});
