import { beforeEach, expect, test, vi } from 'vitest';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceActionCreators as device, type StartCookCommand } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import { HUB } from '../../../simulator/services/appliances';
import { writeSpreadsheet } from './graphs/data/sessionSpreadsheet';
import { type CookingParams, createAlertRules } from './manual/cookingParams';

// These tests run the app's real sagas and protocol with a simulated hub. The hub's probes measure the food and the
// place that they are in.

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
beforeEach(() => vi.stubEnv('TZ', 'UTC'));

type RetryOptions = Pick<StartCookCommand, 'sessionId' | 'insteadOf'>;
const steak: CookingParams = { targetTemp: 135, removeTemp: 130, hasFlipNotification: false };

async function openKitchen() {
  const families = [processRootSaga, cookCommandSaga, deviceCommandSaga];
  const app = await startAppWithAppliances({ owned: [HUB], families });
  const hub = app.cloud.kitchen.find(HUB) as Hub;
  const [left = '', right = ''] = hub.probes.map(({ address }) => address);
  for (const probe of [left, right]) hub.handle({ probe, food: 'steak', place: 'grill' });
  const start = (probe_address: string, params = steak, retry: RetryOptions = {}) =>
    app.dispatch(
      device.startCookPromise({
        deviceId: HUB,
        ...retry,
        data: {
          probe_address,
          cooking_category: 2,
          target_temp: params.targetTemp,
          ...createAlertRules(params, undefined),
        },
      }),
    );
  const cook = (sessionId: string) => app.getState().Process.uniqueProcesses[sessionId];
  const rulesOf = (sessionId: string) =>
    (hub.sessions.find(({ id }) => id === sessionId)?.rules.rules ?? []).map(
      ({ notification_category, timer, condition }) =>
        notification_category ?? timer ?? condition?.internal_temp,
    );
  return { ...app, hub, left, right, start, cook, rulesOf };
}

test('only the probe that is already cooking fails to start', async () => {
  const { hub, left, right, start } = await openKitchen();
  await start(left);
  const outcomes = await Promise.allSettled([start(left), start(right)]);
  expect(outcomes).toMatchObject([
    { status: 'rejected', reason: { translationKey: 'errors:command.cookingSessionAlreadyRunning' } },
    { status: 'fulfilled' },
  ]);
  const ids = hub.sessions.flatMap(({ rules }) => rules.rules.map(({ notification_id }) => notification_id));
  expect(ids).toHaveLength(4);
  expect(new Set(ids).size).toBe(4);
});

const insteadOf = ['first', 'second'];

test.each<[string, [place: 'left' | 'right', target: number, tries: RetryOptions][], Record<string, number>]>(
  [
    ['is started again', [['left', 135, { sessionId: 'first' }]], { left: 135, right: 150 }],
    ['gets another target', [['left', 165, { insteadOf: ['first'] }]], { left: 165, right: 150 }],
    ['gets another probe', [['right', 135, { insteadOf }]], { right: 135 }],
    [
      'swaps probes with other food',
      [
        ['right', 135, { insteadOf }],
        ['left', 150, { insteadOf }],
      ],
      { left: 150, right: 135 },
    ],
  ],
)('food that %s after a start without an answer has only one cook', async (_, starts, expected) => {
  const { hub, start, ...probes } = await openKitchen();
  await start(probes.left, steak, { sessionId: 'first' });
  await start(probes.right, { ...steak, targetTemp: 150 }, { sessionId: 'second' });
  await Promise.all(
    starts.map(([place, targetTemp, tries]) => start(probes[place], { ...steak, targetTemp }, tries)),
  );
  const cooks = hub.reportSessions().map(({ probe_address, target_temp }) => [probe_address, target_temp]);
  expect(cooks).toHaveLength(Object.keys(expected).length);
  expect(Object.fromEntries(cooks)).toEqual(
    Object.fromEntries(Object.entries(expected).map(([place, target]) => [probes[place as 'left'], target])),
  );
});

test('if the hub refuses a new target, the app shows the hub’s target again', async () => {
  const { hub, left, start, cook, dispatch, until } = await openKitchen();
  const { sessionId } = await start(left);
  await until(() => cook(sessionId)?.target_temp === 135);
  const change = (targetTemp: number) =>
    dispatch(
      device.changeHubCook({ deviceId: HUB, sessionId, change: { targetTemp, isRemovalAdjusted: false } }),
    );

  change(140);
  expect(cook(sessionId)?.target_temp).toBe(140);
  await until(() => hub.sessions[0]?.settings.target_temp === 140);
  hub.nextCommand = 'refused';
  change(150);
  expect(cook(sessionId)?.target_temp).toBe(150);
  await until(() => cook(sessionId)?.target_temp === 140);
});

test('a resting time is added between the removal of the food and the end of the cook', async () => {
  const { left, start, cook, dispatch, rulesOf, until } = await openKitchen();
  const { sessionId } = await start(left);
  await until(() => cook(sessionId)?.cooking_state_notifications?.length === 2);
  dispatch(device.changeHubCook({ deviceId: HUB, sessionId, change: { restSec: 600 } }));
  await until(() => rulesOf(sessionId).length === 4);
  await until(() => rulesOf(sessionId).length === 3);
  expect(rulesOf(sessionId)).toEqual([0, 11, 300]);
});

test('the spreadsheet contains the hub’s measurements', async () => {
  const { cloud, left, start, dispatch, getState, until } = await openKitchen();
  const { sessionId } = await start(left);
  cloud.kitchen.pass(60);
  dispatch(processActionCreators.getGraphData({ sessionId, endTime: new Date().toISOString() }));
  const record = () => getState().Process.graphDataById[sessionId];
  await until(() => record()?.time);
  const lines = writeSpreadsheet({
    sessionId,
    cookName: 'Steak',
    probeName: 'Left',
    record: record() ?? {},
    unit: { symbol: '°F', tempUnit: TEMP_UNIT.FAHRENHEIT },
  }).split('\n');
  const rows = lines.slice(lines.findIndex((line) => line.startsWith('Date,')) + 1);
  expect(rows.length).toBeGreaterThan(10);
  for (const row of rows) {
    expect(row).toMatch(/^\d\d\/\d\d\/\d{4},\d\d:\d\d:\d\d [AP]M(,\d+(\.\d+)?){6},\d+$/);
  }
});
