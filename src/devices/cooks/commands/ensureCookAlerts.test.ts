import { globSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { randomUuid } from '@/base/randomIds';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { recordedDataSelector } from '@/state/device/selectors';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { withSlashes } from '../../../../scripts/slashes';
import { historyOf } from '../../../../simulator/services/userActivity';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Matches all names of the command that starts a cook. */
const START_ORDER =
  /\b(?:CookingSessionCommand|Cook)\.(?:start|replace)Cook\b|cookingSession\.(?:start|replace)Cook|start-session|cooking-session\/start/;
/** Files that send the command to start a cook. They must call `ensureCookAlerts` before. */
const senders = [
  'devices/cooks/commands/startCook.ts',
  'devices/cooks/commands/startCookOver.ts',
  'devices/management/sendToDevice.ts',
];
/** Files that contain the command, but only pass it on or handle its answer. */
const carriers = [
  'base/catalogue/hubCommands.ts',
  'devices/bluetooth/commandResponses.ts',
  'devices/bluetooth/writeCommand.ts',
  'devices/management/latestSessions.ts',
  'devices/management/setCommand.ts',
  'devices/protocol/actions.ts',
  'devices/protocol/commandOutcome.ts',
  'devices/protocol/cookerBodies.ts',
  'devices/protocol/hubBodies.ts',
  'devices/protocol/hubProtocol.ts',
  'devices/protocol/ovenBodies.ts',
];

test('only files that check a cook’s alerts send the command to start it', () => {
  const files = globSync('src/**/*.{ts,tsx}')
    .map((file) => withSlashes(file).replace('src/', ''))
    .filter((file) => !/^testing\/|\.test\.tsx?$/.test(file))
    .filter((file) => START_ORDER.test(readFileSync(`src/${file}`, 'utf8')));
  expect(files.sort()).toEqual([...senders, ...carriers].sort());
});

test('a cook that would never alert is refused, and a hub’s cook gets its missing alert', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  const { hubs, ovens, cookers, cloud, dispatch, getState, pass } = home;
  const show = vi.spyOn(modalPortal, 'show');

  async function start(deviceId: string, data: Record<string, unknown>) {
    const sessionId = randomUuid();
    const began = dispatch(deviceActionCreators.startCookPromise({ deviceId, sessionId, data })).then(
      () => true,
      () => false,
    );
    await pass(20);
    const cookRecord = recordedDataSelector(getState(), { recordedDataId: sessionId });
    return { began: await began, cookRecord, sessionId };
  }

  const bare = [
    [ovens[0], { type: 'MANUAL', cooking_methods: [{ cooking_method: 'METHOD_BAKE' }] }],
    [cookers[0], { cooking_method: 2 }],
  ] as const;
  for (const [appliance, cook] of bare) {
    if (!appliance) throw new Error('An appliance is missing');
    const take = vi.spyOn(appliance, 'take');
    show.mockClear();
    expect(await start(appliance.id, cook)).toMatchObject({ began: false, cookRecord: undefined });
    expect(take.mock.calls.filter(([name]) => /start|cook/.test(name))).toEqual([]);
    expect(show.mock.calls.map(([name]) => name)).toEqual(['InfoDrawer']);
  }

  const hub = hubs[0];
  const cook = { probe_address: hub?.probes[0]?.address, cooking_category: 2, target_temp: 135 };
  const { began, cookRecord, sessionId } = await start(hub?.id ?? '', cook);
  expect(began).toBe(true);
  const idsOf = (rules: unknown) =>
    (rules as CookingStateNotification[]).map(({ notification_id }) => notification_id);
  const session = hub?.sessions.find(({ id }) => id === sessionId);
  const [removalRule, closingRule] = session?.rules.rules ?? [];
  expect([removalRule, closingRule]).toMatchObject([
    { notification_category: 0, condition: { internal_temp: { gte: 135 } } },
    { timer: 300 },
  ]);
  // The cook in the history has the same rules as the hub.
  const entry = historyOf(cloud)
    .all()
    .find(({ data }) => data.session_id === sessionId);
  for (const { cooking_state_notifications: rules } of [cookRecord?.historyData, entry?.data] as never[])
    expect(idsOf(rules)).toEqual([removalRule?.notification_id]);
});
