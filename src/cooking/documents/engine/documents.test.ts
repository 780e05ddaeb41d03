/*
 * Checks the engine for recipe documents from end to end, with the real store and sagas on one
 * side and simulated appliances on the other. A test opens a kitchen, dispatches the actions that
 * the user's taps would cause, presses buttons on the appliances or disturbs their power and
 * network, lets simulated seconds pass, and then compares the app's state with the appliance's own
 * state. The helpers build on each other: the kitchen's play action opens a recipe, links an
 * appliance and goes to a step, and the cook helpers then send the command and bring the appliance
 * to a known stage. A dispatch changes the store at once, but an appliance needs simulated time to
 * receive commands and report back, so most checks follow a pause.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { expect, test, vi } from 'vitest';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import {
  selectButtonType,
  selectMustStopAppliance,
  selectWouldEndCookEarly,
} from '@/cooking/documents/session/actionButton';
import { heatingApplianceKindSelector, isPanHeatingSelector } from '@/cooking/documents/status/recipeCook';
import { notifications } from '@/platform/notifications';
import { reportClockChangeAtStart } from '@/state/access/clock';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { getReservedCookerId } from '@/state/guidedCookingV2/reservedCooker';
import {
  selectConnectedDevice,
  selectCustomRecipesWithIds,
  selectIsLoading,
  selectSession,
  selectTimers,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { findActiveCookId, getEndRecipeOrCookAction } from '@/state/process/ending';
import { errorDrawerProcessesSelector } from '@/state/process/selectors';
import { selectCompletedStepsCount } from '@/state/unused/documentSelectors';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { toasts } from '@/ui/design/toast/toasts';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';
import { recipesByPrompt } from '../../../../simulator/content/assistantRecipes';

// Vitest moves these calls above the imports, so the modules imported above already get the
// replacements. For the same reason the factories load their replacement with a dynamic import: a
// normal import wouldn't be available yet when they run.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * The recipes are taken by position, so the order of the samples matters to the whole suite. The
 * empty defaults satisfy the type checker, which treats list items as possibly missing.
 */
const [salmon = {}, beef = {}, chicken = {}] = sampleRecipes;

/** Opens a simulated kitchen, with shortcuts to the state of the open recipe. */
async function openKitchen() {
  // The simulation gets a constant function, so whatever it draws from this function is the same
  // in each run, and the timings in the tests can be exact.
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  // The shortcuts are functions because the store replaces its state with each change. A value
  // that was read once would still show the old state after the next dispatch.
  const session = () => selectSession(home.getState());
  return {
    ...home,
    session,
    device: () => selectConnectedDevice(home.getState()),
    step: () => session()?.currentStepNumber,
    error: () => home.getState().GuidedCookingV2.error,
    // A recipe has a process record even if no appliance is linked to it. The filter leaves the
    // records that belong to an appliance, so a test can tell a stored recipe from a cook.
    cooks: () => Object.values(home.getState().Process.uniqueProcesses).filter(({ deviceId }) => deviceId),
    // The order matters: an appliance is linked to the open session, and the step is set last
    // because a recipe that is already stored resumes at its old step. No cook is sent yet. The
    // two seconds at the end let a cooker receive the link command.
    async play(recipe: object, stepNumber: number, { id: deviceId }: { id: string }, modelNumber: string) {
      home.dispatch(v2.startSession({ recipe }));
      home.dispatch(v2.connectDevice({ deviceId, modelNumber }));
      home.dispatch(v2.goToStep({ stepNumber }));
      await home.pass(2);
    },
  };
}
/**
 * Derived from the return value, so a shortcut that is added to the kitchen is available to the
 * helpers without a second declaration.
 */
type Kitchen = Awaited<ReturnType<typeof openKitchen>>;

/**
 * Throws for an empty list, so a simulated home without the needed appliance fails here and not
 * later with a confusing error. The return type also excludes undefined, which spares the tests a
 * check after each call.
 */
const first = <Item>([item]: readonly Item[]): Item => {
  if (!item) throw new Error('There is none');
  return item;
};

/**
 * Checks the condition before each simulated second, so a condition that already holds costs no
 * time. After 600 seconds it gives up, and the final expectation fails the test. A cook that takes
 * longer must be shortened or moved forward by other means first.
 */
async function passUntil({ pass }: Pick<Home, 'pass'>, isReached: () => boolean) {
  for (let seconds = 0; seconds < 600 && !isReached(); seconds += 1) await pass(1);
  expect(isReached()).toBe(true);
}

/** Waits until the pan is hot and the recipe has advanced. */
async function heatUp({ pass }: Pick<Home, 'pass'>, cooker: Cooker) {
  // Advances the cooker's own simulation and not the app's, so heating takes no time for the
  // phone. The app learns of the change during the four seconds afterwards. If the cooker isn't
  // preheating, just those four seconds pass.
  while (cooker.state === 'preheating') cooker.pass(1, 1);
  await pass(4);
}

/** Starts a step of the beef recipe and returns its cooker. Step 2 sears. */
async function cookBeef(kitchen: Kitchen, stepNumber = 2) {
  // The command alone leaves the cooker pending until its Start button is pressed, so the press
  // has to follow the pause in which the command arrives. For step 2 the recipe is at step 3 on
  // return, because it advances when the pan is hot.
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, stepNumber, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.pressStart();
  await heatUp(kitchen, cooker);
  return cooker;
}

/** Starts a step of the salmon recipe. Returns the oven when it is hot and the food is inside. */
async function roastSalmon(kitchen: Kitchen, stepNumber = 3) {
  // The oven needs two presses of the same button: the first one starts to preheat, and the second
  // one confirms that the food is inside. Started from step 3, the recipe is at step 4 on return.
  // Started from step 5, it is still at step 5, since that step ends with its cook.
  const { dispatch, pass } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, stepNumber, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  oven.handle({ press: 'start' });
  await pass(4);
  return oven;
}

/**
 * Builds the shortest recipe that can cook: one step with an instruction, and one that is a plain
 * string. The steps have neither numbers nor texts, so the tests that use it also rely on the
 * engine accepting such steps.
 */
const dish = (appliance_instruction: object) => ({
  'torvel:instructions': [
    {
      steps: [
        { appliance_instruction: { instruction_type: 'START_COOK', ...appliance_instruction } },
        'Eat.',
      ],
    },
  ],
});
/**
 * Neither this instruction nor the next one contains a cooking time. That is what the first test
 * needs, since a time in the recipe could hide the one that the user has chosen.
 */
const rice = { device_category: 'TP21', parameters: { cooking_method: 'METHOD_RICE' } };
const ham = {
  device_category: 'TV11',
  appliance_code: 'tv11_smart_oven',
  function_code: 'roast',
  parameters: { temperature_f: 400 },
};

test('if the recipe has no cooking time, the appliance gets the time that the user has chosen', async () => {
  const kitchen = await openKitchen();
  const [cooker, oven] = [first(kitchen.cookers), first(kitchen.ovens)];
  await kitchen.play(dish(rice), 1, cooker, 'TP21-6-WIFI');
  // The recipe has no time, so the 720 that the cooker shows can come from this payload alone. The
  // two appliances keep the value in different places: the cooker directly in its cook, the oven
  // in its list of cooking methods.
  kitchen.dispatch(v2.sendCookCommand({ cookingTime: 720 }));
  await kitchen.pass(4);
  expect([cooker.state, cooker.cook.cooking_time]).toEqual(['pending', 720]);
  await kitchen.play(dish(ham), 1, oven, 'TV11');
  kitchen.dispatch(v2.sendCookCommand({ cookingTime: 1800 }));
  await kitchen.pass(4);
  expect(oven.cook?.run.settings).toMatchObject({ cooking_methods: [{ cooking_time: 1800 }] });
});

test('an oven gets a step’s settings, and its cook advances the recipe once', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, session, device } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  // The second command follows with no time in between, like a double tap. It must neither start
  // another cook nor show an error, which the checks of the cook's id and of the null error below
  // confirm.
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(oven.cook?.id).toBe(session()?.id);
  expect(oven.cook?.run.settings).toMatchObject({
    type: 'GUIDED_COOKING',
    keep_warm: false,
    cooking_methods: [
      {
        cooking_method: 'METHOD_AIR_FRY',
        target_cavity_temp: 356,
        cooking_time: 360,
        fan_speed: 1,
        rack_position: 'noRack',
        auto_start: true,
      },
    ],
  });
  // The step stays at 5 because the oven has the cook but still waits for its Start button. The
  // sent flag is already true, so the app can tell this wait from a step that wasn't sent.
  expect([step(), device()?.hasSentCookCommand, kitchen.error()]).toEqual([5, true, null]);
  // The app shows errors of the recipe's cook.
  expect(errorDrawerProcessesSelector(kitchen.getState())).toMatchObject([{ sessionId: session()?.id }]);

  // Neither the start, the end of preheating nor the insertion of the food advances this step,
  // unlike the roast in step 3. The step is done when its cook is complete, which is why the step
  // number is checked after each stage.
  oven.handle({ press: 'start' });
  await pass(2);
  expect(step()).toBe(5);
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  expect(step()).toBe(5);
  oven.handle({ press: 'start' });
  await pass(2);
  expect(step()).toBe(5);
  dispatch(v2.pauseCooker());
  await pass(3);
  expect(oven.cook?.stage).toBe('paused');
  dispatch(v2.resumeCooker());
  // The resume command needs no pause of its own, since this wait covers it. The three seconds
  // that follow let the report of the finished cook reach the app and advance the recipe from 5 to
  // 6.
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(3);
  expect(step()).toBe(6);

  // The oven still reports its finished cook. The recipe must not mistake this report for one about the next cook,
  // which couldn't be sent.
  dispatch(v2.goToStep({ stepNumber: 3 }));
  // The connection is cut before the command is sent, so the oven keeps its finished cook. The 30
  // seconds are long enough for the request to time out.
  oven.setConnectivity({ isOnWifi: false });
  dispatch(v2.sendCookCommand());
  await pass(30);
  expect(kitchen.error()).toBe('Request timed out');
  oven.setConnectivity({ isOnWifi: true });
  await pass(10);
  expect([oven.cook?.stage, step()]).toEqual(['complete', 3]);
  dispatch(v2.sendCookCommand());
  // Twice the usual pause, because two exchanges are needed: the oven has to dismiss its finished
  // cook before it gets the new one.
  await pass(8);
  expect([oven.cook?.stage, step(), kitchen.error()]).toEqual(['start', 3, null]);
});

test('the main button shows what the oven waits for, and offers the timer for resting the food only after the cook', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const oven = first(kitchen.ovens);
  const [thighs] = recipesByPrompt;
  await kitchen.play(thighs?.recipe ?? {}, 3, oven, 'TV11');
  // The third value is undefined while no appliance heats. It stays undefined as long as the oven
  // waits for its Start button, and again after the cook is complete.
  const getProgress = () => [step(), selectButtonType(getState()), heatingApplianceKindSelector(getState())];
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(getProgress()).toEqual([3, 'waiting', undefined]);
  oven.handle({ press: 'start' });
  await pass(4);
  // Advancing now would stop the oven.
  expect([...getProgress(), selectWouldEndCookEarly(getState())]).toEqual([3, 'next', 'oven', true]);
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  await pass(2);
  expect(getProgress()).toEqual([3, 'insert_food', 'oven']);
  dispatch(v2.confirmFood());
  await pass(4);
  expect([oven.cook?.stage, ...getProgress(), selectWouldEndCookEarly(getState())]).toEqual([
    'cooking',
    3,
    'next',
    'oven',
    true,
  ]);
  // Shortens the cook, so that it ends within the 600 seconds that the next wait allows.
  oven.cook?.addTime(-2000);
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(4);
  // The end of the cook has advanced the recipe to step 4, where the food rests. Here the timer is
  // offered, because the oven no longer cooks. When time is added below, the same step shows
  // 'done' instead.
  expect(getProgress()).toEqual([4, 'start_timer', undefined]);
  // The user adds time, because the skin isn't crisp yet.
  dispatch(deviceActionCreators.addTime({ deviceId: oven.id, sessionId: kitchen.session()?.id ?? '' }));
  await pass(4);
  expect([oven.cook?.stage, ...getProgress()]).toEqual(['cooking', 4, 'done', 'oven']);
});

test('if the user advances while the oven preheats, the button still asks for the food first', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  oven.handle({ press: 'start' });
  await pass(4);
  const getProgress = () => [
    kitchen.step(),
    selectButtonType(getState()),
    selectWouldEndCookEarly(getState()),
  ];
  // Advancing from step 3 doesn't end the cook early, because the roast continues through step 4.
  // From step 4 it would, since step 5 needs the same oven for another cook. The last value
  // therefore changes from false to true when the user advances.
  expect([oven.cook?.stage, ...getProgress()]).toEqual(['preheat', 3, 'next', false]);
  dispatch(v2.advanceToNextStep());
  await pass(4);
  expect([oven.cook?.stage, ...getProgress()]).toEqual(['preheat', 4, 'next', true]);
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  await pass(4);
  // The recipe is already at step 4, but the button belongs to the cook of step 3, which still
  // waits for the food. Confirming it must leave the recipe at step 4, as the check below shows.
  expect(getProgress()).toEqual([4, 'insert_food', true]);
  dispatch(v2.confirmFood());
  await pass(4);
  expect([oven.cook?.stage, ...getProgress()]).toEqual(['cooking', 4, 'start_timer', true]);
});

test('if the user advances while the pan preheats, the page shows that the pan is still heating', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.pressStart();
  await pass(4);
  const getProgress = () => [kitchen.step(), selectButtonType(getState()), isPanHeatingSelector(getState())];
  // The last value is false because the next steps use the same hot pan, so advancing leaves the
  // cook running.
  expect([...getProgress(), selectWouldEndCookEarly(getState())]).toEqual([2, 'next', true, false]);
  dispatch(v2.advanceToNextStep());
  await pass(4);
  expect(getProgress()).toEqual([3, 'next', true]);
  // The recipe is already at step 3, so the end of preheating must not advance it a second time.
  // Only the heating indicator changes, from true to false.
  await heatUp(kitchen, cooker);
  expect([cooker.state, ...getProgress()]).toEqual(['cooking', 3, 'next', false]);
});

test('advancing while the preheated cooker waits for the food would end its cook too soon', async () => {
  const kitchen = await openKitchen();
  const { getState } = kitchen;
  const cooker = first(kitchen.cookers);
  const sousVide = {
    instruction_type: 'START_COOK',
    device_category: 'TP21',
    appliance_code: 'tp21_smart_cooker',
    parameters: { cooking_method: 'METHOD_SOUS_VIDE', temperature_f: 130, cooking_time: 3600, final_step: 1 },
  };
  // Adds step numbers from 1 on, as the index starts at 0. The second step has no instruction for
  // an appliance, and the cook's final step is 1, so the cook isn't meant to continue into step 2.
  const steps = [{ appliance_instruction: sousVide }, { text: 'Sear the steak.' }].map((step, index) => ({
    step_number: index + 1,
    ...step,
  }));
  await kitchen.play({ name: 'Steak', 'torvel:instructions': [{ steps }] }, 1, cooker, 'TP21-6-WIFI');
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(4);
  cooker.pressStart();
  // At this stage the water is hot but the food isn't cooking yet. It is the moment at which the
  // button says 'next' although the cook has hardly begun, so the two warnings below have to be
  // true.
  await passUntil(kitchen, () => cooker.state === 'preheatDone');
  await kitchen.pass(4);
  const progress = [
    selectButtonType(getState()),
    selectMustStopAppliance(getState()),
    selectWouldEndCookEarly(getState()),
  ];
  expect(progress).toEqual(['next', true, true]);
});

test('the last step is completed by its cook and stays open', async () => {
  const kitchen = await openKitchen();
  const oven = first(kitchen.ovens);
  const toast = {
    instruction_type: 'START_COOK',
    device_category: 'TV11',
    function_code: 'toast',
    appliance_code: 'tv11_smart_oven',
    parameters: { shade_level: 3 },
  };
  const steps = [{ text: 'Toast the bread.', appliance_instruction: toast }];
  await kitchen.play({ name: 'Toast', 'torvel:instructions': [{ steps }] }, 1, oven, 'TV11');
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(4);
  expect(selectCompletedStepsCount(kitchen.getState())).toBe(0);
  oven.handle({ press: 'start' });
  // A recipe with one step has no step 2 to go to, so its completion can't be seen in the step
  // number. The count of completed steps shows it instead, by changing from 0 to 1, while the
  // session stays active at step 1.
  await passUntil(kitchen, () => selectCompletedStepsCount(kitchen.getState()) === 1);
  expect(kitchen.session()).toMatchObject({ currentStepNumber: 1, status: 'active' });
});

test('after a cook with a probe, the oven cooks the next step for a fixed time', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device } = kitchen;
  const oven = first(kitchen.ovens);
  const probe = first(first(kitchen.hubs).probes);
  probe.move({ place: 'counter', food: 'steak' });
  // Both steps need an oven cook in the same format. They differ in the function and in the
  // parameters: the first has no time, because its probe decides when the food is done, while the
  // second has five minutes.
  const cook = (function_code: string, parameters: object) => ({
    instruction_type: 'START_COOK',
    device_category: 'TV11',
    appliance_code: 'tv11_smart_oven',
    function_code,
    parameters,
  });
  const steps = [
    {
      appliance_instruction: cook('roast', { temperature_f: 400 }),
      probe_instruction: { instruction_type: 'START_COOK', parameters: { target_temp_f: 45 } },
    },
    { appliance_instruction: cook('air_fry', { temperature_f: 400, duration_minutes: 5 }) },
    { text: 'Serve.' },
  ].map((step, index) => ({ step_number: index + 1, ...step }));
  await kitchen.play({ name: 'Crisp Roast', 'torvel:instructions': [{ steps }] }, 1, oven, 'TV11');
  // The recipe asks for a probe but can't know which one, so the probe has to be chosen before the
  // command is sent.
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(device()?.isProbeCooking).toBe(true);
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  // The probe is moved into the oven while the oven waits for the food. The second press then
  // starts the actual cook, which has to reach the probe's target within the 600 seconds that the
  // next wait allows.
  probe.move({ place: 'oven' });
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(3);

  dispatch(v2.sendCookCommand());
  await pass(8);
  // The probe is still selected from step 1. It must not be sent with step 2, or the oven would
  // cook to a temperature again and ignore the fixed time.
  expect(oven.cook?.run.settings.probe).toBeUndefined();
  expect([kitchen.step(), device()?.cookingStatus, device()?.isProbeCooking]).toEqual([2, 'cooking', false]);
});

/**
 * Starts a steak that doesn't belong to the recipe, with the hub's first probe. Returns the hub and its second probe,
 * which is free.
 */
async function cookSteak({ dispatch, pass, hubs }: Kitchen) {
  // This cook bypasses the recipe engine: it is started with a device action and its own session
  // id. The hub therefore runs a cook that no recipe may touch. Both probes are placed in food, so
  // that the second one is ready for a recipe.
  const hub = first(hubs);
  const [steak, other] = hub.probes;
  if (!steak || !other) throw new Error('There are no probes');
  for (const probe of [steak, other]) probe.move({ place: 'grill', food: 'steak' });
  await pass(2);
  const data = { probe_address: steak.address, target_temp: 130, cooking_category: 2 };
  dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data }));
  await pass(5);
  return { hub, probe: other };
}

test('leaving a recipe ends the cook of its own probe only', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const { hub, probe } = await cookSteak(kitchen);
  await kitchen.play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 2' }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect(kitchen.error()).toBe(null);
  // The hub runs both cooks side by side, told apart by their session ids. The recipe's cook has
  // the id of the recipe's session.
  expect(hub.sessions.map(({ id }) => id)).toEqual(['steak', session()?.id]);
  // A hub has no Start button to wait for, so the recipe has already advanced from step 7 to step
  // 8.
  expect([kitchen.step(), kitchen.device()?.isProbeCooking]).toEqual([8, true]);

  dispatch(v2.endSession());
  // The session is gone as soon as the action is dispatched. Stopping the cook on the hub takes a
  // command, which is why the hub is checked after a pause.
  expect(session()).toBe(null);
  await pass(5);
  expect(hub.sessions.map(({ id }) => id)).toEqual(['steak']);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak']);
});

test('a probe can be used again after its cook has ended on the hub', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session, device } = kitchen;
  const { hub, probe } = await cookSteak(kitchen);
  await kitchen.play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 2' }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  // Ends the cook on the hub itself, so the app learns of it from a report. The device must then
  // be idle, or the app would still count the probe as busy and couldn't start it again.
  hub.endSession(session()?.id ?? '');
  await pass(5);
  expect(device()).toMatchObject({ cookingStatus: 'idle', isProbeCooking: false });
  // The first start has advanced the recipe to step 8, so it has to return to step 7 before the
  // same cook can be sent again. The hub then has two sessions: the steak and the new one.
  dispatch(v2.goToStep({ stepNumber: 7 }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect([kitchen.error(), hub.sessions.length]).toEqual([null, 2]);
});

test('after a restart of the app, the recipe resumes at its step and all cooks continue', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  await cookSteak(kitchen);
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  const id = session()?.id;
  dispatch(v2.addCustomRecipeSuccess({ recipe: chicken }));
  await kitchen.restart(20);
  await pass(10);
  // A restart closes the open recipe but keeps the records of both cooks. The recipe isn't
  // reopened by itself: the user has to start it again.
  expect(session()).toBe(null);
  expect(selectCustomRecipesWithIds(kitchen.getState())).toHaveLength(1);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak', id]);

  dispatch(v2.startSession({ recipe: salmon }));
  await pass(2);
  // The same id shows that starting the recipe has found its stored session and not created a new
  // one. With a new id, the running cook would no longer belong to the recipe.
  expect(session()).toMatchObject({
    id,
    currentStepNumber: 5,
    connectedDevice: { deviceId: oven.id, connectionStatus: 'connected', cookingStatus: 'cooking' },
  });
  // The view index counts from 0, so step 5 is view 4. The four steps before it count as
  // completed.
  expect(kitchen.getState().GuidedCookingV2.currentViewIndex).toBe(4);
  expect(selectCompletedStepsCount(kitchen.getState())).toBe(4);
  dispatch(v2.endSession());
  await pass(5);
  expect(oven.cook).toBeUndefined();
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak']);
  // The filter for cooks above would miss a recipe record without an appliance. This check covers
  // all records and shows that ending the recipe has removed its own completely.
  expect(Object.keys(kitchen.getState().Process.uniqueProcesses)).toEqual(['steak']);
});

test('signing out ends all recipes, with or without a cook', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = first(kitchen.ovens);
  // This recipe is never linked to an appliance, and the next one takes its place as the open
  // recipe. Its record stays, so there are two records, one of them with a cook.
  dispatch(v2.startSession({ recipe: chicken }));
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(Object.keys(getState().Process.uniqueProcesses)).toHaveLength(2);
  dispatch(processActionCreators.clearAllProcesses());
  await pass(10);
  expect([getState().Process.uniqueProcesses, oven.cook]).toEqual([{}, undefined]);
});

test('the cook of an oven that can’t be stopped stays visible', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  const id = session()?.id;
  oven.setConnectivity({ isOnWifi: false });
  await pass(1);
  // The spy is installed after the connection is lost, so it counts only messages that follow the
  // end of the recipe. The 40 seconds below are enough for the stop command to fail and show its
  // one message.
  const show = vi.spyOn(toasts, 'show');
  dispatch(v2.endSession());
  expect(session()).toBe(null);
  await pass(40);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual([id]);
  expect(show).toHaveBeenCalledOnce();
  dispatch(v2.startSession({ recipe: salmon }));
  // Compare this with a resumed recipe, which returns to its old step. This recipe was ended, so
  // it begins at step 1, even though the record of its cook is still there.
  expect(kitchen.step()).toBe(1);
});

test('a user who loses access to a shared oven during its cook has to link another one', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device, getState, session } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(device()).toMatchObject({ connectionStatus: 'connected', cookingStatus: 'cooking' });
  // The role makes the oven one that is shared with this user, before the user gives it up. When
  // the device is deleted, the saga for cooker links unlinks it from the recipe and reports the
  // recipe's cook as ended, so the recipe doesn't follow an oven that the user can't control.
  dispatch(deviceActionCreators.updateDevice({ deviceId: oven.id, device: { role: 'CONTROL' } }));
  dispatch(deviceActionCreators.removeDevice({ deviceId: oven.id }));
  await pass(20);
  expect(getState().Device.uniqueDevices).not.toHaveProperty(oven.id);
  expect(device()).toMatchObject({ connectionStatus: 'disconnected', cookingStatus: 'idle' });
  // The recipe's session is still stored, so that it can resume after a restart of the app.
  expect(getState().Process.uniqueProcesses).toHaveProperty(session()?.id ?? '');
});

test('a refused command shows an error and doesn’t count as a start', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device, error } = kitchen;
  const oven = first(kitchen.ovens);
  const settings = { cooking_methods: [{ cooking_method: 'METHOD_BAKE', cooking_time: 600 }] };
  oven.handle({ door: 'closed' });
  // Starts a cook directly on the oven, with an id that belongs to no recipe. The oven is then
  // busy and refuses the recipe's step.
  oven.start('bread', settings);
  oven.handle({ press: 'start' });
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect(error()).toBeTruthy();
  expect(device()).toMatchObject({ cookingStatus: 'idle', hasSentCookCommand: false });
  // The recipe has no cook of its own on this oven. Neither cancelling nor leaving the recipe may
  // therefore send a stop that would end the bread.
  dispatch(v2.cancelCook());
  dispatch(v2.endSession());
  await pass(5);
  expect(oven.cook?.id).toBe('bread');
});

test('a step that was just sent isn’t offered again while the oven still reports an earlier, aborted cook', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session, device, getState } = kitchen;
  const oven = first(kitchen.ovens);
  const data = {
    type: 'MANUAL',
    cooking_methods: [{ method_id: 'one', cooking_method: 'METHOD_BAKE', cooking_time: 600 }],
  };
  dispatch(deviceActionCreators.startCook({ deviceId: oven.id, sessionId: 'pie', data }));
  await pass(5);
  oven.handle({ press: 'start' });
  await pass(20);
  // Aborts the earlier cook on the oven's side. The oven keeps reporting it, which is the stale
  // report that the next step has to withstand.
  oven.handle({ ending: 'heater' });
  await pass(5);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  // One second is too short for the oven's reports to be relied on, so the state checked next
  // follows from the sent command.
  await pass(1);
  // The button must not offer the start again. The oven would refuse a second cook, and the recipe would lose its first
  // one.
  expect([device()?.cookingStatus, selectButtonType(getState())]).toEqual(['cooking', 'waiting']);
  await pass(10);
  expect([oven.cook?.id, selectButtonType(getState())]).toEqual([session()?.id, 'waiting']);
});

test('a cooker waits for its Start button, and stays linked until the recipe ends', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, session } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  // The cooker is linked as soon as the recipe uses it, before any cook is sent. Cancelling the
  // cook below doesn't end the link. The end of the recipe does.
  expect(cooker.isLinked).toBe(true);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(cooker.cook).toMatchObject({
    session_id: session()?.id,
    category: 3,
    cooking_method: 1,
    cooking_time: 1800,
    temp_level: 3,
    preheat_enabled: 1,
  });
  expect([cooker.state, step(), kitchen.error()]).toEqual(['pending', 2, null]);
  cooker.handle({ press: 'start' });
  await pass(4);
  expect([cooker.state, step()]).toEqual(['preheating', 2]);
  await heatUp(kitchen, cooker);
  expect(step()).toBe(3);
  dispatch(v2.cancelCook());
  await pass(4);
  expect([cooker.state, kitchen.device()?.cookingStatus]).toEqual(['standby', 'idle']);
  // Releasing takes longer than linking: the app first waits for a fresh report, to be sure that
  // no other recipe uses the cooker by now, and then sends the command.
  dispatch(v2.endSession());
  await pass(5);
  expect(cooker.isLinked).toBe(false);
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test('if the user leaves the recipe while its cook is being sent, the cook is ended', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  // Dispatched with no pause after the start, so the recipe is gone before the oven has answered.
  // The start may still arrive, so the cook has to be ended afterwards, and no record may remain.
  dispatch(v2.endSession());
  await pass(20);
  expect(oven.cook).toBeUndefined();
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test('two appliances cook for a recipe at the same time, and both stop when the recipe ends', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const [oven, cooker] = [first(kitchen.ovens), first(kitchen.cookers)];
  const start = (device_category: string, instruction: object) => ({
    appliance_instruction: { instruction_type: 'START_COOK', device_category, ...instruction },
  });
  const toast = { function_code: 'toast', appliance_code: 'oven', parameters: { shade_level: 3 } };
  // The appliances alternate, so the recipe has to change its linked appliance twice while cooks
  // are running. The last step is plain text.
  const steps = [
    start('TV11', toast),
    start('TP21', { parameters: { cooking_method: 'METHOD_SAUTE', cooking_time: 600 } }),
    start('TV11', toast),
    'Eat.',
  ];
  await kitchen.play({ name: 'Eggs', 'torvel:instructions': [{ steps }] }, 1, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  oven.handle({ press: 'start' });
  // The recipe reaches step 2 while the toast is still in the oven, as the oven's stage 'cooking'
  // shows further below. That leaves time for the second appliance.
  await passUntil(kitchen, () => step() === 2);
  dispatch(v2.connectDevice({ deviceId: cooker.id, modelNumber: 'TP21-6-WIFI' }));
  dispatch(v2.sendCookCommand());
  await pass(4);
  // The recipe waits for the cooker's start. The oven, which is already running, doesn't count.
  expect([cooker.state, step()]).toEqual(['pending', 2]);
  cooker.handle({ press: 'start' });
  await pass(4);
  expect([cooker.state, step(), oven.cook?.stage]).toEqual(['cooking', 3, 'cooking']);
  expect(kitchen.cooks().map(({ deviceId }) => deviceId)).toEqual([oven.id, cooker.id]);

  // The oven accepts the next cook while it still reports its finished one.
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  // Linking the oven again must not disturb the cooker, which is checked to be still cooking after
  // the oven has received its next step.
  dispatch(v2.connectDevice({ deviceId: oven.id, modelNumber: 'TV11' }));
  await pass(3);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([oven.cook?.stage, kitchen.error(), step(), cooker.state]).toEqual(['start', null, 3, 'cooking']);
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => step() === 4);
  // At this moment the oven is the linked appliance. The cooker has to stop as well, so ending the
  // recipe must consider all of its cooks and not just the linked device.
  dispatch(v2.endSession());
  await pass(5);
  expect([cooker.state, oven.cook]).toEqual(['standby', undefined]);
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test.each(['the answer is lost', 'the phone closes the app'])(
  'a cook that the cooker has accepted advances the recipe, even if %s',
  async (fault) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step, device } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    const { take } = cooker;
    // Replaces the command handler for a single command and restores it at once, so later commands
    // work normally. The cooker goes offline before it handles the command. This way neither its
    // answer nor its report of the new cook can reach the phone, although the cook is accepted.
    cooker.take = (name, data) => {
      cooker.take = take;
      cooker.setConnectivity({ isOnWifi: false });
      take.call(cooker, name, data, () => {});
    };
    dispatch(v2.sendCookCommand());
    await passUntil(kitchen, () => cooker.state === 'pending');
    if (fault === 'the answer is lost') {
      await pass(30);
      expect(kitchen.error()).toBeTruthy();
      cooker.setConnectivity({ isOnWifi: true });
    } else {
      // The cooker is reachable again before the app reopens, so the reopened recipe can learn
      // from a report that its step was accepted.
      cooker.setConnectivity({ isOnWifi: true });
      await kitchen.restart(5);
      dispatch(v2.startSession({ recipe: beef }));
    }
    await pass(8);
    // The recipe is still at step 2 because the cooker waits for its Start button. The sent flag
    // must be true, or the later start wouldn't be recognised as the start of this step.
    expect([step(), device()?.cookingStatus, device()?.hasSentCookCommand]).toEqual([2, 'cooking', true]);
    cooker.handle({ press: 'start' });
    await heatUp(kitchen, cooker);
    expect(step()).toBe(3);
  },
);

/** Returns an oven that still shows the finished cook of step 5. The recipe is back at step 3. */
async function returnToRoast(kitchen: Kitchen) {
  // Step 5 ends with its cook and advances the recipe to step 6. Going back to step 3 then creates
  // the difficult case: the oven's last report has the recipe's own session id, but belongs to
  // another step.
  const oven = await roastSalmon(kitchen, 5);
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await kitchen.pass(3);
  kitchen.dispatch(v2.goToStep({ stepNumber: 3 }));
  return oven;
}

test.each(['still shows', 'has dismissed'])(
  'if a step couldn’t be sent before a restart of the app, the recipe stays at that step (the oven %s the last cook)',
  async (last) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const oven = await returnToRoast(kitchen);
    oven.setConnectivity({ isOnWifi: false });
    dispatch(v2.sendCookCommand());
    await pass(2);
    await kitchen.restart(5);
    // In this case the oven has no cook at all when the recipe reopens. In the other case it still
    // has the finished one. Neither may be taken for the result of the command that never arrived.
    if (last === 'has dismissed') oven.handle({ press: 'cancel' });
    dispatch(v2.startSession({ recipe: salmon }));
    await pass(2);
    oven.setConnectivity({ isOnWifi: true });
    await pass(10);
    expect(step()).toBe(3);
    dispatch(v2.sendCookCommand());
    await pass(8);
    expect([oven.cook?.stage, step(), kitchen.error()]).toEqual(['start', 3, null]);
  },
);

test.each<[string, (oven: Oven) => void, outcome: unknown[]]>([
  ['is offline', (oven) => oven.setConnectivity({ isOnWifi: false }), ['Request timed out', 'complete']],
  [
    'dismisses that cook, but its response is lost',
    (oven) => {
      // Here the oven stays online and carries out the command, but its answer is dropped. The
      // handler is restored first, so the start that follows gets a normal answer.
      const { take } = oven;
      oven.take = (name, data) => {
        oven.take = take;
        take.call(oven, name, data, () => {});
      };
    },
    // The oven's next report shows that the last cook was dismissed, so the new one is sent.
    [null, 'start'],
  ],
])('an earlier, finished cook doesn’t complete the new step if its oven %s', async (_, disturb, outcome) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const oven = await returnToRoast(kitchen);
  disturb(oven);
  dispatch(v2.sendCookCommand());
  await pass(30);
  expect([kitchen.error(), oven.cook?.stage]).toEqual(outcome);
  // Clears whatever the oven shows: the old cook in the first case, the new one in the second.
  // Afterwards the recipe must offer step 3 again and not count it as completed.
  oven.handle({ press: 'cancel' });
  oven.setConnectivity({ isOnWifi: true });
  await pass(30);
  expect([oven.cook, step(), selectButtonType(kitchen.getState())]).toEqual([undefined, 3, 'start_cooking']);
});

/** Lets the appliance accept the next cook, and go offline before it answers. */
function loseResponse(
  appliance: Kitchen['ovens'][number] | Kitchen['cookers'][number] | Kitchen['hubs'][number],
) {
  const { take } = appliance;
  appliance.take = (name, data, answer) => {
    // Let the appliance answer queries: the app asks a hub for its cooks before it sends a new one.
    if (name.startsWith('get')) return take.call(appliance, name, data, answer);
    // Restored after the first command that isn't a query. Queries leave the replacement in place,
    // so the loss hits the start itself and not a question that precedes it.
    appliance.take = take;
    appliance.setConnectivity({ isOnWifi: false });
    take.call(appliance, name, data, () => {});
  };
}

test.each([
  ['an oven', 'at once', 0],
  ['an oven', 'after the wait for an answer', 30],
  ['a cooker', 'at once', 0],
  ['a cooker', 'after the wait for an answer', 30],
  ['a hub', 'after the wait for an answer', 30],
])(
  'if the answer of %s to a start is lost, its cook appears later, even if the user leaves the recipe %s',
  async (kind, _, waitSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const [oven, cooker, hub] = [first(kitchen.ovens), first(kitchen.cookers), first(kitchen.hubs)];
    // The kind is the label from the table. The comparisons below use the appliance object, which
    // also lets the type checker treat each branch correctly.
    const appliance = kind === 'an oven' ? oven : kind === 'a cooker' ? cooker : hub;
    if (appliance === oven) await kitchen.play(salmon, 5, oven, 'TV11');
    else if (appliance === cooker) await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    else {
      const { address } = first(hub.probes);
      first(hub.probes).move({ place: 'grill', food: 'steak' });
      await kitchen.play(chicken, 7, hub, 'TV12');
      dispatch(v2.setSelectedProbe({ address, name: 'Probe 1' }));
    }
    const id = kitchen.session()?.id;
    const listCookIds = () => [oven.cook?.id, cooker.cook.session_id, ...hub.sessions.map((cook) => cook.id)];
    loseResponse(appliance);
    dispatch(v2.sendCookCommand());
    // Waits until the appliance itself has the cook. From here on the appliance knows more than
    // the app does, since it is offline. With a wait of 0 seconds the user leaves before the
    // request has timed out, and with 30 seconds afterwards.
    await passUntil(kitchen, () => listCookIds().includes(id));
    await pass(waitSec);
    dispatch(v2.endSession());
    await pass(30);
    // The cooker's display asks the user to press Start.
    cooker.pressStart();
    appliance.setConnectivity({ isOnWifi: true });
    await pass(40);
    expect(listCookIds()).toContain(id);
    // The recipe has ended, but the cook runs on. There must be exactly one record for it, with
    // the appliance's id, so that the user can still see and stop it.
    expect(kitchen.cooks()).toMatchObject([{ sessionId: id, deviceId: appliance.id }]);
    if (appliance !== cooker) return;
    cooker.cancel();
    await pass(10);
    expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
  },
);

test.each([0, 30])(
  'a recipe whose cooker never received its cook leaves no record behind (app closed for %i s)',
  async (closedSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    // The cooker drops the next command without an answer, so from the app's side the start looks
    // the same as one that was accepted and whose answer was lost. The app can decide this only
    // when the cooker reports again.
    cooker.nextCommand = 'ignored';
    dispatch(v2.sendCookCommand());
    await pass(30);
    expect(kitchen.error()).toBeTruthy();
    cooker.setConnectivity({ isOnWifi: false });
    dispatch(v2.endSession());
    // With 0 seconds the app isn't restarted at all, so the open question has to be settled by the
    // running sagas. After a restart it has to be settled from what was stored.
    if (closedSec) await kitchen.restart(closedSec);
    await pass(40);
    cooker.setConnectivity({ isOnWifi: true });
    await pass(10);
    expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
  },
);

test('taking a cooker out of its recipe on the cooker itself shows no error', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  await kitchen.pass(600);
  await passUntil(kitchen, () => cooker.state === 'cooking');
  cooker.handle({ press: 'leaveRecipe' });
  await kitchen.pass(20);
  // The simulation records the dispatched actions. Checking the list also catches an error that
  // was shown and then removed, which the final state wouldn't reveal.
  expect(kitchen.actions.filter(globalErrorActionCreators.processErrorMessage.match)).toEqual([]);
});

test('a cooker that is linked again still waits for its Start button, and then completes the step', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState, step } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 9, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  // Leaving the recipe removes the link but not the cook, which still waits for its Start button.
  // The app asks for a link again, and once it exists the button returns to 'waiting' without a
  // second command.
  cooker.handle({ press: 'leaveRecipe' });
  await pass(4);
  expect(selectButtonType(getState())).toBe('link_device');
  dispatch(v2.connectDevice({ deviceId: cooker.id, modelNumber: 'TP21-6-WIFI' }));
  await pass(4);
  expect([step(), selectButtonType(getState())]).toEqual([9, 'waiting']);
  cooker.pressStart();
  await passUntil(kitchen, () => cooker.state === 'cooking');
  await pass(2);
  expect(step()).toBe(10);
});

test.each([60, 1200])(
  'a step that the cooker finished %i s before the phone woke up isn’t offered again',
  async (seconds) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, sleep, getState, step } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 9, cooker, 'TP21-6-WIFI');
    dispatch(v2.sendCookCommand());
    await pass(4);
    expect(cooker.state).toBe('pending');
    // In the first case the phone sleeps for 4 hours and 60 seconds. The callback presses Start
    // after 10 seconds, so the whole cook happens during the sleep, and the phone sees none of its
    // stages. The recipe must still advance from step 9 to step 10.
    await sleep(4 * 3600 + seconds, 10_000, (passedSec) => passedSec === 10 && cooker.pressStart());
    await pass(10);
    expect([step(), selectButtonType(getState())]).toEqual([10, 'next']);
  },
);

test.each<[string, state: string, press: (kitchen: Kitchen, deviceId: string) => UnknownAction]>([
  [
    'ends',
    'standby',
    ({ session }, deviceId) => processActionCreators.endCook({ deviceId, sessionId: session()?.id ?? '' }),
  ],
  ['pauses', 'stop', () => v2.pauseCooker()],
])('a user who %s a cook with a double press sees no error', async (_, state, press) => {
  // The messages are shared by all tests in this module, so one that an earlier test has left on
  // screen is hidden first.
  toasts.hide();
  const kitchen = await openKitchen();
  const { dispatch, pass, getState, error } = kitchen;
  const cooker = await cookBeef(kitchen);
  // The action is created anew for each press, as the user's taps would do. The second press comes
  // a second later, when the first command may already have taken effect, and must not be reported
  // as a failure.
  for (let presses = 0; presses < 2; presses += 1) {
    dispatch(press(kitchen, cooker.id));
    await pass(1);
  }
  expect([toasts.getShown(), error()]).toEqual([undefined, null]);
  await pass(10);
  expect([cooker.state, getState().GlobalError.errors]).toEqual([state, {}]);
});

test('a quick double press on End Cook shows no error if the recipe’s oven has ended the cook', async () => {
  const kitchen = await openKitchen();
  const oven = await roastSalmon(kitchen);
  toasts.hide();
  const end = processActionCreators.endCook({ deviceId: oven.id, sessionId: kitchen.session()?.id });
  kitchen.dispatch(end);
  // The same action is dispatched twice with no time in between, so the second press comes before
  // the oven could have answered the first one.
  kitchen.dispatch(end);
  await kitchen.pass(5);
  expect([oven.cook, toasts.getShown()]).toEqual([undefined, undefined]);
});

// One of these helpers is declared further below. This works because function declarations are
// available from the start of the module. As a constant it would not be initialised yet when this
// table is built.
test.each<[string, (kitchen: Kitchen) => Promise<Cooker | Hub>, pauseSec: number]>([
  ['cooker', cookBeef, 1],
  ['hub', grillChicken, 12],
])('there is no error if a recipe’s %s only carries out the second press on End Cook', async (...row) => {
  const [, startStep, pauseSec] = row;
  const kitchen = await openKitchen();
  const appliance = await startStep(kitchen);
  toasts.hide();
  const end = processActionCreators.endCook({ deviceId: appliance.id, sessionId: kitchen.session()?.id });
  // The first command is lost and the second one works. The pauses add up to 30 seconds in both
  // rows, 1 + 29 and 12 + 18, so the failure of the first command falls within the test and must
  // stay silent.
  appliance.nextCommand = 'ignored';
  kitchen.dispatch(end);
  await kitchen.pass(pauseSec);
  kitchen.dispatch(end);
  // The first command fails only after 25 s.
  await kitchen.pass(30 - pauseSec);
  expect([selectButtonType(kitchen.getState()), toasts.getShown()]).toEqual(['start_cooking', undefined]);
});

/** Lets another phone take over the cooker and start searing. */
async function startOnOtherPhone(cooker: Kitchen['cookers'][number], pass: Kitchen['pass']) {
  // Frees the cooker the way a person in front of it would, and then sends it what another phone
  // would send: the link, and a cook with a foreign session id. The function for passing time is a
  // parameter, so the takeover can happen while this phone is awake, asleep or closed.
  cooker.cancel();
  cooker.handle({ press: 'leaveRecipe' });
  await pass(2);
  cooker.take('set_setting', { gc_link: 1 }, () => {});
  cooker.takeCook({ category: 3, session_id: 'theirs', cooking_method: 1, cooking_time: 1800 });
  cooker.pressStart();
  await pass(4);
  expect(cooker.state).toBe('cooking');
}

test.each(['sees it go', 'sleeps meanwhile', 'is closed meanwhile'])(
  'a recipe no longer controls a cooker that another phone has taken over: the app %s',
  async (appState) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, device } = kitchen;
    const cooker = await cookBeef(kitchen);
    await startOnOtherPhone(cooker, appState === 'sees it go' ? pass : kitchen.sleep);
    if (appState === 'is closed meanwhile') {
      await kitchen.restart(5);
      dispatch(v2.startSession({ recipe: beef }));
    }
    await pass(30);
    expect(device()).toMatchObject({ connectionStatus: 'disconnected', cookingStatus: 'idle' });
    // Each of these actions would normally send a command to the recipe's cooker. Since the cooker
    // belongs to another recipe now, its cook, state and link must be the same after each of them.
    for (const action of [v2.pauseCooker(), v2.cancelCook(), v2.endSession()]) {
      dispatch(action);
      await pass(20);
      expect([cooker.cook.session_id, cooker.state, cooker.isLinked]).toEqual(['theirs', 'cooking', true]);
    }
    // The cooker stays linked to the other phone's recipe after that recipe's cook has ended.
    cooker.cancel();
    await pass(20);
    expect(cooker.isLinked).toBe(true);
  },
);

test('a cooker that is taken over from another phone’s recipe is linked at once', async () => {
  const kitchen = await openKitchen();
  const { dispatch, getState, pass, device } = kitchen;
  const cooker = first(kitchen.cookers);
  await startOnOtherPhone(cooker, pass);
  dispatch(v2.startSession({ recipe: beef }));
  const deviceId = cooker.id;
  // The cook that is ended belongs to the other phone, so its id is looked up among the active
  // cooks and isn't taken from this recipe's session.
  dispatch(
    getEndRecipeOrCookAction(getState(), { deviceId, sessionId: findActiveCookId(getState(), { deviceId }) }),
  );
  // Linking follows immediately after the request to end the other cook. A link command doesn't
  // wait for a fresh report first, as a release does, so the cooker is claimed for this recipe
  // without a gap.
  dispatch(v2.connectDevice({ deviceId, modelNumber: 'TP21-6-WIFI' }));
  await pass(20);
  expect([cooker.state, cooker.isLinked, device()?.connectionStatus]).toEqual(['standby', true, 'connected']);
});

test.each([
  ['paused', v2.pauseCooker, 'restart'],
  ['stopped', v2.cancelCook, 'restart'],
  ['left', v2.endSession, 'restart'],
  ['left between two cooks', v2.endSession, 'restart'],
  ['stopped', v2.cancelCook, 'sleep'],
] as const)(
  'a recipe that is %s before the cooker reports another phone’s cook doesn’t end that cook',
  async (userAction, createAction, absence) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = await cookBeef(kitchen);
    // Ends the recipe's own cook before the other phone appears. The cooker is then linked but
    // idle, so leaving the recipe later would owe it a release and not a stop.
    if (userAction === 'left between two cooks') cooker.cancel();
    await pass(4);
    if (absence === 'restart') {
      // The restart isn't awaited yet, so the takeover happens while the app is closed. The
      // takeover gets a function that passes no time, because the restart already moves the clock.
      const restarted = kitchen.restart(20);
      await startOnOtherPhone(cooker, async () => {});
      await restarted;
      dispatch(v2.startSession({ recipe: beef }));
    } else await startOnOtherPhone(cooker, kitchen.sleep);
    // Dispatched right after the app is back, before the cooker has reported the other phone's
    // cook. The app must wait for a fresh report before it sends anything, or it would act on
    // outdated state and stop the wrong cook.
    dispatch(createAction());
    await pass(30);
    expect([cooker.cook.session_id, cooker.state, cooker.isLinked]).toEqual(['theirs', 'cooking', true]);
    expect(kitchen.error()).toBeNull();
  },
);

test('no cook can be started while a stop command still waits for the cooker’s report', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  // After the sleep the app's last report is old, so the stop command first waits for a new one.
  // This creates the period in which a start must be blocked.
  await kitchen.sleep(60);
  dispatch(v2.cancelCook());
  await pass(1);
  // After one second the cooker still has its cook, and the app shows that it is busy. Both change
  // together once the report has arrived and the cook has been stopped.
  expect([cooker.state, selectIsLoading(kitchen.getState())]).toEqual(['pending', true]);
  await pass(10);
  expect([cooker.state, selectIsLoading(kitchen.getState())]).toEqual(['standby', false]);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([cooker.state, kitchen.device()?.cookingStatus]).toEqual(['pending', 'cooking']);
});

test('if the cooker misses the command to cancel, the recipe still shows that the cooker waits for its Start button', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  const button = () => selectButtonType(kitchen.getState());
  expect(button()).toBe('waiting');
  // Removes both ways to reach the cooker, not just the network, so the command to cancel can't
  // arrive. The recipe must keep 'waiting' and not show a cancelled step that the cooker could
  // still start.
  cooker.setConnectivity({ isOnWifi: false, isInRange: false });
  await pass(20);
  dispatch(v2.cancelCook());
  await pass(40);
  expect([cooker.state, button(), step()]).toEqual(['pending', 'waiting', 2]);
  cooker.setConnectivity({ isOnWifi: true });
  await pass(20);
  dispatch(v2.cancelCook());
  await pass(10);
  expect([cooker.state, button(), step()]).toEqual(['standby', 'start_cooking', 2]);
});

test('the next step can be sent to an appliance that refused to stop the previous cook', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const getProgress = () => [kitchen.step(), selectButtonType(getState()), kitchen.error()];
  // The refusal applies to one command, which is the stop. The start that follows is accepted. The
  // recipe advances without waiting for the stop, so the old cook is still running when the new
  // step is sent, and the start has to replace it.
  async function sendNextStep(appliance: Cooker | Oven) {
    appliance.nextCommand = 'refused';
    dispatch(v2.cancelCook());
    dispatch(v2.advanceToNextStep());
    await pass(10);
    // The step number is left open because the helper serves two recipes: the cooker's is then at
    // step 3 and the oven's at step 5.
    expect(getProgress()).toEqual([expect.any(Number), 'start_cooking', expect.any(String)]);
    dispatch(v2.sendCookCommand());
    await pass(10);
  }
  const cooker = first(kitchen.cookers);
  await kitchen.play(recipesByPrompt[1]?.recipe ?? {}, 1, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.pressStart();
  await pass(10);
  await sendNextStep(cooker);
  expect([cooker.state, ...getProgress()]).toEqual(['pending', 3, 'waiting', null]);
  dispatch(v2.endSession());
  await pass(10);

  const oven = await roastSalmon(kitchen);
  await sendNextStep(oven);
  expect([oven.cook?.stage, ...getProgress()]).toEqual(['start', 5, 'waiting', null]);
});

test.each<[string, (cooker: Cooker) => unknown]>([
  ['refuses to stop', (cooker) => (cooker.nextCommand = 'refused')],
  ['is offline', (cooker) => cooker.setConnectivity({ isOnWifi: false })],
])('a cooker that %s when the next step is sent still counts as cooking', async (_, disturb) => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  // Step 9 needs another cook than the one that is running. Sending it therefore begins with a
  // stop, and that stop is what fails in both rows.
  kitchen.dispatch(v2.goToStep({ stepNumber: 9 }));
  disturb(cooker);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(20);
  cooker.setConnectivity({ isOnWifi: true });
  await kitchen.pass(30);
  const getProgress = () => [cooker.state, kitchen.step(), kitchen.device()?.cookingStatus];
  // The recipe shows step 9 but the cooker still sears for an earlier step. The status has to stay
  // 'cooking', so the user doesn't believe that the pan is off, and the step must not advance
  // because of the old cook.
  expect(getProgress()).toEqual(['cooking', 9, 'cooking']);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(10);
  expect([...getProgress(), selectButtonType(kitchen.getState())]).toEqual([
    'pending',
    9,
    'cooking',
    'waiting',
  ]);
});

test('the user is alerted if the next step’s cook is interrupted, but not about the cook that the app has ended for it', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  oven.nextCommand = 'refused';
  dispatch(v2.cancelCook());
  dispatch(v2.advanceToNextStep());
  await pass(10);
  const take = oven.take.bind(oven);
  // Delays the start by a second, while the other commands pass at once. This leaves a gap in
  // which the oven has ended the old cook and doesn't have the new one yet. The app must not
  // mistake that gap for an interruption.
  oven.take = (name, data, answer) => {
    if (name.endsWith('start')) setTimeout(() => take(name, data, answer), 1000);
    else take(name, data, answer);
  };
  dispatch(v2.sendCookCommand());
  await pass(10);
  expect([oven.cook?.stage, kitchen.step(), getState().GlobalError.errors]).toEqual(['start', 5, {}]);
  oven.handle({ press: 'start' });
  await pass(5);
  oven.cutPower(5);
  await pass(30);
  // The key consists of the alert's code and the appliance's id, so there is one alert for this
  // power cut and none for the cook that the app ended.
  expect(Object.keys(getState().GlobalError.errors)).toEqual([`cook_interrupted_${oven.id}`]);
});

test('after a restart, a cook that couldn’t be stopped doesn’t count as the start of the next step', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  dispatch(v2.goToStep({ stepNumber: 9 }));
  cooker.setConnectivity({ isOnWifi: false });
  dispatch(v2.sendCookCommand());
  await pass(2);
  // After the restart the app sees a running cook with the recipe's own session id. It must not
  // take this for the start of step 9, which was never sent. The button therefore offers the
  // start, although the cooker is cooking.
  await kitchen.restart(5);
  dispatch(v2.startSession({ recipe: beef }));
  cooker.setConnectivity({ isOnWifi: true });
  await pass(30);
  expect([cooker.state, kitchen.step(), selectButtonType(kitchen.getState())]).toEqual([
    'cooking',
    9,
    'start_cooking',
  ]);
});

test('a recipe stays at its step if its cooker starts something else', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, device } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([cooker.state, device()?.cookingStatus]).toEqual(['pending', 'cooking']);
  // Gives the cooker a foreign cook directly, in place of the pending one. When it starts, the
  // recipe sees a running cooker, but the session id isn't its own, so step 2 must not count as
  // done.
  cooker.takeCook({ category: 2, session_id: 'soup', cooking_method: 3, cooking_time: 1800 });
  cooker.pressStart();
  await pass(10);
  expect([cooker.state, step(), device()?.cookingStatus]).toEqual(['cooking', 2, 'idle']);
});

test('ending a recipe that isn’t open releases its cooker', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const cooker = await cookBeef(kitchen);
  const id = kitchen.session()?.id ?? '';
  dispatch(v2.startSession({ recipe: salmon }));
  cooker.cancel();
  await pass(4);
  // The cooker has no cook any more, but it is still linked and reserved for the closed recipe.
  // This shows that the link depends on the recipe's record and not on a running cook.
  expect([cooker.isLinked, getReservedCookerId(getState(), getState().Process.uniqueProcesses[id])]).toEqual([
    true,
    cooker.id,
  ]);
  dispatch(v2.endRecipe({ sessionId: id }));
  await pass(10);
  expect([cooker.isLinked, getState().Process.uniqueProcesses[id]]).toEqual([false, undefined]);
  // Compares the object itself: ending a closed recipe must leave the open one alone.
  expect(kitchen.session()?.recipe).toBe(salmon);
});

test.each([false, true])(
  'after a power cut the interrupted step is cooked again, then the recipe continues where it was (app closed: %s)',
  async (isClosed) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const cooker = await cookBeef(kitchen);
    // The user has gone ahead to step 5 while the sear of step 2 continues. The power cut takes
    // the recipe back to step 2, and the repeated sear must then lead to step 5 again and not to
    // step 3.
    dispatch(v2.goToStep({ stepNumber: 5 }));
    await pass(2);
    cooker.setConnectivity({ isPluggedIn: false });
    await pass(20);
    if (isClosed) await kitchen.restart(5);
    await pass(10);
    cooker.setConnectivity({ isPluggedIn: true });
    await pass(20);
    expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
    // A recipe that was closed has to be opened and linked again by the user. In the other case
    // the recipe is still open, and the app restores the link itself.
    if (isClosed) {
      dispatch(v2.startSession({ recipe: beef }));
      dispatch(v2.connectDevice({ deviceId: cooker.id, modelNumber: 'TP21-6-WIFI' }));
      await pass(5);
    }
    expect([step(), kitchen.device()?.connectionStatus, cooker.isLinked]).toEqual([2, 'connected', true]);
    dispatch(v2.sendCookCommand());
    await pass(4);
    cooker.pressStart();
    await heatUp(kitchen, cooker);
    expect([step(), kitchen.error()]).toEqual([5, null]);
  },
);

test('a cooker that loses power between two cooks stays linked to its recipe', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 8, cooker, 'TP21-6-WIFI');
  // No cook is running, so the recipe loses nothing but the link, which the cooker forgets without
  // power. The app must restore it when the cooker returns, and must neither move the recipe nor
  // alert the user.
  cooker.cutPower(20);
  await kitchen.pass(2);
  expect(cooker.isLinked).toBe(false);
  await kitchen.pass(40);
  expect([cooker.isLinked, kitchen.device()?.connectionStatus, kitchen.step()]).toEqual([
    true,
    'connected',
    8,
  ]);
  expect(kitchen.getState().GlobalError.errors).toEqual({});
});

test('a cooker that gets a step after an unnoticed power cut stays linked to its recipe', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  // Changes the cooker's state directly, as a cut would that was too short for the app to notice.
  // The app then gets a report with the recipe's own cook but without a link. From this it
  // concludes that the cooker has forgotten the link, and sends it again.
  cooker.isLinked = false;
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(10);
  cooker.pressStart();
  await heatUp(kitchen, cooker);
  expect([cooker.isLinked, kitchen.device()?.connectionStatus, kitchen.step()]).toEqual([
    true,
    'connected',
    3,
  ]);
  // A second cut, which the app does notice. The relinked cooker must be treated like any other:
  // the recipe returns from step 3 to step 2, with one alert.
  cooker.cutPower(5);
  await kitchen.pass(20);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
  expect(kitchen.step()).toBe(2);
});

test('a cooker that the user takes out of its recipe soon after a power cut isn’t linked again', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 8, cooker, 'TP21-6-WIFI');
  cooker.cutPower(5);
  await kitchen.pass(15);
  expect(cooker.isLinked).toBe(true);
  // A missing link shortly after a power cut could mean that the cooker has forgotten it. Here the
  // link was already restored and then removed by a person, so this report must unlink the cooker
  // and not link it once more.
  cooker.handle({ press: 'leaveRecipe' });
  await kitchen.pass(5);
  expect([cooker.isLinked, kitchen.device()?.connectionStatus]).toEqual([false, 'disconnected']);
});

test.each([
  ['', () => () => {}, 'cook_interrupted'],
  // Without a network, the app can't know whether a user ended the cook, so the alert leaves the reason open.
  [' while the phone was offline', (kitchen: Kitchen) => kitchen.loseNetwork(), 'cook_unclear'],
])('a roast whose oven lost power for a moment%s is offered again', async (_, disturb, alertCode) => {
  const kitchen = await openKitchen();
  const { pass, step } = kitchen;
  const oven = await roastSalmon(kitchen);
  expect(step()).toBe(4);
  // Returns the function that undoes the disturbance, which does nothing in the first row. In the
  // second row the network returns after the oven does, so the phone misses the whole outage and
  // sees only that the cook is gone.
  const restoreNetwork = disturb(kitchen);
  oven.setConnectivity({ isPluggedIn: false });
  await pass(5);
  oven.setConnectivity({ isPluggedIn: true });
  await pass(5);
  restoreNetwork();
  await pass(20);
  expect([oven.cook, step()]).toEqual([undefined, 3]);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`${alertCode}_${oven.id}`]);
});

test.each(['is closed', 'sleeps'])(
  'a roast whose oven lost power while the app %s is offered again',
  async (appState) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const oven = await roastSalmon(kitchen);
    expect(step()).toBe(4);
    // The absence is started but not awaited, so the power cut falls into it. Both ways lead to
    // the alert that leaves the reason open, because the app was not there to see the oven
    // disappear.
    const reopened = appState === 'sleeps' ? kitchen.sleep(120) : kitchen.restart(120);
    oven.cutPower(5);
    await reopened;
    if (appState === 'is closed') dispatch(v2.startSession({ recipe: salmon }));
    await pass(20);
    expect([oven.cook, step()]).toEqual([undefined, 3]);
    expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_unclear_${oven.id}`]);
  },
);

test('a recipe resumes at its step, even if the oven loses power again while it preheats', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  const roast = async () => {
    dispatch(v2.sendCookCommand());
    await pass(4);
    oven.handle({ press: 'start' });
    await pass(4);
  };
  const insertFood = async () => {
    await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
    oven.handle({ press: 'start' });
    await pass(4);
  };
  await roast();
  await insertFood();
  dispatch(v2.advanceToNextStep());
  // The labels only describe the two rounds. In the first round the oven loses power with the food
  // inside, in the second while it heats up for the repeated roast. Both must return the recipe to
  // step 3.
  for (const _ of ['while it cooks', 'while it heats up']) {
    oven.cutPower(5);
    await pass(30);
    expect(step()).toBe(3);
    await roast();
  }
  await insertFood();
  // The user had advanced to step 5 before the first cut. That position has to survive the second
  // cut as well, although the recipe was at step 3 at that time. If it were stored again at each
  // cut, the recipe would resume too early.
  expect(step()).toBe(5);
});

test('a cancelled cook doesn’t count as interrupted if the cooker’s answer was lost', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  const at = kitchen.step();
  cooker.setConnectivity({ isOnWifi: false });
  kitchen.dispatch(v2.cancelCook());
  await kitchen.pass(5);
  // The phone's request gets no answer, and the cook ends on the cooker meanwhile. When the cooker
  // is back, the app sees a cook that ended early, but the user has asked for that. So the step
  // stays, and there is no alert.
  cooker.cancel();
  cooker.setConnectivity({ isOnWifi: true });
  await kitchen.pass(20);
  expect([kitchen.step(), kitchen.getState().GlobalError.errors]).toEqual([at, {}]);
});

test('a cooker whose reports are lost still stops within seconds, also after the app was reopened', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  const { broker } = kitchen.cloud;
  const publish = broker.publish.bind(broker);
  // Drops the cooker's own reports at the broker and lets all other messages pass. Commands
  // normally wait for a report. This test makes sure that the wait ends soon enough for a stop to
  // take effect within three seconds.
  broker.publish = (topic, ...rest) => {
    if (!topic.startsWith(`${cooker.id}/evt`)) publish(topic, ...rest);
  };
  kitchen.reopenApp();
  await kitchen.pass(10);
  kitchen.dispatch(v2.cancelCook());
  await kitchen.pass(3);
  expect(cooker.state).toBe('standby');
});

test('if the user has gone back to an earlier step, a power cut during the cook doesn’t move the recipe forward', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  // A power cut returns the recipe to the step that has to be repeated, which is step 2 here. The
  // user is already before it, at step 1, so moving there would skip a step. The alert is still
  // needed, because the cook was lost.
  kitchen.dispatch(v2.goToStep({ stepNumber: 1 }));
  cooker.cutPower(20);
  await kitchen.pass(60);
  expect(kitchen.step()).toBe(1);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
});

/**
 * The steps are those for a hub: the probe is placed and selected, and then the cook starts
 * without a button on the appliance. After 60 seconds the recipe has advanced from step 7 to step
 * 8. The recipe is a parameter, so that a variant with the same steps can be used.
 */
async function grillChicken({ hubs, dispatch, pass, play }: Kitchen, recipe = chicken) {
  const hub = first(hubs);
  const probe = first(hub.probes);
  probe.move({ place: 'grill', food: 'chicken' });
  await pass(2);
  await play(recipe, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  dispatch(v2.sendCookCommand());
  await pass(60);
  return hub;
}

test('a hub starts to time the food’s rest when the user has taken the food off the heat', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const hub = await grillChicken(kitchen);
  const getProgress = () => [selectButtonType(getState()), selectWouldEndCookEarly(getState())];
  dispatch(v2.advanceToNextStep());
  expect(getProgress()).toEqual(['next', true]);
  const [cook] = hub.sessions;
  // Drives the hub alone until its own rules say that the food can come off. The loop depends on a
  // session that exists, which the helper above has started.
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await pass(10);
  expect(getProgress()).toEqual(['off_heat', true]);
  dispatch(v2.confirmFood());
  await pass(10);
  // The rest is timed by the hub with 900 seconds, so the phone offers no timer of its own. Until
  // it is over, advancing would still end the cook too early.
  expect([cook.rules.current?.timer, ...getProgress()]).toEqual([900, 'next', true]);
  first(hub.probes).move({ place: 'counter' });
  await pass(900);
  expect(getProgress()).toEqual(['next', false]);
});

test('the hub’s alert advances the recipe to the step where the food comes off the heat', async () => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  const [cook] = hub.sessions;
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await kitchen.pass(10);
  // The recipe was at step 8. No action of the user is involved here, so the step from 8 to 9
  // comes from the hub's alert.
  expect([kitchen.step(), selectButtonType(kitchen.getState())]).toEqual([9, 'off_heat']);
});

test('a probe that is still hot from a steak doesn’t make the chicken count as done', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, play, step } = kitchen;
  const hub = first(kitchen.hubs);
  const probe = first(hub.probes);
  await kitchen.connectHubs();
  hub.setConnectivity({ isOnWifi: false });
  await play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  probe.move({ place: 'grill', food: 'steak' });
  // The user prepares the chicken in the meantime.
  await pass(120);
  // Heats the probe above the 165 at which the chicken is done, as the end of the test shows. Then
  // the food is changed. The first reading of the new cook is therefore already past its target.
  while (probe.internal < 187) probe.pass(5);
  probe.move({ food: 'chicken' });
  dispatch(v2.sendCookCommand());
  await pass(90);
  // The recipe is at step 8, as after any start, and not at step 9. The hot probe must cool down
  // in the chicken first, and only reaching the target from below completes the step.
  expect([hub.sessions.length, step()]).toEqual([1, 8]);
  while (probe.internal < 165) hub.pass(1, 60);
  await pass(10);
  expect(step()).toBe(9);
});

/** The chicken recipe with a timer in the step where the chicken comes off the heat. */
const timedChicken = JSON.parse(JSON.stringify(chicken), (_, value) =>
  value?.name === 'Take the chicken off' ? { ...value, timer_minutes: 15 } : value,
);

test.each<[string, (hub: Hub) => void]>([
  ['is switched off', (hub) => hub.setConnectivity({ isOnWifi: false })],
  ['loses power', (hub) => hub.cutPower(5)],
])('the phone offers a timer for resting the food if the hub %s after its alert', async (_, disturb) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const getProgress = () => [
    kitchen.step(),
    selectButtonType(getState()),
    selectMustStopAppliance(getState()),
  ];
  const hub = await grillChicken(kitchen, timedChicken);
  // Advances to step 9 before the food is done, so the step with the timer is already open when
  // the hub gives its alert and then disappears.
  dispatch(v2.advanceToNextStep());
  const [cook] = hub.sessions;
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await pass(10);
  disturb(hub);
  await pass(30);
  // Normally the hub times the rest. It is gone, so the phone offers the timer from the recipe,
  // and nothing has to be stopped. The cook had already reached its goal, so its loss raises no
  // alert.
  expect(getProgress()).toEqual([9, 'start_timer', false]);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a late list of the hub’s earlier cooks doesn’t end a new cook', async () => {
  const kitchen = await openKitchen();
  // Delay the hub's list of cooks, which the app requests before the start.
  first(kitchen.hubs).nextCommand = 'late';
  const hub = await grillChicken(kitchen);
  // The delayed list was made before the start and doesn't contain the new cook. If the app took
  // it for current, it would consider the cook lost and move the recipe back from step 8.
  expect([hub.sessions.length, kitchen.step(), kitchen.device()?.cookingStatus]).toEqual([1, 8, 'cooking']);
  expect(kitchen.getState().GlobalError.errors).toEqual({});
});

test('a probe’s cook can be started again after the hub was without power', async () => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  kitchen.dispatch(v2.advanceToNextStep());
  expect(kitchen.step()).toBe(9);
  hub.cutPower(20);
  await kitchen.pass(60);
  // The user was ahead at step 9. The recipe returns to step 7, where the cook is started, and not
  // to step 8, which needs a running probe.
  expect([kitchen.step(), hub.sessions]).toEqual([7, []]);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${hub.id}`]);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(5);
  expect([kitchen.step(), hub.sessions.length, kitchen.error()]).toEqual([9, 1, null]);
});

test('a cook that a hub loses just before its alert is offered again, even over Bluetooth', async () => {
  const kitchen = await openKitchen();
  await kitchen.connectHubs();
  first(kitchen.hubs).setConnectivity({ isOnWifi: false });
  const hub = await grillChicken(kitchen);
  // Stops one degree below the 165 at which the recipe advances. The food is almost done, but the
  // hub hasn't given its alert, so the cook must count as unfinished and be offered again.
  while (first(hub.probes).internal < 164) hub.pass(1, 60);
  await kitchen.pass(5);
  hub.cutPower(5);
  await kitchen.pass(60);
  expect(kitchen.step()).toBe(7);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_unclear_${hub.id}`]);
});

test.each([
  ['an oven', salmon, 5, 'TV11', []],
  // A hub starts without a Start button. The recipe has already advanced, so the user is alerted.
  ['a hub', chicken, 7, 'TV12', ['cook_interrupted']],
])('if %s loses power before it reports a new cook, the step is offered again', async (...row) => {
  const [, recipe, stepNumber, model, expectedAlerts] = row;
  const kitchen = await openKitchen();
  const { dispatch, pass, device } = kitchen;
  const hub = first(kitchen.hubs);
  const appliance = model === 'TV12' ? hub : first(kitchen.ovens);
  await kitchen.play(recipe, stepNumber, appliance, model);
  if (appliance === hub) {
    dispatch(v2.setSelectedProbe({ address: first(hub.probes).address, name: 'Probe 1' }));
  }
  const { take } = appliance;
  // The command is carried out and answered before the power fails, so the app believes in a
  // successful start that the appliance then forgets. Other commands pass without an effect on the
  // power. The list has two names because the oven and the hub use different ones.
  appliance.take = (name, data, answer) => {
    take.call(appliance, name, data, answer);
    if (!['cooking-session/start', 'start-session'].includes(name)) return;
    appliance.take = take;
    appliance.cutPower(20);
  };
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect([device()?.cookingStatus, kitchen.error()]).toEqual(['cooking', null]);
  await pass(30);
  expect(device()).toMatchObject({ cookingStatus: 'idle', hasSentCookCommand: false });
  // The hub's recipe had already advanced, so it has to go back. The oven's recipe still waited
  // for its Start button and simply stays.
  expect(kitchen.step()).toBe(stepNumber);
  expect(Object.values(kitchen.getState().GlobalError.errors).map(({ code }) => code)).toEqual(
    expectedAlerts,
  );
});

test.each([
  ['was done before', 7000, false],
  ['had hardly begun to cook', 300, true],
])('a hub loses power while the app is closed: the chicken %s', async (_, cookedSec, isAlerted) => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  const { id: sessionId = '' } = kitchen.session() ?? {};
  const reopening = kitchen.restart(7200);
  // The app is closed for 7200 seconds of simulated time, and the timer cuts the power in that
  // period. After 7000 seconds the chicken was done, so the recipe stays at step 8. After 300
  // seconds it wasn't, so the recipe returns to step 7.
  setTimeout(() => hub.cutPower(5), cookedSec * 1000);
  await reopening;
  await kitchen.pass(20);
  const { GlobalError, Process } = kitchen.getState();
  expect([Object.keys(GlobalError.errors), Process.uniqueProcesses[sessionId]?.stepNumber]).toEqual(
    // The alert leaves the reason open: the app can't know whether a user ended the cook.
    isAlerted ? [[`cook_unclear_${hub.id}`], 7] : [[], 8],
  );
});

/**
 * Ends the cook as other screens of the app do, by its process and without the recipe's own
 * action. The recipe has to notice from the outside that its cook is over.
 */
const endCookInApp = ({ dispatch, session }: Kitchen, { id: deviceId }: { id: string }) =>
  dispatch(processActionCreators.endCook({ deviceId, sessionId: session()?.id }));

test.each<[string, (kitchen: Kitchen, oven: Oven) => unknown, string[]]>([
  ['the door was open for too long', (_, oven) => oven.handle({ ending: 'doorOpen' }), []],
  ['the user cancelled it on the oven', (_, oven) => oven.handle({ press: 'cancel' }), ['cook_stopped']],
  ['the user ended the cook elsewhere in the app', endCookInApp, []],
  ['the oven lost power', (_, oven) => oven.cutPower(5), ['cook_interrupted']],
])('a roast that stopped too early is offered again for the remaining time: %s', async (...row) => {
  const [, endEarly, expectedAlerts] = row;
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  expect(step()).toBe(4);
  // Makes the cook longer than the recipe says. With a recipe time of T, about T + 600 - 300
  // seconds are left after the next pause, which differs from T by 300. If the repeated step
  // simply used the recipe's time, the comparison at the end would fail.
  oven.cook?.addTime(600);
  await pass(300);
  const left = oven.cook?.run.totalLeftSec() ?? 0;
  await endEarly(kitchen, oven);
  await pass(400);
  const alerts = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([step(), selectButtonType(getState()), alerts]).toEqual([3, 'start_cooking', expectedAlerts]);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(Math.abs((oven.cook?.run.totalLeftSec() ?? 0) - left)).toBeLessThan(5);
});

test('the interruption of a restarted roast is reported, even after a late report about the roast before it', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, actions, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  oven.handle({ ending: 'doorOpen' });
  await pass(5);
  const isOfOven = processActionCreators.notify.match;
  // Takes the oven's last report about the aborted roast. It is dispatched again a second after
  // the new start, as if it had been delayed. It must neither end the new cook in the app nor keep
  // a later interruption from being reported.
  const lateReport = actions.findLast((action) => isOfOven(action) && action.payload.deviceId === oven.id);
  dispatch(v2.sendCookCommand());
  await pass(1);
  if (lateReport) dispatch(lateReport);
  await pass(4);
  oven.handle({ press: 'start' });
  await pass(60);
  oven.cutPower(5);
  await pass(30);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['cook_interrupted']);
});

test.each<[string, (cooker: Cooker) => unknown, string[]]>([
  ['the cooker has failed', (cooker) => cooker.handle({ error: 8 }), ['oe_8']],
  ['the user cancelled it on the cooker', (cooker) => cooker.handle({ press: 'cancel' }), ['cook_stopped']],
])('a stew that stopped too early is offered again: %s', async (_, endEarly, expectedAlerts) => {
  const kitchen = await openKitchen();
  const { pass, step, getState } = kitchen;
  const cooker = await cookBeef(kitchen, 9);
  await pass(30);
  // Proves that the step had advanced to 10 before the failure, so the 9 in the final check is a
  // real step back.
  const cooked = step();
  endEarly(cooker);
  await pass(60);
  const alerts = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([cooked, step(), selectButtonType(getState()), alerts]).toEqual([
    10,
    9,
    'start_cooking',
    expectedAlerts,
  ]);
});

test.each([
  ['is offered again if later steps need it', 4, [2, 'start_cooking']],
  ['isn’t offered again after its last step', 6, [6, 'next']],
])('searing that a user stops on the cooker %s', async (_, stepNumber, expected) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const cooker = await cookBeef(kitchen);
  await pass(1000);
  // The sear serves steps 2 to 6. At step 4 the pan is still needed, so the recipe returns to step
  // 2. At step 6 nothing depends on it any more, so a stop there is a normal end.
  dispatch(v2.goToStep({ stepNumber }));
  await pass(5);
  expect(cooker.state).toBe('cooking');
  cooker.handle({ press: 'cancel' });
  await pass(10);
  expect([step(), selectButtonType(getState())]).toEqual(expected);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a user who restarts a roast is alerted if it is ended on the oven a moment later', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  // The app remembers that the user has ended this cook, to avoid an alert. That memory must not
  // cover the next cook, which starts three seconds later under the same recipe and is ended on
  // the oven.
  endCookInApp(kitchen, oven);
  await pass(3);
  dispatch(v2.sendCookCommand());
  await pass(3);
  oven.handle({ press: 'start' });
  await pass(3);
  oven.handle({ press: 'cancel' });
  await pass(10);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['cook_stopped']);
});

test('a probe’s cook that was ended elsewhere in the app can be started again', async () => {
  const kitchen = await openKitchen();
  const { hubs, dispatch, pass, play, step, getState } = kitchen;
  const hub = first(hubs);
  await play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: first(hub.probes).address, name: '' }));
  dispatch(v2.sendCookCommand());
  await pass(10);
  expect([step(), hub.sessions.length]).toEqual([8, 1]);
  endCookInApp(kitchen, hub);
  await pass(20);
  expect([step(), selectButtonType(getState()), hub.sessions]).toEqual([7, 'start_cooking', []]);
});

test('the cook of an unplugged oven can be dismissed once the oven can’t be heating any more', async () => {
  const kitchen = await openKitchen();
  const oven = await roastSalmon(kitchen);
  oven.setConnectivity({ isPluggedIn: false });
  const show = vi.spyOn(toasts, 'show');
  await kitchen.pass(60);
  // The oven has been away for a minute and could still be on, for example if it had only lost its
  // network. The cook must therefore stay visible, and the failed stop shows a message.
  endCookInApp(kitchen, oven);
  await kitchen.pass(40);
  expect([kitchen.cooks().length, show.mock.calls.length]).toEqual([1, 1]);
  await kitchen.pass(1800);
  endCookInApp(kitchen, oven);
  await kitchen.pass(1);
  // After another 1800 seconds the same action removes the cook within one second, without waiting
  // for an answer. The recipe returns to step 3. The message count stays at 1, so no second
  // failure is shown later.
  expect([kitchen.cooks().length, kitchen.step()]).toEqual([0, 3]);
  await kitchen.pass(40);
  expect([kitchen.cooks().length, show.mock.calls.length]).toEqual([0, 1]);
});

test('if the hub was offline when its recipe ended, its probe can be released when the hub is back online', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const hub = await grillChicken(kitchen);
  const sessionId = session()?.id ?? '';
  hub.setConnectivity({ isOnWifi: false });
  await pass(5);
  dispatch(v2.endSession());
  await pass(30);
  // The recipe's end removes the cook from the app, although the hub couldn't be told. Once the
  // hub reports it again, the cook reappears with the recipe's name, so the user can recognise and
  // end it.
  expect(kitchen.cooks()).toEqual([]);
  hub.setConnectivity({ isOnWifi: true });
  await pass(30);
  expect(kitchen.cooks()).toMatchObject([{ sessionId, deviceId: hub.id, recipeName: expect.any(String) }]);
  dispatch(getEndRecipeOrCookAction(kitchen.getState(), { deviceId: hub.id, sessionId }));
  await pass(10);
  expect([hub.sessions, kitchen.cooks()]).toEqual([[], []]);
});

// The callbacks take an unknown value and cast it, because the rows of one table need a common
// type while each appliance is stopped in its own way.
test.each([
  ['an oven', roastSalmon, (oven: unknown) => (oven as Oven).handle({ press: 'cancel' })],
  ['a cooker', cookBeef, (cooker: unknown) => (cooker as Cooker).cancel()],
  ['a hub', grillChicken, (hub: unknown) => (hub as Hub).endSession('*')],
])(
  'if %s was offline when its recipe ended, the later end of its cook is reported once',
  async (_, cook, stop) => {
    const kitchen = await openKitchen();
    const appliance = await cook(kitchen);
    appliance.setConnectivity({ isOnWifi: false });
    await kitchen.pass(5);
    kitchen.dispatch(v2.endSession());
    await kitchen.pass(40);
    appliance.setConnectivity({ isOnWifi: true });
    await kitchen.pass(30);
    expect(kitchen.cooks()).toMatchObject([{ deviceId: appliance.id }]);
    stop(appliance);
    await kitchen.pass(10);
    expect(kitchen.cooks()).toEqual([]);
    // Counts the reports over the whole test. The offline phase, the late return of the cook and
    // its actual end must together produce one report and not one for each.
    expect(kitchen.actions.filter(processActionCreators.reportCookEnded.match)).toHaveLength(1);
  },
);

test('a cooker stays linked to its new recipe if the old one releases it late', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  // Delays the next command, so something sent for the old recipe reaches the cooker after the new
  // recipe has been linked. The changed name makes the second recipe a different one with its own
  // session.
  cooker.nextCommand = 'late';
  dispatch(v2.endSession());
  await kitchen.play({ ...beef, name: 'Beef again' }, 1, cooker, 'TP21-6-WIFI');
  await pass(20);
  expect([cooker.state, cooker.isLinked]).toEqual(['standby', true]);
});

test('a cooker that is back online is linked once, however often the recipe was restarted', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  cooker.setConnectivity({ isOnWifi: false });
  // Each round leaves an attempt to link and an attempt to release that both wait for the cooker.
  // A newer attempt for the same cooker and direction replaces the older one, and a release gives
  // up if the cooker is the open recipe's again.
  for (let time = 0; time < 3; time += 1) {
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    await kitchen.pass(5);
    kitchen.dispatch(v2.endSession());
    await kitchen.pass(5);
  }
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  await kitchen.pass(5);
  // Cleared just before the cooker returns, so the count covers what the waiting attempts send.
  // One request shows that a single attempt was left.
  kitchen.sentRequests.length = 0;
  cooker.setConnectivity({ isOnWifi: true });
  await kitchen.pass(20);
  expect(kitchen.sentRequests.filter((request) => request.includes('/set_setting/'))).toHaveLength(1);
  expect(cooker.isLinked).toBe(true);
});

test('a cook that continued after its recipe was ended belongs to the recipe again when the recipe is restarted', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  cooker.nextCommand = 'refused';
  dispatch(v2.endSession());
  await pass(20);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  // The refused stop leaves the cook running with the id of the ended recipe. Starting the recipe
  // again must use that id, or the cook would count as someone else's.
  expect([kitchen.session()?.id, kitchen.device()?.cookingStatus]).toEqual([
    cooker.cook.session_id,
    'cooking',
  ]);
});

test('a cook whose cooker missed the command to stop stays visible, also after a restart of the app', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  cooker.nextCommand = 'ignored';
  dispatch(v2.endSession());
  // One second is less than the stop command needs to fail, so the app closes while it is still
  // open whether the cook has ended.
  await pass(1);
  await kitchen.restart(5);
  await pass(10);
  expect(kitchen.cooks()).toMatchObject([{ deviceId: cooker.id }]);
  cooker.cancel();
  await pass(10);
  // The release waits until the cooker is idle, so the link disappears after the cook has ended
  // and not while it runs.
  expect([kitchen.cooks(), cooker.isLinked]).toEqual([[], false]);
});

test.each([0, 30])(
  'a cooker that was offline when its recipe ended is released later (app closed for %i s)',
  async (closedSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    cooker.setConnectivity({ isOnWifi: false });
    dispatch(v2.endSession());
    await pass(30);
    // Without a restart, the waiting attempt sends the release when the cooker is back. After a
    // restart that attempt is gone, and the app uses the stored note that a release is still owed.
    if (closedSec) await kitchen.restart(closedSec);
    await pass(10);
    expect(cooker.isLinked).toBe(true);
    cooker.setConnectivity({ isOnWifi: true });
    await pass(10);
    expect(cooker.isLinked).toBe(false);
  },
);

test('several timers run at the same time, also while the phone sleeps', async () => {
  const { dispatch, getState, pass, sleep, actions } = await openKitchen();
  const steps = [10, 4, 1].map((timer_minutes) => ({ text: 'Wait', timer_minutes }));
  dispatch(v2.startSession({ recipe: { name: 'Tea', 'torvel:instructions': [{ steps }] } }));
  const [first, second, third] = [1, 2, 3].map((step) => ({ timerId: `timer-step-${step}` }));
  if (!first || !second || !third) return;
  const left = () => Object.values(selectTimers(getState())).map(({ remainingSeconds }) => remainingSeconds);
  dispatch(v2.startTimer(first));
  await pass(5);
  dispatch(v2.startTimer(second));
  dispatch(v2.startTimer(third));
  await pass(55);
  // The first timer has run for 60 seconds: 600 - 60 = 540. The others started five seconds later:
  // 240 - 55 = 185 and 60 - 55 = 5.
  expect(left()).toEqual([540, 185, 5]);
  dispatch(v2.pauseTimer(second));
  await sleep(180);
  await pass(1);
  // Another 181 seconds have passed: 540 - 181 = 359. The paused timer keeps its 185, and the
  // third one stops at 0 and doesn't go below it.
  expect(left()).toEqual([359, 185, 0]);
  await pass(60);
  expect(actions.filter(v2.timerFinished.match).map(({ payload }) => payload)).toEqual([third]);
});

test('setting the phone’s clock back doesn’t make a timer longer', async () => {
  const { dispatch, getState, pass, setClock } = await openKitchen();
  const step = { text: 'Sear', timer_minutes: 4 };
  setClock(600_000);
  dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps: [step] }] } }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  await pass(60);
  setClock(0);
  await pass(60);
  // The timer has run for 120 of its 240 seconds. An end time on the phone's clock alone would
  // leave 120 + 600 = 720 seconds, since the clock went back by ten minutes.
  expect(Object.values(selectTimers(getState()))).toMatchObject([{ remainingSeconds: 120 }]);
});

test('setting the phone’s clock doesn’t affect a timer whose recipe is closed', async () => {
  const { dispatch, getState, pass, restart, setClock } = await openKitchen();
  const recipe = { name: 'Steak', 'torvel:instructions': [{ steps: [{ text: 'Rest', timer_minutes: 10 }] }] };
  dispatch(v2.startSession({ recipe }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  await pass(60);
  await restart(60);
  // Changes the clock after the app has reopened but before the recipe is, so the stored timer has
  // to be corrected without an open session. The three minutes that really passed leave 600 - 180
  // = 420 seconds.
  setClock(3600_000);
  await pass(60);
  dispatch(v2.startSession({ recipe }));
  expect(Object.values(selectTimers(getState()))).toMatchObject([
    { status: 'running', remainingSeconds: 420 },
  ]);
});

test('timers stay correct if the phone turns off just after its clock was corrected', async () => {
  const { dispatch, getState, reopenApp, pass, restart, setClock } = await openKitchen();
  const steps = [1, 10].map((timer_minutes) => ({ text: 'Rest', timer_minutes }));
  const recipe = { name: 'Steak', 'torvel:instructions': [{ steps }] };
  setClock(3600_000);
  dispatch(v2.startSession({ recipe }));
  for (const step of [1, 2]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
  await pass(70);
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  setClock(0);
  reopenApp();
  // The phone turns off without the usual chance to save, so the correction of the clock must
  // already be stored. The second timer has then run for 70 + 50 = 120 seconds, which leaves 480.
  // The first one ended before.
  await restart(50, { isSudden: true });
  schedule.mockClear();
  dispatch(v2.startSession({ recipe }));
  expect(Object.values(selectTimers(getState()))).toMatchObject([
    { status: 'finished' },
    { status: 'running', remainingSeconds: 480 },
  ]);
  await pass(2);
  // The notification's id has the timer's id as its second word. The mock was cleared before the
  // recipe opened, so this shows that the finished timer isn't scheduled again.
  expect(schedule.mock.calls.map(([{ id }]) => id.split(' ')[1])).toEqual(['timer-step-2']);
});

test('the user is notified of a timer that ends while the phone’s clock is set back', async () => {
  const { dispatch, pass, setClock } = await openKitchen();
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  const cancel = vi.spyOn(notifications, 'cancel').mockResolvedValue();
  const step = { text: 'Rest', timer_minutes: 1 };
  dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps: [step] }] } }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  // Stops a tenth of a second before the timer ends, so the change of the clock and the end of the
  // timer fall together.
  await pass(59.9);
  setClock(-3600_000);
  await pass(2);
  const now = Date.now();
  // A notification that kept its old time would be due an hour later by the changed clock. The
  // last one scheduled must be due by now, and it must not have been cancelled when the timer
  // finished.
  expect(schedule.mock.lastCall?.[1]).toBeLessThanOrEqual(now);
  expect(cancel).not.toHaveBeenCalled();
});

/**
 * Replaces the phone's notification scheduler. `getSecondsLeft` returns the seconds until each scheduled notification.
 */
function simulateScheduler() {
  const reminders = new Map<string, number>();
  // Stores the time under the notification's id, so scheduling the same id again replaces the
  // earlier time and doesn't add a second entry.
  vi.spyOn(notifications, 'schedule').mockImplementation(
    async ({ id }, time) => void reminders.set(id, time),
  );
  vi.spyOn(notifications, 'cancel').mockImplementation(async (id) => void reminders.delete(id));
  vi.spyOn(notifications, 'getScheduledIds').mockImplementation(async () => [...reminders.keys()]);
  // Measured against the phone's current clock and rounded to whole seconds. The order is that of
  // scheduling, and a notification whose time has passed gives a negative number.
  const getSecondsLeft = () => [...reminders.values()].map((time) => Math.round((time - Date.now()) / 1000));
  return { reminders, getSecondsLeft };
}

test('a notification is scheduled for a timer’s end, and the timer continues in a closed app', async () => {
  const { dispatch, getState, pass, restart } = await openKitchen();
  const { reminders, getSecondsLeft } = simulateScheduler();
  const steps = [10, 4, 1].map((timer_minutes) => ({ text: 'Wait', timer_minutes }));
  const recipe = { name: 'Tea', 'torvel:instructions': [{ steps }] };
  dispatch(v2.startSession({ recipe }));
  for (const step of [1, 2, 3]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
  await pass(10);
  expect(getSecondsLeft()).toEqual([590, 230, 50]);
  dispatch(v2.pauseTimer({ timerId: 'timer-step-2' }));
  dispatch(v2.adjustTimer({ timerId: 'timer-step-1', adjustSeconds: 60 }));
  await pass(10);
  // The second timer is paused, so it has no notification. The first one has 590 + 60 - 10 = 640
  // seconds left and the third one 50 - 10 = 40. They are sorted because the change can alter
  // their order.
  expect(getSecondsLeft().sort()).toEqual([40, 640]);
  dispatch(v2.adjustTimer({ timerId: 'timer-step-3', adjustSeconds: -60 }));
  await pass(1);
  expect(getSecondsLeft()).toEqual([639]);

  await restart(60);
  // Empties the scheduler, so what is found afterwards was scheduled by the reopened recipe. The
  // first timer has 639 - 60 - 2 = 577 seconds left. The paused one keeps its 230 and gets no
  // notification.
  reminders.clear();
  dispatch(v2.startSession({ recipe }));
  await pass(2);
  const timers = Object.values(selectTimers(getState()));
  expect(timers.map(({ status, remainingSeconds }) => [status, remainingSeconds])).toEqual([
    ['running', 577],
    ['paused', 230],
    ['finished', 0],
  ]);
  // Timers that have ended aren't scheduled again.
  expect(getSecondsLeft()).toEqual([577]);
  dispatch(v2.endSession());
  await pass(1);
  expect(getSecondsLeft()).toEqual([]);
});

test('a timer’s notification stays scheduled when the user starts another recipe', async () => {
  const { dispatch, pass, session } = await openKitchen();
  const { getSecondsLeft } = simulateScheduler();
  const rest = (name: string, timer_minutes: number) => ({
    name,
    'torvel:instructions': [{ steps: [{ text: 'Rest', timer_minutes }] }],
  });
  const begin = async (recipe: object) => {
    dispatch(v2.startSession({ recipe }));
    dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
    await pass(10);
  };
  await begin(rest('Steak', 10));
  await begin(rest('Bread', 20));
  // The first timer has run for both pauses, 600 - 20 = 580, and the second one for its own, 1200
  // - 10 = 1190. Both recipes use the same timer id, so the notifications must also be told apart
  // by recipe.
  expect(getSecondsLeft()).toEqual([580, 1190]);
  dispatch(v2.endSession());
  await pass(1);
  expect([session(), getSecondsLeft()]).toEqual([null, [579]]);

  // The user reopens the first recipe and ends it.
  dispatch(v2.startSession({ recipe: rest('Steak', 10) }));
  await pass(1);
  expect(getSecondsLeft()).toEqual([578]);
  dispatch(v2.endSession());
  await pass(1);
  expect(getSecondsLeft()).toEqual([]);
});

// In the first two rows 1 + 39 + 10 = 50 seconds pass, which leaves 10 and 550. In the third row
// it is 90 seconds: the second timer has 510 left, and the first one ended while the app was
// closed. Its -10 means that its notification was due when the app reopened, ten seconds before
// the check.
test.each([
  ['ahead', 3600_000, [10, 550]],
  ['back', -3600_000, [10, 550]],
  ['back once the first timer has ended', -3600_000, [-10, 510], 40],
])(
  'timers of a closed recipe notify the user on time until the recipe is ended, with the phone’s clock set %s',
  async (_, clockChangeMs, expected, moreSec = 0) => {
    const { dispatch, pass, restart, session, setClock } = await openKitchen();
    reportClockChangeAtStart();
    const { getSecondsLeft } = simulateScheduler();
    const steps = [1, 10].map((timer_minutes) => ({ text: 'Rest', timer_minutes }));
    dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps }] } }));
    for (const step of [1, 2]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
    await pass(1);
    const { id: sessionId = '' } = session() ?? {};
    const reopening = restart(39 + moreSec);
    // The clock changes while the app is closed, so the running app can't see it happen. The check
    // at the start has to find it and move the notifications of a recipe that isn't open.
    setClock(clockChangeMs);
    await reopening;
    reportClockChangeAtStart();
    await pass(10);
    expect(getSecondsLeft()).toEqual(expected);
    // Ends the recipe by its id without opening it first, so the notifications have to be
    // cancelled from the stored record.
    dispatch(v2.endRecipe({ sessionId }));
    await pass(1);
    expect(getSecondsLeft()).toEqual([]);
  },
);
