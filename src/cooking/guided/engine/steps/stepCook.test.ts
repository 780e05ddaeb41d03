import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { processActionCreators } from '@/state/process/actions';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import { ROOM } from '../../../../../simulator/appliances/heat';
import type { OvenCook } from '../../../../../simulator/appliances/oven/cook';
import type { Oven } from '../../../../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const PATIENCE = 400;

/** Somebody has opened a recipe and begins at one of its steps. */
async function begin(recipeId: string, kind: 'cookers' | 'hubs' | 'ovens', index = 0) {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  const reader = inviteReader(home, recipeId, appliance);
  await reader.open();
  const jump = async (to: number) => {
    home.dispatch(actions.setInitialIndex({ recipeId, index: to }));
    await home.pass(10);
  };
  if (index > 0) {
    await reader.act();
    await jump(index);
  }
  const alerts = () => Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  return { home, reader, jump, alerts };
}

/** Somebody bakes by a recipe, up to a stage of the oven's. */
async function bake(recipeId: string, stage: string) {
  const { home, reader, ...more } = await begin(recipeId, 'ovens');
  const oven = home.ovens[0] as Oven;
  /** For how long each cook has had its food in the heat when the reader last looked, in seconds. */
  const heats = new Map<OvenCook, number>();
  const goOnUntil = async (isThere: () => boolean) => {
    for (let turn = 0; turn < PATIENCE && !isThere(); turn += 1) {
      await reader.act();
      // It calls somebody to turn the food.
      if (oven.cook?.stage === 'alert' && !isThere()) oven.handle({ press: 'start' });
      if (oven.cook) heats.set(oven.cook, oven.cook.run.spentSec);
    }
  };
  await goOnUntil(() => oven.cook?.stage === stage);
  expect(oven.cook?.stage).toBe(stage);
  return {
    ...more,
    home,
    oven,
    reader,
    async finish() {
      await goOnUntil(() => !!reader.progress()?.endsWith('x'));
      return [...heats.values()].map((seconds) => Math.round(seconds / 60));
    },
  };
}

type Kitchen = Awaited<ReturnType<typeof bake>>;
type Event = (kitchen: Kitchen) => Promise<unknown>;

const giveUp =
  (ending: string): Event =>
  async ({ home, oven }) => {
    oven.handle({ ending });
    await home.pass(10);
  };
const forget: Event = ({ home }) => home.pass(330);
/** Nobody comes any more when the oven calls, and the phone sleeps meanwhile. */
const leave: Event = async ({ home }) => {
  await home.sleep(500);
  await home.pass(10);
};
/** The oven has given up and forgotten its cook when the app is opened again. */
const closeForLong: Event = async ({ home }) => {
  await home.restart(7200);
  await home.pass(20);
};
const cutPower: Event = async ({ home, oven }) => {
  oven.cutPower(5);
  await home.pass(30);
};
/** The phone counts on meanwhile. */
const pullPlug =
  (minutes: number): Event =>
  async ({ home, oven }) => {
    oven.place({ isPluggedIn: false });
    await home.pass(minutes * 60);
    oven.place({ isPluggedIn: true });
    await home.pass(30);
  };
const interruptAfter =
  (minutes: number, interrupt: Event): Event =>
  async (kitchen) => {
    await kitchen.home.pass(minutes * 60);
    await interrupt(kitchen);
  };
const giveTime =
  (minutes: number, then: Event): Event =>
  async (kitchen) => {
    kitchen.oven.cook?.addTime(minutes * 60);
    await then(kitchen);
  };
const stopAtOven: Event = async ({ home, oven }) => {
  oven.handle({ press: 'cancel' });
  await home.pass(30);
};
/** Somebody sends the oven the rest, and thinks better of it before they press its key. */
const takeBack: Event = async ({ home, oven, reader }) => {
  await cutPower({ home, oven } as Kitchen);
  reader.goOn();
  await home.pass(5);
  expect(oven.cook?.stage).toBe('start');
  home.dispatch(processActionCreators.endCook({ deviceId: oven.id, sessionId: oven.cook?.id }));
  await home.pass(15);
};
/** The oven has forgotten its cook by then. */
const takeOutAndLeave: Event = async ({ home, oven }) => {
  oven.handle({ press: 'start' });
  await home.pass(480);
};
const turnAndLeave: Event = async (kitchen) => {
  kitchen.oven.handle({ press: 'start' });
  await kitchen.home.pass(200);
  await leave(kitchen);
};

test.each<[string, string, string, Event, string, number[]]>([
  [
    'chocolate-chip-cookies',
    'cooking',
    'gives up, as its door stands open',
    giveUp('doorOpen'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'margherita-pizza',
    'cooking',
    'gives up near the end, as its door stands open',
    interruptAfter(8, giveUp('doorOpen')),
    CTA.SET_UNIT,
    [0, 3],
  ],
  [
    'margherita-pizza',
    'insertion',
    'gives up, as nobody puts food in',
    giveUp('nobodyThere'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  ['rosemary-potatoes', 'complete', 'has forgotten the food that was done', forget, CTA.NEXT, [22]],
  ['chocolate-chip-cookies', 'alert', 'nobody heard when it was done', turnAndLeave, CTA.NEXT, [11]],
  ['chocolate-chip-cookies', 'alert', 'nobody heard when it was to be turned', leave, CTA.SET_UNIT, [6, 5]],
  ['chocolate-chip-cookies', 'alert', 'was to be turned two hours ago', closeForLong, CTA.SET_UNIT, [6, 5]],
  ['rosemary-potatoes', 'alert', 'was to be shaken two hours ago', closeForLong, CTA.SET_UNIT, [12, 10]],
  ['rosemary-potatoes', 'alert', 'nobody heard when it was to be shaken', leave, CTA.SET_UNIT, [12, 10]],
  [
    'margherita-pizza',
    'cooking',
    'lost its power near the end',
    interruptAfter(9, cutPower),
    CTA.SET_UNIT,
    [0, 2],
  ],
  [
    'chocolate-chip-cookies',
    'cooking',
    'was given more time, and soon lost its power',
    giveTime(10, interruptAfter(2, cutPower)),
    CTA.SET_UNIT,
    [0, 19],
  ],
  [
    'margherita-pizza',
    'cooking',
    'is sent again near the end, and taken back',
    interruptAfter(9, takeBack),
    CTA.SET_UNIT,
    [0, 2],
  ],
  [
    'chocolate-chip-cookies',
    'cooking',
    'had no power when it was to be turned',
    interruptAfter(3, pullPlug(5)),
    CTA.SET_UNIT,
    [0, 8],
  ],
  [
    'margherita-pizza',
    'cooking',
    'had no power until after its end',
    interruptAfter(3, pullPlug(12)),
    CTA.SET_UNIT,
    [0, 8],
  ],
  ['rosemary-potatoes', 'cooking', 'somebody stopped', interruptAfter(9, stopAtOven), CTA.SET_UNIT, [0, 13]],
  ['milk-rolls', 'cooking', 'had to rise, and nobody came', interruptAfter(14, leave), CTA.NEXT, [15, 12]],
  ['milk-rolls', 'alert', 'had risen long before somebody went on', takeOutAndLeave, CTA.NEXT, [15, 12]],
  // Nobody knows whether they did: the power may have failed.
  ['milk-rolls', 'cooking', 'had to rise while the app was closed', closeForLong, CTA.SET_UNIT, [0, 15, 12]],
  [
    'chocolate-chip-cookies',
    'cooking',
    'was to be turned within two hours',
    closeForLong,
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'margherita-pizza',
    'cooking',
    'had to bake while the app was closed',
    closeForLong,
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'milk-rolls',
    'cooking',
    'was rising when its power failed',
    interruptAfter(10, cutPower),
    CTA.SET_UNIT,
    [0, 5, 12],
  ],
])('food of "%s" in the oven (%s) that %s', async (recipeId, stage, _, happen, button, minutes) => {
  const kitchen = await bake(recipeId, stage);
  await happen(kitchen);
  expect(kitchen.reader.look()).toMatchObject({ variant: button, canPress: true, asks: false });
  expect(await kitchen.finish()).toEqual(minutes);
});

const closeDoor: Event = async ({ home, oven }) => {
  oven.handle({ door: 'open' });
  await home.pass(10);
  oven.handle({ door: 'closed' });
  await home.pass(10);
};

test.each<[string, Event, string]>([
  ['closes the door', closeDoor, 'xxxxx....'],
  [
    'says so on another phone',
    async ({ home, oven }) => {
      oven.cook?.acknowledge();
      await home.pass(10);
    },
    'xxxxx....',
  ],
  [
    'does all at the oven while the app is closed',
    async ({ home, oven, reader }) => {
      const isOpened = home.restart(400);
      oven.handle({ press: 'start' });
      setTimeout(() => oven.handle({ press: 'start' }), 380_000);
      await isOpened;
      await reader.open();
    },
    'xxxxxx...',
  ],
])('a recipe follows its oven when somebody puts the food in and %s', async (_, happen, progress) => {
  const kitchen = await bake('chocolate-chip-cookies', 'insertion');
  const { home, reader } = kitchen;
  while (reader.progress() !== 'xxxx.....') {
    reader.goOn();
    await home.pass(5);
  }
  await happen(kitchen);
  expect(reader.progress()).toBe(progress);
  expect(await kitchen.finish()).toEqual([11]);
});

test.each<[string, (kitchen: Kitchen) => unknown]>([
  ['comes to the oven', closeDoor],
  [
    'answers in the app',
    async ({ home, reader }) => {
      expect(reader.goOn()).toBe(true);
      await home.pass(10);
    },
  ],
])('an oven whose time is over stops heating, and calls until somebody %s', async (_, answer) => {
  const kitchen = await bake('margherita-pizza', 'cooking');
  const { home, oven, reader } = kitchen;
  await home.pass(660 + 120);
  expect([oven.cook?.stage, oven.cook?.aim, reader.progress()]).toEqual(['alert', ROOM, 'xxxx..']);
  await answer(kitchen);
  expect(oven.cook?.stage).not.toBe('alert');
  expect(reader.progress()).toBe('xxxxx.');
});

test('a person who has taken the bagel out long before the phone says that it is done, and the recipe goes on', async () => {
  const { home, oven, reader, alerts } = await bake('salmon-bagel', 'cooking');
  await home.sleep(240 + 420, 1000, (passedSec) => {
    if (passedSec === 260) oven.handle({ door: 'open' });
    if (passedSec === 270) oven.handle({ door: 'closed' });
  });
  await home.pass(20);
  expect([oven.cook, alerts(), reader.look().variant]).toEqual([undefined, ['step_unclear'], CTA.SET_UNIT]);
  const [{ code, params } = { code: '' }] = Object.values(home.getState().GlobalError.errors);
  home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 1, params }));
  await home.pass(5);
  expect([reader.progress(), oven.cook, alerts()]).toEqual(['xx.', undefined, []]);
});

test('no time begins for a pizza that is done, as somebody says whose oven lost its power', async () => {
  const { home, oven, reader } = await bake('margherita-pizza', 'insertion');
  while (reader.progress() !== 'xxx...') {
    reader.goOn();
    await home.pass(5);
  }
  oven.cutPower(60);
  await home.pass(120);
  const [{ code, params } = { code: '' }] = Object.values(home.getState().GlobalError.errors);
  expect(code).toBe('power_lost');
  home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 1, params }));
  await home.pass(5);
  const timers = Object.values(home.getState().GlobalTimer.timers).flatMap(Object.keys);
  expect([reader.progress(), timers]).toEqual(['xxxx..', []]);
  reader.goOn();
  await home.pass(5);
  expect(reader.progress()).toBe('xxxxx.');
});

test('a pizza bakes for what was left when somebody wanted to go on while its oven had no power', async () => {
  const kitchen = await bake('margherita-pizza', 'cooking');
  const { home, oven, reader, finish } = kitchen;
  await home.pass(300);
  oven.place({ isPluggedIn: false });
  await home.pass(30);
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 4 }));
  await home.pass(40);
  oven.place({ isPluggedIn: true });
  await home.pass(30);
  expect(reader.look().variant).toBe(CTA.SET_UNIT);
  expect((await finish()).at(-1)).toBe(6);
});

test('a person who has pulled the plug as the pizza is brown can go on, and hears nothing of a lost cook', async () => {
  const { home, oven, reader, alerts } = await bake('margherita-pizza', 'cooking');
  await home.pass(560);
  oven.place({ isPluggedIn: false });
  await home.pass(20);
  const press = { recipeId: 'margherita-pizza', index: 4, isApplianceLeft: true };
  home.dispatch(actions.handleStepActions(press));
  await home.pass(3);
  expect(reader.progress()).toBe('xxxxx.');
  await home.pass(30);
  oven.place({ isPluggedIn: true });
  await home.pass(60);
  expect([reader.progress(), alerts()]).toEqual(['xxxxx.', []]);
});

test('a second pizza whose start somebody waved away at first has its whole time', async () => {
  const { home, oven, reader, jump } = await bake('margherita-pizza', 'cooking');
  await home.pass(600);
  await jump(0);
  reader.goOn();
  await home.pass(5);
  home.dispatch(processActionCreators.endCook({ deviceId: oven.id, sessionId: oven.cook?.id }));
  await home.pass(15);
  reader.goOn();
  await home.pass(5);
  expect(oven.cook?.run.wholeLeftSec()).toBe(660);
});

test('a recipe goes on when somebody has pulled the plug of an oven that is done', async () => {
  const { home, oven, reader } = await bake('milk-rolls', 'alert');
  oven.place({ isPluggedIn: false });
  await home.pass(60);
  expect(reader.progress()).toBe('x......');
  reader.goOn();
  await home.pass(35);
  expect(reader.progress()).toBe('xx.....');
});

test('a person who goes on while shaken potatoes are in the oven is asked first', async () => {
  const { reader, oven, home } = await bake('rosemary-potatoes', 'alert');
  await closeDoor({ home, oven } as Kitchen);
  expect(oven.cook?.stage).toBe('cooking');
  expect(reader.look()).toMatchObject({ variant: CTA.NEXT, canPress: true, asks: true });
});

test('a person who goes on while beans are steamed is asked first, and not when they are done', async () => {
  const { home, reader } = await begin('beef-stew', 'cookers', 8);
  const [pot] = home.cookers;
  for (let turn = 0; turn < 20 && pot?.state !== 'cooking'; turn += 1) await reader.act();
  expect(reader.look()).toMatchObject({ variant: CTA.PROGRESS, canPress: true, asks: true });
  while (pot?.state !== 'done') await home.pass(20);
  expect(reader.look()).toMatchObject({ canPress: true, asks: false });
});

test.each([
  ['under pressure', 'mushroom-risotto', 3, 3],
  ['at the step after that', 'mushroom-risotto', 3, 4],
])('a pot cooks on when somebody wants to begin where it is: %s', async (_, recipeId, from, to) => {
  const { home, reader, jump } = await begin(recipeId, 'cookers', from);
  const [pot] = home.cookers;
  for (let turn = 0; turn < 50 && pot?.state !== 'buildPressure'; turn += 1) await reader.act();
  const progress = reader.progress();
  await jump(to);
  expect([pot?.state, reader.progress()]).toEqual(['buildPressure', progress]);
});

test('cookies bake on when somebody wants to begin where they are, and anew after a jump back', async () => {
  const { oven, reader, jump, finish } = await bake('chocolate-chip-cookies', 'cooking');
  const { cook } = oven;
  await jump(reader.progress()?.indexOf('.') ?? 0);
  expect([oven.cook, reader.progress()]).toEqual([cook, 'xxxxx....']);
  while (oven.cook) await reader.act();
  await jump(5);
  expect((await finish()).at(-1)).toBe(11);
});

test('a steak stays with its probe when somebody wants to begin where it is', async () => {
  const { home, reader, jump } = await begin('ribeye-steak', 'hubs');
  const [hub] = home.hubs;
  for (let turn = 0; turn < 50 && hub?.sessions.length === 0; turn += 1) await reader.act();
  const progress = reader.progress();
  const [session] = hub?.sessions ?? [];
  for (const index of [progress?.indexOf('.') ?? 0, (progress?.indexOf('.') ?? 0) - 1]) await jump(index);
  expect([hub?.sessions[0], reader.progress()]).toEqual([session, progress]);
});

test('people hear that the food of a finished recipe isn’t kept warm any more', async () => {
  const { home, reader, alerts } = await begin('mushroom-risotto', 'cookers', 4);
  const [pot] = home.cookers;
  await reader.act();
  expect(reader.progress()).toBe('xxxxx');
  pot?.takeCook({ ...pot.cook, cooking_method: COOKING_METHOD.KEEP_WARM, cooking_time: 86_400 });
  reader.start();
  await home.pass(20);
  expect(pot?.state).toBe('keepWarm');
  pot?.cutPower(5);
  await home.pass(20);
  expect([alerts(), reader.progress()]).toEqual([['cook_interrupted'], 'xxxxx']);
});

test('nothing is left to be sent when an oven loses its power that kept a finished recipe warm', async () => {
  const { home, oven, reader, finish, alerts } = await bake('chocolate-chip-cookies', 'cooking');
  await finish();
  const [session] = Object.values(home.getState().GuidedCooking.guidedSessions);
  const method = { cooking_method: 'METHOD_KEEP_WARM', cooking_time: 7200, target_cavity_temp: 155 };
  oven.start(session?.guidedId ?? '', { type: 'GUIDED_COOKING', cooking_methods: [method] });
  reader.start();
  await home.pass(60);
  oven.cutPower(5);
  await home.pass(30);
  expect([alerts(), reader.progress()]).toEqual([['cook_interrupted'], 'xxxxxxxxx']);
});
