/*
 * Checks `otaUpdate` from the command it sends to what the store and analytics get afterwards.
 * `update` starts an app with one appliance, runs `otaUpdate` in a saga and returns the app with
 * the session that the faked devices service reports. A test then plays the appliance by settling
 * the command, and advances the fake clock by 1 ms so that pending promises finish before it looks
 * at the dispatched actions.
 */
import { take } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord, ProbeMap } from '@/state/device/types';
import { createRestResponse, mockClockAndFetch } from '@/testing/mockClockAndFetch';
import { otaUpdate } from './firmwareUpdate';
import { cooker, hub, links, nineDigits, oven, refusalError, startAppWithAppliance } from './testAppliance';

vi.mock('@/platform/analytics', { spy: true });

const fetched = mockClockAndFetch(0);
// `void` matters: `mockClear` returns the mock, and Vitest would call a function returned from
// `beforeEach` as cleanup after the test.
beforeEach(() => void vi.mocked(logEvent).mockClear());

const manifest = { version: '2.0.0', url: 'firmware' };

function update(device: DeviceRecord, probes?: ProbeMap) {
  const session = { started_at: 'now', ended_at: null, ota_status: 1, is_new: true };
  // The answer has an `id` that `session` lacks, so comparing with `session` also shows that the
  // `id` stays out of the device record.
  fetched.mockImplementation(async () => createRestResponse({ ...session, id: 5 }));
  const app = startAppWithAppliance(device, probes, function* () {
    yield* take('update');
    yield* otaUpdate({ deviceId: 'a', manifestToUse: manifest });
  });
  app.dispatch({ type: 'update' });
  const getReportedDevices = () => app.of(actions.updateDevice).map(({ payload }) => payload.device);
  return { ...app, getReportedDevices, session };
}

test.each([
  ['hub', { ...hub, ...links.wifi }, 'ota-update', 'v2', nineDigits],
  ['oven', oven, 'ota-session/start', 'v3', expect.stringMatching(/^\w{16}$/)],
])(
  'the update of a %s has started once the appliance accepts it',
  async (_, device, command, version, requestId) => {
    const acceptedUpdate = update(device);
    expect(acceptedUpdate.sent().map(({ payload }) => payload)).toEqual([
      { deviceId: 'a', version, payload: { command, data: manifest, requestId } },
    ]);
    acceptedUpdate.settle({ data: {} });
    await vi.advanceTimersByTimeAsync(1);
    expect(acceptedUpdate.getReportedDevices()).toEqual([{ ota_session: acceptedUpdate.session }]);

    // Forgets the call that recorded the accepted update, so that the next check speaks for the
    // refused one alone.
    fetched.mockClear();
    const refusedUpdate = update(device);
    refusedUpdate.settle({ error: refusalError });
    await vi.advanceTimersByTimeAsync(1);
    expect(fetched).not.toHaveBeenCalled();
    // The clock began at 0 and moved 1 ms for the accepted update, so the refusal is stamped 1 ms
    // after the epoch.
    expect(refusedUpdate.of(actions.otaFailed)[0]?.payload).toMatchObject({
      deviceId: 'a',
      error: { ...refusalError, ota: { ota_status: -5, started_at: '1970-01-01T00:00:00.001Z' } },
    });
    expect(logEvent).toHaveBeenLastCalledWith(
      'device.ota.update_failed',
      expect.objectContaining({ targeted_version: '2.0.0', error: 'Failed execution' }),
    );
  },
);

test.each([
  ['outside', [], 'errors:device.probesOutside'],
  ['in its dock', ['p'], 'errors:command.failedExecution'],
])(
  'a hub that refuses an update with a probe %s shows the right reason',
  async (_, docked_list, translationKey) => {
    // `p` is registered in both rows, so `docked_list` alone decides whether `startHubUpdate`
    // replaces the translation key.
    const record = { ...hub, ...links.wifi, registered_list: ['p'], docked_list };
    const app = update(record, { p: { address: 'p' } });
    app.settle({ error: { ...refusalError, translationKey: 'errors:command.failedExecution' } });
    await vi.advanceTimersByTimeAsync(1);
    expect(app.of(actions.otaFailed)[0]?.payload).toMatchObject({
      error: { ...refusalError, translationKey },
    });
  },
);

test('the update of a cooker is sent and recorded at once', async () => {
  // Nothing settles the command here: `startCookerUpdate` records the session alongside sending,
  // without waiting for the outcome.
  const app = update(cooker);
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.deviceSetBulk)[0]?.payload).toMatchObject({
    setters: ['ota_update'],
    values: [manifest],
  });
  expect(app.getReportedDevices()).toHaveLength(1);
});
