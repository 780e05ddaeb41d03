import { take } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { ProbeRecord } from '@/state/device/types';
import { answerWith, holdClockAndFetch } from '@/testing/fetched';
import { startTestStore } from '@/testing/testStore';
import { compareProbeData } from './compareProbeData';

const fetched = holdClockAndFetch(1_000_000);

/** A probe that sends its reading when the test says so. */
function openApp(address: string, stored?: ProbeRecord) {
  const app = startTestStore({
    state: stored && { Device: { accessories: { probes: { [address]: stored } } } },
    families: [
      function* () {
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

test('readings go on while the service is asked once for the rest', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a1');
  app.read({ ic_temp: 70, time_stamp: 100 });
  app.read({ ic_temp: 71, time_stamp: 101 });
  expect(app.probe()).toMatchObject({ ic_temp: 71, time_stamp: 101 });
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).toHaveBeenCalledOnce();
  expect(String(fetched.mock.calls[0]?.[0])).toMatch(
    /probes-by-serial-number\/0042\?include_dependencies=appearance/,
  );

  app.read({ ic_temp: 72, time_stamp: 102 });
  resolve(
    answerWith({ probe_id: 'p', name: null, probe_number: 2, probe_color: 'red', model_number: 'TV12-P' }),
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

  // It still has no name, but that needn't be asked with every reading.
  fetched.mockResolvedValue(answerWith({ name: 'Roast' }));
  app.read({ ic_temp: 73, time_stamp: 103 });
  await vi.advanceTimersByTimeAsync(30_000);
  expect(fetched).toHaveBeenCalledOnce();
  app.read({ ic_temp: 74, time_stamp: 104 });
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()?.name).toBe('Roast');
});

test('a probe that is renamed while the service is asked keeps its new name', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a5');
  app.read({ name: 'Probe 1', time_stamp: 100 });
  app.read({ name: 'Rôti', time_stamp: 101 });
  resolve(answerWith({ name: 'Probe 1', probe_id: 'p' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toMatchObject({ name: 'Rôti', probe_id: 'p' });
});

test('a probe that the service does not know is asked for once, one that could not be asked for again', async () => {
  const refusal = (code: string) => Response.json({ success: false, code, message: '' }, { status: 404 });
  fetched.mockImplementation(async () => refusal('Busy'));
  const app = openApp('a2');
  for (const [second, code] of ['Busy', 'NotFound', 'NotFound'].entries()) {
    fetched.mockImplementation(async () => refusal(code));
    app.read({ ic_temp: second, time_stamp: 100 + second });
    await vi.advanceTimersByTimeAsync(30_001);
  }
  expect(app.probe()?.is_provisioned).toBe(false);
  expect(fetched).toHaveBeenCalledTimes(2);
});

test('a complete probe is not looked up, nor stored again without news', async () => {
  const stored = { appearance: {}, model_number: 'm', model_variant: 'v', name: 'n', probe_id: 'p' };
  const app = openApp('a3', { ...stored, address: 'a3', serial_number: '0042', ic_temp: 70 });
  const before = app.probe();
  app.read({ ic_temp: 70.2, time_stamp: 100 });
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toBe(before);
  expect(fetched).not.toHaveBeenCalled();
});

test('an answer that comes after everybody has signed out brings no probe back', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>();
  fetched.mockReturnValueOnce(promise);
  const app = openApp('a4');
  app.read({ ic_temp: 70, time_stamp: 100 });
  app.dispatch(deviceActionCreators.cleanDeviceState());
  resolve(answerWith({ name: 'Roast' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.probe()).toBeUndefined();
});
