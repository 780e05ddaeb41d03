import { expect, onTestFinished, test, vi } from 'vitest';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { isCookEndingSelector } from '@/state/process/selectors';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { toasts } from '@/ui/design/toast/toasts';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Functions that start a cook on an appliance. */
const starts = {
  async oven({ ovens: [oven], dispatch, pass }: Home) {
    if (!oven) throw new Error('There is no oven');
    const method = { method_id: 'one', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
    const data = { type: 'MANUAL', cooking_methods: [{ ...method, cooking_time: 3600 }] };
    dispatch(deviceActionCreators.startCook({ deviceId: oven.id, data }));
    await pass(5);
    oven.handle({ press: 'start' });
    return { deviceId: oven.id, isHot: () => !!oven.cook };
  },
  async cooker({ cookers: [cooker], dispatch, pass }: Home) {
    if (!cooker) throw new Error('There is no cooker');
    const state = { cooking_method: 3, cooking_time: 3600 };
    const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    dispatch(deviceActionCreators.startCook({ deviceId: cooker.id, data }));
    await pass(5);
    cooker.pressStart();
    return { deviceId: cooker.id, isHot: () => cooker.state !== 'standby' };
  },
};

/** Kills the connection without the phone noticing. New connections hang until the returned function is called. */
function cutConnection({ cloud, connections }: Home) {
  for (const connection of connections) connection.state = 'dead';
  const serve = vi.spyOn(cloud.broker, 'serve');
  serve.mockImplementation((connection) => void connection.on('error', () => {}));
  return () => serve.mockRestore();
}

const faults: Record<string, (home: Home) => unknown> = {
  'loses the first command'({ ovens, cookers }) {
    for (const appliance of [...ovens, ...cookers]) appliance.nextCommand = 'ignored';
  },
  'is slow'({ cloud }) {
    cloud.networkDelay.range = { fromMs: 4000, toMs: 4000 };
  },
  'is still being checked after the phone slept': (home) => home.sleep(180),
  'has died': (home) => cutConnection(home)(),
  'has died, and the next one is late and slow'(home) {
    const restore = cutConnection(home);
    home.cloud.networkDelay.range = { fromMs: 1000, toMs: 1000 };
    setTimeout(restore, 8000);
  },
  'has died, and there is no other': (home) => onTestFinished(cutConnection(home)),
};

test.each(
  (['oven', 'cooker'] as const).flatMap((kind) =>
    Object.keys(faults).map((fault) => [kind, fault, fault.endsWith('no other')] as const),
  ),
)('the cook of a hot %s stays visible until it has ended, even if the connection %s', async (...row) => {
  const [kind, fault, hasFailed] = row;
  const home = await startHomeSimulation(() => 0.5);
  toasts.hide();
  await home.pass(10);
  const { deviceId, isHot } = await starts[kind](home);
  await home.pass(20);
  const listCooks = () => Object.keys(home.getState().Process.uniqueProcesses);
  const [sessionId] = listCooks();
  await faults[fault]?.(home);
  const press = () => home.dispatch(processActionCreators.endCook({ deviceId, sessionId }));
  press();
  // The user presses again in another view.
  setTimeout(press, 1500);
  const messages = new Set<unknown>();
  for (let step = 0; step < 100; step += 1) {
    if (isHot()) expect(listCooks()).toEqual([sessionId]);
    if (isHot() && step < 20) expect(isCookEndingSelector(home.getState(), { sessionId })).toBe(true);
    messages.add(toasts.getShown()?.text1);
    await home.pass(0.5);
  }
  expect([isHot(), listCooks().length, messages.has('Command Failed')]).toEqual(
    hasFailed ? [true, 1, true] : [false, 0, false],
  );
  // The user isn't alerted to an end that they wanted.
  const outcomes = home.actions.filter(processActionCreators.reportCookEnded.match);
  expect(outcomes.filter(({ payload }) => payload.outcome !== 'endedHere')).toEqual([]);
});

type Oven = Home['ovens'][number];

test.each<[string, (oven: Oven, end: () => void) => void]>([
  ['the oven answers before it reports the end', () => {}],
  [
    'the oven reports the end before it answers',
    (oven) => {
      oven.nextCommand = 'late';
    },
  ],
  ['someone presses Cancel on the oven at the same time', (oven) => oven.handle({ press: 'cancel' })],
  ['the user presses End again in another view', (_, end) => setTimeout(end, 200)],
  [
    'the oven only accepts the command when the user presses End again',
    (oven, end) => {
      oven.nextCommand = 'refused';
      setTimeout(end, 200);
    },
  ],
])('after a cook of another phone’s recipe has ended, the recipe’s next cook appears: %s', async (...row) => {
  const [, disturb] = row;
  const { ovens, pass, dispatch, getState } = await startHomeSimulation(() => 0.5);
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  const listCooks = () => Object.keys(getState().Process.uniqueProcesses);
  /** Starts a cook from another phone. All cooks of a recipe have the same id. */
  async function startStep() {
    const bake = { cooking_method: 'METHOD_BAKE', target_cavity_temp: 350, cooking_time: 3600 };
    oven?.start('cake', { type: 'GUIDED_COOKING', cooking_methods: [bake] });
    oven?.handle({ press: 'start' });
    await pass(20);
  }
  await pass(10);
  await startStep();
  expect(listCooks()).toEqual(['cake']);
  const end = () => dispatch(processActionCreators.endCook({ deviceId: oven.id, sessionId: 'cake' }));
  end();
  disturb(oven, end);
  await pass(5);
  expect([oven.cook, listCooks()]).toEqual([undefined, []]);
  await startStep();
  expect(listCooks()).toEqual(['cake']);
});

test.each([
  ['responses are fast', 0, 0, undefined],
  ['responses are slow', 4000, 0, undefined],
  ['responses are slow, and the user waits for 2 s', 4000, 2, undefined],
  ['the response to the end is late', 0, 0, 'late'],
] as const)('a cooker gets the next cook soon after the last one was ended: %s', async (...row) => {
  const [, delay, waitSec, fault] = row;
  const home = await startHomeSimulation(() => 0.5);
  const { cookers, pass, dispatch, cloud, getState } = home;
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  await pass(10);
  const { deviceId } = await starts.cooker(home);
  await pass(20);
  cloud.networkDelay.range = { fromMs: delay, toMs: delay };
  cooker.nextCommand = fault;
  const [sessionId] = Object.keys(getState().Process.uniqueProcesses);
  dispatch(processActionCreators.endCook({ deviceId, sessionId }));
  await pass(waitSec);
  const state = { cooking_method: 3, cooking_time: 1800 };
  const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  dispatch(deviceActionCreators.startCook({ deviceId, data }));
  // Two messages in turn have to reach the cooker.
  await pass(4 + (2 * delay) / 1000);
  expect(cooker.cook.session_id).toBe(data.session_id);
});
