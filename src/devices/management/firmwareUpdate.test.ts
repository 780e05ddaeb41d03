import { take } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord, ProbeMap } from '@/state/device/types';
import { answerWith, holdClockAndFetch } from '@/testing/fetched';
import { otaUpdate } from './firmwareUpdate';
import { cooker, hub, links, nineDigits, openApp, oven, refusal } from './testAppliance';

vi.mock('@/platform/analytics', { spy: true });

const fetched = holdClockAndFetch(0);
beforeEach(() => void vi.mocked(logEvent).mockClear());

const manifest = { version: '2.0.0', url: 'firmware' };

function update(device: DeviceRecord, probes?: ProbeMap) {
  const session = { started_at: 'now', ended_at: null, ota_status: 1, is_new: true };
  fetched.mockImplementation(async () => answerWith({ ...session, id: 5 }));
  const app = openApp(device, probes, function* () {
    yield* take('update');
    yield* otaUpdate({ deviceId: 'a', manifestToUse: manifest });
  });
  app.dispatch({ type: 'update' });
  const marked = () => app.of(actions.updateDevice).map(({ payload }) => payload.device);
  return { ...app, marked, session };
}

test.each([
  ['hub', { ...hub, ...links.wifi }, 'ota-update', 'v2', nineDigits],
  ['oven', oven, 'ota-session/start', 'v3', expect.stringMatching(/^\w{16}$/)],
])(
  'an update of a %s has begun when the appliance agrees',
  async (_, device, command, version, requestId) => {
    const agreed = update(device);
    expect(agreed.sent().map(({ payload }) => payload)).toEqual([
      { deviceId: 'a', version, payload: { command, data: manifest, requestId } },
    ]);
    agreed.settle({ data: {} });
    await vi.advanceTimersByTimeAsync(1);
    expect(agreed.marked()).toEqual([{ ota_session: agreed.session }]);

    fetched.mockClear();
    const refused = update(device);
    refused.settle({ error: refusal });
    await vi.advanceTimersByTimeAsync(1);
    expect(fetched).not.toHaveBeenCalled();
    expect(refused.of(actions.otaFailed)[0]?.payload).toMatchObject({
      deviceId: 'a',
      error: { ...refusal, ota: { ota_status: -5, started_at: '1970-01-01T00:00:00.001Z' } },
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
])('a hub that refuses an update with a probe %s says why', async (_, docked_list, translationKey) => {
  const record = { ...hub, ...links.wifi, registered_list: ['p'], docked_list };
  const app = update(record, { p: { address: 'p' } });
  app.settle({ error: { ...refusal, translationKey: 'errors:command.failedExecution' } });
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.otaFailed)[0]?.payload).toMatchObject({ error: { ...refusal, translationKey } });
});

test('a cooker is told, and its update marked at once', async () => {
  const app = update(cooker);
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.deviceSetBulk)[0]?.payload).toMatchObject({
    setters: ['ota_update'],
    values: [manifest],
  });
  expect(app.marked()).toHaveLength(1);
});
