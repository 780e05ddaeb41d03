/*
 * Sends hub reports through the wifi and process sagas of a test store and compares two ways of
 * listening. A `watchState` callback must run for each report during the dispatch, while a plain
 * subscriber is called once after a burst. The state itself must be current in the meantime.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { screenActionCreators } from '@/state/screen/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { startTestStore } from '@/testing/testStore';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('views are updated once for several reports, while alerts receive every state', async () => {
  const hub = { category_id: '3', device: { model_number: 'TV12-4D-HUB' }, registered_list: ['p1'] };
  startTestStore({
    families: [wifiRootSaga, processRootSaga],
    state: { Device: { uniqueDevices: { hub }, accessories: { probes: { p1: { registered: 1 } } } } },
  });
  const store = getStore();
  // The temperature follows from the time stamp, so report 4 gives 104 degrees and shows which
  // report the state contains.
  const report = (operating_warning: number, time_stamp: number) => {
    const probes = [{ address: 'p1', registered: 1, internal_temp: 100 + time_stamp, time_stamp }];
    const sessions = [{ session_id: 's1', probe_address: 'p1', internal_temp: 100 + time_stamp }];
    const body = { data: { probes, sessions, status: { operating_warning } }, time_stamp };
    store.dispatch(
      wifiActionCreators.handlePubSubUpdate({ topic: 'tvl-v2/dt/thermometer/ann~hub/state', body }),
    );
  };
  // Brings the warning to 0 and lets the store settle before anything listens. The first warning
  // received is then 3.
  report(0, 1);
  await vi.advanceTimersByTimeAsync(1000);

  const view = vi.fn();
  const warnings: unknown[] = [];
  watchState(
    store,
    ({ Device }) => Device.uniqueDevices.hub?.status?.operating_warning,
    (warning) => {
      warnings.push(warning);
      // This action must not update the views early. Alerts dispatch such actions while reports are still being
      // gathered.
      store.dispatch(wifiActionCreators.notify({ deviceId: 'hub' }));
    },
  );
  store.subscribe(view);
  report(3, 2);
  report(0, 3);
  report(5, 4);
  expect(warnings).toEqual([3, 0, 5]);
  // The state already contains the last report, although the view hasn't been told yet.
  expect(store.getState().Process.uniqueProcesses.s1?.internal_temp).toBe(104);
  expect(store.getState().Device.accessories.probes?.p1?.internal_temp).toBe(104);
  expect(view).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(100);
  expect(view).toHaveBeenCalledTimes(1);

  // Other actions aren't held back: the view is called without any timer advancing.
  store.dispatch(screenActionCreators.setScreenLocation('Home'));
  expect(view).toHaveBeenCalledTimes(2);
});
