import { expect, onTestFinished, test, vi } from 'vitest';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { startTestStore } from '@/testing/testStore';
import { OVEN } from '../../../../simulator/services/appliances';
import { cookCommandSaga } from './cookCommandSaga';

const cook = { deviceId: OVEN, requestId: 'r', sessionId: 'pie' };

function start() {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const app = startTestStore({
    families: [cookCommandSaga],
    state: { Device: { uniqueDevices: { [OVEN]: { device: { model_number: 'TV11' } } } } },
  });
  return {
    ...app,
    sent: () => app.actions.filter(wifiActionCreators.publish.match).map(({ payload }) => payload.payload),
    answer: (data: object, code = 0) =>
      app.dispatch(wifiActionCreators.notify({ deviceId: OVEN, status: { code, requestId: 'r', data } })),
    oven: () => app.getState().Device.uniqueDevices[OVEN],
  };
}

test.each([
  [actions.addTime(cook), 'cooking-session/add-time', { duration: 300 }],
  [actions.adjustTime(cook), 'cooking-session/adjust-time', { adjust: 0 }],
  [actions.delayCook({ ...cook, duration: 60 }), 'cooking-session/delay', { duration: 60 }],
  [
    actions.updateCook({ ...cook, data: { keep_warm: true } }),
    'cooking-session/update',
    { settings: { keep_warm: true } },
  ],
  [actions.cancelCook({ ...cook, isFinished: true }), 'cooking-session/end', {}],
  [
    actions.removeCookMethod({ ...cook, methodId: 'two' }),
    'cooking-session/remove-method',
    { method_id: 'two' },
  ],
])('$type reaches the oven', (action, command, data) => {
  const { dispatch, sent } = start();
  dispatch(action);
  expect(sent()).toEqual([{ command, requestId: 'r', data: { session_id: 'pie', ...data } }]);
});

test.each([
  ['has the cook of an earlier attempt', ['second'], { command: 'cooking-session/cancel', id: 'second' }],
  ['has no cook', [], { command: 'cooking-session/start', id: 'third' }],
  ['doesn’t respond', undefined, { command: 'cooking-session/start', id: 'third' }],
])('before a new attempt, the earlier cook is ended only if needed: the oven %s', async (_, cooks, next) => {
  const { dispatch, sent } = start();
  dispatch(
    actions.updateDevice({ deviceId: OVEN, device: { is_wifi_connected: 1, is_wifi_required: true } }),
  );
  const data = { type: 'MANUAL', cooking_methods: [{ cooking_method: 'METHOD_BAKE', cooking_time: 600 }] };
  const order = { deviceId: OVEN, sessionId: 'third', data, insteadOf: ['first', 'second'] };
  // The start itself never gets a response.
  Promise.resolve(dispatch(actions.startCookPromise(order))).catch(() => {});
  await vi.advanceTimersByTimeAsync(1000);
  const cooking_sessions = cooks?.map((session_id) => ({ session_id }));
  const device = { device_state: 'DEV_STATE_COOKING_SESSION_RUNNING', cooking_sessions };
  if (cooks) dispatch(processActionCreators.notify({ deviceId: OVEN, device }));
  await vi.advanceTimersByTimeAsync(10_000);
  const { command, id: session_id } = next;
  expect(sent()).toMatchObject([{ command: 'state/get' }, { command, data: { session_id } }]);
});

test('the probes that a scan has found are shown until it is stopped', async () => {
  const { dispatch, sent, answer, oven, getState } = start();
  dispatch(actions.startScanProbes(cook));
  expect(sent()).toMatchObject([{ command: 'probe/start-scan-notification', data: { duration: 600 } }]);
  answer({ probes: [{ address: 'a', is_saved: true, internal_temp: 70 }, { address: 'b' }] });
  await vi.advanceTimersByTimeAsync(0);
  expect(oven()).toMatchObject({
    scanned_probes: ['a', 'b'],
    saved_probes: ['a'],
    system: { probe_scan_notification: true },
  });
  expect(getState().Device.accessories.probes?.a).toMatchObject({ internal_temp: 70 });

  // The app clears its list even if the oven refuses to stop the scan.
  dispatch(actions.stopScanProbes(cook));
  answer({}, -5);
  expect(oven()).toMatchObject({ scanned_probes: [], system: { probe_scan_notification: false } });
});
