/*
 * Plays recipes against a simulated home and checks both what the app shows and what the
 * appliances do. `cook` and `grill` build a kitchen with a linked recipe. A test then dispatches
 * actions or presses an appliance's own buttons, lets simulated time pass, and compares the store
 * with the appliance. Progress is a string with one character per step across all sections, `x`
 * for a completed step and `.` for an open one. Most effects need time to pass, so an expectation
 * directly after a dispatch checks the immediate state.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { CTAVariantEnum as CTA } from '@/state/guidedCooking/model';
import { progressIndexSelector } from '@/state/guidedCooking/selectors';
import { incompletePreviousStepActionsSelector } from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { toasts } from '@/ui/design/toast/toasts';
import {
  chooseDoneness,
  cookAlert,
  pressureCook,
  readProbe,
  rest,
  sear,
  startProbe,
  steam,
  time,
} from '../../../../../simulator/content/cookbook/recipeCommands';
import { stoppedSearStepSelector } from '../../cooker/stepToSend';
import { createMinimalRecipe, startLinkedRecipe } from '../testing';

// Vitest hoists these calls above the imports, so the factories load their replacements with
// dynamic imports instead of using names imported above.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const recipeId = 'stew';
const pressure = pressureCook(1, 'quick');

/** Simulated kitchen with a cooker that is linked to a recipe. */
async function cook(parts: Parameters<typeof startLinkedRecipe>[1]['parts']) {
  // The constant function gives the same value at each call, so whatever the simulation draws from
  // it is the same in each run.
  const home = await startHomeSimulation(() => 0.5);
  const [cooker, other] = home.cookers;
  if (!cooker || !other) throw new Error('There are no pots');
  await home.pass(5);
  const stew = await startLinkedRecipe(home, { recipeId, deviceId: cooker.id, parts });
  // Sends the step as the page's button would, and gives the app and the cooker three seconds to
  // react. Tests that need to act sooner dispatch the action themselves.
  async function press(index: number) {
    home.dispatch(actions.handleStepActions({ recipeId, index }));
    await home.pass(3);
  }
  // Presses Start on the appliance, not in the app. A step that starts a cook leaves the cooker
  // `pending` until this happens.
  const pressStart = async () => {
    cooker.pressStart();
    await home.pass(3);
  };
  const guided = () => home.getState().GuidedCooking;
  // Later spreads win over earlier ones if names coincide. `guided` is a function, so that each
  // call reads the current state and not the one from the start.
  return { ...home, ...stew, cooker, other, press, pressStart, guided };
}

type Kitchen = Awaited<ReturnType<typeof cook>>;

test('a recipe controls the cooker from step to step', async () => {
  const { press, pressStart, cooker, progress, process, timers, guided } = await cook([
    [[sear(5)]],
    [[], [pressure], [time(3)], []],
  ]);
  // Sending the step isn't enough to complete it. Progress stays at `.....` until the cooker's
  // Start button has been pressed. The process counts steps from one, so `stepNumber` 2 stands for
  // index 1.
  await press(0);
  expect([cooker.state, progress()]).toEqual(['pending', '.....']);
  await pressStart();
  // The section ends with this step, but its cook continues until the next step is done.
  expect([cooker.state, progress(), process()?.stepNumber]).toEqual(['cooking', 'x....', 2]);
  expect(guided().snapCarouselUpdateRequest).toBe(1);
  // The step at index 1 has no actions, and yet completing it ends the searing of the section
  // before.
  await press(1);
  expect([cooker.state, progress()]).toEqual(['standby', 'xx...']);

  await press(2);
  await pressStart();
  expect([cooker.state, progress()]).toEqual(['buildPressure', 'xxx..']);
  expect(guided().magicStackGuidedId).not.toBe('');
  expect(timers().at(-1)).toMatchObject({ stepNumber: 3, multiStep: OPERATING_STATE.BUILD_PRESSURE });

  // A step with a timer takes two presses. The first starts the timer and leaves the step open at
  // `xxx..`, the second finishes the timer and completes the step.
  await press(3);
  expect([timers().at(-1)?.stepNumber, progress()]).toEqual([4, 'xxx..']);
  await press(3);
  expect([timers().at(-1)?.timerFinished, progress()]).toEqual([true, 'xxxx.']);
});

const toAction = (command: string) => ({ command });

test('a step can stop the searing, which isn’t restarted', async () => {
  const home = await cook([[[sear(5)], [toAction('stop_device')], []]]);
  await home.press(0);
  await home.pressStart();
  await home.press(1);
  expect([home.progress(), home.cooker.state]).toEqual(['xx.', 'standby']);
  const reader = createRecipeFollower(home, recipeId, home.cooker);
  // Looks at the page three times, ten seconds apart, because an offer to restart the searing
  // could also turn up with a delay.
  for (let turn = 0; turn < 3; turn += 1) {
    expect(reader.refreshPage().variant).toBe(CTA.LAST_STEP);
    await home.pass(10);
  }
});

test('a step doesn’t stop a cook that isn’t the recipe’s', async () => {
  const { press, cooker, progress } = await cook([[[], [toAction('stop_device')], []]]);
  await press(0);
  // The cooker leaves the recipe and takes a cook with session 9. No simulated time passes before
  // the next press, so the app gets no pause in which to learn of the change. The step still
  // counts as completed, but the foreign cook goes on.
  cooker.handle({ press: 'leaveRecipe' });
  cooker.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  cooker.pressStart();
  await press(1);
  expect([progress(), cooker.state]).toEqual(['xx.', 'cooking']);
});

test('a step stops the previous cook before it starts its own', async () => {
  const { press, pressStart, cooker, progress } = await cook([
    [[sear(5)], [toAction('stop_device'), pressure], []],
  ]);
  await press(0);
  await pressStart();
  // Both actions belong to one step, and their order matters: if the stop reached the cooker after
  // the new cook, it would end that one, and the state wouldn't become `buildPressure`.
  await press(1);
  await pressStart();
  expect([progress(), cooker.state]).toEqual(['xx.', 'buildPressure']);
});

test('a step can end an earlier step’s timer, and link the cooker to the recipe again', async () => {
  const home = await cook([[[toAction('relink_device')], [steam(5)], [toAction('force_stop_timer')], []]]);
  const { press, pressStart, cooker, progress, timers } = home;
  // The cooker is taken out of the recipe first, so that `isLinked` can only be true later if the
  // step's `relink_device` has worked.
  cooker.handle({ press: 'leaveRecipe' });
  await home.pass(3);
  await press(0);
  expect([progress(), cooker.isLinked]).toEqual(['x...', true]);
  await press(1);
  await pressStart();
  expect(timers()).toMatchObject([{ timerFinished: false }]);
  // The steaming step is complete by now, but its timer still runs. `toMatchObject` also compares
  // the length of arrays, so it has to be the same single timer that is finished, without a second
  // one beside it.
  await press(2);
  expect([progress(), timers()]).toMatchObject(['xxx.', [{ timerFinished: true }]]);
});

test('food that is kept warm counts as done: the next step replaces the page of the cooker’s stage, and the cooker stays on', async () => {
  const keepWarm = { ...pressure, properties: { ...pressure.properties, keep_warm: 1 } };
  const home = await cook([[[keepWarm], [], []]]);
  await home.press(0);
  await home.pressStart();
  const reader = createRecipeFollower(home, recipeId, home.cooker);
  // While the cooker goes through its stages, its own page is shown for this recipe, and the
  // step's button can't be pressed.
  expect([reader.refreshPage().canPress, home.guided().magicStackGuidedId]).toEqual([false, home.guidedId]);
  // The loop has no limit of its own and relies on the simulated cooker reaching `keepWarm`. The
  // three seconds after it let the app take in the report.
  while (home.cooker.state !== 'keepWarm') await home.pass(10);
  await home.pass(3);
  expect([reader.refreshPage(), home.guided().magicStackGuidedId]).toEqual([
    { variant: CTA.NEXT, canPress: true, asksToEndCook: false },
    '',
  ]);
  // Follows the page's offer instead of dispatching a fixed step. No confirmation is needed, since
  // `asksToEndCook` is false, and the cooker must stay in `keepWarm` although the recipe moves on.
  await reader.act();
  expect([home.progress(), home.cooker.state]).toEqual(['xx.', 'keepWarm']);
});

test('the page isn’t blocked while the cooker waits for its Start button, and advances after that', async () => {
  const home = await cook([[[pressure], []]]);
  const { press, pressStart, pass, cooker, other, progress, guided } = home;
  // The second cooker gets a running cook of its own. Its Start must not be taken for the one that
  // the recipe's cooker is waiting for.
  other.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await press(0);
  other.pressStart();
  // About 28 s after the press the request is still loading, and after 60 more it has ended
  // without an error or a button to send again. The step stays open all the while.
  await pass(25);
  expect([cooker.state, progress()]).toEqual(['pending', '..']);
  expect(guided().handleStepActionsState).toMatchObject({ loading: true });
  await pass(60);
  expect([cooker.state, progress()]).toEqual(['pending', '..']);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: false,
    handleStepActionsState: { loading: false, error: null },
  });
  // The request is over by now, so the step has to be completed by the cooker's report alone, not
  // by the worker that sent it.
  await pressStart();
  expect([cooker.state, progress()]).toEqual(['buildPressure', 'x.']);
  expect(home.getState().GlobalError.errors).toEqual({});
});

// Each row names what goes wrong and does it to the kitchen. The name fills the `%s` in the title.
test.each<[string, (home: Kitchen) => unknown]>([
  ['has cancelled the step on the cooker', ({ cooker }) => cooker.cancel()],
  ['can’t reach the cooker', ({ cooker }) => cooker.setConnectivity({ isOnWifi: false })],
])('a user who %s can send the step again', async (_, disturb) => {
  const home = await cook([[[pressure], []]]);
  const { press, pass, cooker, progress, guided } = home;
  await press(0);
  disturb(home);
  // With the three seconds in `press`, 38 s pass after the step was sent, which is enough for the
  // request to fail and the page to offer another try.
  await pass(35);
  expect(guided()).toMatchObject({
    showSendButtonUpdateRequest: true,
    guidedCookingPageErrorMessageUpdateRequest: expect.stringContaining('tap "Try Again"'),
    handleStepActionsState: { loading: false, error: { code: 'request-failed' } },
  });
  // There is no alert, since the page has already shown the failure.
  const codes = Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  expect(codes).not.toContain('gc_no_response');
  cooker.setConnectivity({ isOnWifi: true });
  // Gives the cooker time to connect again. In the row that cancelled the step it was online all
  // along, and the wait does no harm.
  await pass(20);
  await press(0);
  await pass(3);
  expect([cooker.state, progress()]).toEqual(['pending', '..']);
});

test('a lost cook is reported, even if the user tried to end its recipe during the power cut', async () => {
  const { press, pressStart, pass, dispatch, cooker, getState } = await cook([[[pressure], []]]);
  await press(0);
  await pressStart();
  cooker.setConnectivity({ isPluggedIn: false });
  await pass(20);
  // The cooker has no power, so it can't confirm that its cook has ended. The request must not
  // swallow the alert that is due once it is back.
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(30);
  cooker.setConnectivity({ isPluggedIn: true });
  await pass(30);
  // Checks just that `power_lost` is among the alerts, so others may be there too.
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toContain('power_lost');
});

test('a user whose cooker has no power can continue without it', async () => {
  const { press, pressStart, pass, dispatch, cooker, progress, getState } = await cook([
    [[sear(5)]],
    [[], []],
  ]);
  await press(0);
  await pressStart();
  cooker.setConnectivity({ isPluggedIn: false });
  await pass(20);
  // Continue without the cooker, at a step that would also end the searing.
  dispatch(actions.handleStepActions({ recipeId, index: 1, isApplianceLeft: true }));
  // Three seconds are enough, although the cooker is unplugged: with `isApplianceLeft` the step
  // doesn't wait for it.
  await pass(3);
  expect(progress()).toBe('xx.');
  cooker.setConnectivity({ isPluggedIn: true });
  // Unlike in the test above, the returning cooker must not raise an alert, because the user has
  // already chosen to go on without it.
  await pass(60);
  const codes = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([progress(), codes]).toEqual(['xx.', []]);
});

test('searing that the user has stopped for good only restarts at their request', async () => {
  const home = await cook([[[sear(5)], [], []]]);
  const { press, pressStart, pass, cooker, getState } = home;
  await press(0);
  await pressStart();
  // The index is looked up at each call, because progress may have moved between the two checks.
  const step = () => ({ recipeId, index: progressIndexSelector(getState(), { recipeId }) });
  // While the searing runs there is no stopped step, which the selector reports as -1. After the
  // cancellation it returns 0, the index of the searing step.
  expect(stoppedSearStepSelector(getState(), step())).toBe(-1);
  cooker.cancel();
  const reader = createRecipeFollower(home, recipeId, cooker);
  // Watches the page for 50 s. The button has to stay at the next step, and the cooker has to stay
  // in standby, so the app neither restarts the searing nor urges the user to.
  for (let turn = 0; turn < 5; turn += 1) {
    expect(reader.refreshPage().variant).toBe(CTA.NEXT);
    await pass(10);
  }
  expect([cooker.state, stoppedSearStepSelector(getState(), step())]).toEqual(['standby', 0]);
});

test.each(['not received', 'received'])(
  'a cooker that accepted a step (response %s) and misses the recipe’s end is still shown in the app',
  async (response) => {
    const { press, pressStart, pass, dispatch, getState, cooker, guided } = await cook([[[pressure], []]]);
    const { take } = cooker;
    if (response === 'not received') {
      // Replaces `take` for a single command. The original is put back first, so later commands
      // run normally. Then the cooker goes offline and still executes the command, but the empty
      // callback drops its response. `call` is needed because the detached method would lose its
      // `this`.
      cooker.take = (name, data) => {
        cooker.take = take;
        cooker.setConnectivity({ isOnWifi: false });
        take.call(cooker, name, data, () => {});
      };
    }
    await press(0);
    await pressStart();
    // In the `received` case the cooker goes offline here for the first time. From now on it can't
    // learn that the recipe ends, and it keeps building up pressure.
    cooker.setConnectivity({ isOnWifi: false });
    for (let attempt = 0; attempt < 2; attempt += 1) {
      dispatch(actions.deleteGuidedSession({ recipeId }));
      await pass(35);
    }
    expect([guided().guidedSessions, cooker.state]).toEqual([{}, 'buildPressure']);
    cooker.setConnectivity({ isOnWifi: true });
    await pass(30);
    // The recipe and its session are gone, so the cook has to turn up in the process list under
    // the cooker's own session id. Ending it from there must really stop the cooker.
    const sessionId = String(cooker.cook.session_id);
    expect(getState().Process.uniqueProcesses).toMatchObject({ [sessionId]: { deviceId: cooker.id } });
    dispatch(processActionCreators.endCook({ deviceId: cooker.id, sessionId }));
    await pass(5);
    expect([cooker.state, getState().Process.uniqueProcesses]).toEqual(['standby', {}]);
  },
);

test('a step that is sent again after a power cut follows the cooker’s stages and time again', async () => {
  const { press, pressStart, pass, cooker, progress, timers } = await cook([[[pressure], []]]);
  const stage = () => timers().at(-1)?.multiStep;
  await press(0);
  await pressStart();
  // After the cut the cooker is in standby, and the step that had been completed is open again, so
  // progress falls back to `..`.
  cooker.cutPower(2);
  await pass(10);
  expect([cooker.state, progress()]).toEqual(['standby', '..']);
  await press(0);
  await pressStart();
  expect([cooker.state, progress(), stage()]).toEqual([
    'buildPressure',
    'x.',
    OPERATING_STATE.BUILD_PRESSURE,
  ]);
  while (cooker.state === 'buildPressure') await pass(10);
  await pass(2);
  expect([cooker.state, stage()]).toEqual(['cooking', OPERATING_STATE.COOKING]);
  // The array has one element, so this also demands that no timer of the lost cook is left beside
  // the new one.
  expect(timers()).toMatchObject([{ pause: false, timerFinished: false }]);
});

test('a lost cook is remembered, even if the phone dies before the user has read the alert', async () => {
  const { press, pressStart, pass, restart, getState, cooker, progress } = await cook([[[pressure], []]]);
  await press(0);
  await pressStart();
  cooker.cutPower(2);
  // Advances in half seconds, to kill the app as soon as possible after the alert has appeared. A
  // longer wait would leave more time to store the loss and would test less.
  while (Object.keys(getState().GlobalError.errors).length === 0) await pass(0.5);
  // Wait until the cooker is linked to the recipe again.
  await pass(0.5);
  await restart(5, { isSudden: true });
  await pass(10);
  // `lostStep` is an index, so 0 is the pressure cooking step and not the absence of one.
  expect([Object.values(getState().GuidedCooking.guidedSessions)[0]?.lostStep, progress()]).toEqual([
    0,
    '..',
  ]);
});

/**
 * These decide what the app goes through while the user stops the cooker: it stays open for 20 s,
 * is closed for a minute, or is closed for an hour. They return a promise and aren't awaited at
 * once.
 */
const soon = ({ pass }: Kitchen) => pass(20);
const close = ({ restart }: Kitchen) => restart(60);
const closeForLong = ({ restart }: Kitchen) => restart(3600);

// The columns are the title, the step's command, the stage at which the user stops the cooker, the
// interruption, the expected alerts in their order, and the button. For example, a stop during
// `cooking` under pressure yields two alerts and a retry, while a stop during `releasePressure`
// counts as done and offers the next step.
test.each([
  ['waits for its Start button', steam(5), 'pending', soon, [], CTA.TRY_AGAIN],
  ['is heating up', steam(5), 'preheating', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['steams', steam(5), 'cooking', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['steams', steam(5), 'cooking', close, ['step_stopped'], CTA.TRY_AGAIN],
  // With the app closed for long, the food may have been done before the user stopped the cooker.
  ['steams', steam(5), 'cooking', closeForLong, ['step_unclear'], CTA.TRY_AGAIN],
  ['builds up pressure', pressure, 'buildPressure', soon, ['step_stopped'], CTA.TRY_AGAIN],
  ['cooks under pressure', pressure, 'cooking', soon, ['mc_release_pressure', 'step_stopped'], CTA.TRY_AGAIN],
  ['releases its pressure', pressure, 'releasePressure', soon, ['mc_release_pressure'], CTA.NEXT],
  ['reports that it is done', steam(5), 'done', soon, [], CTA.NEXT],
  // Stopped searing counts as done, since the user decides when the food looks right.
  ['sears', sear(5), 'cooking', soon, [], CTA.NEXT],
])(
  'if the user stops a cooker that %s, the app tells whether the food is done',
  async (_, order, stage, interrupt, alerts, button) => {
    const home = await cook([[[order], []], [[]]]);
    const { press, pressStart, pass, cooker, getState } = home;
    await press(0);
    // For `pending` the Start button must stay untouched, or the cooker would leave the stage that
    // the row is about.
    if (stage !== 'pending') await pressStart();
    while (cooker.state !== stage) await pass(5);
    await pass(15);
    // The interruption is started but awaited only after the cancellation, so the cooker stops
    // while the app is closed. Awaiting it first would let the app open again before the stop.
    const interruption = interrupt(home);
    cooker.handle({ press: 'cancel' });
    await interruption;
    await pass(20);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(alerts);
    expect(createRecipeFollower(home, recipeId, cooker).refreshPage().variant).toBe(button);
  },
);

test.each([
  ['pressure cooking', pressure],
  // This step counts as done once the cooker has accepted it.
  ['steaming', steam(5)],
])(
  'while a cooker waits for its Start button, another cook isn’t mistaken for the recipe’s cook: %s',
  async (_, order) => {
    const home = await cook([[[order], []]]);
    const { press, pressStart, pass, cooker, progress } = home;
    await press(0);
    // The step is still waiting for Start when its cook is cancelled and another one, with session
    // 9, takes its place. The next Start therefore belongs to the other cook, and the recipe's
    // step has to stay open.
    cooker.cancel();
    cooker.handle({ press: 'leaveRecipe' });
    cooker.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
    await pressStart();
    // Long enough for the waiting request to end, so that the page settles on offering the step
    // again.
    await pass(35);
    expect([progress(), createRecipeFollower(home, recipeId, cooker).refreshPage().variant]).toEqual([
      '..',
      CTA.TRY_AGAIN,
    ]);
    expect([cooker.state, cooker.isLinked]).toEqual(['cooking', false]);
  },
);

test('if a recipe’s end fails after its cooker has stopped, the food can be cooked again', async () => {
  const home = await cook([[[steam(5)], []]]);
  const { press, pressStart, pass, dispatch, cooker } = home;
  await press(0);
  await pressStart();
  const { take } = cooker;
  // Lets commands through except `set_setting`, which is refused each time. So the cooker does
  // stop, but the recipe's end fails afterwards, and the recipe stays with its food uncooked.
  cooker.take = (name, ...order) => {
    if (name === 'set_setting') cooker.nextCommand = 'refused';
    take.call(cooker, name, ...order);
  };
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(20);
  expect([cooker.state, createRecipeFollower(home, recipeId, cooker).refreshPage().variant]).toEqual([
    'standby',
    CTA.TRY_AGAIN,
  ]);
});

test('skipping the beans asks for confirmation, even if the app was opened while the water heats up', async () => {
  const home = await cook([[[steam(5)], []]]);
  await home.press(0);
  await home.pressStart();
  // The app is opened again while the water heats up, so the page has to rebuild its question from
  // stored data and the cooker's report. The expected `preheating` makes sure that the stage
  // hasn't passed in the meantime.
  await home.restart(5);
  await home.pass(5);
  const { variant, asksToEndCook } = createRecipeFollower(home, recipeId, home.cooker).refreshPage();
  expect([home.cooker.state, variant, asksToEndCook]).toEqual(['preheating', CTA.PROGRESS, true]);
});

// Each row disturbs the moment at which the app links the cooker again. `ignored` makes the cooker
// drop the next command, so the app has to send the link again, in the last row after a restart.
test.each<[string, (home: Awaited<ReturnType<typeof cook>>) => unknown]>([
  ['sends the link once', () => {}],
  [
    'has to send the link twice',
    ({ cooker }) => {
      cooker.nextCommand = 'ignored';
    },
  ],
  [
    'is closed before it could send the link',
    async ({ cooker, pass, restart }) => {
      cooker.nextCommand = 'ignored';
      await pass(1);
      await restart(5);
    },
  ],
])(
  'a cooker that takes a step after an unnoticed power cut is linked again: the app %s',
  async (_, disturb) => {
    const home = await cook([[[pressure], []]]);
    const { dispatch, cooker, pass, pressStart, getState } = home;
    // Changes the cooker directly, without a report, so the app still believes that it is linked.
    cooker.isLinked = false;
    // Dispatched without `press`, whose three seconds could let the link go out before `disturb`
    // interferes. The loop stops within half a second of the cooker's `pending`.
    dispatch(actions.handleStepActions({ recipeId, index: 0 }));
    while (cooker.state !== 'pending') await pass(0.5);
    await disturb(home);
    await pass(30);
    await pressStart();
    expect([cooker.state, cooker.isLinked]).toEqual(['buildPressure', true]);

    // A second power cut checks that the link works in practice: the loss of the recipe's cook is
    // reported, and exactly once.
    cooker.cutPower(2);
    await pass(10);
    expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['power_lost']);
  },
);

test('a cooker that the user takes out of its recipe while it waits for its Start button isn’t linked again', async () => {
  const { press, pressStart, pass, cooker } = await cook([[[pressure], []]]);
  await press(0);
  // Here the user removes the link, whereas the test above loses it unnoticed. The app has to
  // respect this, although the recipe's step is still pending. The cook itself starts as usual.
  cooker.handle({ press: 'leaveRecipe' });
  await pass(2);
  await pressStart();
  await pass(10);
  expect([cooker.state, cooker.isLinked]).toEqual(['buildPressure', false]);
});

test('a recipe doesn’t stop another user’s cook on its cooker', async () => {
  const { press, pressStart, pass, dispatch, cooker, guided } = await cook([
    [[sear(5)]],
    [[], [pressure], []],
  ]);
  await press(0);
  await pressStart();
  cooker.cancel();
  // Session 9 marks the other user's cook. It is compared at the end, because the state `cooking`
  // alone could also come from a cook of the recipe.
  cooker.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await pressStart();
  // These presses complete a section. That would end the recipe's own cook, but must not end the other user's.
  await press(1);
  await press(2);
  expect([cooker.state, cooker.cook.session_id]).toEqual(['cooking', 9]);
  // Ending the recipe removes its session and frees the cooker from it, but the cook goes on.
  dispatch(actions.deleteGuidedSession({ recipeId }));
  await pass(8);
  expect([guided().guidedSessions, cooker.state, cooker.isLinked]).toEqual([{}, 'cooking', false]);
});

test.each([
  ['ended', () => actions.deleteGuidedSession({ recipeId })],
  ['paused', (deviceId: string) => actions.pauseDevice({ deviceId })],
])(
  'a recipe that is %s before its cooker has reported another phone’s cook doesn’t end that cook',
  async (_, createAction) => {
    const { press, pressStart, pass, restart, dispatch, cooker } = await cook([
      [[sear(5)]],
      [[], [pressure], []],
    ]);
    await press(0);
    await pressStart();
    // The restart isn't awaited yet, so the cook is replaced while the app is closed. The app
    // comes back with the recipe's old cook in its state.
    const restarted = restart(20);
    cooker.cancel();
    // Category 3 is also what a cook sent by a recipe step has, so only the session id tells this
    // one apart.
    cooker.takeCook({ category: 3, session_id: 9, cooking_method: 3, cooking_time: 3600 });
    cooker.pressStart();
    await restarted;
    // Dispatched as soon as the app is back, possibly ahead of the cooker's report. The commands
    // must therefore wait for that report before they judge whose cook it is.
    dispatch(createAction(cooker.id));
    await pass(20);
    expect([cooker.state, cooker.cook.session_id, cooker.isLinked]).toEqual(['cooking', 9, true]);
  },
);

test('a recipe that switches to another cooker doesn’t affect the old cooker if another recipe uses it by now', async () => {
  const { press, pressStart, pass, dispatch, cooker, other } = await cook([[[sear(5)], []]]);
  await press(0);
  await pressStart();
  cooker.cancel();
  cooker.takeCook({ category: 3, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  cooker.pressStart();
  // Lets the app learn of the new cook before the recipe moves to the other cooker. The old one
  // must then keep both its cook and its link.
  await pass(3);
  dispatch(actions.registerDevice({ recipeId, deviceId: other.id }));
  await pass(5);
  expect([cooker.state, cooker.isLinked, other.isLinked]).toEqual(['cooking', true, true]);
});

test('if the user has taken the cooker out of its recipe, the app asks before the recipe uses it again', async () => {
  const { press, pressStart, cooker, progress, getState } = await cook([[[], [steam(5)], []]]);
  await press(0);
  cooker.handle({ press: 'leaveRecipe' });
  cooker.takeCook({ category: 2, session_id: 9, cooking_method: 3, cooking_time: 3600 });
  await pressStart();
  // The steaming step stays open at `x..` and nothing is sent: the cook with session 9 goes on
  // until the user has answered the alert.
  await press(1);
  expect([cooker.state, cooker.cook.session_id, progress()]).toEqual(['cooking', 9, 'x..']);
  const alerts = Object.values(getState().GlobalError.errors);
  expect(alerts).toMatchObject([{ code: 'gc_unlink_warning' }]);
});

test('a stage can be skipped while the cooker waits for its Start button', async () => {
  const { press, pressStart, pass, dispatch, cooker, progress, guided } = await cook([
    [[sear(5)]],
    [[pressure], []],
    [[]],
  ]);
  await press(0);
  await pressStart();
  await press(1);
  // The previous section's cook has been replaced.
  expect([cooker.state, cooker.cook.cooking_method]).toEqual(['pending', 0]);
  // The pressure step is still waiting for Start when its section is skipped. The pending cook is
  // cancelled, and both steps of the section, indexes 1 and 2, are completed.
  dispatch(actions.skipStage({ recipeId, index: 1 }));
  await pass(3);
  expect([cooker.state, progress()]).toEqual(['standby', 'xxx.']);
  // The interrupted request ends without an error, and the page is told to move to index 3, the
  // first step after the skipped section.
  expect(guided()).toMatchObject({
    handleStepActionsState: { loading: false, error: null },
    snapCarouselUpdateRequest: 3,
  });
});

test('a cooker that was taken out of the recipe isn’t started, and the user is asked about it', async () => {
  const { press, pass, cooker, progress, session, getState } = await cook([[[sear(5)], []]]);
  cooker.isLinked = false;
  // The report tells the app about the lost link before the step is pressed. Without it the app
  // would still take the cooker for linked, as in the test about the unnoticed power cut.
  cooker.requestReport();
  await pass(2);
  await press(0);
  expect([cooker.state, progress()]).toEqual(['standby', '..']);
  expect(session()?.connectedDevices?.[cooker.id]?.isLinkedToGuidedCooking).toBe(false);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['gc_unlink_warning']);
});

// The id 0 is tried besides 9 because it is falsy: a check that merely tests for an id would
// overlook that cook.
test.each([9, 0])(
  'linking a cooker to its recipe again ends what was started on it in the meantime: cook %s',
  async (session_id) => {
    const { press, pass, cooker, dispatch, guidedId } = await cook([[[sear(5)], []]]);
    cooker.handle({ press: 'leaveRecipe' });
    cooker.takeCook({ category: 2, session_id, cooking_method: 3, cooking_time: 3600 });
    cooker.pressStart();
    await pass(3);
    dispatch(actions.reLinkDevice({ recipeId, guidedId, deviceId: cooker.id }));
    await pass(5);
    await press(0);
    // Category 3 shows that the pending cook is the recipe's own. The one started in the meantime
    // had category 2.
    expect([cooker.state, cooker.isLinked, cooker.cook.category]).toEqual(['pending', true, 3]);
  },
);

test('choosing the cooker again on the page removes the question, and its cook continues', async () => {
  const { press, pressStart, pass, cooker, dispatch, session, getState } = await cook([[[sear(5)], []]]);
  cooker.handle({ press: 'leaveRecipe' });
  await pass(2);
  await press(0);
  const [alert] = Object.values(getState().GlobalError.errors);
  expect(alert?.code).toBe('gc_unlink_warning');
  // Registering the same cooker again answers the alert's question, so the alert has to go along
  // with the missing link.
  dispatch(actions.registerDevice({ recipeId, deviceId: cooker.id }));
  await pass(3);
  expect([cooker.isLinked, getState().GlobalError.errors]).toEqual([true, {}]);

  await press(0);
  await pressStart();
  const { guidedId = '' } = session() ?? {};
  // Press the button of the alert, which is still open on the screen.
  dispatch(actions.reLinkDevice({ recipeId, guidedId, deviceId: cooker.id }));
  await pass(5);
  expect([cooker.state, cooker.isLinked]).toEqual(['cooking', true]);
});

test('a step’s only timer needs no index', async () => {
  // Replacing `properties` as a whole leaves the timer with nothing but its duration. The 180
  // seconds become 180,000 ms in the store.
  const { press, progress, timers } = await cook([[[{ ...time(3), properties: { timer_nr: 180 } }], []]]);
  await press(0);
  expect([progress(), timers()]).toMatchObject(['..', [{ duration: 180_000, initial: false }]]);
  await press(0);
  expect(progress()).toBe('x.');
});

test('a jump first stops the cooker, and then completes all steps before it', async () => {
  const home = await cook([
    [[], [], [sear(5)]],
    [[], [], []],
  ]);
  const { press, pressStart, pass, dispatch, cooker, progress, process, guided } = home;
  // Index 4 lies in the second section, so the jump leaves the section whose searing is running.
  const jump = () => dispatch(actions.setInitialIndex({ recipeId, index: 4 }));
  await press(2);
  await pressStart();
  expect([cooker.state, progress()]).toEqual(['cooking', '..x...']);

  home.line.isUp = false;
  for (const { phone } of home.connections) phone.connection.state = 'dead';
  jump();
  await pass(40);
  // The cooker can't be reached, so the jump fails as a whole. Progress must be unchanged, which
  // shows that no step is completed before the cooker has stopped.
  expect(guided().markAsCompleteState?.error?.message).toMatch('could not cancel the device');
  expect(progress()).toBe('..x...');

  home.line.isUp = true;
  await pass(60);
  jump();
  await pass(3);
  // Now indexes 0 to 3 are done, and the process is at step 5, which is index 4 counted from one.
  expect([cooker.state, progress(), process()?.stepNumber]).toEqual(['standby', 'xxxx..', 5]);
});

test.each([
  ['there', 0, [0]],
  ['at a later step', 2, []],
])(
  'choosing an appliance only completes the step that asked for it: chosen %s',
  async (_, shownIndex, done) => {
    const { dispatch, pass, other, actions: dispatched } = await cook([[[]], [[], []]]);
    // The choice is opened for the step at index 0. In the second row the user then jumps to index
    // 2 before choosing an appliance.
    dispatch(actions.handleLookAheadLink({ recipeId, index: 0 }));
    if (shownIndex > 0) dispatch(actions.setInitialIndex({ recipeId, index: shownIndex }));
    await pass(3);
    dispatch(actions.registerDevice({ recipeId, deviceId: other.id }));
    await pass(5);
    // The test itself presses no step, so the presses found here come from the app. `match` also
    // narrows the type, which gives access to the payload.
    const pressed = dispatched.filter(actions.handleStepActions.match).map(({ payload }) => payload.index);
    expect(pressed).toEqual(done);
  },
);

test('a step completed while the cooker stops stays done, and the food can be kept warm at the end', async () => {
  const { dispatch, pass, progress, process, press, pressStart, session, cooker, guided } = await cook([
    [[sear(5)], []],
    [[], [], []],
  ]);
  await press(0);
  await pressStart();
  // Both steps are completed without time in between. The first has to wait until the cooker
  // stops, while the second is done at once, hence `x.x..`. When the first one finishes, it must
  // add to the current progress and not write back what it had seen before.
  dispatch(actions.markAsComplete({ recipeId, index: 1, completeCurrentStep: true }));
  dispatch(actions.markAsComplete({ recipeId, index: 2, completeCurrentStep: true }));
  expect(progress()).toBe('x.x..');
  await pass(3);
  expect([progress(), process()?.stepNumber]).toEqual(['xxx..', 4]);

  // Completes the last step by itself. Index 3 stays open, so the result is `xxx.x`.
  dispatch(actions.finishLastStep({ recipeId }));
  expect(progress()).toBe('xxx.x');

  const recipe = session()?.recipe;
  if (!recipe) throw new Error('There is no recipe');
  const properties = { cooking_method: 15, cooking_time: 86_400 };
  // The five steps have the indexes 0 to 4, so index 5 lies just after the recipe's last step.
  dispatch(actions.startDevice({ recipe, recipeId, deviceId: cooker.id, index: 5, properties }));
  await pass(3);
  expect(cooker.cook).toMatchObject(properties);
  expect(guided().startDeviceState).toMatchObject({ loading: false, data: true });
});

test('after the user has left a step, the app no longer waits for its cooker’s Start button', async () => {
  const { press, pass, dispatch, cooker, progress, guided, getState } = await cook([[[pressure]], [[], []]]);
  await press(0);
  expect([cooker.state, guided().handleStepActionsState?.loading]).toEqual(['pending', true]);
  dispatch(actions.setInitialIndex({ recipeId, index: 1 }));
  await pass(3);
  expect([cooker.state, guided().handleStepActionsState?.loading, progress()]).toEqual([
    'standby',
    false,
    'x..',
  ]);
  // By now 46 s have passed since the step was sent, longer than a failing step takes to offer
  // another try. So the abandoned wait has really been cancelled and doesn't fail later.
  await pass(40);
  expect(guided().showSendButtonUpdateRequest).toBe(false);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a jump works even before the recipe has its cook', async () => {
  // Uses the bare simulation without `cook`, because that would link a cooker. The recipe is put
  // into the store by hand, and the session is created without devices.
  const { dispatch, getState, pass } = await startHomeSimulation(() => 0.5);
  dispatch({
    type: 'GET_OVERVIEW_RECIPE_SUCCESS',
    payload: { recipeId, data: createMinimalRecipe(recipeId, [[[], [], []]]) },
  });
  dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [], numberOfSteps: 3 }));
  dispatch(actions.setInitialIndex({ recipeId, index: 2 }));
  await pass(3);
  const [session] = Object.values(getState().GuidedCooking.guidedSessions);
  expect(session?.progress).toEqual([true, true, false]);
});

test.each<[string, (ids: { deviceId: string; otherId: string }) => UnknownAction]>([
  ['to jump to another step', () => actions.setInitialIndex({ recipeId, index: 3 })],
  ['to skip a stage', () => actions.skipStage({ recipeId, index: 0 })],
  ['to turn off the pan’s heat', ({ deviceId }) => actions.pauseDevice({ deviceId })],
  ['to use another cooker', ({ otherId }) => actions.registerDevice({ recipeId, deviceId: otherId })],
])('a user who wants %s sees a message if the cooker doesn’t do it', async (_, createAction) => {
  const { press, pressStart, pass, dispatch, line, connections, cooker, other } = await cook([
    [[sear(5)]],
    [[], [], []],
  ]);
  await press(0);
  await pressStart();
  // The spy still calls the real `show` and just records it, so the toast takes its usual way.
  const show = vi.spyOn(toasts, 'show');
  line.isUp = false;
  for (const { phone } of connections) phone.connection.state = 'dead';
  dispatch(createAction({ deviceId: cooker.id, otherId: other.id }));
  await pass(30);
  // Fails on a second toast as well. `withFailureToast` throws its error again after showing it,
  // so a caller further up could otherwise report the same failure twice.
  expect(show).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text1: 'Command Failed' }));
  show.mockRestore();
});

const done = { Rare: { target_temp: 135, remove_temp: 130 } };
/**
 * With the target of 135 in `done`, the formula gives 130, which equals `remove_temp`.
 */
const remove = cookAlert('remove', {
  instruction: 'Take it off!',
  picture: '',
  at: 'target_temp - 5',
  minutes: 9,
});
/**
 * The alert is due halfway between the starting temperature and the target: from 45 to 135 that
 * would be at 90.
 */
const flip = cookAlert('flip', {
  instruction: 'Turn it.',
  picture: '',
  at: '(initial_temp + target_temp) / 2',
  minutes: 9,
});

/** Simulated kitchen with a steak on the grill, whose probe cooks for a recipe. */
async function grill(parts: Parameters<typeof startLinkedRecipe>[1]['parts']) {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  // The probe is in the food before the recipe is linked, so the recipe's first steps already find
  // it in use.
  hub.handle({ probe: probe.address, food: 'steak', place: 'grill' });
  const steak = await startLinkedRecipe(home, {
    recipeId,
    deviceId: hub.id,
    subDeviceId: probe.address,
    parts,
  });
  return { ...home, ...steak, hub, probe };
}

test('after a jump one press starts the missed probe’s cook, and the section’s end stops it', async () => {
  const { dispatch, pass, hub, probe, progress, process } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [remove]],
    [[]],
  ]);
  // The jump marks the three steps before index 3 as done without executing them. So the hub has
  // no session yet, and `jumpStarted` records that something has to be made up for.
  dispatch(actions.setInitialIndex({ recipeId, index: 3 }));
  await pass(1);
  expect([progress(), process()?.jumpStarted, hub.sessions]).toEqual(['xxx..', true, []]);

  // Executes what the jump has left out, and doesn't complete the step at index 3 itself.
  dispatch(actions.handleStepActions({ recipeId, index: 3, executeOnlyMissedInSectionActions: true }));
  await pass(10);
  expect(hub.sessions).toMatchObject([{ probe }]);
  expect([progress(), process()?.jumpStarted]).toEqual(['xxx..', false]);

  // This is the section's last step, so completing it also ends the probe's cook on the hub.
  dispatch(actions.markAsComplete({ recipeId, index: 3, completeCurrentStep: true }));
  await pass(5);
  expect([progress(), hub.sessions]).toEqual(['xxxx.', []]);
});

test('the hub still sends its alert if the user lets the food rest too early', async () => {
  const { dispatch, pass, hub, progress, timers } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], rest(5), []],
  ]);
  for (const index of [0, 1, 2, 3]) {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  }
  // The press on the resting step has just started its timer of five minutes, or 300,000 ms, so
  // index 3 is still open. The rule on the hub has to survive this, since the food may not have
  // reached its temperature.
  expect([progress(), timers()]).toMatchObject(['xxx..', [{ duration: 300_000, initial: false }]]);
  expect(hub.sessions[0]?.rules.rules).toMatchObject([{ notification_category: 0, step_index: 3 }]);
});

test('a jump back after the last alert restarts the probe’s cook, and old alerts are ignored', async () => {
  const { dispatch, pass, hub, probe, progress, getState, guidedId } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [flip], [remove], []],
  ]);
  for (const index of [0, 1, 2]) {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  }
  // Nobody presses the steps at indexes 3 and 4: the alerts of the hub complete them as the food
  // heats up. The limit of 90 simulated minutes keeps the loop from running forever if an alert
  // stays out.
  for (let minute = 0; minute < 90 && progress() !== 'xxxxx.'; minute += 1) await pass(60);
  expect(progress()).toBe('xxxxx.');

  probe.move({ food: '' });
  hub.handle({ probe: probe.address, food: 'steak', place: 'counter' });
  // Going back opens the steps from index 3 on again, so `xxxxx.` becomes `xxx...`.
  dispatch(actions.setInitialIndex({ recipeId, index: 3 }));
  await pass(60);
  const step = { recipeId, guidedId, index: 3, recordedDataId: guidedId, processId: guidedId };
  // The preparing steps are marked as done, but their actions count as missing because the probe's
  // cook is over. All three are needed to start it again.
  expect(incompletePreviousStepActionsSelector(getState(), step)).toMatchObject([
    readProbe,
    { command: 'set_doneness' },
    startProbe,
  ]);
  expect([progress(), hub.sessions]).toEqual(['xxx...', []]);
  dispatch(actions.handleStepActions({ recipeId, index: 3, executeOnlyMissedInSectionActions: true }));
  await pass(60);
  expect(hub.sessions).toMatchObject([{ probe }]);
  // The alerts of the first cook also belonged to indexes 3 and 4. If they still counted, these
  // steps would be completed again at once.
  expect(progress()).toBe('xxx...');
});

test('a recipe can continue after its probe’s cook was stopped over Bluetooth', async () => {
  const { connectHubs, dispatch, pass, hub, probe, progress } = await grill([
    [[readProbe], [chooseDoneness(done)], [startProbe], [flip], [remove], []],
  ]);
  await connectHubs();
  // The hub loses its Wi-Fi after the phone has connected to it, so the commands that follow have
  // to go over Bluetooth.
  hub.setConnectivity({ isOnWifi: false });
  await pass(5);
  const press = async (index: number) => {
    dispatch(actions.handleStepActions({ recipeId, index }));
    await pass(10);
  };
  for (const index of [0, 1, 2]) await press(index);
  expect(hub.sessions).toHaveLength(1);

  // Jumping back to the choice of doneness ends the probe's cook. Index 0 stays done, so only the
  // steps 1 and 2 have to be pressed again to start a new one.
  dispatch(actions.setInitialIndex({ recipeId, index: 1 }));
  await pass(10);
  expect([progress(), hub.sessions]).toEqual(['x.....', []]);
  for (const index of [1, 2]) await press(index);
  expect(hub.sessions).toMatchObject([{ probe }]);
  expect(progress()).toBe('xxx...');
});
