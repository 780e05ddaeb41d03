/*
 * Plays a seven-step cookie recipe against a simulated oven and checks that the recipe's progress,
 * its timers and the oven's cook stay in line. `openKitchen` loads the recipe, opens a session for
 * it and registers the oven. The tests then press the recipe's button, operate the oven and let
 * simulated seconds pass, because an action needs some time before its effect can be read from the
 * state. Later tests disturb this course with lost power, lost Wi-Fi, lost answers, clock changes
 * and a foreign cook. The test of the oven's settings needs no kitchen and calls its function
 * directly.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { historyActionCreators } from '@/state/history/actions';
import type { CommandProperties, Recipe } from '@/state/recipe/types';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { getGuidedCookingCookSettings } from './ovenCookSettings';
import { ovenTimeSelector } from './ovenFunction';

// Vitest hoists these calls above the imports, so the simulation and the code under test load the
// in-process replacements from the start.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * Wraps one command in the list shape that `steps_actions` and `sections_recipes_actions` share,
 * so that several orders can be joined by spreading.
 */
const order = (command: string, properties: CommandProperties = {}) => [{ value: { command, properties } }];
/**
 * Returns the actions and conditions of a baking step with a timer. `notification_category` is the category of the
 * oven's alert at the end of the timer.
 */
const bake = (timer_id: string, duration: number, notification_category?: number) => ({
  steps_actions: order('start_cooking_timer', {
    timer_id,
    duration,
    notification_category,
    cooking_func_id: 'cookies',
    timer_properties: { auto_start: true },
  }),
  steps_conditions: [
    { value: { code: 'auto_continue', properties: { condition: 'timer_completed', timer_id } } },
  ],
});

/** A recipe with three sections: heat up and mix; put in, bake, turn and bake; take out and eat. */
const recipe = {
  recipe_id: 'cookies',
  name: 'Cookies',
  cover_photo: 'cookies.jpg',
  device_used: 'TV11',
  sections: [
    {
      section_id: 'mix',
      steps: [0, 1],
      sections_recipes_actions: order('start_cooking_func', {
        cooking_func_id: 'cookies',
        cooking_method: 'METHOD_BAKE',
        target_cavity_temp: 350,
      }),
    },
    {
      section_id: 'bake',
      steps: [2, 3, 4],
      sections_recipes_conditions: [
        {
          value: {
            code: 'start_condition',
            properties: { condition: 'preheat_done', cooking_func_id: 'cookies' },
          },
        },
      ],
    },
    { section_id: 'cool', steps: [5, 6], sections_recipes_actions: order('end_cooking_func') },
  ],
  steps: [
    { section_id: 'mix' },
    { section_id: 'mix' },
    { section_id: 'bake' },
    { section_id: 'bake', ...bake('first', 360) },
    { section_id: 'bake', ...bake('second', 300) },
    { section_id: 'cool' },
    { section_id: 'cool' },
  ],
} as unknown as Recipe;

/**
 * `getFullNotificationData` looks this up among the categories that the app knows. A timer whose
 * category isn't found there gets no alert at the oven.
 */
const ROTATE_TRAY = 26;

/**
 * Returns the home with an open session whose first step hasn't been pressed yet. `cooked`
 * replaces the recipe's data, but keeps the id `cookies`, which the actions here use.
 */
async function openKitchen(cooked = recipe) {
  const home = await startHomeSimulation(() => 0.5);
  const { dispatch, getState, pass, ovens } = home;
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  await pass(5);
  dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId: 'cookies', data: cooked } });
  // The number of steps comes from `recipe`, not from `cooked`, so each variant of the recipe has
  // to keep seven steps.
  const session = { recipeId: 'cookies', deviceTypes: ['TV11'], numberOfSteps: recipe.steps.length };
  dispatch(actions.createGuidedSession(session));
  await pass(1);
  dispatch(actions.registerDevice({ recipeId: 'cookies', deviceId: oven.id }));
  await pass(2);
  // The session's id exists only after the session was created, so it is read at the end. The
  // tests expect the oven's cook to carry the same id.
  const guidedId = getState().GuidedCooking.activeRecipes.cookies?.guidedId ?? '';
  /** Number of completed steps. */
  const done = () => getState().GuidedCooking.guidedSessions[guidedId]?.progress.filter(Boolean).length;
  // The index stays 0 for each press, since `checkCommand` takes the current step from the
  // recipe's progress. The 4 seconds give the oven time to answer before the completed steps are
  // counted.
  const press = async () => {
    dispatch(actions.handleStepActions({ recipeId: 'cookies', index: 0 }));
    await pass(4);
    return done();
  };
  return { ...home, oven, guidedId, done, press };
}

test('an oven recipe advances by one step per press, and by itself when a baking time ends', async () => {
  const { oven, guidedId, done, press, pass, dispatch, getState, actions: sent } = await openKitchen();
  // The first press only hands the cook to the oven. `checkCommand` reports an unfinished step for
  // a failed start as well, so the next line also checks that the cook has arrived.
  expect(await press()).toBe(0);
  expect(oven.cook?.id).toBe(guidedId);
  expect(await press()).toBe(0);
  // A function, because the log of actions grows during the test and has to be filtered anew at
  // each check.
  const entries = () => sent.filter(historyActionCreators.postHistory.match).map(({ payload }) => payload);
  expect(entries()).toEqual([]);
  // Start at the oven completes the first step without a press, and only now the cook enters the
  // history.
  oven.handle({ press: 'start' });
  await pass(4);
  const data = { recipe_id: 'cookies', session_id: guidedId, device_id: oven.id };
  expect(entries()).toMatchObject([{ type: COOKING_CATEGORY.GUIDED_COOKING, data }]);
  expect(done()).toBe(1);
  expect(await press()).toBe(2);
  // This press doesn't advance the recipe, because the oven isn't hot yet.
  expect(await press()).toBe(2);
  // Waits for the state in the app's store instead of the simulated oven's own stage, because the
  // store is what the recipe's check reads.
  while (getState().Device.uniqueDevices[oven.id]?.appliance_session?.state !== 'APPL_STATE_PREHEAT_DONE') {
    await pass(10);
  }
  // After a restart, the app waits for the hot oven again, and doesn't advance the recipe.
  dispatch(actions.checkAllConditions());
  await pass(10);
  expect(done()).toBe(2);

  // The oven is hot and step 2 has no timer, so the press completes it. Step 3 begins, and with it
  // the timer of 360 seconds.
  expect(await press()).toBe(3);
  // About 304 seconds of 360 are over here, including the 4 of the press. The next 70 bring it to
  // 374, so the step ends by itself.
  await pass(300);
  expect(done()).toBe(3);
  await pass(70);
  expect(done()).toBe(4);
  // The second timer of 300 seconds began when the first one ended, about 14 seconds ago, so 310
  // more are enough. Its step is the last one before `end_cooking_func`, so the oven's cook has to
  // be gone, too.
  await pass(310);
  expect(done()).toBe(5);
  expect(oven.cook).toBeUndefined();
  expect(await press()).toBe(6);
  expect(getState().GuidedCooking.handleStepActionsState?.error).toBeFalsy();
});

test('continuing while food heats up in a cold oven asks for confirmation before the oven stops', async () => {
  // Without the condition `preheat_done`, presses advance the recipe although the oven is still
  // heating up.
  const sections = recipe.sections?.map((section) => ({ ...section, sections_recipes_conditions: [] }));
  const kitchen = await openKitchen({ ...recipe, sections });
  const { oven, done, press, pass } = kitchen;
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  // With four steps done, the current one is the last of the section `bake`. The next section ends
  // the cook, so continuing from here would stop the oven.
  while (done() !== 4) await press();
  expect(oven.cook?.stage).toBe('preheat');
  expect(createRecipeFollower(kitchen, 'cookies', oven).refreshPage()).toMatchObject({
    canPress: true,
    asksToEndCook: true,
  });
});

/**
 * The additional order goes behind the cook's own order in the first section, which therefore
 * still starts the oven.
 */
const withLevels = {
  ...recipe,
  sections: recipe.sections?.map((section, index) => ({
    ...section,
    sections_recipes_actions: [
      ...(section.sections_recipes_actions ?? []),
      ...(index === 0 ? order('set_doneness') : []),
    ],
  })),
};
/**
 * Only the section ids remain, so there are no timers left to add up.
 */
const withoutTimes = {
  ...withLevels,
  steps: recipe.steps.map(({ section_id }) => ({ section_id })),
} as Recipe;
/**
 * Read from the catalogue, so that the expectation follows the oven's limit if that changes.
 */
const longest = cookingFunctions.METHOD_BAKE.settings.cooking_time?.max;

// The cases follow the order of precedence. A level's 500 seconds win over the steps' sum, a
// level's 0 counts as no time and gives 360 + 300 = 660, and without any timers the method's
// maximum remains.
test.each([
  ['for the time of the chosen level', withLevels, 500, 500],
  ['for the total time of its steps if the level has no time', withLevels, 0, 660],
  ['for the longest possible time if the recipe has none', withoutTimes, 0, longest],
])('an oven bakes %s', async (_, cooked, total_time, cookingTime) => {
  const { guidedId, dispatch, getState } = await openKitchen(cooked);
  dispatch(deviceActionCreators.registerRecordedData({ id: guidedId, data: { total_time } }));
  expect(ovenTimeSelector(getState(), { recipeId: 'cookies', index: 0 })).toMatchObject({ cookingTime });
});

test('a step’s timer pauses when its cook is cancelled; if the user resumes the timer, the cook is sent again when the timer ends', async () => {
  const { oven, done, press, pass, dispatch, actions: dispatched } = await openKitchen();
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  await press();
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(3);
  oven.handle({ press: 'cancel' });
  // Empties the log in place, since new actions are still expected in this same array.
  dispatched.length = 0;
  // Longer than the whole timer of 360 seconds. If the timer were still running, the step would
  // have ended and the checks below would fail.
  await pass(400);
  expect([done(), oven.cook, dispatched.filter(actions.handleStepActions.match)]).toEqual([3, undefined, []]);

  // The user resumes the timer without a cook in the oven. The following 400 seconds cover all of
  // its remaining time.
  dispatch(actions.toggleTimer({ recipeId: 'cookies' }));
  await pass(400);
  // The step is sent only once.
  expect(dispatched.filter(actions.handleStepActions.match)).toHaveLength(1);
  // The timer's end doesn't complete the step. It sends the cook again, which now waits at the
  // oven for Start.
  expect([done(), oven.cook?.stage]).toEqual([3, 'start']);
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(4);
});

/** The recipe with an alert at the end of the first bake, to turn the tray. */
const recipeWithTrayAlert = {
  ...recipe,
  steps: recipe.steps.with(3, { ...recipe.steps[3], ...bake('first', 360, ROTATE_TRAY) } as never),
};

// The delays put the cancellation right at the alert and shortly after it, when the step's end and
// the oven's stop are close together.
test.each([0, 1, 3])(
  'an oven stopped %i s after its alert to turn the tray isn’t restarted, and the user is alerted',
  async (delaySec) => {
    const { oven, press, pass, getState, actions: dispatched } = await openKitchen(recipeWithTrayAlert);
    const stage = () => oven.cook?.stage;
    await press();
    oven.handle({ press: 'start' });
    while (stage() !== 'insertion') await pass(10);
    await press();
    expect(await press()).toBe(3);
    // Half-second steps find the alert almost at once. Steps of 10 seconds could overshoot it by
    // more than the delays that are tested.
    while (stage() !== 'alert') await pass(0.5);
    await pass(delaySec);
    oven.handle({ press: 'cancel' });
    dispatched.length = 0;
    await pass(30);
    // The food isn't done, so the recipe neither sends the cook again nor goes on by itself. The
    // only trace is the one alert for the user.
    expect([oven.cook, dispatched.filter(actions.handleStepActions.match)]).toEqual([undefined, []]);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['step_stopped']);
  },
);

test('a step’s timer follows changes of the oven’s time, and resumes with the remaining time after a power cut', async () => {
  const { oven, guidedId, done, press, pass, getState } = await openKitchen(recipeWithTrayAlert);
  // Covers what happens at the oven between a sent cook and the hot oven. It has to follow a press
  // that sent a cook, or there would be nothing to start.
  const heat = async () => {
    oven.handle({ press: 'start' });
    while (oven.cook?.stage !== 'insertion') await pass(10);
  };
  const timer = () => getState().GlobalTimer.timers[guidedId]?.first;
  await press();
  await heat();
  await press();
  expect(await press()).toBe(3);

  // The step now takes 360 + 120 = 480 seconds. After the 390 below, the original time would be
  // over, but the changed one isn't.
  oven.cook?.addTime(120);
  await pass(390);
  expect(done()).toBe(3);
  // The restart loses the oven's cook. The next press sends it again, and `heat` brings the oven
  // back to its temperature while the step's timer is paused.
  oven.restart();
  await pass(20);
  await press();
  await heat();
  // The food had been heated for 390 of its 480 seconds.
  expect(timer()).toMatchObject({ pause: true, frozenRemainingTime: expect.closeTo(90_000, -4) });
  // 480 - 390 leaves about 90 seconds, and the check above allows a difference of less than 5
  // seconds. The press resumes the timer but completes nothing, because the oven still cooks
  // during this step.
  expect(await press()).toBe(3);
  // Shortens the remaining 90 seconds to 60. With the 4 seconds of the press, 54 are over after
  // the first wait and 74 after the second, so the step ends between the two checks.
  oven.cook?.addTime(-30);
  await pass(50);
  expect(done()).toBe(3);
  await pass(20);
  expect([done(), oven.cook?.stage]).toEqual([4, 'alert']);
});

test('a step is done if its time was shortened at the oven and ended while the app was closed', async () => {
  const { oven, done, press, pass, restart } = await openKitchen(recipeWithTrayAlert);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);
  await pass(10);

  // Not awaited yet, so that the oven's time can be changed while the app is closed.
  const closed = restart(120);
  // Leaves 360 - 260 = 100 seconds in total. About 14 were already over, so the time ends during
  // the 120 seconds in which the app is closed. With the original time the step would still be
  // running afterwards.
  oven.cook?.addTime(-260);
  await closed;
  await pass(15);
  expect([done(), oven.cook?.stage]).toEqual([4, 'alert']);
});

test('time that is added at the oven counts, even if the phone’s clock is changed meanwhile', async () => {
  const { oven, guidedId, press, pass, setClock, getState } = await openKitchen(recipeWithTrayAlert);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);

  // The clock is moved before the oven's time changes and set back right after it, so a timer that
  // relied on the clock at either moment would be far off.
  setClock(400_000);
  await pass(15);
  oven.cook?.addTime(60);
  setClock(0);
  // Taken after the clock was set back, so that it can be compared with the timer's end.
  const begin = Date.now();
  await pass(10);
  // The oven's time is 360 + 60 = 420 seconds, of which about 19 were over at `begin`. The
  // remaining 401 are rounded to tens of seconds, which gives 40 and tolerates small delays.
  const { endTimestamp = 0 } = getState().GlobalTimer.timers[guidedId]?.first ?? {};
  // The oven had already counted for about 20 seconds.
  expect(Math.round((endTimestamp - begin) / 10_000)).toBe(40);
});

test('a paused time resumes in sync with the oven, even if the phone was asleep meanwhile', async () => {
  const { oven, guidedId, press, pass, sleep, getState } = await openKitchen(recipeWithTrayAlert);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);
  const timer = () => getState().GlobalTimer.timers[guidedId]?.first;

  // An open door interrupts the oven's time, and the timer in the app has to pause with it.
  oven.handle({ door: 'open' });
  await pass(10);
  expect(timer()).toMatchObject({ pause: true });
  // The oven continues while the phone sleeps. If the app resumed its timer only from the moment
  // it wakes up, it would be about 60 seconds behind.
  oven.handle({ door: 'closed' });
  await sleep(60);
  await pass(10);
  const left = ((timer()?.endTimestamp ?? 0) - Date.now()) / 1000;
  // The oven's own report is the reference here, since it was counting during the sleep. A
  // difference of up to 5 seconds is accepted.
  const { remaining_time } = oven.cook?.run.reportAlert(true) ?? {};
  expect(Math.abs(left - Number(remaining_time))).toBeLessThan(5);
});

test('after a power cut the oven heats up again before the recipe continues', async () => {
  const steps = recipe.steps.with(3, { section_id: 'bake' } as never);
  const { oven, done, press, pass } = await openKitchen({ ...recipe, steps });
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  await press();
  while (oven.cook?.stage !== 'insertion') await pass(10);
  oven.setConnectivity({ isPluggedIn: false });
  await pass(600);
  oven.setConnectivity({ isPluggedIn: true });
  await pass(10);
  await press();
  oven.handle({ press: 'start' });
  await pass(10);
  // The new cook begins with heating, although the oven had been hot before the power cut. The
  // recipe stays at two completed steps until the oven is hot again.
  expect([done(), oven.cook?.stage]).toEqual([2, 'preheat']);
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(3);
});

/**
 * Takes the condition `timer_completed` from `bake`, so the step advances by itself. The later
 * `steps_actions` replaces the oven's timer with `start_timer`, which has no `cooking_func_id`.
 */
const stir = (timer_id: string) => ({
  ...bake(timer_id, 90),
  section_id: 'cream',
  steps_actions: order('start_timer', { timer_id, duration: 90, timer_properties: { auto_start: true } }),
});
/** The recipe with two timed steps that don't need the oven. They advance by themselves while it heats up. */
const recipeWithCream = {
  ...recipe,
  sections: [
    { ...recipe.sections?.[0], steps: [0] },
    { section_id: 'cream', steps: [1, 2] },
    { ...recipe.sections?.[1], steps: [3, 4] },
    ...(recipe.sections?.slice(2) ?? []),
  ],
  steps: recipe.steps.toSpliced(1, 2, stir('warm') as never, stir('whip') as never),
} as Recipe;

test.each([
  ['a press', ({ press }: Kitchen) => press(), []],
  ['the end of its time', ({ pass }: Kitchen) => pass(100), ['power_lost']],
])(
  'after a power cut, a step without the oven ends by %s: only a press also removes the alert',
  async (_, end, expectedAlerts) => {
    // Start completes the first step, and the timer `warm` of 90 seconds begins. By the power
    // cut's check 20 seconds and more are over, and 100 further ones end `warm` but not `whip`,
    // which takes another 90. Both cases therefore arrive at two completed steps.
    const kitchen = await openKitchen(recipeWithCream);
    const { oven, done, press, pass, dispatch, getState } = kitchen;
    await press();
    oven.handle({ press: 'start' });
    await pass(4);
    oven.cutPower(5);
    await pass(20);
    // Checking the conditions again must neither complete the step nor remove the alert.
    dispatch(actions.checkAllConditions());
    const getAlerts = () => Object.values(getState().GlobalError.errors).map(({ code }) => code);
    expect([done(), getAlerts()]).toEqual([1, ['power_lost']]);
    await end(kitchen);
    expect([done(), getAlerts()]).toEqual([2, expectedAlerts]);
  },
);

test('a recipe neither takes over nor stops what another phone bakes in its oven', async () => {
  const { oven, guidedId, done, press, pass, getState } = await openKitchen();
  // 900 seconds outlast the waiting below, so the foreign cook is still there at the last check.
  const settings = {
    cooking_methods: [{ cooking_method: 'METHOD_BAKE', target_cavity_temp: 350, cooking_time: 900 }],
  };
  // Returns when the foreign cook has finished heating, so the oven is hot without the recipe's
  // doing.
  const bakeForOthers = async () => {
    oven.start('theirs', settings);
    oven.handle({ press: 'start' });
    while (oven.cook?.stage === 'preheat') await pass(10);
    await pass(10);
  };
  await bakeForOthers();
  // The oven is occupied, so the press ends in an error, and the foreign cook keeps running.
  expect([await press(), oven.cook?.id]).toEqual([0, 'theirs']);
  expect(getState().GuidedCooking.handleStepActionsState?.error).toBeTruthy();
  oven.end('theirs');
  await pass(4);

  await press();
  expect(oven.cook?.id).toBe(guidedId);
  oven.handle({ press: 'start' });
  await pass(4);
  expect(await press()).toBe(2);
  // Ends the recipe's own cook at the oven, which frees it for the other phone once more.
  oven.end(guidedId);
  await pass(4);
  // The oven is hot, but for another phone's cook, so these presses don't advance the recipe.
  await bakeForOthers();
  expect([await press(), await press(), oven.cook?.id]).toEqual([2, 2, 'theirs']);
  // Longer than the first timer of 360 seconds, so a step timer that had started by mistake would
  // have completed its step by now.
  await pass(400);
  expect([done(), oven.cook?.id]).toEqual([2, 'theirs']);
});

type Kitchen = Awaited<ReturnType<typeof openKitchen>>;

/**
 * `end` runs while the oven is offline, so the app can learn of its effect only after the
 * reconnection. Without it, the 50 seconds are enough for a short cook to end by itself.
 */
const disconnectOven = async ({ oven, pass }: Kitchen, end = () => {}) => {
  oven.setConnectivity({ isOnWifi: false });
  await pass(50);
  end();
  oven.setConnectivity({ isOnWifi: true });
  await pass(10);
};

test.each<[string, (kitchen: Kitchen) => Promise<unknown>, done: number]>([
  [
    'was ended, but the oven’s response was lost',
    async ({ oven, pass }) => {
      // The oven still carries out each command, but the answer to a cancellation is dropped. The
      // app has to find out in another way that the cook is over.
      const { take } = oven;
      oven.take = (name, data, answer) =>
        take.call(oven, name, data, name.includes('cancel') ? () => {} : answer);
      await pass(50);
    },
    5,
  ],
  ['ended while the oven was offline', disconnectOven, 5],
  // The recipe doesn't advance in this case, since the oven may also have lost power.
  [
    'was cancelled while the oven was offline',
    (kitchen) => disconnectOven(kitchen, () => kitchen.oven.handle({ press: 'cancel' })),
    4,
  ],
])(
  'a recipe only advances if its food is known to be baked: the oven’s cook %s',
  async (_, disturb, count) => {
    // Both baking times are cut to 30 seconds, so that the second one ends within the 50 seconds
    // of each disturbance.
    const steps = recipe.steps.with(3, { ...recipe.steps[3], ...bake('first', 30) } as never);
    const short = steps.with(4, { ...recipe.steps[4], ...bake('second', 30) } as never);
    const kitchen = await openKitchen({ ...recipe, steps: short });
    const { oven, done, press, pass } = kitchen;
    await press();
    oven.handle({ press: 'start' });
    await pass(4);
    await press();
    while (oven.cook?.stage !== 'insertion') await pass(10);
    await press();
    // Checks every 5 seconds, so the disturbance begins early in the second bake. From there, 5
    // means that its step was completed, and 4 that the recipe stayed on it.
    while (done() !== 4) await pass(5);
    await disturb(kitchen);
    expect([done(), oven.cook]).toEqual([count, undefined]);
  },
);

test('no step is completed while the oven can’t be reached', async () => {
  const { oven, press, pass, getState } = await openKitchen();
  oven.setConnectivity({ isOnWifi: false });
  expect(await press()).toBe(0);
  // Long enough for the unanswered request to run into its time limit. `loading` has to be false
  // again then, and the error kept.
  await pass(30);
  expect(getState().GuidedCooking.handleStepActionsState).toMatchObject({
    loading: false,
    error: { code: 'request-timed-out' },
  });
});

test('a cook whose start wasn’t confirmed shows up later, even after its recipe has ended', async () => {
  const { oven, guidedId, press, pass, dispatch, getState } = await openKitchen();
  const { take } = oven;
  // Works for one command only: it restores the original, takes the oven offline, and then passes
  // the command on without an answer. The oven thus has the cook, while the app never hears that
  // it was accepted.
  oven.take = (name, data) => {
    oven.take = take;
    oven.setConnectivity({ isOnWifi: false });
    take.call(oven, name, data, () => {});
  };
  await press();
  await pass(30);
  // With the session deleted, the cook has to be recognised without it when the oven is back
  // online. The result is still listed under the session's id and with the recipe's name.
  dispatch(actions.deleteGuidedSession({ recipeId: 'cookies' }));
  await pass(5);
  oven.handle({ press: 'start' });
  oven.setConnectivity({ isOnWifi: true });
  await pass(10);
  const cook = { deviceId: oven.id, recipeName: 'Cookies' };
  expect(getState().Process.uniqueProcesses).toEqual({ [guidedId]: expect.objectContaining(cook) });
});

test('the oven gets the recipe’s settings, its own defaults, and the alerts', () => {
  // The reminder time of 0 counts as unset, so the expected alert has no `reminder`.
  const categories = [
    { notification_category: 18, notification_category_text: 'NOTIF_REMOVE', reminder_time: 0 },
  ];
  const steps = [bake('first', 360), bake('second', 300)].map((step, index) => {
    const [action] = step.steps_actions;
    // Only the second timer gets a category that is in the list. The first has none and yields no
    // alert, which leaves a single one with the timer 300.
    if (action && index === 1) action.value.properties.notification_category = 18;
    return step;
  });
  const settings = getGuidedCookingCookSettings({
    properties: { cooking_func_id: 'cookies', cooking_method: 'METHOD_BAKE', target_cavity_temp: 325 },
    cookingTime: 660,
    steps: steps as unknown as Recipe['steps'],
    notificationCategories: categories,
  });
  expect(settings).toEqual({
    keep_warm: false,
    cooking_methods: [
      {
        method_id: expect.any(String),
        cooking_method: 'METHOD_BAKE',
        cooking_time: 660,
        target_cavity_temp: 325,
        fan_speed: expect.anything(),
        rack_position: expect.anything(),
        cooking_state_notifications: [
          { notification_id: expect.any(String), notification_category: 'NOTIF_REMOVE', timer: 300 },
        ],
      },
    ],
  });
});

// Both actions take the same payload and have to clean up equally: the cook at the oven, the
// session, the process and the device itself.
test.each(['removeDevice', 'resetDevice'] as const)(
  'a recipe ends when its oven is removed by %s',
  async (name) => {
    const { oven, press, pass, dispatch, getState } = await openKitchen();
    await press();
    oven.handle({ press: 'start' });
    await pass(20);
    expect(oven.cook).toBeDefined();
    dispatch(deviceActionCreators[name]({ deviceId: oven.id }));
    await pass(30);
    const { GuidedCooking, Process, Device } = getState();
    expect([oven.cook, GuidedCooking.guidedSessions, Process.uniqueProcesses]).toEqual([undefined, {}, {}]);
    expect(Device.uniqueDevices[oven.id]).toBeUndefined();
  },
);
