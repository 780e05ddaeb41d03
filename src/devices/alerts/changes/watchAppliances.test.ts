import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { getStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators as errors } from '@/state/globalError/actions';
import type { ProbeWarning } from '@/state/globalError/types';
import { startTestStore } from '@/testing/testStore';
import { watchAppliances } from './watchAppliances';

const HUB = { device_id: 'hub', device: { model_number: 'TV12-3C-HUB' } };
const COOKER = { device_id: 'cooker', device: { model_number: 'TP21-6-WIFI' } };

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

function startWatching() {
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { hub: HUB, cooker: COOKER }, accessories: { probes: { p1: {}, p2: {} } } },
      Process: { uniqueProcesses: { s1: { probe_address: 'p1' } } },
    },
  });
  onTestFinished(watchAppliances(getStore()));
  const report = (deviceId: string, device: DeviceRecord) =>
    app.dispatch(deviceActionCreators.updateDevice({ deviceId, device }));
  const payloads = (type: string) =>
    app.actions.filter((action) => action.type === type).map(({ payload }) => payload);
  return { ...app, report, payloads };
}

test('the alert workers receive changes of cookers and hubs separately', () => {
  const { report, payloads } = startWatching();
  expect(payloads('HANDLE_NEW_DEVICES_DATA')).toEqual([]);

  report('cooker', { status: { operating_error: 4 } });
  report('hub', { is_bt_connected: 1 });
  expect(payloads('HANDLE_NEW_DEVICES_DATA')).toMatchObject([
    { devices: [{ device_id: 'cooker', status: { operating_error: 4 } }], prevDevices: [COOKER] },
    { devices: [{ device_id: 'hub', is_bt_connected: 1 }], prevDevices: [HUB] },
  ]);
});

test('waiting alerts are passed to the worker again whenever one was removed, but not at each report of a hub', () => {
  const { dispatch, report, payloads } = startWatching();
  const alert = (deviceId: string, system_alert: number) => ({ deviceId, data: { system_alert } });
  dispatch(errors.pushSystemAlert(alert('somebody else’s', 1)));
  expect(payloads('HANDLE_NOTIFICATION_ALERTS')).toEqual([]);
  dispatch(errors.shiftSystemAlerts());

  dispatch(errors.pushSystemAlert(alert('hub', 1)));
  report('hub', { battery: { battery_level: 50 } });
  dispatch(errors.pushSystemAlert(alert('hub', 2)));
  dispatch(errors.shiftSystemAlerts());
  dispatch(errors.shiftSystemAlerts());
  dispatch(errors.pushSystemAlert(alert('hub', 3)));
  const [first, second, third] = [alert('hub', 1), alert('hub', 2), alert('hub', 3)];
  expect(payloads('HANDLE_NOTIFICATION_ALERTS')).toEqual([
    { alerts: [first], prevAlerts: [] },
    { alerts: [first, second], prevAlerts: [first] },
    { alerts: [second], prevAlerts: [first, second] },
    { alerts: [third], prevAlerts: [second] },
  ]);

  // If the same alert comes again an hour later, it counts as new.
  dispatch(errors.shiftSystemAlerts());
  vi.advanceTimersByTime(3_600_000);
  dispatch(errors.pushSystemAlert(third));
  expect(payloads('HANDLE_NOTIFICATION_ALERTS').at(-1)).toEqual({ alerts: [third], prevAlerts: [] });

  // An alert recorded before the clock was set back by an hour doesn't count as recent.
  dispatch(errors.shiftSystemAlerts());
  vi.setSystemTime(Date.now() - 3_600_000);
  dispatch(errors.pushSystemAlert(third));
  expect(payloads('HANDLE_NOTIFICATION_ALERTS').at(-1)).toEqual({ alerts: [third], prevAlerts: [] });
});

test("a warning without a probe's address gets the address from its cook", () => {
  const { dispatch, payloads } = startWatching();
  const warn = (data: ProbeWarning) => dispatch(errors.pushWarning({ deviceId: 'hub', data }));
  warn({ session_id: 'over' });
  warn({ session_id: 's1' });
  warn({ session_id: 'over', probe_address: 'p2' });
  expect(payloads('HANDLE_NOTIFICATION_WARNINGS').at(-1)).toMatchObject({
    warnings: [{ data: { probe_address: 'p1' } }, { data: { probe_address: 'p2' } }],
    prevWarnings: [{ data: { probe_address: 'p1' } }],
  });
});
