import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { historyActionCreators } from '@/state/history/actions';
import type { CommandProperties, Recipe } from '@/state/recipe/types';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import { getGuidedCookingCookSettings } from './ovenCookSettings';
import { ovenTimeSelector } from './ovenFunction';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const order = (command: string, properties: CommandProperties = {}) => [{ value: { command, properties } }];
/** At its end the oven says something. */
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

/** Heat, mix · put in, bake, turn and bake · take out, eat. */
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

const ROTATE_TRAY = 26;

async function openKitchen(cooked = recipe) {
  const home = await openHome(() => 0.5);
  const { dispatch, getState, pass, ovens } = home;
  const [oven] = ovens;
  if (!oven) throw new Error('There is no oven');
  await pass(5);
  dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId: 'cookies', data: cooked } });
  const session = { recipeId: 'cookies', deviceTypes: ['TV11'], numberOfSteps: recipe.steps.length };
  dispatch(actions.createGuidedSession(session));
  await pass(1);
  dispatch(actions.registerDevice({ recipeId: 'cookies', deviceId: oven.id }));
  await pass(2);
  const guidedId = getState().GuidedCooking.activeRecipes.cookies?.guidedId ?? '';
  /** How many steps are done. */
  const done = () => getState().GuidedCooking.guidedSessions[guidedId]?.progress.filter(Boolean).length;
  const press = async () => {
    dispatch(actions.handleStepActions({ recipeId: 'cookies', index: 0 }));
    await pass(4);
    return done();
  };
  return { ...home, oven, guidedId, done, press };
}

test('an oven bakes by a recipe: one step for each press, and by itself while it counts', async () => {
  const { oven, guidedId, done, press, pass, dispatch, getState, actions: sent } = await openKitchen();
  expect(await press()).toBe(0);
  expect(oven.cook?.id).toBe(guidedId);
  expect(await press()).toBe(0);
  const entries = () => sent.filter(historyActionCreators.postHistory.match).map(({ payload }) => payload);
  expect(entries()).toEqual([]);
  oven.handle({ press: 'start' });
  await pass(4);
  const data = { recipe_id: 'cookies', session_id: guidedId, device_id: oven.id };
  expect(entries()).toMatchObject([{ type: COOKING_CATEGORY.GUIDED_COOKING, data }]);
  expect(done()).toBe(1);
  expect(await press()).toBe(2);
  // It isn't hot yet.
  expect(await press()).toBe(2);
  while (getState().Device.uniqueDevices[oven.id]?.appliance_session?.state !== 'APPL_STATE_PREHEAT_DONE') {
    await pass(10);
  }
  // A restart waits again for what was waited for, and moves nothing.
  dispatch(actions.checkAllConditions());
  await pass(10);
  expect(done()).toBe(2);

  expect(await press()).toBe(3);
  await pass(300);
  expect(done()).toBe(3);
  await pass(70);
  expect(done()).toBe(4);
  await pass(310);
  expect(done()).toBe(5);
  expect(oven.cook).toBeUndefined();
  expect(await press()).toBe(6);
  expect(getState().GuidedCooking.handleStepActionsState?.error).toBeFalsy();
});

test('a person who goes on while a cold oven gets hot with their food in it is asked before it stops', async () => {
  const sections = recipe.sections?.map((section) => ({ ...section, sections_recipes_conditions: [] }));
  const kitchen = await openKitchen({ ...recipe, sections });
  const { oven, done, press, pass } = kitchen;
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  while (done() !== 4) await press();
  expect(oven.cook?.stage).toBe('preheat');
  expect(inviteReader(kitchen, 'cookies', oven).look()).toMatchObject({ canPress: true, asks: true });
});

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
const withoutTimes = {
  ...withLevels,
  steps: recipe.steps.map(({ section_id }) => ({ section_id })),
} as Recipe;
const longest = cookingFunctions.METHOD_BAKE.settings.cooking_time?.max;

test.each([
  ['as the chosen level says', withLevels, 500, 500],
  ['as long as its steps together where the level has no time', withLevels, 0, 660],
  ['as long as it can where nothing says for how long', withoutTimes, 0, longest],
])('an oven bakes %s', async (_, cooked, total_time, cookingTime) => {
  const { guidedId, dispatch, getState } = await openKitchen(cooked);
  dispatch(deviceActionCreators.registerRecordedData({ id: guidedId, data: { total_time } }));
  expect(ovenTimeSelector(getState(), { recipeId: 'cookies', index: 0 })).toMatchObject({ cookingTime });
});

test('a step’s time stands while its oven has no cook, and when somebody lets it run out the oven is set up again', async () => {
  const { oven, done, press, pass, dispatch, actions: dispatched } = await openKitchen();
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  await press();
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(3);
  oven.handle({ press: 'cancel' });
  dispatched.length = 0;
  await pass(400);
  expect([done(), oven.cook, dispatched.filter(actions.handleStepActions.match)]).toEqual([3, undefined, []]);

  dispatch(actions.toggleTimer({ recipeId: 'cookies' }));
  await pass(400);
  // Once, and not again and again.
  expect(dispatched.filter(actions.handleStepActions.match)).toHaveLength(1);
  expect([done(), oven.cook?.stage]).toEqual([3, 'start']);
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(4);
});

/** The oven calls somebody to turn the tray when the first bake is over. */
const withTurn = {
  ...recipe,
  steps: recipe.steps.with(3, { ...recipe.steps[3], ...bake('first', 360, ROTATE_TRAY) } as never),
};

test.each([0, 1, 3])(
  'an oven that somebody stops %i s after it has called for the tray isn’t set up again by itself, and people hear of it',
  async (passSec) => {
    const { oven, press, pass, getState, actions: dispatched } = await openKitchen(withTurn);
    const stage = () => oven.cook?.stage;
    await press();
    oven.handle({ press: 'start' });
    while (stage() !== 'insertion') await pass(10);
    await press();
    expect(await press()).toBe(3);
    while (stage() !== 'alert') await pass(0.5);
    await pass(passSec);
    oven.handle({ press: 'cancel' });
    dispatched.length = 0;
    await pass(30);
    expect([oven.cook, dispatched.filter(actions.handleStepActions.match)]).toEqual([undefined, []]);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['step_stopped']);
  },
);

test('a step goes by the oven’s time, which somebody changes elsewhere, and goes on with what was left', async () => {
  const { oven, guidedId, done, press, pass, getState } = await openKitchen(withTurn);
  const heat = async () => {
    oven.handle({ press: 'start' });
    while (oven.cook?.stage !== 'insertion') await pass(10);
  };
  const timer = () => getState().GlobalTimer.timers[guidedId]?.first;
  await press();
  await heat();
  await press();
  expect(await press()).toBe(3);

  oven.cook?.addTime(120);
  await pass(390);
  expect(done()).toBe(3);
  oven.restart();
  await pass(20);
  await press();
  await heat();
  // The food had been in the heat for 390 of its 480 seconds.
  expect(timer()).toMatchObject({ pause: true, frozenRemainingTime: expect.closeTo(90_000, -4) });
  expect(await press()).toBe(3);
  oven.cook?.addTime(-30);
  await pass(50);
  expect(done()).toBe(3);
  await pass(20);
  expect([done(), oven.cook?.stage]).toEqual([4, 'alert']);
});

test('a step is over whose time somebody has shortened at the oven, and for which that has called, while the app was closed', async () => {
  const { oven, done, press, pass, restart } = await openKitchen(withTurn);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);
  await pass(10);

  const closed = restart(120);
  oven.cook?.addTime(-260);
  await closed;
  await pass(15);
  expect([done(), oven.cook?.stage]).toEqual([4, 'alert']);
});

test('a step goes by the time that somebody adds at the oven while the phone’s clock is set', async () => {
  const { oven, guidedId, press, pass, setClock, getState } = await openKitchen(withTurn);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);

  setClock(400_000);
  await pass(15);
  oven.cook?.addTime(60);
  setClock(0);
  const begin = Date.now();
  await pass(10);
  const { endTimestamp = 0 } = getState().GlobalTimer.timers[guidedId]?.first ?? {};
  // The oven had counted for about 20 seconds before.
  expect(Math.round((endTimestamp - begin) / 10_000)).toBe(40);
});

test('a time that stood goes on where the oven is, also on a phone that has slept meanwhile', async () => {
  const { oven, guidedId, press, pass, sleep, getState } = await openKitchen(withTurn);
  await press();
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'insertion') await pass(10);
  await press();
  expect(await press()).toBe(3);
  const timer = () => getState().GlobalTimer.timers[guidedId]?.first;

  oven.handle({ door: 'open' });
  await pass(10);
  expect(timer()).toMatchObject({ pause: true });
  oven.handle({ door: 'closed' });
  await sleep(60);
  await pass(10);
  const left = ((timer()?.endTimestamp ?? 0) - Date.now()) / 1000;
  const { remaining_time } = oven.cook?.run.reportAlert(true) ?? {};
  expect(Math.abs(left - Number(remaining_time))).toBeLessThan(5);
});

test('an oven that lost its power heats up again before the recipe goes on', async () => {
  const steps = recipe.steps.with(3, { section_id: 'bake' } as never);
  const { oven, done, press, pass } = await openKitchen({ ...recipe, steps });
  await press();
  oven.handle({ press: 'start' });
  await pass(4);
  await press();
  while (oven.cook?.stage !== 'insertion') await pass(10);
  oven.place({ isPluggedIn: false });
  await pass(600);
  oven.place({ isPluggedIn: true });
  await pass(10);
  await press();
  oven.handle({ press: 'start' });
  await pass(10);
  expect([done(), oven.cook?.stage]).toEqual([2, 'preheat']);
  while (oven.cook?.stage !== 'insertion') await pass(10);
  expect(await press()).toBe(3);
});

const stir = (timer_id: string) => ({
  ...bake(timer_id, 90),
  section_id: 'cream',
  steps_actions: order('start_timer', { timer_id, duration: 90, timer_properties: { auto_start: true } }),
});
/** While the oven gets hot there is something to do that doesn't need it, and goes on by itself. */
const withCream = {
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
  'a step that needs no oven is over by %s: only a press takes the news of a power cut away',
  async (_, end, news) => {
    const kitchen = await openKitchen(withCream);
    const { oven, done, press, pass, dispatch, getState } = kitchen;
    await press();
    oven.handle({ press: 'start' });
    await pass(4);
    oven.cutPower(5);
    await pass(20);
    dispatch(actions.checkAllConditions());
    const told = () => Object.values(getState().GlobalError.errors).map(({ code }) => code);
    expect([done(), told()]).toEqual([1, ['power_lost']]);
    await end(kitchen);
    expect([done(), told()]).toEqual([2, news]);
  },
);

test('a recipe doesn’t take for its own what another phone bakes, and leaves it alone', async () => {
  const { oven, guidedId, done, press, pass, getState } = await openKitchen();
  const settings = {
    cooking_methods: [{ cooking_method: 'METHOD_BAKE', target_cavity_temp: 350, cooking_time: 900 }],
  };
  const bakeForOthers = async () => {
    oven.start('theirs', settings);
    oven.handle({ press: 'start' });
    while (oven.cook?.stage === 'preheat') await pass(10);
    await pass(10);
  };
  await bakeForOthers();
  expect([await press(), oven.cook?.id]).toEqual([0, 'theirs']);
  expect(getState().GuidedCooking.handleStepActionsState?.error).toBeTruthy();
  oven.end('theirs');
  await pass(4);

  await press();
  expect(oven.cook?.id).toBe(guidedId);
  oven.handle({ press: 'start' });
  await pass(4);
  expect(await press()).toBe(2);
  oven.end(guidedId);
  await pass(4);
  // It is hot, though not for these cookies.
  await bakeForOthers();
  expect([await press(), await press(), oven.cook?.id]).toEqual([2, 2, 'theirs']);
  await pass(400);
  expect([done(), oven.cook?.id]).toEqual([2, 'theirs']);
});

type Kitchen = Awaited<ReturnType<typeof openKitchen>>;

const beOutOfReach = async ({ oven, pass }: Kitchen, end = () => {}) => {
  oven.place({ isOnWifi: false });
  await pass(50);
  end();
  oven.place({ isOnWifi: true });
  await pass(10);
};

test.each<[string, (kitchen: Kitchen) => Promise<unknown>, done: number]>([
  [
    'was ended unheard',
    async ({ oven, pass }) => {
      const { take } = oven;
      oven.take = (name, data, answer) =>
        take.call(oven, name, data, name.includes('cancel') ? () => {} : answer);
      await pass(50);
    },
    5,
  ],
  ['was out of reach at its end', beOutOfReach, 5],
  // It may have lost its power as well.
  [
    'was switched off out of reach',
    (kitchen) => beOutOfReach(kitchen, () => kitchen.oven.handle({ press: 'cancel' })),
    4,
  ],
])('a recipe goes on once it knows that its food has baked: the oven’s cook %s', async (_, happen, count) => {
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
  while (done() !== 4) await pass(5);
  await happen(kitchen);
  expect([done(), oven.cook]).toEqual([count, undefined]);
});

test('an oven that can’t be reached gets no step done', async () => {
  const { oven, press, pass, getState } = await openKitchen();
  oven.place({ isOnWifi: false });
  expect(await press()).toBe(0);
  await pass(30);
  expect(getState().GuidedCooking.handleStepActionsState).toMatchObject({
    loading: false,
    error: { code: 'request-timed-out' },
  });
});

test('an oven that took its cook unheard is seen when it is back, also by who has left the recipe', async () => {
  const { oven, guidedId, press, pass, dispatch, getState } = await openKitchen();
  const { take } = oven;
  oven.take = (name, data) => {
    oven.take = take;
    oven.place({ isOnWifi: false });
    take.call(oven, name, data, () => {});
  };
  await press();
  await pass(30);
  dispatch(actions.deleteGuidedSession({ recipeId: 'cookies' }));
  await pass(5);
  oven.handle({ press: 'start' });
  oven.place({ isOnWifi: true });
  await pass(10);
  const cook = { deviceId: oven.id, recipeName: 'Cookies' };
  expect(getState().Process.uniqueProcesses).toEqual({ [guidedId]: expect.objectContaining(cook) });
});

test('the oven gets the recipe’s settings, its own usual ones, and what it shall say', () => {
  const categories = [
    { notification_category: 18, notification_category_text: 'NOTIF_REMOVE', reminder_time: 0 },
  ];
  const steps = [bake('first', 360), bake('second', 300)].map((step, index) => {
    const [action] = step.steps_actions;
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

test.each(['removeDevice', 'resetDevice'] as const)('a recipe ends with its oven by %s', async (name) => {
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
});
