import type { UnknownAction } from '@reduxjs/toolkit';
import { expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { progressIndexSelector } from '@/state/guidedCooking/selectors';
import { incompletePreviousStepActionsSelector } from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import { toasts } from '@/ui/design/toast/toasts';
import {
  call,
  chooseDoneness,
  pressureCook,
  readProbe,
  rest,
  sear,
  startProbe,
  steam,
  time,
} from '../../../../../simulator/content/cookbook/orders';
import { coldPanSelector } from '../../cooker/stepToSend';
import { followRecipe, sketchRecipe } from '../testing';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const recipeId = 'stew';
const pressure = pressureCook(1, 'quick');

/** Ann's kitchen, in which a pot cooks for a recipe. */
async function cook(parts: Parameters<typeof followRecipe>[1]['parts']) {
  const home = await openHome(() => 0.5);
  const [pot, other] = home.cookers;
  if (!pot || !other) throw new Error('There are no pots');
  await home.pass(5);
  const stew = await followRecipe(home, { recipeId, deviceId: pot.id, parts });
  /** Moves the recipe on from a step. */
  async function press(index: number) {
    home.dispatch(actions.handleStepActions({ recipeId, index }));
    await home.pass(3);
  }
  const pressKey = async () => {
    pot.pressStart();
    await home.pass(3);
  };
  const guided = () => home.getState().GuidedCooking;
  return { ...home, ...stew, pot, other, press, pressKey, guided };
}

type Pot = Awaited<ReturnType<typeof cook>>;

test('a recipe drives the pot from step to step', async () => {
  const { press, pressKey, pot, progress, process, timers, guided } = await cook([
    [[sear(5)]],
    [[], [pressure], [time(3)], []],
  ]);
  await press(0);
  expect([pot.state, progress()]).toEqual(['pending', '.....']);
  await pressKey();
  // The section ends with this step, and its cook goes on until the next one is done.
  expect([pot.state, progress(), process()?.stepNumber]).toEqual(['cooking', 'x....', 2]);
  expect(guided().snapCarouselUpdateRequest).toBe(1);
  await press(1);
  expect([pot.state, progress()]).toEqual(['standby', 'xx...']);

  await press(2);
  await pressKey();
  expect([pot.state, progress()]).toEqual(['buildPressure', 'xxx..']);
  expect(guided().magicStackGuidedId).not.toBe('');
  expect(timers().at(-1)).toMatchObject({ stepNumber: 3, multiStep: OPERATING_STATE.BUILD_PRESSURE });

  await press(3);
  expect([timers().at(-1)?.stepNumber, progress()]).toEqual([4, 'xxx..']);
  await press(3);
  expect([timers().at(-1)?.timerFinished, progress()]).toEqual([true, 'xxxx.']);
});

const ask = (command: string) => ({ command });

test('a pan stops with the step that says so, and stays cold', async () => {
  const home = await cook([[[sear(5)], [ask('stop_device')], []]]);
  await home.press(0);
  await home.pressKey();
  await home.press(1);
  expect([home.progress(), home.pot.state]).toEqual(['xx.', 'standby']);
  const reader = inviteReader(home, recipeId, home.pot);
  for (let turn = 0; turn < 3; turn += 1) {
    expect(reader.look().variant).toBe(CTA.LAST_STEP);
    await home.pass(10);
  }
});

test('a step stops no pot that works for somebody else by then', async () => {
  const { press, pot, progress } = await cook([[[], [ask('stop_device')], []]]);
  await press(0);
  pot.handle({ press: 'leaveRecipe' });
  pot.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  pot.pressStart();
  await press(1);
  expect([progress(), pot.state]).toEqual(['xx.', 'cooking']);
});

test('a step stops what cooks before it cooks by itself', async () => {
  const { press, pressKey, pot, progress } = await cook([[[sear(5)], [ask('stop_device'), pressure], []]]);
  await press(0);
  await pressKey();
  await press(1);
  await pressKey();
  expect([progress(), pot.state]).toEqual(['xx.', 'buildPressure']);
});

test('a step can end the time of one before, and bring the pot back into the recipe', async () => {
  const home = await cook([[[ask('relink_device')], [steam(5)], [ask('force_stop_timer')], []]]);
  const { press, pressKey, pot, progress, timers } = home;
  pot.handle({ press: 'leaveRecipe' });
  await home.pass(3);
  await press(0);
  expect([progress(), pot.isLinked]).toEqual(['x...', true]);
  await press(1);
  await pressKey();
  expect(timers()).toMatchObject([{ timerFinished: false }]);
  await press(2);
  expect([progress(), timers()]).toMatchObject(['xxx.', [{ timerFinished: true }]]);
});

test('food that is kept warm is done: its stage gives way to the next step, and the pot stays on', async () => {
  const keepWarm = { ...pressure, properties: { ...pressure.properties, keep_warm: 1 } };
  const home = await cook([[[keepWarm], [], []]]);
  await home.press(0);
  await home.pressKey();
  const reader = inviteReader(home, recipeId, home.pot);
  expect([reader.look().canPress, home.guided().magicStackGuidedId]).toEqual([false, home.guidedId]);
  while (home.pot.state !== 'keepWarm') await home.pass(10);
  await home.pass(3);
  expect([reader.look(), home.guided().magicStackGuidedId]).toEqual([
    { variant: CTA.NEXT, canPress: true, asks: false },
    '',
  ]);
  await reader.act();
  expect([home.progress(), home.pot.state]).toEqual(['xx.', 'keepWarm']);
});

test('people with wet hands press the pot’s key when they can: the page is free meanwhile, and goes on then', async () => {
  const home = await cook([[[pressure], []]]);
  const { press, pressKey, pass, pot, other, progress, guided } = home;
  other.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await press(0);
  other.pressStart();
  await pass(25);
  expect([pot.state, progress()]).toEqual(['pending', '..']);
  expect(guided().handleStepActionsState).toMatchObject({ loading: true });
  await pass(60);
  expect([pot.state, progress()]).toEqual(['pending', '..']);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: false,
    handleStepActionsState: { loading: false, error: null },
  });
  await pressKey();
  expect([pot.state, progress()]).toEqual(['buildPressure', 'x.']);
  expect(home.getState().GlobalError.errors).toEqual({});
});

test.each<[string, (home: Pot) => unknown]>([
  ['has called the step off at the pot', ({ pot }) => pot.cancel()],
  ['can’t reach the pot', ({ pot }) => pot.place({ isOnWifi: false })],
])('a person who %s can send the step again', async (_, happen) => {
  const home = await cook([[[pressure], []]]);
  const { press, pass, pot, progress, guided } = home;
  await press(0);
  happen(home);
  await pass(35);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: true,
    guidedCookingPageErrorMessageUpdateRequest: expect.stringContaining('tap "Try Again"'),
    handleStepActionsState: { loading: false, error: { code: 'request-failed' } },
  });
  // The page has said it.
  const codes = Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  expect(codes).not.toContain('gc_no_response');
  pot.place({ isOnWifi: true });
  await pass(20);
  await press(0);
  await pass(3);
  expect([pot.state, progress()]).toEqual(['pending', '..']);
});

test('people hear that their food was lost though they had tried to end its recipe while the pot had no power', async () => {
  const { press, pressKey, pass, dispatch, pot, getState } = await cook([[[pressure], []]]);
  await press(0);
  await pressKey();
  pot.place({ isPluggedIn: false });
  await pass(20);
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(30);
  pot.place({ isPluggedIn: true });
  await pass(30);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toContain('power_lost');
});

test('a person whose pot has no power can go on without it', async () => {
  const { press, pressKey, pass, dispatch, pot, progress, getState } = await cook([[[sear(5)]], [[], []]]);
  await press(0);
  await pressKey();
  pot.place({ isPluggedIn: false });
  await pass(20);
  // With this step the searing would end, too.
  dispatch(actions.handleStepActions({ recipeId, index: 1, isApplianceLeft: true }));
  await pass(3);
  expect(progress()).toBe('xx.');
  pot.place({ isPluggedIn: true });
  await pass(60);
  const codes = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([progress(), codes]).toEqual(['xx.', []]);
});

test('a pan that somebody has switched off for good heats again only when they want it to', async () => {
  const home = await cook([[[sear(5)], [], []]]);
  const { press, pressKey, pass, pot, getState } = home;
  await press(0);
  await pressKey();
  const step = () => ({ recipeId, index: progressIndexSelector(getState(), { recipeId }) });
  expect(coldPanSelector(getState(), step())).toBe(-1);
  pot.cancel();
  const reader = inviteReader(home, recipeId, pot);
  for (let turn = 0; turn < 5; turn += 1) {
    expect(reader.look().variant).toBe(CTA.NEXT);
    await pass(10);
  }
  expect([pot.state, coldPanSelector(getState(), step())]).toEqual(['standby', 0]);
});

test.each(['unheard', 'heard'])(
  'a pot that has taken a step %s and can’t be told of the recipe’s end stays in sight',
  async (how) => {
    const { press, pressKey, pass, dispatch, getState, pot, guided } = await cook([[[pressure], []]]);
    const { take } = pot;
    if (how === 'unheard') {
      pot.take = (name, data) => {
        pot.take = take;
        pot.place({ isOnWifi: false });
        take.call(pot, name, data, () => {});
      };
    }
    await press(0);
    await pressKey();
    pot.place({ isOnWifi: false });
    for (let tries = 0; tries < 2; tries += 1) {
      dispatch(actions.deleteGuidedSession({ recipeId }));
      await pass(35);
    }
    expect([guided().guidedSessions, pot.state]).toEqual([{}, 'buildPressure']);
    pot.place({ isOnWifi: true });
    await pass(30);
    const sessionId = String(pot.cook.session_id);
    expect(getState().Process.uniqueProcesses).toMatchObject({ [sessionId]: { deviceId: pot.id } });
    dispatch(processActionCreators.endCook({ deviceId: pot.id, sessionId }));
    await pass(5);
    expect([pot.state, getState().Process.uniqueProcesses]).toEqual(['standby', {}]);
  },
);

test('a step that is sent again after a power cut has its stages and its time again', async () => {
  const { press, pressKey, pass, pot, progress, timers } = await cook([[[pressure], []]]);
  const stage = () => timers().at(-1)?.multiStep;
  await press(0);
  await pressKey();
  pot.cutPower(2);
  await pass(10);
  expect([pot.state, progress()]).toEqual(['standby', '..']);
  await press(0);
  await pressKey();
  expect([pot.state, progress(), stage()]).toEqual(['buildPressure', 'x.', OPERATING_STATE.BUILD_PRESSURE]);
  while (pot.state === 'buildPressure') await pass(10);
  await pass(2);
  expect([pot.state, stage()]).toEqual(['cooking', OPERATING_STATE.COOKING]);
  expect(timers()).toMatchObject([{ pause: false, timerFinished: false }]);
});

test('a recipe knows of a power cut also when the phone goes out before anybody has read of it', async () => {
  const { press, pressKey, pass, restart, getState, pot, progress } = await cook([[[pressure], []]]);
  await press(0);
  await pressKey();
  pot.cutPower(2);
  while (Object.keys(getState().GlobalError.errors).length === 0) await pass(0.5);
  // By then the pot works for the recipe again.
  await pass(0.5);
  await restart(5, { isSudden: true });
  await pass(10);
  expect([Object.values(getState().GuidedCooking.guidedSessions)[0]?.lostStep, progress()]).toEqual([
    0,
    '..',
  ]);
});

const soon = ({ pass }: Pot) => pass(20);
const close = ({ restart }: Pot) => restart(60);
const closeForLong = ({ restart }: Pot) => restart(3600);

test.each([
  ['waits for its key', steam(5), 'pending', soon, [], CTA.TRY_AGAIN],
  ['gets hot', steam(5), 'preheating', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['steams', steam(5), 'cooking', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['steams', steam(5), 'cooking', close, ['step_stopped'], CTA.TRY_AGAIN],
  // It may have been done before somebody came.
  ['steams', steam(5), 'cooking', closeForLong, ['step_unclear'], CTA.TRY_AGAIN],
  ['builds up pressure', pressure, 'buildPressure', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['cooks under pressure', pressure, 'cooking', soon, ['mc_release_pressure', 'step_stopped'], CTA.TRY_AGAIN],
  ['releases its pressure', pressure, 'releasePressure', soon, ['mc_release_pressure'], CTA.NEXT],
  ['says that it is done', steam(5), 'done', soon, [], CTA.NEXT],
  // It is done when it looks right.
  ['sears', sear(5), 'cooking', soon, [], CTA.NEXT],
])(
  'somebody stops a pot that %s, and people hear whether their food is done',
  async (_, order, stage, meanwhile, alerts, button) => {
    const home = await cook([[[order], []], [[]]]);
    const { press, pressKey, pass, pot, getState } = home;
    await press(0);
    if (stage !== 'pending') await pressKey();
    while (pot.state !== stage) await pass(5);
    await pass(15);
    const isBack = meanwhile(home);
    pot.handle({ press: 'cancel' });
    await isBack;
    await pass(20);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(alerts);
    expect(inviteReader(home, recipeId, pot).look().variant).toBe(button);
  },
);

test.each([
  ['under pressure', pressure],
  // Such a step is done as soon as the pot has it.
  ['in steam', steam(5)],
])('what others cook in a pot that waits for its key is no recipe’s food %s', async (_, order) => {
  const home = await cook([[[order], []]]);
  const { press, pressKey, pass, pot, progress } = home;
  await press(0);
  pot.cancel();
  pot.handle({ press: 'leaveRecipe' });
  pot.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await pressKey();
  await pass(35);
  expect([progress(), inviteReader(home, recipeId, pot).look().variant]).toEqual(['..', CTA.TRY_AGAIN]);
  expect([pot.state, pot.isLinked]).toEqual(['cooking', false]);
});

test('a recipe that somebody tries to end goes on without food that was half done when its pot had stopped for that', async () => {
  const home = await cook([[[steam(5)], []]]);
  const { press, pressKey, pass, dispatch, pot } = home;
  await press(0);
  await pressKey();
  const { take } = pot;
  pot.take = (name, ...order) => {
    if (name === 'set_setting') pot.nextCommand = 'refused';
    take.call(pot, name, ...order);
  };
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(20);
  expect([pot.state, inviteReader(home, recipeId, pot).look().variant]).toEqual(['standby', CTA.TRY_AGAIN]);
});

test('a person who opens the app while the water gets hot is asked before the beans count as done', async () => {
  const home = await cook([[[steam(5)], []]]);
  await home.press(0);
  await home.pressKey();
  await home.restart(5);
  await home.pass(5);
  const { variant, asks } = inviteReader(home, recipeId, home.pot).look();
  expect([home.pot.state, variant, asks]).toEqual(['preheating', CTA.PROGRESS, true]);
});

test.each<[string, (home: Awaited<ReturnType<typeof cook>>) => unknown]>([
  ['tells it so', () => {}],
  [
    'has to tell it twice',
    ({ pot }) => {
      pot.nextCommand = 'ignored';
    },
  ],
  [
    'is closed before it could tell it',
    async ({ pot, pass, restart }) => {
      pot.nextCommand = 'ignored';
      await pass(1);
      await restart(5);
    },
  ],
])(
  'a pot that takes a step after a power cut that nobody has heard of belongs to the recipe again: the app %s',
  async (_, happen) => {
    const home = await cook([[[pressure], []]]);
    const { dispatch, pot, pass, pressKey, getState } = home;
    pot.isLinked = false;
    dispatch(actions.handleStepActions({ recipeId, index: 0 }));
    while (pot.state !== 'pending') await pass(0.5);
    await happen(home);
    await pass(30);
    await pressKey();
    expect([pot.state, pot.isLinked]).toEqual(['buildPressure', true]);

    pot.cutPower(2);
    await pass(10);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['power_lost']);
  },
);

test('a pot that somebody takes out of its recipe while it waits for its key stays out', async () => {
  const { press, pressKey, pass, pot } = await cook([[[pressure], []]]);
  await press(0);
  pot.handle({ press: 'leaveRecipe' });
  await pass(2);
  await pressKey();
  await pass(10);
  expect([pot.state, pot.isLinked]).toEqual(['buildPressure', false]);
});

test('a recipe stops nothing that somebody else cooks in its pot', async () => {
  const { press, pressKey, pass, dispatch, pot, guided } = await cook([[[sear(5)]], [[], [pressure], []]]);
  await press(0);
  await pressKey();
  pot.cancel();
  pot.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await pressKey();
  // Its section would end with this step, and the cook with that.
  await press(1);
  await press(2);
  expect([pot.state, pot.cook.session_id]).toEqual(['cooking', 9]);
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(8);
  expect([guided().guidedSessions, pot.state, pot.isLinked]).toEqual([{}, 'cooking', false]);
});

test.each([
  ['ended', () => actions.deleteGuidedSession({ recipeId })],
  ['paused', (deviceId: string) => actions.pauseDevice({ deviceId })],
])(
  'a recipe that is %s before its pot could tell of another phone’s cook leaves that alone',
  async (_, act) => {
    const { press, pressKey, pass, restart, dispatch, pot } = await cook([[[sear(5)]], [[], [pressure], []]]);
    await press(0);
    await pressKey();
    const isBack = restart(20);
    pot.cancel();
    pot.takeCook({ category: 3, session_id: 9, cooking_method: 3, cooking_time: 3600 });
    pot.pressStart();
    await isBack;
    dispatch(act(pot.id));
    await pass(20);
    expect([pot.state, pot.cook.session_id, pot.isLinked]).toEqual(['cooking', 9, true]);
  },
);

test('a recipe that goes over to another pot leaves its last one to the recipe that has it by now', async () => {
  const { press, pressKey, pass, dispatch, pot, other } = await cook([[[sear(5)], []]]);
  await press(0);
  await pressKey();
  pot.cancel();
  pot.takeCook({ category: 3, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  pot.pressStart();
  await pass(3);
  dispatch(actions.registerDevice({ recipeId, deviceId: other.id }));
  await pass(5);
  expect([pot.state, pot.isLinked, other.isLinked]).toEqual(['cooking', true, true]);
});

test('a recipe that somebody has taken the pot from asks before it cooks there again', async () => {
  const { press, pressKey, pot, progress, getState } = await cook([[[], [steam(5)], []]]);
  await press(0);
  pot.handle({ press: 'leaveRecipe' });
  pot.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await pressKey();
  await press(1);
  expect([pot.state, pot.cook.session_id, progress()]).toEqual(['cooking', 9, 'x..']);
  const alerts = Object.values(getState().GlobalError.errors);
  expect(alerts).toMatchObject([{ code: 'gc_unlink_warning' }]);
});

test('a stage is skipped while the pot waits for its key', async () => {
  const { press, pressKey, pass, dispatch, pot, progress, guided } = await cook([
    [[sear(5)]],
    [[pressure], []],
    [[]],
  ]);
  await press(0);
  await pressKey();
  await press(1);
  // What the last section had begun makes way.
  expect([pot.state, pot.cook.cooking_method]).toEqual(['pending', 0]);
  dispatch(actions.skipStage({ recipeId, index: 1 }));
  await pass(3);
  expect([pot.state, progress()]).toEqual(['standby', 'xxx.']);
  expect(guided()).toMatchObject({
    handleStepActionsState: { loading: false, error: null },
    snapCarouselUpdateRequest: 3,
  });
});

test('a pot that was taken out of the recipe isn’t started, and somebody is asked about it', async () => {
  const { press, pass, pot, progress, session, getState } = await cook([[[sear(5)], []]]);
  pot.isLinked = false;
  pot.changed();
  await pass(2);
  await press(0);
  expect([pot.state, progress()]).toEqual(['standby', '..']);
  expect(session()?.connectedDevices?.[pot.id]?.isLinkedToGuidedCooking).toBe(false);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['gc_unlink_warning']);
});

test.each([9, 0])(
  'a person who brings a pot back into its recipe ends what was begun there instead, also at the pot’s own keys: cook %s',
  async (session_id) => {
    const { press, pass, pot, dispatch, guidedId } = await cook([[[sear(5)], []]]);
    pot.handle({ press: 'leaveRecipe' });
    pot.takeCook({ category: 2, session_id, cooking_method: 3, cooking_time: 3600 });
    pot.pressStart();
    await pass(3);
    dispatch(actions.reLinkDevice({ recipeId, guidedId, deviceId: pot.id }));
    await pass(5);
    await press(0);
    expect([pot.state, pot.isLinked, pot.cook.category]).toEqual(['pending', true, 3]);
  },
);

test('a person who brings a pot back by the page’s own button isn’t asked about it any more, and its cook goes on', async () => {
  const { press, pressKey, pass, pot, dispatch, session, getState } = await cook([[[sear(5)], []]]);
  pot.handle({ press: 'leaveRecipe' });
  await pass(2);
  await press(0);
  const [alert] = Object.values(getState().GlobalError.errors);
  expect(alert?.code).toBe('gc_unlink_warning');
  dispatch(actions.registerDevice({ recipeId, deviceId: pot.id }));
  await pass(3);
  expect([pot.isLinked, getState().GlobalError.errors]).toEqual([true, {}]);

  await press(0);
  await pressKey();
  const { guidedId = '' } = session() ?? {};
  // The alert was open all the time.
  dispatch(actions.reLinkDevice({ recipeId, guidedId, deviceId: pot.id }));
  await pass(5);
  expect([pot.state, pot.isLinked]).toEqual(['cooking', true]);
});

test('a step’s only timer needs no number', async () => {
  const { press, progress, timers } = await cook([[[{ ...time(3), properties: { timer_nr: 180 } }], []]]);
  await press(0);
  expect([progress(), timers()]).toMatchObject(['..', [{ duration: 180_000, initial: false }]]);
  await press(0);
  expect(progress()).toBe('x.');
});

test('a jump stops the pot first, and the steps before it count as done', async () => {
  const home = await cook([
    [[], [], [sear(5)]],
    [[], [], []],
  ]);
  const { press, pressKey, pass, dispatch, pot, progress, process, guided } = home;
  const jump = () => dispatch(actions.setInitialIndex({ recipeId, index: 4 }));
  await press(2);
  await pressKey();
  expect([pot.state, progress()]).toEqual(['cooking', '..x...']);

  home.line.isUp = false;
  for (const { phone } of home.lines) phone.line.state = 'dead';
  jump();
  await pass(40);
  expect(guided().markAsCompleteState?.error?.message).toMatch('could not cancel the device');
  expect(progress()).toBe('..x...');

  home.line.isUp = true;
  await pass(60);
  jump();
  await pass(3);
  expect([pot.state, progress(), process()?.stepNumber]).toEqual(['standby', 'xxxx..', 5]);
});

test.each([
  ['there', 0, [0]],
  ['at a later step', 2, []],
])(
  'a person who leaves the choice of an appliance alone and makes it %s has only meant that step',
  async (_, due, done) => {
    const { dispatch, pass, other, actions: dispatched } = await cook([[[]], [[], []]]);
    dispatch(actions.handleLookAheadLink({ recipeId, index: 0 }));
    if (due > 0) dispatch(actions.setInitialIndex({ recipeId, index: due }));
    await pass(3);
    dispatch(actions.registerDevice({ recipeId, deviceId: other.id }));
    await pass(5);
    const pressed = dispatched.filter(actions.handleStepActions.match).map(({ payload }) => payload.index);
    expect(pressed).toEqual(done);
  },
);

test('a step that is done while the pot stops stays done, and after the last one the food is kept warm', async () => {
  const { dispatch, pass, progress, process, press, pressKey, session, pot, guided } = await cook([
    [[sear(5)], []],
    [[], [], []],
  ]);
  await press(0);
  await pressKey();
  dispatch(actions.markAsComplete({ recipeId, index: 1, completeCurrentStep: true }));
  dispatch(actions.markAsComplete({ recipeId, index: 2, completeCurrentStep: true }));
  expect(progress()).toBe('x.x..');
  await pass(3);
  expect([progress(), process()?.stepNumber]).toEqual(['xxx..', 4]);

  dispatch(actions.finishLastStep({ recipeId }));
  expect(progress()).toBe('xxx.x');

  const recipe = session()?.recipe;
  if (!recipe) throw new Error('There is no recipe');
  const properties = { cooking_method: 15, cooking_time: 86_400 };
  dispatch(actions.startDevice({ recipe, recipeId, deviceId: pot.id, index: 5, properties }));
  await pass(3);
  expect(pot.cook).toMatchObject(properties);
  expect(guided().startDeviceState).toMatchObject({ loading: false, data: true });
});

test('nobody waits any more for the key of a pot whose step somebody has left', async () => {
  const { press, pass, dispatch, pot, progress, guided, getState } = await cook([[[pressure]], [[], []]]);
  await press(0);
  expect([pot.state, guided().handleStepActionsState?.loading]).toEqual(['pending', true]);
  dispatch(actions.setInitialIndex({ recipeId, index: 1 }));
  await pass(3);
  expect([pot.state, guided().handleStepActionsState?.loading, progress()]).toEqual([
    'standby',
    false,
    'x..',
  ]);
  await pass(40);
  expect(guided().showSendButtonUpdateRequest).toBe(false);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a jump isn’t lost when somebody makes it before the recipe has its cook', async () => {
  const { dispatch, getState, pass } = await openHome(() => 0.5);
  dispatch({
    type: 'GET_OVERVIEW_RECIPE_SUCCESS',
    payload: { recipeId, data: sketchRecipe(recipeId, [[[], [], []]]) },
  });
  dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [], numberOfSteps: 3 }));
  dispatch(actions.setInitialIndex({ recipeId, index: 2 }));
  await pass(3);
  const [session] = Object.values(getState().GuidedCooking.guidedSessions);
  expect(session?.progress).toEqual([true, true, false]);
});

test.each<[string, (ids: { deviceId: string; otherId: string }) => UnknownAction]>([
  ['a jump', () => actions.setInitialIndex({ recipeId, index: 3 })],
  ['the end of a stage', () => actions.skipStage({ recipeId, index: 0 })],
  ['the pan’s heat off', ({ deviceId }) => actions.pauseDevice({ deviceId })],
  ['another pot', ({ otherId }) => actions.registerDevice({ recipeId, deviceId: otherId })],
])('a person who wants %s hears that the pot refuses it', async (_, ask) => {
  const { press, pressKey, pass, dispatch, line, lines, pot, other } = await cook([
    [[sear(5)]],
    [[], [], []],
  ]);
  await press(0);
  await pressKey();
  const show = vi.spyOn(toasts, 'show');
  line.isUp = false;
  for (const { phone } of lines) phone.line.state = 'dead';
  dispatch(ask({ deviceId: pot.id, otherId: other.id }));
  await pass(30);
  expect(show).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text1: 'Command Failed' }));
  show.mockRestore();
});

const done = { Rare: { target_temp: 135, remove_temp: 130 } };
const remove = call('remove', { says: 'Take it off!', picture: '', at: 'target_temp - 5', minutes: 9 });
const flip = call('flip', {
  says: 'Turn it.',
  picture: '',
  at: '(initial_temp + target_temp) / 2',
  minutes: 9,
});

/** A steak on the grill, whose probe cooks for a recipe. */
async function grill(parts: Parameters<typeof followRecipe>[1]['parts']) {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  hub.handle({ probe: probe.address, food: 'steak', place: 'grill' });
  const steak = await followRecipe(home, { recipeId, deviceId: hub.id, subDeviceId: probe.address, parts });
  return { ...home, ...steak, hub, probe };
}

test('after a jump one press makes up for what the probe has missed, and the section’s end stops it', async () => {
  const { dispatch, pass, hub, probe, progress, process } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [remove]],
    [[]],
  ]);
  dispatch(actions.setInitialIndex({ recipeId, index: 3 }));
  await pass(1);
  expect([progress(), process()?.jumpStarted, hub.sessions]).toEqual(['xxx..', true, []]);

  dispatch(actions.handleStepActions({ recipeId, index: 3, executeOnlyMissedInSectionActions: true }));
  await pass(10);
  expect(hub.sessions).toMatchObject([{ probe }]);
  expect([progress(), process()?.jumpStarted]).toEqual(['xxx..', false]);

  dispatch(actions.markAsComplete({ recipeId, index: 3, completeCurrentStep: true }));
  await pass(5);
  expect([progress(), hub.sessions]).toEqual(['xxxx.', []]);
});

test('the hub still calls food that somebody lets rest too soon, as by a recipe without alerts', async () => {
  const { dispatch, pass, hub, progress, timers } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], rest(5), []],
  ]);
  for (const index of [0, 1, 2, 3]) {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  }
  expect([progress(), timers()]).toMatchObject(['xxx..', [{ duration: 300_000, initial: false }]]);
  expect(hub.sessions[0]?.rules.rules).toMatchObject([{ notification_category: 0, step_index: 3 }]);
});

test('after the last alert a jump back begins the probe’s cook anew, and no old alert moves the recipe on', async () => {
  const { dispatch, pass, hub, probe, progress, getState, guidedId } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [flip], [remove], []],
  ]);
  for (const index of [0, 1, 2]) {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  }
  for (let minute = 0; minute < 90 && progress() !== 'xxxxx.'; minute += 1) await pass(60);
  expect(progress()).toBe('xxxxx.');

  probe.put({ food: '' });
  hub.handle({ probe: probe.address, food: 'steak', place: 'counter' });
  dispatch(actions.setInitialIndex({ recipeId, index: 3 }));
  await pass(60);
  const step = { recipeId, guidedId, index: 3, recordedDataId: guidedId, processId: guidedId };
  expect(incompletePreviousStepActionsSelector(getState(), step)).toMatchObject([
    readProbe,
    { command: 'set_doneness' },
    startProbe,
  ]);
  expect([progress(), hub.sessions]).toEqual(['xxx...', []]);
  dispatch(actions.handleStepActions({ recipeId, index: 3, executeOnlyMissedInSectionActions: true }));
  await pass(60);
  expect(hub.sessions).toMatchObject([{ probe }]);
  expect(progress()).toBe('xxx...');
});

test('a recipe whose probe is stopped by Bluetooth goes on, as for a person who wants the steak more done', async () => {
  const { meetHubs, dispatch, pass, hub, probe, progress } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [flip], [remove], []],
  ]);
  await meetHubs();
  hub.place({ isOnWifi: false });
  await pass(5);
  const press = async (index: number) => {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  };
  for (const index of [0, 1, 2]) await press(index);
  expect(hub.sessions).toHaveLength(1);

  dispatch(actions.setInitialIndex({ recipeId, index: 1 }));
  await pass(10);
  expect([progress(), hub.sessions]).toEqual(['x.....', []]);
  for (const index of [1, 2]) await press(index);
  expect(hub.sessions).toMatchObject([{ probe }]);
  expect(progress()).toBe('xxx...');
});
