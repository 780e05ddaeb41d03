import { expect, test, vi } from 'vitest';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import type { Hub } from '../../../../../simulator/appliances/hub/hub';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

interface Connection {
  /** Response times of the cloud. */
  pace?: { fromMs: number; toMs: number };
  /** Whether the phone is also connected to the hub over Bluetooth. */
  isNear?: boolean;
}

/** Simulated kitchen with a probe that cooks for a recipe, of which `start` steps are done. */
async function roast(recipeId: string, start: number, { pace, isNear = false }: Connection = {}) {
  const home = await startHomeSimulation(() => 0.5, { pace });
  const { pass, dispatch, getState } = home;
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  if (isNear) await home.connectHubs();
  await pass(pace ? 60 : 5);
  const reader = createRecipeFollower(home, recipeId, hub);
  await reader.open();
  const done = () => (reader.progress()?.lastIndexOf('x') ?? -1) + 1;
  while (done() < start) await reader.act();
  const guidedId = getState().GuidedCooking.activeRecipes[recipeId]?.guidedId ?? '';
  return {
    home,
    hub,
    reader,
    done,
    jump: (index: number) => dispatch(actions.setInitialIndex({ recipeId, index })),
    endCook: () => dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: guidedId })),
    process: () => getState().Process.uniqueProcesses[guidedId],
    target: () => getState().Device.recordedData[guidedId]?.target_temp ?? 0,
  };
}
type Roast = Awaited<ReturnType<typeof roast>>;

/** Makes the hub execute its next command without sending a response. */
function dropNextResponse(hub: Hub) {
  const { take } = hub;
  hub.take = (name, data) => {
    hub.take = take;
    take.call(hub, name, data, () => {});
  };
}

type Event = (roast: Roast, to: number) => unknown;
const events: Record<string, Event> = {
  'the user jumps there': ({ jump }, to) => jump(to),
  'the user jumps too far and then there': async ({ jump, home }, to) => {
    jump(to + 2);
    await home.pass(0.3);
    jump(to);
  },
  'the user jumps there, and the hub’s response is lost': ({ jump, hub }, to) => {
    dropNextResponse(hub);
    jump(to);
  },
  'its cook is ended elsewhere in the app': ({ endCook }) => endCook(),
  'the hub loses power': ({ hub }) => hub.cutPower(5),
};

test.each([
  ['ribeye-steak', 5, 7, 'the user jumps there', 'executeMissedActions'],
  ['ribeye-steak', 6, 5, 'the user jumps there', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'the user jumps too far and then there', 'executeMissedActions'],
  ['ribeye-steak', 5, 7, 'the user jumps there, and the hub’s response is lost', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'its cook is ended elsewhere in the app', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'the hub loses power', 'tryAgain'],
  ['roast-chicken', 4, 4, 'the user jumps too far and then there', 'executeMissedActions'],
])(
  '"%s" goes from step %i to %i because %s: one press monitors the food again, and the alerts work',
  async (recipeId, from, to, event, variant) => {
    const kitchen = await roast(recipeId, from);
    const { home, hub, reader, done, process, target } = kitchen;
    await events[event]?.(kitchen, to);
    await home.pass(45);
    expect([done(), hub.sessions, reader.refreshPage()]).toMatchObject([to, [], { variant, canPress: true }]);

    await reader.act();
    // After starting over, the user is asked for the doneness again.
    reader.refreshPage();
    await home.pass(5);
    expect([done(), hub.sessions.length]).toEqual([to, 1]);
    while (!process()?.finishedSuccessfully) await home.pass(10);
    expect(process()?.internal_temp).toBeLessThan(target());
    await home.pass(5);
    // The recipe has advanced to the step that says to take the food off the heat. After that the food rests.
    expect(done()).toBe((reader.progress()?.length ?? 0) - 3);
  },
);

test('choosing the recipe’s current step doesn’t interrupt its cook', async () => {
  const { home, hub, jump, done } = await roast('ribeye-steak', 5);
  const [cook] = hub.sessions;
  jump(5);
  await home.pass(10);
  expect([done(), hub.sessions]).toEqual([5, [cook]]);
});

test('an alert that comes right after the last step advances the recipe at once', async () => {
  const { home, hub, done, process } = await roast('ribeye-steak', 9);
  while (!process()?.finishedSuccessfully) {
    hub.probes[0]?.pass(30);
    await home.pass(2);
  }
  await home.pass(1);
  expect(done()).toBe(10);
});

test('a jump to the step where the food rests doesn’t ask for the doneness, and the phone times the rest', async () => {
  const { home, hub, reader, jump, done } = await roast('ribeye-steak', 5);
  jump(11);
  await home.pass(5);
  expect(reader.refreshPage().variant).toBe('startTimer');
  await reader.act();
  await home.pass(5);
  expect([hub.sessions, reader.refreshPage().variant, done()]).toEqual([[], 'progress', 11]);
});

test('after a chicken has rested, its recipe is at the last step and starts no other timer', async () => {
  const { home, hub, reader, done } = await roast('roast-chicken', 4, { isNear: true });
  while (done() < 5) await home.pass(10);
  hub.probes[0]?.move({ place: 'counter' });
  await reader.act();
  await home.pass(30);
  await reader.act();
  await home.pass(610);
  expect([done(), reader.refreshPage().variant]).toEqual([7, 'lastStep']);
});

test.each<[string, (hub: Hub) => void]>([
  ['lost power', (hub) => hub.cutPower(5)],
  ['was switched off', (hub) => hub.setConnectivity({ isOnWifi: false })],
])('the phone times a salmon’s rest if its hub %s a moment ago, without an alert', async (_, disturb) => {
  const { home, hub, reader, done } = await roast('dill-salmon', 4);
  while (done() < 5) await home.pass(10);
  hub.probes[0]?.move({ place: 'counter' });
  await reader.act();
  await home.sleep(60, 1000, (elapsedSec) => void (elapsedSec === 20 && disturb(hub)));
  await reader.act();
  await home.pass(20);
  expect([done(), reader.refreshPage().variant]).toEqual([6, 'progress']);
  expect(home.getState().GlobalError.errors).toEqual({});
});

test.each([
  ['stayed awake', 'pass'],
  ['fell asleep at once', 'sleep'],
] as const)(
  'a salmon that got done during the hub’s power cut advances the recipe once its cook is sent again: the phone %s',
  async (_, wait) => {
    const { home, hub, reader, done, target } = await roast('dill-salmon', 4);
    await home[wait](900);
    hub.cutPower(300);
    await home[wait](330);
    await home.pass(30);
    expect([done(), hub.probes[0]?.internal]).toEqual([4, expect.toSatisfy((food) => food > target())]);
    await reader.act();
    await home.pass(45);
    expect(done()).toBe(5);
  },
);

test('a salmon whose hub lost power just before the alert, with the phone asleep, isn’t done', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 4);
  const food = () => hub.probes[0]?.internal ?? 0;
  await home.sleep(1800, 1000, () => food() >= 119);
  hub.cutPower(5);
  await home.sleep(300);
  await home.pass(30);
  expect([done(), reader.refreshPage().variant]).toEqual([4, 'tryAgain']);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`step_unclear_${hub.id}_dill-salmon`]);
});

test('outdated responses of the cloud on a slow connection don’t stop a recipe', {
  timeout: 60_000,
}, async () => {
  const line = { pace: { fromMs: 6000, toMs: 6000 }, isNear: true };
  const { home, hub, done } = await roast('dill-salmon', 4, line);
  await home.pass(30);
  expect([done(), hub.sessions.length, home.getState().GlobalError.errors]).toEqual([4, 1, {}]);
});

test('a user who starts to monitor a salmon that is already done can advance manually', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 3);
  while ((hub.probes[0]?.internal ?? 0) < 130) await home.pass(10);
  await reader.act();
  await home.pass(30);
  expect([done(), reader.refreshPage()]).toEqual([
    4,
    { variant: 'next', canPress: true, asksToEndCook: false },
  ]);
  await reader.act();
  expect(done()).toBe(5);
});

test('a restarted recipe alerts the user about its next salmon, although the probe was still in the previous one', async () => {
  const { home, hub, reader, jump, done } = await roast('dill-salmon', 4);
  while (done() < 5) await home.pass(10);
  await home.pass(30);
  jump(3);
  await home.pass(5);
  while (done() < 4) await reader.act();
  await home.pass(20);
  hub.probes[0]?.move({ food: 'fish' });
  await home.pass(60);
  const from = home.phoneAlerts.length;
  expect(done()).toBe(4);
  while (done() < 5) await home.pass(10);
  expect([home.phoneAlerts.slice(from), hub.probes[0]?.internal]).toMatchObject([
    [{ body: 'Take the salmon out' }],
    expect.closeTo(120, -1),
  ]);
});

test('a steak still advances its recipe if the hub lost power before the steak was turned', async () => {
  const { home, hub, reader, done, process } = await roast('ribeye-steak', 5);
  while (done() < 6) await home.pass(10);
  hub.cutPower(5);
  await home.pass(45);
  await reader.act();
  expect([done(), process()?.cooking_state_notifications]).toMatchObject([
    6,
    [{ step_index: 7 }, { step_index: 9 }],
  ]);
  while ((hub.probes[0]?.internal ?? 0) < 131) await home.pass(10);
  expect(done()).toBe(10);
});

test('raw salmon doesn’t count as done because of the previous salmon’s alert, even if the two were swapped unnoticed', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 3);
  const [probe] = hub.probes;
  while ((probe?.internal ?? 0) < 130) await home.pass(10);
  await reader.act();
  expect(done()).toBe(4);
  await home.sleep(300, 1000, (elapsedSec) => void (elapsedSec === 200 && probe?.move({ food: 'fish' })));
  await home.pass(30);
  expect(done()).toBe(4);
  while (done() < 5) await home.pass(10);
  expect(probe?.internal).toBeCloseTo(120, -1);
});
