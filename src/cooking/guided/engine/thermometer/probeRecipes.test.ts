import { expect, test, vi } from 'vitest';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import type { Hub } from '../../../../../simulator/appliances/hub/hub';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

interface Line {
  /** How long each answer of the cloud takes. */
  pace?: { fromMs: number; toMs: number };
  /** The phone hears the hub itself, too. */
  isNear?: boolean;
}

/** Food whose probe cooks for a recipe of the book, which is at the first step with an alert. */
async function roast(recipeId: string, start: number, { pace, isNear = false }: Line = {}) {
  const home = await openHome(() => 0.5, { pace });
  const { pass, dispatch, getState } = home;
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  if (isNear) await home.meetHubs();
  await pass(pace ? 60 : 5);
  const reader = inviteReader(home, recipeId, hub);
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

/** The hub does what it is told, and nobody ever hears that. */
function loseNextAnswer(hub: Hub) {
  const { take } = hub;
  hub.take = (name, data) => {
    hub.take = take;
    take.call(hub, name, data, () => {});
  };
}

type Event = (roast: Roast, to: number) => unknown;
const happenings: Record<string, Event> = {
  'somebody jumps there': ({ jump }, to) => jump(to),
  'somebody thinks better of a jump ahead': async ({ jump, home }, to) => {
    jump(to + 2);
    await home.pass(0.3);
    jump(to);
  },
  'somebody jumps there, and the hub’s answer is lost': ({ jump, hub }, to) => {
    loseNextAnswer(hub);
    jump(to);
  },
  'its cook is ended elsewhere in the app': ({ endCook }) => endCook(),
  'the hub loses its power': ({ hub }) => hub.cutPower(5),
};

test.each([
  ['ribeye-steak', 5, 7, 'somebody jumps there', 'executeMissedActions'],
  ['ribeye-steak', 6, 5, 'somebody jumps there', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'somebody thinks better of a jump ahead', 'executeMissedActions'],
  ['ribeye-steak', 5, 7, 'somebody jumps there, and the hub’s answer is lost', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'its cook is ended elsewhere in the app', 'executeMissedActions'],
  ['ribeye-steak', 5, 5, 'the hub loses its power', 'tryAgain'],
  ['roast-chicken', 4, 4, 'somebody thinks better of a jump ahead', 'executeMissedActions'],
])(
  '"%s" comes from step %i to %i as %s: one press has the food watched again, and the recipe follows it without another',
  async (recipeId, from, to, event, variant) => {
    const kitchen = await roast(recipeId, from);
    const { home, hub, reader, done, process, target } = kitchen;
    await happenings[event]?.(kitchen, to);
    await home.pass(45);
    expect([done(), hub.sessions, reader.look()]).toMatchObject([to, [], { variant, canPress: true }]);

    await reader.act();
    // A person who has begun anew is asked again how they like it.
    reader.look();
    await home.pass(5);
    expect([done(), hub.sessions.length]).toEqual([to, 1]);
    while (!process()?.finishedSuccessfully) await home.pass(10);
    expect(process()?.internal_temp).toBeLessThan(target());
    await home.pass(5);
    // It says to take the food off the heat, and then comes the rest.
    expect(done()).toBe((reader.progress()?.length ?? 0) - 3);
  },
);

test('a person who chooses the step where the recipe is leaves the food’s cook alone', async () => {
  const { home, hub, jump, done } = await roast('ribeye-steak', 5);
  const [cook] = hub.sessions;
  jump(5);
  await home.pass(10);
  expect([done(), hub.sessions]).toEqual([5, [cook]]);
});

test('a steak that the hub calls off the fire a moment after the last step is off it on the page at once', async () => {
  const { home, hub, done, process } = await roast('ribeye-steak', 9);
  while (!process()?.finishedSuccessfully) {
    hub.probes[0]?.pass(30);
    await home.pass(2);
  }
  await home.pass(1);
  expect(done()).toBe(10);
});

test('a person who jumps to the rest isn’t asked for the doneness, and the phone counts the time', async () => {
  const { home, hub, reader, jump, done } = await roast('ribeye-steak', 5);
  jump(11);
  await home.pass(5);
  expect(reader.look().variant).toBe('startTimer');
  await reader.act();
  await home.pass(5);
  expect([hub.sessions, reader.look().variant, done()]).toEqual([[], 'progress', 11]);
});

test('a chicken that has rested leaves its recipe no time to count', async () => {
  const { home, hub, reader, done } = await roast('roast-chicken', 4, { isNear: true });
  while (done() < 5) await home.pass(10);
  hub.probes[0]?.put({ place: 'counter' });
  await reader.act();
  await home.pass(30);
  await reader.act();
  await home.pass(610);
  expect([done(), reader.look().variant]).toEqual([7, 'lastStep']);
});

test.each<[string, (hub: Hub) => void]>([
  ['has lost its power', (hub) => hub.cutPower(5)],
  ['was switched off', (hub) => hub.place({ isOnWifi: false })],
])(
  'the phone counts the rest of a salmon whose hub %s a moment ago, and asks for nobody to bring that back',
  async (_, happen) => {
    const { home, hub, reader, done } = await roast('dill-salmon', 4);
    while (done() < 5) await home.pass(10);
    hub.probes[0]?.put({ place: 'counter' });
    await reader.act();
    await home.sleep(60, 1000, (passedSec) => void (passedSec === 20 && happen(hub)));
    await reader.act();
    await home.pass(20);
    expect([done(), reader.look().variant]).toEqual([6, 'progress']);
    expect(home.getState().GlobalError.errors).toEqual({});
  },
);

test.each([
  ['was looked at before', 'pass'],
  ['was put away at once', 'sleep'],
] as const)(
  'a salmon that gets done while its hub has no power takes the recipe along once its step is sent again, if the phone %s',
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

test('a salmon that its hub loses a moment before the call, while the phone sleeps, is no more done than a raw one', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 4);
  const food = () => hub.probes[0]?.internal ?? 0;
  await home.sleep(1800, 1000, () => food() >= 119);
  hub.cutPower(5);
  await home.sleep(300);
  await home.pass(30);
  expect([done(), reader.look().variant]).toEqual([4, 'tryAgain']);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`step_unclear_${hub.id}_dill-salmon`]);
});

test('a recipe on a slow line goes on, though the cloud still answers what its hub was asked before it cooked', {
  timeout: 60_000,
}, async () => {
  const line = { pace: { fromMs: 6000, toMs: 6000 }, isNear: true };
  const { home, hub, done } = await roast('dill-salmon', 4, line);
  await home.pass(30);
  expect([done(), hub.sessions.length, home.getState().GlobalError.errors]).toEqual([4, 1, {}]);
});

test('a person who begins to watch a salmon that is done already can go on by hand', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 3);
  while ((hub.probes[0]?.internal ?? 0) < 130) await home.pass(10);
  await reader.act();
  await home.pass(30);
  expect([done(), reader.look()]).toEqual([4, { variant: 'next', canPress: true, asks: false }]);
  await reader.act();
  expect(done()).toBe(5);
});

test('the next salmon of a recipe that is begun anew is called, though its probe was still in the last one at the start', async () => {
  const { home, hub, reader, jump, done } = await roast('dill-salmon', 4);
  while (done() < 5) await home.pass(10);
  await home.pass(30);
  jump(3);
  await home.pass(5);
  while (done() < 4) await reader.act();
  await home.pass(20);
  hub.probes[0]?.put({ food: 'fish' });
  await home.pass(60);
  const from = home.rings.length;
  expect(done()).toBe(4);
  while (done() < 5) await home.pass(10);
  expect([home.rings.slice(from), hub.probes[0]?.internal]).toMatchObject([
    [{ body: 'Take the salmon out' }],
    expect.closeTo(120, -1),
  ]);
});

test('a steak takes the recipe along whose hub has lost its power before somebody had turned it', async () => {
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

test('a salmon that went raw onto the grill while the phone slept isn’t done, though its hub has called for the last one', async () => {
  const { home, hub, reader, done } = await roast('dill-salmon', 3);
  const [probe] = hub.probes;
  while ((probe?.internal ?? 0) < 130) await home.pass(10);
  await reader.act();
  expect(done()).toBe(4);
  await home.sleep(300, 1000, (passedSec) => void (passedSec === 200 && probe?.put({ food: 'fish' })));
  await home.pass(30);
  expect(done()).toBe(4);
  while (done() < 5) await home.pass(10);
  expect(probe?.internal).toBeCloseTo(120, -1);
});
