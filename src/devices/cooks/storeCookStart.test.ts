/*
 * Runs the app against simulated appliances and checks that its record of a cook survives lost
 * answers, lost commands and restarts. The tests that run once per kind of appliance share one
 * path: start a cook, disturb the phone or the appliance, let time pass, then ask the store whose
 * cook it is. The others work with one oven or one hub and compare the entries in the simulated
 * cloud's history. The wrappers around `take` decide which commands and answers get through.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { getCookOwner, getCurrentCookIds } from '@/state/process/cookOwner';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { historyOf } from '../../../simulator/services/userActivity';
import { getSmartCookerCookPayload } from './cookerCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const toast = { method_id: 'one', cooking_method: 'METHOD_TOAST', cooking_time: 3600 };
const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 3600, keep_warm: 0 };

type Appliance = Hub | Oven | Cooker;

function hasCook(appliance: Appliance): boolean {
  if (appliance.kind === 'hub') return appliance.sessions.length > 0;
  return appliance.kind === 'oven' ? !!appliance.cook : appliance.state === 'pending';
}

const kinds = [
  ['hubs', (probe_address = '') => ({ probe_address, cooking_category: 2, target_temp: 200 })],
  ['ovens', () => ({ type: 'MANUAL', cooking_methods: [toast] })],
  [
    'cookers',
    () => getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true }) as object,
  ],
] as const;

/**
 * Returns as soon as the appliance has the cook, which may be before the phone has its answer. The
 * tests rely on this to interrupt the start. The start's promise is left unawaited for the same
 * reason.
 */
async function startCook(kind: 'hubs' | 'ovens' | 'cookers', describe: (probeAddress?: string) => object) {
  const home = await startHomeSimulation(() => 0.5);
  const appliance = home[kind][0];
  if (!appliance) throw new Error(`There are no ${kind}`);
  await home.pass(10);
  const data = { ...describe(appliance.kind === 'hub' ? appliance.probes[0]?.address : undefined) };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: appliance.id, data })).catch(() => {});
  while (!hasCook(appliance)) await home.pass(0.5);
  return { home, appliance };
}

function expectOwnCook({ getState }: Home, { id: deviceId }: Appliance) {
  expect(getCurrentCookIds(getState(), { deviceId })).toHaveLength(1);
  expect(getCookOwner(getState(), { deviceId })).toBe('phone');
}

test.each(kinds)(
  'if the app is killed while it starts a cook on one of the %s, the cook still belongs to this phone',
  async (kind, describe) => {
    const { home, appliance } = await startCook(kind, describe);
    await home.restart(10, { isSudden: true });
    await home.pass(20);
    expectOwnCook(home, appliance);
  },
);

test.each(kinds)(
  'a cook that one of the %s didn’t end before the app was closed still belongs to this phone',
  async (kind, describe) => {
    const { home, appliance } = await startCook(kind, describe);
    if (appliance.kind !== 'hub') appliance.handle({ press: 'start' });
    await home.pass(20);
    const { take } = appliance;
    // The appliance now ignores whatever it is sent, so the command to end the cook is lost and
    // the cook goes on. The real method comes back only after the restart, so the old app can't
    // get the command through.
    appliance.take = () => {};
    home.dispatch(processActionCreators.endCook({ deviceId: appliance.id }));
    await home.pass(2);
    await home.restart(10);
    appliance.take = take;
    await home.pass(20);
    expectOwnCook(home, appliance);
  },
);

test('a cook that begins before its oven has answered is in the history only once', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await home.pass(10);
  const { take } = oven;
  // Delays the answer but not the command. The press of the start button thus comes while the
  // phone is still waiting, and the last wait is long enough for the late answer to arrive.
  oven.take = (name, sent, answer) =>
    take.call(oven, name, sent, (...responseArgs) => void setTimeout(() => answer(...responseArgs), 8000));
  const data = { type: 'MANUAL', cooking_methods: [toast] };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: oven.id, data })).catch(() => {});
  await home.pass(4);
  oven.handle({ press: 'start' });
  await home.pass(30);
  expect(historyOf(home.cloud).all()).toMatchObject([{ data: { session_id: oven.cook?.id } }]);
});

// Each row gives the end of the title, the expected number of cooks on the hub and in the history,
// the pace of the simulation in ms, and what the next start changes. An empty object repeats the
// same start, while a missing one means that there is no further start.
test.each<[string, times: number, slowMs?: number, next?: object]>([
  ['enters the history if the hub is cooking', 1],
  ['stays out of the history if the user ends it at once', 0],
  ['enters the history once if the user starts it again', 1, 4000, {}],
  [
    'stays out of the history if the user starts another one',
    1,
    2000,
    { sessionId: 'hot steak', insteadOf: ['steak'] },
  ],
])('a cook whose start was never confirmed by its hub %s', async (_, times, fromMs = 0, next = undefined) => {
  const home = await startHomeSimulation(() => 0.5, { pace: { fromMs, toMs: fromMs } });
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(10);
  const { take } = hub;
  let restoreNetwork = () => {};
  // The network goes down just before the hub handles the start, so the hub has the command but
  // its answer can't reach the phone. Each such command replaces `restoreNetwork`, which the test
  // calls later to reconnect.
  hub.take = (name, sent, answer) => {
    if (name === 'start-session') restoreNetwork = home.loseNetwork();
    take.call(hub, name, sent, answer);
  };
  const data = { probe_address: hub.probes[0]?.address, cooking_category: 2, target_temp: 200 };
  const failure = vi.fn();
  const start = { deviceId: hub.id, sessionId: 'steak', data };
  // Both attempts use the session id 'steak' and have to fail. The count of failures is 1 after
  // the first and 2 after the second, so each wait must outlast the time in which the app gives
  // up.
  for (let attempt = 1; attempt <= 2; attempt += 1) {
    home.dispatch(deviceActionCreators.startCookPromise(start)).catch(failure);
    await home.pass(40);
    expect(failure).toHaveBeenCalledTimes(attempt);
  }
  // Acts only in the row that expects 0 cooks, where it plays a user who ends the cook once its
  // start is known. It must listen before the network returns, or it could miss that action.
  home.onAction((action) => {
    if (times > 0 || !processActionCreators.startProcessSuccess.match(action)) return;
    const sessionId = String(action.payload.sessionId);
    // Wait a moment, so that the app has received the hub's report before the user ends the cook.
    setTimeout(() => home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId })), 50);
  });
  // The plain method has to be back before the network is, because another 'start-session' would
  // otherwise cut the connection again.
  hub.take = take;
  restoreNetwork();
  // The fields of `next` replace those of the first start: `{}` keeps the id 'steak', and the last
  // row changes it to 'hot steak' and adds `insteadOf`.
  if (next) home.dispatch(deviceActionCreators.startCookPromise({ ...start, ...next })).catch(() => {});
  await home.pass(60);
  expect(hub.sessions).toHaveLength(times);
  expect(historyOf(home.cloud).all()).toHaveLength(times);
});
