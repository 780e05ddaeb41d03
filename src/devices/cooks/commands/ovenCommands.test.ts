import { expect, onTestFinished, test, vi } from 'vitest';
import { deviceActionCreators as actions } from '@/state/device/actions';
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
