/*
 * Plays whole recipes in a simulated kitchen and disturbs them, to check that a step's cook, the
 * page's button and the recipe's progress still agree afterwards. `begin` opens a recipe, and
 * `bake` follows an oven recipe until the oven reaches a given stage. An `Event` then interrupts
 * the cook, and `finish` follows the recipe to its end and returns how long each cook heated the
 * food. Progress is a string with one character per step, where 'x' means done.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { ROOM_TEMPERATURE } from '../../../../../simulator/appliances/heat';
import type { OvenCook } from '../../../../../simulator/appliances/oven/cook';
import type { Oven } from '../../../../../simulator/appliances/oven/oven';

// Vitest moves these mocks above the imports, so the factories have to import their replacements
// themselves. `load` gives the replacement access to the real module.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * Limits the loop in `bake`, so a recipe that gets stuck fails at an expectation instead of
 * running forever.
 */
const MAX_TURNS = 400;

/** Simulated kitchen with an open recipe that starts at one of its steps. */
async function begin(recipeId: string, kind: 'cookers' | 'hubs' | 'ovens', index = 0) {
  // The function returns 0.5 at every call, so nothing that draws on it varies between runs.
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  const reader = createRecipeFollower(home, recipeId, appliance);
  await reader.open();
  const jump = async (to: number) => {
    home.dispatch(actions.setInitialIndex({ recipeId, index: to }));
    await home.pass(10);
  };
  if (index > 0) {
    await reader.act();
    await jump(index);
  }
  // Reads the store at each call, so a test can compare the alerts before and after an event.
  const alerts = () => Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  return { home, reader, jump, alerts };
}

/** Follows an oven recipe until the oven has reached a stage. */
async function bake(recipeId: string, stage: string) {
  const { home, reader, ...more } = await begin(recipeId, 'ovens');
  const oven = home.ovens[0] as Oven;
  /** Seconds for which each cook had heated the food at the last check. */
  const heats = new Map<OvenCook, number>();
  // Gives up silently after the last turn, so callers have to check the result themselves.
  const continueUntil = async (isReached: () => boolean) => {
    for (let turn = 0; turn < MAX_TURNS && !isReached(); turn += 1) {
      // The condition is checked again after the reader has acted. An alert is therefore left
      // unanswered if it is the stage to reach, and `bake(recipeId, 'alert')` returns while the
      // oven still waits for the user.
      await reader.act();
      // Confirm the oven's alert to turn the food.
      if (oven.cook?.stage === 'alert' && !isReached()) oven.handle({ press: 'start' });
      // The key is the cook object itself, so a cook that is sent again gets an entry of its own,
      // in the order of the starts. A cook that the oven has forgotten keeps its last value.
      if (oven.cook) heats.set(oven.cook, oven.cook.run.spentSec);
    }
  };
  await continueUntil(() => oven.cook?.stage === stage);
  expect(oven.cook?.stage).toBe(stage);
  return {
    ...more,
    home,
    oven,
    reader,
    async finish() {
      await continueUntil(() => !!reader.progress()?.endsWith('x'));
      // Time that passes in an `Event` isn't recorded unless the same cook is still there
      // afterwards. A pizza that is followed to 'cooking' has an entry of 0 minutes. If it is
      // stopped 8 minutes later, its first entry stays 0, and the new cook adds the remaining 3 of
      // 11 minutes: [0, 3].
      return [...heats.values()].map((seconds) => Math.round(seconds / 60));
    },
  };
}

type Kitchen = Awaited<ReturnType<typeof bake>>;
type Event = (kitchen: Kitchen) => Promise<unknown>;

/**
 * Ends the cook from the oven's side for the given reason, without any action in the app. The 10
 * seconds let the app learn about it.
 */
const stopAutomatically =
  (ending: string): Event =>
  async ({ home, oven }) => {
    oven.handle({ ending });
    await home.pass(10);
  };
/**
 * Depends on the simulated oven dropping a finished cook within these 330 seconds.
 */
const waitUntilForgotten: Event = ({ home }) => home.pass(330);
/** Lets time pass while the phone is asleep and nobody reacts to the oven's alerts. */
const leave: Event = async ({ home }) => {
  // The phone sleeps through the 500 seconds and then has 10 seconds awake to catch up with the
  // oven.
  await home.sleep(500);
  await home.pass(10);
};
/** Closes the app for so long that the oven has given up and forgotten its cook. */
const closeForLong: Event = async ({ home }) => {
  // Two hours in seconds. The app has to work out the state of the recipe after it opens again,
  // because it saw nothing of what happened.
  await home.restart(7200);
  await home.pass(20);
};
const cutPower: Event = async ({ home, oven }) => {
  // The 30 seconds include the outage and the time that the app needs to notice the lost cook.
  oven.cutPower(5);
  await home.pass(30);
};
/** Unplugs the oven for some minutes. The phone continues to count the time. */
const pullPlug =
  (minutes: number): Event =>
  async ({ home, oven }) => {
    // The outage itself must not count as baking time. A bake of 11 minutes that is unplugged
    // after 3 still needs 8, whether the plug is out for 5 minutes or for 12.
    oven.setConnectivity({ isPluggedIn: false });
    await home.pass(minutes * 60);
    oven.setConnectivity({ isPluggedIn: true });
    await home.pass(30);
  };
const interruptAfter =
  (minutes: number, interrupt: Event): Event =>
  async (kitchen) => {
    // The minutes count from the stage that `bake` has reached, not from the opening of the
    // recipe.
    await kitchen.home.pass(minutes * 60);
    await interrupt(kitchen);
  };
const addTimeThen =
  (minutes: number, next: Event): Event =>
  async (kitchen) => {
    // The extra time has to survive the interruption. Cookies with 11 minutes get 10 more and lose
    // power after 2, which leaves 11 + 10 - 2 = 19.
    kitchen.oven.cook?.addTime(minutes * 60);
    await next(kitchen);
  };
const stopAtOven: Event = async ({ home, oven }) => {
  oven.handle({ press: 'cancel' });
  await home.pass(30);
};
/** Sends an interrupted cook to the oven again for its remaining time, but cancels it before Start is pressed. */
const resendAndCancel: Event = async ({ home, oven, reader }) => {
  // The cast is enough because `cutPower` reads only these two members.
  await cutPower({ home, oven } as Kitchen);
  reader.pressPageButton();
  await home.pass(5);
  // Makes sure that there is a cook waiting for Start, because otherwise the cancellation below
  // would test nothing.
  expect(oven.cook?.stage).toBe('start');
  home.dispatch(processActionCreators.endCook({ deviceId: oven.id, sessionId: oven.cook?.id }));
  await home.pass(15);
};
/** Presses Start, and waits until the oven has forgotten its cook. */
const startAndWait: Event = async ({ home, oven }) => {
  // Answers the alert at the end of the first stage, and then gives the recipe no further input
  // for 480 seconds.
  oven.handle({ press: 'start' });
  await home.pass(480);
};
const confirmAndLeave: Event = async (kitchen) => {
  // The first press answers the alert to turn the food. The phone stays awake for 200 seconds of
  // the remaining bake and then falls asleep, so the user misses the next alert.
  kitchen.oven.handle({ press: 'start' });
  await kitchen.home.pass(200);
  await leave(kitchen);
};

// Each row names a recipe, the stage to reach, the disturbance, the expected button and the
// minutes of each cook. `SET_UNIT` means that the oven has to be started again, and `NEXT` that
// the recipe can go on. Cookies that miss the alert to turn them give [6, 5], because only the
// second part is left of 11 minutes. A stage that may not have been finished while the app was
// closed is repeated in full, as in [0, 15, 12] for the rolls.
test.each<[string, string, string, Event, string, number[]]>([
  [
    'chocolate-chip-cookies',
    'cooking',
    'the oven gives up because its door is open',
    stopAutomatically('doorOpen'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'margherita-pizza',
    'cooking',
    'the oven gives up near the end because its door is open',
    interruptAfter(8, stopAutomatically('doorOpen')),
    CTA.SET_UNIT,
    [0, 3],
  ],
  [
    'margherita-pizza',
    'insertion',
    'the oven gives up because nobody puts food in',
    stopAutomatically('nobodyThere'),
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'rosemary-potatoes',
    'complete',
    'the oven has forgotten the finished food',
    waitUntilForgotten,
    CTA.NEXT,
    [22],
  ],
  [
    'chocolate-chip-cookies',
    'alert',
    'the user misses the alert that it is done',
    confirmAndLeave,
    CTA.NEXT,
    [11],
  ],
  ['chocolate-chip-cookies', 'alert', 'the user misses the alert to turn it', leave, CTA.SET_UNIT, [6, 5]],
  [
    'chocolate-chip-cookies',
    'alert',
    'the alert to turn it was two hours ago',
    closeForLong,
    CTA.SET_UNIT,
    [6, 5],
  ],
  [
    'rosemary-potatoes',
    'alert',
    'the alert to shake it was two hours ago',
    closeForLong,
    CTA.SET_UNIT,
    [12, 10],
  ],
  ['rosemary-potatoes', 'alert', 'the user misses the alert to shake it', leave, CTA.SET_UNIT, [12, 10]],
  [
    'margherita-pizza',
    'cooking',
    'the oven loses power near the end',
    interruptAfter(9, cutPower),
    CTA.SET_UNIT,
    [0, 2],
  ],
  [
    'chocolate-chip-cookies',
    'cooking',
    'the user adds time and the oven loses power soon after',
    addTimeThen(10, interruptAfter(2, cutPower)),
    CTA.SET_UNIT,
    [0, 19],
  ],
  [
    'margherita-pizza',
    'cooking',
    'it is sent again near the end, and then cancelled',
    interruptAfter(9, resendAndCancel),
    CTA.SET_UNIT,
    [0, 2],
  ],
  [
    'chocolate-chip-cookies',
    'cooking',
    'the oven has no power when it should be turned',
    interruptAfter(3, pullPlug(5)),
    CTA.SET_UNIT,
    [0, 8],
  ],
  [
    'margherita-pizza',
    'cooking',
    'the oven has no power until after the end of its time',
    interruptAfter(3, pullPlug(12)),
    CTA.SET_UNIT,
    [0, 8],
  ],
  [
    'rosemary-potatoes',
    'cooking',
    'the user stops the oven',
    interruptAfter(9, stopAtOven),
    CTA.SET_UNIT,
    [0, 13],
  ],
  ['milk-rolls', 'cooking', 'nobody comes after it has risen', interruptAfter(14, leave), CTA.NEXT, [15, 12]],
  ['milk-rolls', 'alert', 'the user continues long after it has risen', startAndWait, CTA.NEXT, [15, 12]],
  // The button offers to start the oven, because the app can't know whether the rolls have risen: the power may have
  // failed.
  [
    'milk-rolls',
    'cooking',
    'it has to rise while the app is closed',
    closeForLong,
    CTA.SET_UNIT,
    [0, 15, 12],
  ],
  [
    'chocolate-chip-cookies',
    'cooking',
    'it has to be turned while the app is closed',
    closeForLong,
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'margherita-pizza',
    'cooking',
    'it has to bake while the app is closed',
    closeForLong,
    CTA.SET_UNIT,
    [0, 11],
  ],
  [
    'milk-rolls',
    'cooking',
    'the power fails while it is rising',
    interruptAfter(10, cutPower),
    CTA.SET_UNIT,
    [0, 5, 12],
  ],
])(
  'food of "%s" in the oven (%s), if %s: the button and the baking times are right',
  async (recipeId, stage, _, disturb, button, minutes) => {
    const kitchen = await bake(recipeId, stage);
    await disturb(kitchen);
    // Has to come before `finish`, which acts on the page and so changes the button. No question
    // about ending a cook may appear, because none is running that a press could end.
    expect(kitchen.reader.refreshPage()).toMatchObject({
      variant: button,
      canPress: true,
      asksToEndCook: false,
    });
    // The whole list is compared, so an additional or a missing cook fails as well as a wrong
    // time.
    expect(await kitchen.finish()).toEqual(minutes);
  },
);

/**
 * Time passes after each movement, so that the app sees two changes of the door instead of none.
 */
const closeDoor: Event = async ({ home, oven }) => {
  oven.handle({ door: 'open' });
  await home.pass(10);
  oven.handle({ door: 'closed' });
  await home.pass(10);
};

test.each<[string, Event, string]>([
  ['closes the door', closeDoor, 'xxxxx....'],
  [
    'confirms it on another phone',
    async ({ home, oven }) => {
      // Called on the oven's cook directly, so the app learns of the confirmation only from the
      // oven.
      oven.cook?.acknowledge();
      await home.pass(10);
    },
    'xxxxx....',
  ],
  [
    'does everything on the oven while the app is closed',
    async ({ home, oven, reader }) => {
      // Not awaited at once, because the oven is used while the app is closed for 400 seconds. The
      // first press confirms the food. The cookies have to be turned after 6 minutes, which is 360
      // seconds, so the second press at 380 seconds answers that alert before the app is back.
      // This completes one step more than in the other rows.
      const reopening = home.restart(400);
      oven.handle({ press: 'start' });
      setTimeout(() => oven.handle({ press: 'start' }), 380_000);
      await reopening;
      await reader.open();
    },
    'xxxxxx...',
  ],
])('a recipe advances with its oven when the user puts the food in and %s', async (_, disturb, progress) => {
  const kitchen = await bake('chocolate-chip-cookies', 'insertion');
  const { home, reader } = kitchen;
  // The oven can reach its insertion stage before the reader has got to that step. The recipe is
  // therefore advanced until four steps are done, and the next change of progress has to come from
  // the oven.
  while (reader.progress() !== 'xxxx.....') {
    reader.pressPageButton();
    await home.pass(5);
  }
  await disturb(kitchen);
  expect(reader.progress()).toBe(progress);
  // A single entry with the full time shows that the cook was never sent again.
  expect(await kitchen.finish()).toEqual([11]);
});

test.each<[string, (kitchen: Kitchen) => unknown]>([
  ['opens and closes its door', closeDoor],
  [
    'confirms it in the app',
    async ({ home, reader }) => {
      expect(reader.pressPageButton()).toBe(true);
      await home.pass(10);
    },
  ],
])('an oven stops heating at the end of its time, and alerts until the user %s', async (_, answer) => {
  const kitchen = await bake('margherita-pizza', 'cooking');
  const { home, oven, reader } = kitchen;
  // The bake takes 660 seconds. Another 120 pass, to show that the alert persists and that the
  // step doesn't complete by itself.
  await home.pass(660 + 120);
  // A target at room temperature means that the oven no longer heats, although its cook still
  // exists.
  expect([oven.cook?.stage, oven.cook?.targetTemperature, reader.progress()]).toEqual([
    'alert',
    ROOM_TEMPERATURE,
    'xxxx..',
  ]);
  await answer(kitchen);
  expect(oven.cook?.stage).not.toBe('alert');
  expect(reader.progress()).toBe('xxxxx.');
});

test('a user who has already taken out the bagel can say that it is done, and the recipe continues', async () => {
  const { home, oven, reader, alerts } = await bake('salmon-bagel', 'cooking');
  // The door opens and closes while the phone is asleep, so the app isn't awake to see either
  // movement.
  await home.sleep(240 + 420, 1000, (elapsedSec) => {
    if (elapsedSec === 260) oven.handle({ door: 'open' });
    if (elapsedSec === 270) oven.handle({ door: 'closed' });
  });
  await home.pass(20);
  // With the cook gone from the oven, the app can't tell whether the bagel is done. It asks the
  // user instead of completing the step.
  expect([oven.cook, alerts(), reader.refreshPage().variant]).toEqual([
    undefined,
    ['step_unclear'],
    CTA.SET_UNIT,
  ]);
  const [{ code, params } = { code: '' }] = Object.values(home.getState().GlobalError.errors);
  // Index 1 is the answer that the food is done: the step is completed below, and no cook starts.
  home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 1, params }));
  await home.pass(5);
  expect([reader.progress(), oven.cook, alerts()]).toEqual(['xx.', undefined, []]);
});

test('no timer starts for a pizza that the user marks as done after a power cut', async () => {
  const { home, oven, reader } = await bake('margherita-pizza', 'insertion');
  // Three finished steps make the insertion of the pizza the current one, so the power fails
  // before its baking has begun.
  while (reader.progress() !== 'xxx...') {
    reader.pressPageButton();
    await home.pass(5);
  }
  oven.cutPower(60);
  await home.pass(120);
  const [{ code, params } = { code: '' }] = Object.values(home.getState().GlobalError.errors);
  expect(code).toBe('power_lost');
  home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 1, params }));
  await home.pass(5);
  // Timers are stored in groups, so the keys of all groups are collected. An empty list means that
  // there is no timer in any of them.
  const timers = Object.values(home.getState().GlobalTimer.timers).flatMap(Object.keys);
  expect([reader.progress(), timers]).toEqual(['xxxx..', []]);
  // The next step would normally wait for the bake. Since the user has said that the pizza is
  // done, one press has to be enough to complete it.
  reader.pressPageButton();
  await home.pass(5);
  expect(reader.progress()).toBe('xxxxx.');
});

test('a pizza bakes for its remaining time after the user tried to continue during a power cut', async () => {
  const kitchen = await bake('margherita-pizza', 'cooking');
  const { home, oven, reader, finish } = kitchen;
  await home.pass(300);
  oven.setConnectivity({ isPluggedIn: false });
  await home.pass(30);
  // Sent as an action instead of through the page, so the attempt happens whatever the button
  // offers while the oven is unplugged. It must neither complete the step nor discard the
  // remaining time.
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 4 }));
  await home.pass(40);
  oven.setConnectivity({ isPluggedIn: true });
  await home.pass(30);
  expect(reader.refreshPage().variant).toBe(CTA.SET_UNIT);
  // Only the last cook counts here. The pizza baked for 300 of its 660 seconds, so 360 seconds
  // remain, which is 6 minutes. The 70 seconds without power aren't subtracted.
  expect((await finish()).at(-1)).toBe(6);
});

test('a user who unplugs the oven because the pizza is done can continue, without an alert', async () => {
  const { home, oven, reader, alerts } = await bake('margherita-pizza', 'cooking');
  await home.pass(560);
  oven.setConnectivity({ isPluggedIn: false });
  await home.pass(20);
  // `isApplianceLeft` makes the difference from the test above, where the same press without it
  // leaves the bake to be continued. Here 100 of the 660 seconds remain, and the step is completed
  // anyway.
  const press = { recipeId: 'margherita-pizza', index: 4, isApplianceLeft: true };
  home.dispatch(actions.handleStepActions(press));
  await home.pass(3);
  expect(reader.progress()).toBe('xxxxx.');
  await home.pass(30);
  oven.setConnectivity({ isPluggedIn: true });
  // The oven's return must not reopen the step or raise an alert about the cook that it lost.
  await home.pass(60);
  expect([reader.progress(), alerts()]).toEqual(['xxxxx.', []]);
});

test('a second pizza bakes for its full time, even if its first start was cancelled', async () => {
  const { home, oven, reader, jump } = await bake('margherita-pizza', 'cooking');
  // After 600 seconds only 60 are left, so a second pizza that wrongly took over the first one's
  // remaining time would be easy to notice.
  await home.pass(600);
  await jump(0);
  reader.pressPageButton();
  await home.pass(5);
  // Cancels the second pizza before Start is pressed. The next start must not mistake this cook,
  // or the first pizza's, for an interrupted one to continue.
  home.dispatch(processActionCreators.endCook({ deviceId: oven.id, sessionId: oven.cook?.id }));
  await home.pass(15);
  reader.pressPageButton();
  await home.pass(5);
  expect(oven.cook?.run.totalLeftSec()).toBe(660);
});

test('a recipe continues after its oven was done and unplugged', async () => {
  const { home, oven, reader } = await bake('milk-rolls', 'alert');
  oven.setConnectivity({ isPluggedIn: false });
  await home.pass(60);
  // The rolls have risen, but nobody has answered the alert, so unplugging the oven alone must not
  // advance the recipe.
  expect(reader.progress()).toBe('x......');
  reader.pressPageButton();
  // The unplugged oven can't answer this press, so the check comes after 35 seconds instead of the
  // 5 that other presses get.
  await home.pass(35);
  expect(reader.progress()).toBe('xx.....');
});

test('continuing asks for confirmation while the potatoes continue to bake after they were shaken', async () => {
  const { reader, oven, home } = await bake('rosemary-potatoes', 'alert');
  // Opening and closing the door answers the alert to shake the potatoes. The same cook then goes
  // on with its second part, 10 of 22 minutes, and continuing in the app would cut that short.
  await closeDoor({ home, oven } as Kitchen);
  expect(oven.cook?.stage).toBe('cooking');
  expect(reader.refreshPage()).toMatchObject({ variant: CTA.NEXT, canPress: true, asksToEndCook: true });
});

test('continuing asks for confirmation while the beans steam, and not when they are done', async () => {
  const { home, reader } = await begin('beef-stew', 'cookers', 8);
  const [cooker] = home.cookers;
  for (let turn = 0; turn < 20 && cooker?.state !== 'cooking'; turn += 1) await reader.act();
  expect(reader.refreshPage()).toMatchObject({ variant: CTA.PROGRESS, canPress: true, asksToEndCook: true });
  // The same step is checked twice, so the only thing that can remove the question is the end of
  // the cook.
  while (cooker?.state !== 'done') await home.pass(20);
  expect(reader.refreshPage()).toMatchObject({ canPress: true, asksToEndCook: false });
});

test.each([
  ['the cooker’s step', 'mushroom-risotto', 3, 3],
  ['the step after the cooker’s', 'mushroom-risotto', 3, 4],
])('choosing %s while pressure builds up doesn’t interrupt the cook', async (_, recipeId, from, to) => {
  const { home, reader, jump } = await begin(recipeId, 'cookers', from);
  const [cooker] = home.cookers;
  for (let turn = 0; turn < 50 && cooker?.state !== 'buildPressure'; turn += 1) await reader.act();
  // Saved before the jump, because neither choice may change it. A jump to the step after the
  // cooker's must not mark the cooker's step as done while pressure still builds up.
  const progress = reader.progress();
  await jump(to);
  expect([cooker?.state, reader.progress()]).toEqual(['buildPressure', progress]);
});

test('choosing the current baking step keeps its cook, and a jump back starts it again', async () => {
  const { oven, reader, jump, finish } = await bake('chocolate-chip-cookies', 'cooking');
  const { cook } = oven;
  // The first open step is the current one, so this jump leads to where the recipe already is.
  await jump(reader.progress()?.indexOf('.') ?? 0);
  expect([oven.cook, reader.progress()]).toEqual([cook, 'xxxxx....']);
  // The first cook has to be gone before the jump back. The last entry can then only be that of a
  // new cook, which has to run for the full 11 minutes.
  while (oven.cook) await reader.act();
  await jump(5);
  expect((await finish()).at(-1)).toBe(11);
});

test('choosing the step that a probe works on keeps its cook', async () => {
  const { home, reader, jump } = await begin('ribeye-steak', 'hubs');
  const [hub] = home.hubs;
  for (let turn = 0; turn < 50 && hub?.sessions.length === 0; turn += 1) await reader.act();
  const progress = reader.progress();
  const [session] = hub?.sessions ?? [];
  // Tries the current step first and then the one before it. The session and the progress have to
  // survive both jumps.
  for (const index of [progress?.indexOf('.') ?? 0, (progress?.indexOf('.') ?? 0) - 1]) await jump(index);
  expect([hub?.sessions[0], reader.progress()]).toEqual([session, progress]);
});

test('the user is alerted when the food of a finished recipe is no longer kept warm', async () => {
  const { home, reader, alerts } = await begin('mushroom-risotto', 'cookers', 4);
  const [cooker] = home.cookers;
  await reader.act();
  expect(reader.progress()).toBe('xxxxx');
  // Puts the cook on the cooker directly, because the recipe has no step left that could send it.
  // The other fields are taken over from the cook before. The time is 24 hours, so it can't run
  // out during the test.
  cooker?.takeCook({ ...cooker.cook, cooking_method: COOKING_METHOD.KEEP_WARM, cooking_time: 86_400 });
  reader.pressStart();
  await home.pass(20);
  expect(cooker?.state).toBe('keepWarm');
  cooker?.cutPower(5);
  await home.pass(20);
  // The user learns of the loss through the alert alone. The finished steps stay finished, since
  // there is no food left to cook.
  expect([alerts(), reader.progress()]).toEqual([['cook_interrupted'], 'xxxxx']);
});

test('a finished recipe has no step to send again if its oven loses power while keeping food warm', async () => {
  const { home, oven, reader, finish, alerts } = await bake('chocolate-chip-cookies', 'cooking');
  await finish();
  const [session] = Object.values(home.getState().GuidedCooking.guidedSessions);
  const method = { cooking_method: 'METHOD_KEEP_WARM', cooking_time: 7200, target_cavity_temp: 155 };
  // The oven gets the guided ID of the recipe's session, so the cook counts as the recipe's own
  // although no step has sent it.
  oven.start(session?.guidedId ?? '', { type: 'GUIDED_COOKING', cooking_methods: [method] });
  reader.pressStart();
  await home.pass(60);
  oven.cutPower(5);
  await home.pass(30);
  // All nine steps stay done. An open step here would make the page offer to send a cook again
  // that no step describes.
  expect([alerts(), reader.progress()]).toEqual([['cook_interrupted'], 'xxxxxxxxx']);
});
