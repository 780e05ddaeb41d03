/*
 * Runs `compareProbeData` in a test store, with a controlled clock and a replaced `fetch`. Each
 * test dispatches readings, decides when and how the devices service responds, and then looks at
 * the stored probe and the number of requests. The tests use different addresses, so nothing kept
 * for one probe can affect another test.
 */
import { take } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { ProbeRecord } from '@/state/device/types';
import { createRestResponse, mockClockAndFetch } from '@/testing/mockClockAndFetch';
import { startTestStore } from '@/testing/testStore';
import { compareProbeData } from './compareProbeData';

const fetched = mockClockAndFetch(1_000_000);

/** Opens the app with a probe that sends a reading when the test calls `read`. */
function openApp(address: string, stored?: ProbeRecord) {
  const app = startTestStore({
    state: stored && { Device: { accessories: { probes: { [address]: stored } } } },
    families: [
      function* () {
        // The loop takes the next reading only after `compareProbeData` has returned, and a
        // reading dispatched before that would be missed. So the tests also show that it doesn't
        // wait for the response of the devices service.
        while (true) {
          const reading = { address, serial_number: '0042', ...(yield* takeReading()) };
          yield* compareProbeData({ probeData: reading, updateSource: 'wifi', deviceId: 'hub' });
        }
      },
    ],
  });
  const read = (payload: ProbeRecord) => app.dispatch({ type: 'reading', payload });
  return { ...app, read, probe: () => app.getState().Device.accessories.probes?.[address] };
}

function* takeReading() {
  const { payload } = yield* take<{ type: string; payload: ProbeRecord }>('reading');
  return payload;
}

test('while the devices service is queried for a probe’s details, further readings are stored', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a1');
  app.read({ ic_temp: 70, time_stamp: 100 });
  app.read({ ic_temp: 71, time_stamp: 101 });
  // No timer has advanced yet: a reading must be in the store as soon as `dispatch` returns.
  expect(app.probe()).toMatchObject({ ic_temp: 71, time_stamp: 101 });
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).toHaveBeenCalledOnce();
  expect(String(fetched.mock.calls[0]?.[0])).toMatch(
    /probes-by-serial-number\/0042\?include_dependencies=appearance/,
  );

  // This reading arrives while the query is still open. The response must be merged into the
  // newest record, so 72 has to remain next to the details from the service.
  app.read({ ic_temp: 72, time_stamp: 102 });
  resolve(
    createRestResponse({
      probe_id: 'p',
      name: null,
      probe_number: 2,
      probe_color: 'red',
      model_number: 'TV12-P',
    }),
  );
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toMatchObject({
    ic_temp: 72,
    number: 2,
    color: 'red',
    probe_id: 'p',
    is_provisioned: true,
  });
  expect(app.probe()).not.toHaveProperty('probe_number');

  // The probe still has no name. The service must not be queried again for every reading.
  fetched.mockResolvedValue(createRestResponse({ name: 'Roast' }));
  // This reading comes too soon after the first query and causes no request, not even a delayed
  // one while the 30 seconds pass. Only the next reading after them starts the second query, which
  // brings the name.
  app.read({ ic_temp: 73, time_stamp: 103 });
  await vi.advanceTimersByTimeAsync(30_000);
  expect(fetched).toHaveBeenCalledOnce();
  app.read({ ic_temp: 74, time_stamp: 104 });
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()?.name).toBe('Roast');
});

test('a probe that is renamed while the devices service is queried keeps its new name', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a5');
  app.read({ name: 'Probe 1', time_stamp: 100 });
  app.read({ name: 'Rôti', time_stamp: 101 });
  // The response still has the old name. Only the name must be kept from the newer reading, while
  // `probe_id` is taken from the response.
  resolve(createRestResponse({ name: 'Probe 1', probe_id: 'p' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toMatchObject({ name: 'Rôti', probe_id: 'p' });
});

test('a probe that the devices service doesn’t know is queried only once, a failed query is repeated', async () => {
  // The HTTP status is the same for both failures, so only `code` tells an unknown probe from a
  // query worth repeating.
  const createFailure = (code: string) =>
    Response.json({ success: false, code, message: '' }, { status: 404 });
  fetched.mockImplementation(async () => createFailure('Busy'));
  const app = openApp('a2');
  // Each round lasts slightly longer than the 30 seconds between queries. The first query fails
  // with `Busy` and is repeated in the second round. `NotFound` then settles the matter, so the
  // third round sends nothing, which makes two requests.
  for (const [second, code] of ['Busy', 'NotFound', 'NotFound'].entries()) {
    fetched.mockImplementation(async () => createFailure(code));
    app.read({ ic_temp: second, time_stamp: 100 + second });
    await vi.advanceTimersByTimeAsync(30_001);
  }
  expect(app.probe()?.is_provisioned).toBe(false);
  expect(fetched).toHaveBeenCalledTimes(2);
});

test('a complete probe is neither queried nor stored again without changes', async () => {
  const stored = { appearance: {}, model_number: 'm', model_variant: 'v', name: 'n', probe_id: 'p' };
  const app = openApp('a3', { ...stored, address: 'a3', serial_number: '0042', ic_temp: 70 });
  const before = app.probe();
  app.read({ ic_temp: 70.2, time_stamp: 100 });
  await vi.advanceTimersByTimeAsync(1);
  // `toBe` compares the identity of the object, so even storing an equal copy would fail. The
  // change from 70 to 70.2 is too small to be stored.
  expect(app.probe()).toBe(before);
  expect(fetched).not.toHaveBeenCalled();
});

test('a response that arrives after the user has signed out doesn’t restore the probe', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a4');
  app.read({ ic_temp: 70, time_stamp: 100 });
  // The record is removed before the response is released, so merging the details afterwards would
  // create a probe that has only a name.
  app.dispatch(deviceActionCreators.cleanDeviceState());
  resolve(createRestResponse({ name: 'Roast' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toBeUndefined();
});
