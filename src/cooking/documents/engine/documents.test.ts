import type { UnknownAction } from '@reduxjs/toolkit';
import { expect, test, vi } from 'vitest';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import {
  selectButtonType,
  selectEndsTooSoon,
  selectMustStop,
} from '@/cooking/documents/session/actionButton';
import { heatingKindSelector, isPanHeatingSelector } from '@/cooking/documents/status/recipeCook';
import { notifications } from '@/platform/notifications';
import { recallClock } from '@/state/access/clock';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { getHeldCooker } from '@/state/guidedCookingV2/heldCooker';
import {
  selectConnectedDevice,
  selectCustomRecipesWithIds,
  selectIsLoading,
  selectSession,
  selectTimers,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { endRecipeOrCook, findOccupant } from '@/state/process/ending';
import { errorDrawerProcessesSelector } from '@/state/process/selectors';
import { selectCompletedStepsCount } from '@/state/unused/documentSelectors';
import { type Home, openHome } from '@/testing/soak/home';
import { toasts } from '@/ui/design/toast/toasts';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';
import { dishes } from '../../../../simulator/content/assistantRecipes';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const [salmon = {}, beef = {}, chicken = {}] = sampleRecipes;

/** Ann's kitchen, with what its player shows. */
async function openKitchen() {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const session = () => selectSession(home.getState());
  return {
    ...home,
    session,
    device: () => selectConnectedDevice(home.getState()),
    step: () => session()?.currentStepNumber,
    error: () => home.getState().GuidedCookingV2.error,
    cooks: () => Object.values(home.getState().Process.uniqueProcesses).filter(({ deviceId }) => deviceId),
    async play(recipe: object, stepNumber: number, { id: deviceId }: { id: string }, modelNumber: string) {
      home.dispatch(v2.startSession({ recipe }));
      home.dispatch(v2.connectDevice({ deviceId, modelNumber }));
      home.dispatch(v2.goToStep({ stepNumber }));
      await home.pass(2);
    },
  };
}
type Kitchen = Awaited<ReturnType<typeof openKitchen>>;

const first = <Item>([item]: readonly Item[]): Item => {
  if (!item) throw new Error('There is none');
  return item;
};

async function passUntil({ pass }: Pick<Home, 'pass'>, isReached: () => boolean) {
  for (let tries = 0; tries < 600 && !isReached(); tries += 1) await pass(1);
  expect(isReached()).toBe(true);
}

/** Soon the pan is hot, and the next step says what to put in. */
async function heatUp({ pass }: Pick<Home, 'pass'>, cooker: Cooker) {
  while (cooker.state === 'preheating') cooker.pass(1, 1);
  await pass(4);
}

/** A cooker that cooks one of the beef's steps: it sears for the second one. */
async function cookBeef(kitchen: Kitchen, stepNumber = 2) {
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, stepNumber, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.pressStart();
  await heatUp(kitchen, cooker);
  return cooker;
}

/** An oven that has heated up for a step of the salmon, and roasts it. */
async function roastSalmon(kitchen: Kitchen, stepNumber = 3) {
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
const rice = { device_category: 'TP21', parameters: { cooking_method: 'METHOD_RICE' } };
const ham = {
  device_category: 'TV11',
  appliance_code: 'tv11_smart_oven',
  function_code: 'roast',
  parameters: { temperature_f: 400 },
};

test('an appliance cooks for as long as somebody has said where the recipe doesn’t', async () => {
  const kitchen = await openKitchen();
  const [pot, oven] = [first(kitchen.cookers), first(kitchen.ovens)];
  await kitchen.play(dish(rice), 1, pot, 'TP21-6-WIFI');
  kitchen.dispatch(v2.sendCookCommand({ cookingTime: 720 }));
  await kitchen.pass(4);
  expect([pot.state, pot.cook.cooking_time]).toEqual(['pending', 720]);
  await kitchen.play(dish(ham), 1, oven, 'TV11');
  kitchen.dispatch(v2.sendCookCommand({ cookingTime: 1800 }));
  await kitchen.pass(4);
  expect(oven.cook?.run.settings).toMatchObject({ cooking_methods: [{ cooking_time: 1800 }] });
});

test('an oven cooks a step as it is written, and moves the recipe on once', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, session, device } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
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
  expect([step(), device()?.hasSentCookCommand, kitchen.error()]).toEqual([5, true, null]);
  // Else nobody would hear of trouble with it.
  expect(errorDrawerProcessesSelector(kitchen.getState())).toMatchObject([{ sessionId: session()?.id }]);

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
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(3);
  expect(step()).toBe(6);

  // The food still stands in the oven, and that isn't the next cook, also when that can't be begun.
  dispatch(v2.goToStep({ stepNumber: 3 }));
  oven.place({ isOnWifi: false });
  dispatch(v2.sendCookCommand());
  await pass(30);
  expect(kitchen.error()).toBe('Request timed out');
  oven.place({ isOnWifi: true });
  await pass(10);
  expect([oven.cook?.stage, step()]).toEqual(['complete', 3]);
  dispatch(v2.sendCookCommand());
  await pass(8);
  expect([oven.cook?.stage, step(), kitchen.error()]).toEqual(['start', 3, null]);
});

test('no food rests while its oven still cooks, which says what it waits for', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const oven = first(kitchen.ovens);
  const [thighs] = dishes;
  await kitchen.play(thighs?.recipe ?? {}, 3, oven, 'TV11');
  const look = () => [step(), selectButtonType(getState()), heatingKindSelector(getState())];
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(look()).toEqual([3, 'waiting', undefined]);
  oven.handle({ press: 'start' });
  await pass(4);
  // Who goes on now switches the oven off.
  expect([...look(), selectEndsTooSoon(getState())]).toEqual([3, 'next', 'oven', true]);
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  await pass(2);
  expect(look()).toEqual([3, 'insert_food', 'oven']);
  dispatch(v2.confirmFood());
  await pass(4);
  expect([oven.cook?.stage, ...look(), selectEndsTooSoon(getState())]).toEqual([
    'cooking',
    3,
    'next',
    'oven',
    true,
  ]);
  oven.cook?.addTime(-2000);
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(4);
  expect(look()).toEqual([4, 'start_timer', undefined]);
  // Their skin isn't crisp yet.
  dispatch(deviceActionCreators.addTime({ deviceId: oven.id, sessionId: kitchen.session()?.id ?? '' }));
  await pass(4);
  expect([oven.cook?.stage, ...look()]).toEqual(['cooking', 4, 'done', 'oven']);
});

test('a person who goes on while the oven heats is called back to it, and times nothing before the food is in', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  oven.handle({ press: 'start' });
  await pass(4);
  const look = () => [kitchen.step(), selectButtonType(getState()), selectEndsTooSoon(getState())];
  expect([oven.cook?.stage, ...look()]).toEqual(['preheat', 3, 'next', false]);
  dispatch(v2.advanceToNextStep());
  await pass(4);
  expect([oven.cook?.stage, ...look()]).toEqual(['preheat', 4, 'next', true]);
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  await pass(4);
  expect(look()).toEqual([4, 'insert_food', true]);
  dispatch(v2.confirmFood());
  await pass(4);
  expect([oven.cook?.stage, ...look()]).toEqual(['cooking', 4, 'start_timer', true]);
});

test('a person who goes on while the pan heats reads so until it is hot', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const pot = first(kitchen.cookers);
  await kitchen.play(beef, 2, pot, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  pot.pressStart();
  await pass(4);
  const look = () => [kitchen.step(), selectButtonType(getState()), isPanHeatingSelector(getState())];
  expect([...look(), selectEndsTooSoon(getState())]).toEqual([2, 'next', true, false]);
  dispatch(v2.advanceToNextStep());
  await pass(4);
  expect(look()).toEqual([3, 'next', true]);
  await heatUp(kitchen, pot);
  expect([pot.state, ...look()]).toEqual(['cooking', 3, 'next', false]);
});

test('a person who goes on while their pot waits, hot, for the food takes its cook along', async () => {
  const kitchen = await openKitchen();
  const { getState } = kitchen;
  const pot = first(kitchen.cookers);
  const sousVide = {
    instruction_type: 'START_COOK',
    device_category: 'TP21',
    appliance_code: 'tp21_smart_cooker',
    parameters: { cooking_method: 'METHOD_SOUS_VIDE', temperature_f: 130, cooking_time: 3600, final_step: 1 },
  };
  const steps = [{ appliance_instruction: sousVide }, { text: 'Sear the steak.' }].map((step, index) => ({
    step_number: index + 1,
    ...step,
  }));
  await kitchen.play({ name: 'Steak', 'torvel:instructions': [{ steps }] }, 1, pot, 'TP21-6-WIFI');
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(4);
  pot.pressStart();
  await passUntil(kitchen, () => pot.state === 'preheatDone');
  await kitchen.pass(4);
  const look = [selectButtonType(getState()), selectMustStop(getState()), selectEndsTooSoon(getState())];
  expect(look).toEqual(['next', true, true]);
});

test('a recipe whose last step cooks is done with it, and stays there', async () => {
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
  await passUntil(kitchen, () => selectCompletedStepsCount(kitchen.getState()) === 1);
  expect(kitchen.session()).toMatchObject({ currentStepNumber: 1, status: 'active' });
});

test('an oven that went by a probe goes by its clock for the next step', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device } = kitchen;
  const oven = first(kitchen.ovens);
  const probe = first(first(kitchen.hubs).probes);
  probe.put({ place: 'counter', food: 'steak' });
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
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(device()?.isProbeCooking).toBe(true);
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
  probe.put({ place: 'oven' });
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await pass(3);

  dispatch(v2.sendCookCommand());
  await pass(8);
  expect(oven.cook?.run.settings.probe).toBeUndefined();
  expect([kitchen.step(), device()?.cookingStatus, device()?.isProbeCooking]).toEqual([2, 'cooking', false]);
});

/** The steak that has nothing to do with the recipe. */
async function cookSteak({ dispatch, pass, hubs }: Kitchen) {
  const hub = first(hubs);
  const [steak, other] = hub.probes;
  if (!steak || !other) throw new Error('There are no probes');
  for (const probe of [steak, other]) probe.put({ place: 'grill', food: 'steak' });
  await pass(2);
  const data = { probe_address: steak.address, target_temp: 130, cooking_category: 2 };
  dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data }));
  await pass(5);
  return { hub, probe: other };
}

test('leaving a recipe ends the cook of its own probe', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const { hub, probe } = await cookSteak(kitchen);
  await kitchen.play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 2' }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect(kitchen.error()).toBe(null);
  expect(hub.sessions.map(({ id }) => id)).toEqual(['steak', session()?.id]);
  expect([kitchen.step(), kitchen.device()?.isProbeCooking]).toEqual([8, true]);

  dispatch(v2.endSession());
  expect(session()).toBe(null);
  await pass(5);
  expect(hub.sessions.map(({ id }) => id)).toEqual(['steak']);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak']);
});

test('a probe is free for the next cook when its own has ended at the hub', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session, device } = kitchen;
  const { hub, probe } = await cookSteak(kitchen);
  await kitchen.play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 2' }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  hub.endSession(session()?.id ?? '');
  await pass(5);
  expect(device()).toMatchObject({ cookingStatus: 'idle', isProbeCooking: false });
  dispatch(v2.goToStep({ stepNumber: 7 }));
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect([kitchen.error(), hub.sessions.length]).toEqual([null, 2]);
});

test('after the phone has closed the app, the recipe goes on where it was, and so do all cooks', async () => {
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
  expect(session()).toBe(null);
  expect(selectCustomRecipesWithIds(kitchen.getState())).toHaveLength(1);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak', id]);

  dispatch(v2.startSession({ recipe: salmon }));
  await pass(2);
  expect(session()).toMatchObject({
    id,
    currentStepNumber: 5,
    connectedDevice: { deviceId: oven.id, connectionStatus: 'connected', cookingStatus: 'cooking' },
  });
  expect(kitchen.getState().GuidedCookingV2.currentViewIndex).toBe(4);
  expect(selectCompletedStepsCount(kitchen.getState())).toBe(4);
  dispatch(v2.endSession());
  await pass(5);
  expect(oven.cook).toBeUndefined();
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual(['steak']);
  expect(Object.keys(kitchen.getState().Process.uniqueProcesses)).toEqual(['steak']);
});

test('a person who signs out leaves no recipe behind, whether it cooks or not', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = first(kitchen.ovens);
  dispatch(v2.startSession({ recipe: chicken }));
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(Object.keys(getState().Process.uniqueProcesses)).toHaveLength(2);
  dispatch(processActionCreators.clearAllProcesses());
  await pass(10);
  expect([getState().Process.uniqueProcesses, oven.cook]).toEqual([{}, undefined]);
});

test('an oven that can’t be told to stop stays in sight', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  const id = session()?.id;
  oven.place({ isOnWifi: false });
  await pass(1);
  const show = vi.spyOn(toasts, 'show');
  dispatch(v2.endSession());
  expect(session()).toBe(null);
  await pass(40);
  expect(kitchen.cooks().map(({ sessionId }) => sessionId)).toEqual([id]);
  expect(show).toHaveBeenCalledOnce();
  // Starting the recipe again is a new try.
  dispatch(v2.startSession({ recipe: salmon }));
  expect(kitchen.step()).toBe(1);
});

test('a guest whose access ends while they cook is asked for another oven', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device, getState, session } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 3, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(device()).toMatchObject({ connectionStatus: 'connected', cookingStatus: 'cooking' });
  dispatch(deviceActionCreators.updateDevice({ deviceId: oven.id, device: { role: 'CONTROL' } }));
  dispatch(deviceActionCreators.removeDevice({ deviceId: oven.id }));
  await pass(20);
  expect(getState().Device.uniqueDevices).not.toHaveProperty(oven.id);
  expect(device()).toMatchObject({ connectionStatus: 'disconnected', cookingStatus: 'idle' });
  // The recipe is still there when the phone closes the app.
  expect(getState().Process.uniqueProcesses).toHaveProperty(session()?.id ?? '');
});

test('a refused command is no start, and says why', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, device, error } = kitchen;
  const oven = first(kitchen.ovens);
  const settings = { cooking_methods: [{ cooking_method: 'METHOD_BAKE', cooking_time: 600 }] };
  oven.handle({ door: 'closed' });
  oven.start('bread', settings);
  oven.handle({ press: 'start' });
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(5);
  expect(error()).toBeTruthy();
  expect(device()).toMatchObject({ cookingStatus: 'idle', hasSentCookCommand: false });
  dispatch(v2.cancelCook());
  dispatch(v2.endSession());
  await pass(5);
  expect(oven.cook?.id).toBe('bread');
});

test('a step isn’t offered again that an oven has just taken, while it still shows a cook that it has broken off', async () => {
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
  oven.handle({ ending: 'heater' });
  await pass(5);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  await pass(1);
  // Else somebody presses once more, the oven refuses that, and the recipe forgets what it cooks.
  expect([device()?.cookingStatus, selectButtonType(getState())]).toEqual(['cooking', 'waiting']);
  await pass(10);
  expect([oven.cook?.id, selectButtonType(getState())]).toEqual([session()?.id, 'waiting']);
});

test('a cooker waits for its key, and works for the recipe until that ends', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, session } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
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
  dispatch(v2.endSession());
  await pass(5);
  expect(cooker.isLinked).toBe(false);
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test('a person who leaves while a command is on its way leaves no cook behind', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const oven = first(kitchen.ovens);
  await kitchen.play(salmon, 5, oven, 'TV11');
  dispatch(v2.sendCookCommand());
  dispatch(v2.endSession());
  await pass(20);
  expect(oven.cook).toBeUndefined();
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test('two appliances cook side by side for a recipe, and both stop with it', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const [oven, cooker] = [first(kitchen.ovens), first(kitchen.cookers)];
  const start = (device_category: string, instruction: object) => ({
    appliance_instruction: { instruction_type: 'START_COOK', device_category, ...instruction },
  });
  const toast = { function_code: 'toast', appliance_code: 'oven', parameters: { shade_level: 3 } };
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
  await passUntil(kitchen, () => step() === 2);
  dispatch(v2.connectDevice({ deviceId: cooker.id, modelNumber: 'TP21-6-WIFI' }));
  dispatch(v2.sendCookCommand());
  await pass(4);
  // What the oven does is no start of the cooker.
  expect([cooker.state, step()]).toEqual(['pending', 2]);
  cooker.handle({ press: 'start' });
  await pass(4);
  expect([cooker.state, step(), oven.cook?.stage]).toEqual(['cooking', 3, 'cooking']);
  expect(kitchen.cooks().map(({ deviceId }) => deviceId)).toEqual([oven.id, cooker.id]);

  // The first slices still lie in the oven.
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  dispatch(v2.connectDevice({ deviceId: oven.id, modelNumber: 'TV11' }));
  await pass(3);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([oven.cook?.stage, kitchen.error(), step(), cooker.state]).toEqual(['start', null, 3, 'cooking']);
  oven.handle({ press: 'start' });
  await passUntil(kitchen, () => step() === 4);
  dispatch(v2.endSession());
  await pass(5);
  expect([cooker.state, oven.cook]).toEqual(['standby', undefined]);
  expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
});

test.each(['the answer is lost', 'the phone closes the app'])(
  'a cooker that has taken a command moves the recipe on, also when %s',
  async (mishap) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step, device } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    const { take } = cooker;
    cooker.take = (name, data) => {
      cooker.take = take;
      cooker.place({ isOnWifi: false });
      take.call(cooker, name, data, () => {});
    };
    dispatch(v2.sendCookCommand());
    await passUntil(kitchen, () => cooker.state === 'pending');
    if (mishap === 'the answer is lost') {
      await pass(30);
      expect(kitchen.error()).toBeTruthy();
      cooker.place({ isOnWifi: true });
    } else {
      cooker.place({ isOnWifi: true });
      await kitchen.restart(5);
      dispatch(v2.startSession({ recipe: beef }));
    }
    await pass(8);
    expect([step(), device()?.cookingStatus, device()?.hasSentCookCommand]).toEqual([2, 'cooking', true]);
    cooker.handle({ press: 'start' });
    await heatUp(kitchen, cooker);
    expect(step()).toBe(3);
  },
);

/** An oven that still has what it has cooked for a later step, while somebody is back at the one that roasts. */
async function returnToRoast(kitchen: Kitchen) {
  const oven = await roastSalmon(kitchen, 5);
  await passUntil(kitchen, () => oven.cook?.stage === 'complete');
  await kitchen.pass(3);
  kitchen.dispatch(v2.goToStep({ stepNumber: 3 }));
  return oven;
}

test.each(['still shows', 'has put away'])(
  'a step whose oven was never told to begin it waits, also when the phone closes the app meanwhile and the oven %s the last one',
  async (last) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const oven = await returnToRoast(kitchen);
    oven.place({ isOnWifi: false });
    dispatch(v2.sendCookCommand());
    await pass(2);
    await kitchen.restart(5);
    if (last === 'has put away') oven.handle({ press: 'cancel' });
    dispatch(v2.startSession({ recipe: salmon }));
    await pass(2);
    oven.place({ isOnWifi: true });
    await pass(10);
    expect(step()).toBe(3);
    dispatch(v2.sendCookCommand());
    await pass(8);
    expect([oven.cook?.stage, step(), kitchen.error()]).toEqual(['start', 3, null]);
  },
);

test.each<[string, (oven: Oven) => void, outcome: unknown[]]>([
  ['hears nothing', (oven) => oven.place({ isOnWifi: false }), ['Request timed out', 'complete']],
  [
    'puts the last one away unheard',
    (oven) => {
      const { take } = oven;
      oven.take = (name, data) => {
        oven.take = take;
        take.call(oven, name, data, () => {});
      };
    },
    // Its next report says so, and it takes the new one.
    [null, 'start'],
  ],
])('a step isn’t done with the cook before it when its oven %s', async (_, happen, outcome) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const oven = await returnToRoast(kitchen);
  happen(oven);
  dispatch(v2.sendCookCommand());
  await pass(30);
  expect([kitchen.error(), oven.cook?.stage]).toEqual(outcome);
  oven.handle({ press: 'cancel' });
  oven.place({ isOnWifi: true });
  await pass(30);
  expect([oven.cook, step(), selectButtonType(kitchen.getState())]).toEqual([undefined, 3, 'start_cooking']);
});

/** The cook is begun, and then nothing more is heard of its appliance. */
function loseAnswer(
  appliance: Kitchen['ovens'][number] | Kitchen['cookers'][number] | Kitchen['hubs'][number],
) {
  const { take } = appliance;
  appliance.take = (name, data, answer) => {
    // A hub is asked what it has before.
    if (name.startsWith('get')) return take.call(appliance, name, data, answer);
    appliance.take = take;
    appliance.place({ isOnWifi: false });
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
  '%s that took a command unheard is seen when it is back, also by who has left the recipe %s',
  async (kind, _, waitSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const [oven, cooker, hub] = [first(kitchen.ovens), first(kitchen.cookers), first(kitchen.hubs)];
    const appliance = kind === 'an oven' ? oven : kind === 'a cooker' ? cooker : hub;
    if (appliance === oven) await kitchen.play(salmon, 5, oven, 'TV11');
    else if (appliance === cooker) await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    else {
      const { address } = first(hub.probes);
      first(hub.probes).put({ place: 'grill', food: 'steak' });
      await kitchen.play(chicken, 7, hub, 'TV12');
      dispatch(v2.setSelectedProbe({ address, name: 'Probe 1' }));
    }
    const id = kitchen.session()?.id;
    const findCooks = () => [oven.cook?.id, cooker.cook.session_id, ...hub.sessions.map((cook) => cook.id)];
    loseAnswer(appliance);
    dispatch(v2.sendCookCommand());
    await passUntil(kitchen, () => findCooks().includes(id));
    await pass(waitSec);
    dispatch(v2.endSession());
    await pass(30);
    // Somebody sees what the pot waits for.
    cooker.pressStart();
    appliance.place({ isOnWifi: true });
    await pass(40);
    expect(findCooks()).toContain(id);
    expect(kitchen.cooks()).toMatchObject([{ sessionId: id, deviceId: appliance.id }]);
    if (appliance !== cooker) return;
    cooker.cancel();
    await pass(10);
    expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
  },
);

test.each([0, 30])(
  'nothing is left of a recipe whose cooker never heard the command, with the app closed for %i s meanwhile',
  async (closedSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    cooker.nextCommand = 'ignored';
    dispatch(v2.sendCookCommand());
    await pass(30);
    expect(kitchen.error()).toBeTruthy();
    cooker.place({ isOnWifi: false });
    dispatch(v2.endSession());
    if (closedSec) await kitchen.restart(closedSec);
    await pass(40);
    cooker.place({ isOnWifi: true });
    await pass(10);
    expect(kitchen.getState().Process.uniqueProcesses).toEqual({});
  },
);

test('no other recipe is offered to who takes a cooker out of its recipe', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  await kitchen.pass(600);
  await passUntil(kitchen, () => cooker.state === 'cooking');
  cooker.handle({ press: 'leaveRecipe' });
  await kitchen.pass(20);
  expect(kitchen.actions.filter(globalErrorActionCreators.processErrorMessage.match)).toEqual([]);
});

test('a pot that comes back to its recipe still waits for its key with the step, which is done once it cooks', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState, step } = kitchen;
  const pot = first(kitchen.cookers);
  await kitchen.play(beef, 9, pot, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  pot.handle({ press: 'leaveRecipe' });
  await pass(4);
  expect(selectButtonType(getState())).toBe('link_device');
  dispatch(v2.connectDevice({ deviceId: pot.id, modelNumber: 'TP21-6-WIFI' }));
  await pass(4);
  expect([step(), selectButtonType(getState())]).toEqual([9, 'waiting']);
  pot.pressStart();
  await passUntil(kitchen, () => pot.state === 'cooking');
  await pass(2);
  expect(step()).toBe(10);
});

test.each([60, 1200])(
  'a step whose pot was done %i s before the phone woke up isn’t cooked again',
  async (seconds) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, sleep, getState, step } = kitchen;
    const pot = first(kitchen.cookers);
    await kitchen.play(beef, 9, pot, 'TP21-6-WIFI');
    dispatch(v2.sendCookCommand());
    await pass(4);
    expect(pot.state).toBe('pending');
    await sleep(4 * 3600 + seconds, 10_000, (passedSec) => passedSec === 10 && pot.pressStart());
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
])(
  'a person who %s a pot’s cook by two presses still has access to the pot, and hears of no failure',
  async (_, state, press) => {
    toasts.hide();
    const kitchen = await openKitchen();
    const { dispatch, pass, getState, error } = kitchen;
    const pot = await cookBeef(kitchen);
    for (let presses = 0; presses < 2; presses += 1) {
      dispatch(press(kitchen, pot.id));
      await pass(1);
    }
    expect([toasts.getShown(), error()]).toEqual([undefined, null]);
    await pass(10);
    expect([pot.state, getState().GlobalError.errors]).toEqual([state, {}]);
  },
);

/** Somebody else's phone has the pot now, and sears in it. */
async function handOver(cooker: Kitchen['cookers'][number], pass: Kitchen['pass']) {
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
  'a cooker that has gone over to another phone is left alone by a recipe that %s',
  async (way) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, device } = kitchen;
    const cooker = await cookBeef(kitchen);
    await handOver(cooker, way === 'sees it go' ? pass : kitchen.sleep);
    if (way === 'is closed meanwhile') {
      await kitchen.restart(5);
      dispatch(v2.startSession({ recipe: beef }));
    }
    await pass(30);
    expect(device()).toMatchObject({ connectionStatus: 'disconnected', cookingStatus: 'idle' });
    for (const act of [v2.pauseCooker(), v2.cancelCook(), v2.endSession()]) {
      dispatch(act);
      await pass(20);
      expect([cooker.cook.session_id, cooker.state, cooker.isLinked]).toEqual(['theirs', 'cooking', true]);
    }
    // Nor when it rests between two steps.
    cooker.cancel();
    await pass(20);
    expect(cooker.isLinked).toBe(true);
  },
);

test('a pot that somebody takes over from another phone’s recipe is theirs at once', async () => {
  const kitchen = await openKitchen();
  const { dispatch, getState, pass, device } = kitchen;
  const cooker = first(kitchen.cookers);
  await handOver(cooker, pass);
  dispatch(v2.startSession({ recipe: beef }));
  const deviceId = cooker.id;
  dispatch(endRecipeOrCook(getState(), { deviceId, sessionId: findOccupant(getState(), { deviceId }) }));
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
  'a recipe that is %s before its cooker could tell of another phone’s cook leaves that alone',
  async (what, act, away) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = await cookBeef(kitchen);
    if (what === 'left between two cooks') cooker.cancel();
    await pass(4);
    if (away === 'restart') {
      const isBack = kitchen.restart(20);
      await handOver(cooker, async () => {});
      await isBack;
      dispatch(v2.startSession({ recipe: beef }));
    } else await handOver(cooker, kitchen.sleep);
    dispatch(act());
    await pass(30);
    expect([cooker.cook.session_id, cooker.state, cooker.isLinked]).toEqual(['theirs', 'cooking', true]);
    expect(kitchen.error()).toBeNull();
  },
);

test('nothing is begun while a stop still waits for its cooker’s word, and then stopped by it', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  await kitchen.sleep(60);
  dispatch(v2.cancelCook());
  await pass(1);
  expect([cooker.state, selectIsLoading(kitchen.getState())]).toEqual(['pending', true]);
  await pass(10);
  expect([cooker.state, selectIsLoading(kitchen.getState())]).toEqual(['standby', false]);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([cooker.state, kitchen.device()?.cookingStatus]).toEqual(['pending', 'cooking']);
});

test('a cooker that doesn’t hear that its step was taken back still waits for its key', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  const button = () => selectButtonType(kitchen.getState());
  expect(button()).toBe('waiting');
  cooker.place({ isOnWifi: false, isInRange: false });
  await pass(20);
  dispatch(v2.cancelCook());
  await pass(40);
  expect([cooker.state, button(), step()]).toEqual(['pending', 'waiting', 2]);
  cooker.place({ isOnWifi: true });
  await pass(20);
  dispatch(v2.cancelCook());
  await pass(10);
  expect([cooker.state, button(), step()]).toEqual(['standby', 'start_cooking', 2]);
});

test('an appliance that wouldn’t stop for a step is told to cook the next one all the same', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const look = () => [kitchen.step(), selectButtonType(getState()), kitchen.error()];
  async function goOn(appliance: Cooker | Oven) {
    appliance.nextCommand = 'refused';
    dispatch(v2.cancelCook());
    dispatch(v2.advanceToNextStep());
    await pass(10);
    expect(look()).toEqual([expect.any(Number), 'start_cooking', expect.any(String)]);
    dispatch(v2.sendCookCommand());
    await pass(10);
  }
  const cooker = first(kitchen.cookers);
  await kitchen.play(dishes[1]?.recipe ?? {}, 1, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.pressStart();
  await pass(10);
  await goOn(cooker);
  expect([cooker.state, ...look()]).toEqual(['pending', 3, 'waiting', null]);
  dispatch(v2.endSession());
  await pass(10);

  const oven = await roastSalmon(kitchen);
  await goOn(oven);
  expect([oven.cook?.stage, ...look()]).toEqual(['start', 5, 'waiting', null]);
});

test.each<[string, (cooker: Cooker) => unknown]>([
  ['refuses to stop', (cooker) => (cooker.nextCommand = 'refused')],
  ['is away', (cooker) => cooker.place({ isOnWifi: false })],
])('a pot that %s for the next step still counts as cooking', async (_, happen) => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  kitchen.dispatch(v2.goToStep({ stepNumber: 9 }));
  happen(cooker);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(20);
  cooker.place({ isOnWifi: true });
  await kitchen.pass(30);
  const look = () => [cooker.state, kitchen.step(), kitchen.device()?.cookingStatus];
  expect(look()).toEqual(['cooking', 9, 'cooking']);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(10);
  expect([...look(), selectButtonType(kitchen.getState())]).toEqual(['pending', 9, 'cooking', 'waiting']);
});

test('nobody hears that a cook was stopped which the phone itself has ended for the next step', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  oven.nextCommand = 'refused';
  dispatch(v2.cancelCook());
  dispatch(v2.advanceToNextStep());
  await pass(10);
  const take = oven.take.bind(oven);
  oven.take = (name, data, answer) => {
    if (name.endsWith('start')) setTimeout(() => take(name, data, answer), 1000);
    else take(name, data, answer);
  };
  dispatch(v2.sendCookCommand());
  await pass(10);
  expect([oven.cook?.stage, kitchen.step(), getState().GlobalError.errors]).toEqual(['start', 5, {}]);
});

test('a step isn’t begun by the cook before it, which its pot was still to stop when the phone closed the app', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  dispatch(v2.goToStep({ stepNumber: 9 }));
  cooker.place({ isOnWifi: false });
  dispatch(v2.sendCookCommand());
  await pass(2);
  await kitchen.restart(5);
  dispatch(v2.startSession({ recipe: beef }));
  cooker.place({ isOnWifi: true });
  await pass(30);
  expect([cooker.state, kitchen.step(), selectButtonType(kitchen.getState())]).toEqual([
    'cooking',
    9,
    'start_cooking',
  ]);
});

test('a recipe whose cooker begins something else stays at its step', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, device } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect([cooker.state, device()?.cookingStatus]).toEqual(['pending', 'cooking']);
  cooker.takeCook({ category: 2, session_id: 'soup', cooking_method: 3, cooking_time: 1800 });
  cooker.pressStart();
  await pass(10);
  expect([cooker.state, step(), device()?.cookingStatus]).toEqual(['cooking', 2, 'idle']);
});

test('a cooker of a recipe that no page shows any more can be had back', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const cooker = await cookBeef(kitchen);
  const id = kitchen.session()?.id ?? '';
  dispatch(v2.startSession({ recipe: salmon }));
  cooker.cancel();
  await pass(4);
  expect([cooker.isLinked, getHeldCooker(getState(), getState().Process.uniqueProcesses[id])]).toEqual([
    true,
    cooker.id,
  ]);
  dispatch(v2.endRecipe({ sessionId: id }));
  await pass(10);
  expect([cooker.isLinked, getState().Process.uniqueProcesses[id]]).toEqual([false, undefined]);
  expect(kitchen.session()?.recipe).toBe(salmon);
});

test.each([false, true])(
  'a recipe whose cooker was without power cooks that step again, and goes on where it was (app closed: %s)',
  async (isClosed) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const cooker = await cookBeef(kitchen);
    dispatch(v2.goToStep({ stepNumber: 5 }));
    await pass(2);
    cooker.place({ isPluggedIn: false });
    await pass(20);
    if (isClosed) await kitchen.restart(5);
    await pass(10);
    cooker.place({ isPluggedIn: true });
    await pass(20);
    expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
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

test('a pot without power between two cooks stays with its recipe', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 8, cooker, 'TP21-6-WIFI');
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

test('a pot that takes a step after a power cut that nobody has heard of stays with its recipe', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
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
  cooker.cutPower(5);
  await kitchen.pass(20);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
  expect(kitchen.step()).toBe(2);
});

test('a pot that somebody takes out of its recipe soon after a power cut stays out', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 8, cooker, 'TP21-6-WIFI');
  cooker.cutPower(5);
  await kitchen.pass(15);
  expect(cooker.isLinked).toBe(true);
  cooker.handle({ press: 'leaveRecipe' });
  await kitchen.pass(5);
  expect([cooker.isLinked, kitchen.device()?.connectionStatus]).toEqual([false, 'disconnected']);
});

test.each([
  ['', () => () => {}, 'cook_interrupted'],
  // Somebody may as well have ended it.
  [', and whose phone had no network,', (kitchen: Kitchen) => kitchen.loseNetwork(), 'cook_unclear'],
])('a roast whose oven was without power for a moment%s is begun again', async (_, disturb, news) => {
  const kitchen = await openKitchen();
  const { pass, step } = kitchen;
  const oven = await roastSalmon(kitchen);
  expect(step()).toBe(4);
  const comeBack = disturb(kitchen);
  oven.place({ isPluggedIn: false });
  await pass(5);
  oven.place({ isPluggedIn: true });
  await pass(5);
  comeBack();
  await pass(20);
  expect([oven.cook, step()]).toEqual([undefined, 3]);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`${news}_${oven.id}`]);
});

test.each(['is closed', 'sleeps'])(
  'a roast whose oven was without power while the phone’s app %s is begun again',
  async (way) => {
    const kitchen = await openKitchen();
    const { dispatch, pass, step } = kitchen;
    const oven = await roastSalmon(kitchen);
    expect(step()).toBe(4);
    const isBack = way === 'sleeps' ? kitchen.sleep(120) : kitchen.restart(120);
    oven.cutPower(5);
    await isBack;
    if (way === 'is closed') dispatch(v2.startSession({ recipe: salmon }));
    await pass(20);
    expect([oven.cook, step()]).toEqual([undefined, 3]);
    expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_unclear_${oven.id}`]);
  },
);

test('a recipe goes on where it was, also when its oven loses the power once more while it heats up again', async () => {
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
  const putIn = async () => {
    await passUntil(kitchen, () => oven.cook?.stage === 'insertion');
    oven.handle({ press: 'start' });
    await pass(4);
  };
  await roast();
  await putIn();
  dispatch(v2.advanceToNextStep());
  for (const _ of ['while it cooks', 'while it heats up']) {
    oven.cutPower(5);
    await pass(30);
    expect(step()).toBe(3);
    await roast();
  }
  await putIn();
  expect(step()).toBe(5);
});

test('a pot that nobody heard stop was not interrupted when somebody wanted it to', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  const at = kitchen.step();
  cooker.place({ isOnWifi: false });
  kitchen.dispatch(v2.cancelCook());
  await kitchen.pass(5);
  cooker.cancel();
  cooker.place({ isOnWifi: true });
  await kitchen.pass(20);
  expect([kitchen.step(), kitchen.getState().GlobalError.errors]).toEqual([at, {}]);
});

test('a pot that hears the phone but isn’t heard stops as fast for a recipe, also after the phone was away', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  const { broker } = kitchen.cloud;
  const publish = broker.publish.bind(broker);
  broker.publish = (topic, ...rest) => {
    if (!topic.startsWith(`${cooker.id}/evt`)) publish(topic, ...rest);
  };
  kitchen.lookAtPhone();
  await kitchen.pass(10);
  kitchen.dispatch(v2.cancelCook());
  await kitchen.pass(3);
  expect(cooker.state).toBe('standby');
});

test('no step is left out because an appliance was without power that cooked for a later one', async () => {
  const kitchen = await openKitchen();
  const cooker = await cookBeef(kitchen);
  kitchen.dispatch(v2.goToStep({ stepNumber: 1 }));
  cooker.cutPower(20);
  await kitchen.pass(60);
  expect(kitchen.step()).toBe(1);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${cooker.id}`]);
});

/** The chicken's probe, once the hub watches it. */
async function grillChicken({ hubs, dispatch, pass, play }: Kitchen, recipe = chicken) {
  const hub = first(hubs);
  const probe = first(hub.probes);
  probe.put({ place: 'grill', food: 'chicken' });
  await pass(2);
  await play(recipe, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  dispatch(v2.sendCookCommand());
  await pass(60);
  return hub;
}

test('a hub counts the rest of food that somebody has taken off the heat', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const hub = await grillChicken(kitchen);
  const look = () => [selectButtonType(getState()), selectEndsTooSoon(getState())];
  dispatch(v2.advanceToNextStep());
  expect(look()).toEqual(['next', true]);
  const [cook] = hub.sessions;
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await pass(10);
  expect(look()).toEqual(['off_heat', true]);
  dispatch(v2.confirmFood());
  await pass(10);
  expect([cook.rules.current?.timer, ...look()]).toEqual([900, 'next', true]);
  first(hub.probes).put({ place: 'counter' });
  await pass(900);
  expect(look()).toEqual(['next', false]);
});

test('who has basted a chicken and put the phone away finds the step at which it comes off the heat once it is called', async () => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  const [cook] = hub.sessions;
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await kitchen.pass(10);
  expect([kitchen.step(), selectButtonType(kitchen.getState())]).toEqual([9, 'off_heat']);
});

test('a chicken stays on the grill whose probe is still hot from the last steak, until it is done itself', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, play, step } = kitchen;
  const hub = first(kitchen.hubs);
  const probe = first(hub.probes);
  await kitchen.meetHubs();
  hub.place({ isOnWifi: false });
  await play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: probe.address, name: 'Probe 1' }));
  probe.put({ place: 'grill', food: 'steak' });
  // Meanwhile somebody prepares the chicken.
  await pass(120);
  while (probe.internal < 187) probe.pass(5);
  probe.put({ food: 'chicken' });
  dispatch(v2.sendCookCommand());
  await pass(90);
  expect([hub.sessions.length, step()]).toEqual([1, 8]);
  while (probe.internal < 165) hub.pass(1, 60);
  await pass(10);
  expect(step()).toBe(9);
});

/** Its removal has a timer of its own. */
const timedChicken = JSON.parse(JSON.stringify(chicken), (_, value) =>
  value?.name === 'Take the chicken off' ? { ...value, timer_minutes: 15 } : value,
);

test.each<[string, (hub: Hub) => void]>([
  ['is switched off', (hub) => hub.place({ isOnWifi: false })],
  ['loses its power', (hub) => hub.cutPower(5)],
])('the phone counts the rest of a chicken whose hub %s when it has called', async (_, happen) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const look = () => [kitchen.step(), selectButtonType(getState()), selectMustStop(getState())];
  const hub = await grillChicken(kitchen, timedChicken);
  dispatch(v2.advanceToNextStep());
  const [cook] = hub.sessions;
  while (!cook?.rules.hasReachedRemoval) hub.pass(1, 60);
  await pass(10);
  happen(hub);
  await pass(30);
  expect(look()).toEqual([9, 'start_timer', false]);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a hub’s old list, which comes late, takes no chicken off the grill', async () => {
  const kitchen = await openKitchen();
  // It is asked for its cooks before it gets one.
  first(kitchen.hubs).nextCommand = 'late';
  const hub = await grillChicken(kitchen);
  expect([hub.sessions.length, kitchen.step(), kitchen.device()?.cookingStatus]).toEqual([1, 8, 'cooking']);
  expect(kitchen.getState().GlobalError.errors).toEqual({});
});

test('a chicken whose hub was without power is watched again', async () => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  kitchen.dispatch(v2.advanceToNextStep());
  expect(kitchen.step()).toBe(9);
  hub.cutPower(20);
  await kitchen.pass(60);
  expect([kitchen.step(), hub.sessions]).toEqual([7, []]);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_interrupted_${hub.id}`]);
  kitchen.dispatch(v2.sendCookCommand());
  await kitchen.pass(5);
  expect([kitchen.step(), hub.sessions.length, kitchen.error()]).toEqual([9, 1, null]);
});

test('a chicken that its hub loses a moment before the call is offered again, though the phone hears the hub by Bluetooth alone', async () => {
  const kitchen = await openKitchen();
  await kitchen.meetHubs();
  first(kitchen.hubs).place({ isOnWifi: false });
  const hub = await grillChicken(kitchen);
  while (first(hub.probes).internal < 164) hub.pass(1, 60);
  await kitchen.pass(5);
  hub.cutPower(5);
  await kitchen.pass(60);
  expect(kitchen.step()).toBe(7);
  expect(Object.keys(kitchen.getState().GlobalError.errors)).toEqual([`cook_unclear_${hub.id}`]);
});

test.each([
  ['an oven', salmon, 5, 'TV11', []],
  // A hub waits for nobody: the recipe is further by then.
  ['a hub', chicken, 7, 'TV12', ['cook_interrupted']],
])('%s that loses its power before it can tell of its cook is told again', async (...row) => {
  const [, recipe, stepNumber, model, news] = row;
  const kitchen = await openKitchen();
  const { dispatch, pass, device } = kitchen;
  const hub = first(kitchen.hubs);
  const appliance = model === 'TV12' ? hub : first(kitchen.ovens);
  await kitchen.play(recipe, stepNumber, appliance, model);
  if (appliance === hub) {
    dispatch(v2.setSelectedProbe({ address: first(hub.probes).address, name: 'Probe 1' }));
  }
  const { take } = appliance;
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
  expect(kitchen.step()).toBe(stepNumber);
  expect(Object.values(kitchen.getState().GlobalError.errors).map(({ code }) => code)).toEqual(news);
});

test.each([
  ['was done before', 7000, false],
  ['had hardly begun', 300, true],
])('a chicken whose hub is switched off while the app is closed %s', async (_, cookedSec, isTold) => {
  const kitchen = await openKitchen();
  const hub = await grillChicken(kitchen);
  const { id: sessionId = '' } = kitchen.session() ?? {};
  const isOpened = kitchen.restart(7200);
  setTimeout(() => hub.cutPower(5), cookedSec * 1000);
  await isOpened;
  await kitchen.pass(20);
  const { GlobalError, Process } = kitchen.getState();
  expect([Object.keys(GlobalError.errors), Process.uniqueProcesses[sessionId]?.stepNumber]).toEqual(
    // Nobody has heard whether somebody ended it.
    isTold ? [[`cook_unclear_${hub.id}`], 7] : [[], 8],
  );
});

const endHere = ({ dispatch, session }: Kitchen, { id: deviceId }: { id: string }) =>
  dispatch(processActionCreators.endCook({ deviceId, sessionId: session()?.id }));

test.each<[string, (kitchen: Kitchen, oven: Oven) => unknown, string[]]>([
  ['its door stood open', (_, oven) => oven.handle({ ending: 'doorOpen' }), []],
  ['somebody has pressed its key', (_, oven) => oven.handle({ press: 'cancel' }), ['cook_stopped']],
  ['somebody has ended its cook elsewhere in the app', endHere, []],
  ['its power has failed', (_, oven) => oven.cutPower(5), ['cook_interrupted']],
])('a roast whose oven has stopped before its time is offered again for the rest: %s', async (...row) => {
  const [, happen, news] = row;
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  expect(step()).toBe(4);
  // Somebody wants it browner than the recipe does.
  oven.cook?.addTime(600);
  await pass(300);
  const left = oven.cook?.run.wholeLeftSec() ?? 0;
  await happen(kitchen, oven);
  await pass(400);
  const alerts = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([step(), selectButtonType(getState()), alerts]).toEqual([3, 'start_cooking', news]);
  dispatch(v2.sendCookCommand());
  await pass(4);
  expect(Math.abs((oven.cook?.run.wholeLeftSec() ?? 0) - left)).toBeLessThan(5);
});

test('a roast that was begun again after its oven had broken off is missed, also when word of that came late', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, actions, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  oven.handle({ ending: 'doorOpen' });
  await pass(5);
  const isOfOven = processActionCreators.notify.match;
  const word = actions.findLast((action) => isOfOven(action) && action.payload.deviceId === oven.id);
  dispatch(v2.sendCookCommand());
  await pass(1);
  if (word) dispatch(word);
  await pass(4);
  oven.handle({ press: 'start' });
  await pass(60);
  oven.cutPower(5);
  await pass(30);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['cook_interrupted']);
});

test.each<[string, (cooker: Cooker) => unknown, string[]]>([
  ['it has failed', (cooker) => cooker.handle({ error: 8 }), ['oe_8']],
  ['somebody has pressed its key', (cooker) => cooker.handle({ press: 'cancel' }), ['cook_stopped']],
])('a stew whose pot has stopped before its time is offered again: %s', async (_, happen, news) => {
  const kitchen = await openKitchen();
  const { pass, step, getState } = kitchen;
  const cooker = await cookBeef(kitchen, 9);
  await pass(30);
  const cooked = step();
  happen(cooker);
  await pass(60);
  const alerts = Object.values(getState().GlobalError.errors).map(({ code }) => code);
  expect([cooked, step(), selectButtonType(getState()), alerts]).toEqual([10, 9, 'start_cooking', news]);
});

test.each([
  ['is offered again while steps go on with it', 4, [2, 'start_cooking']],
  ['was the last', 6, [6, 'next']],
])('searing that somebody stops at the pot %s', async (_, stepNumber, expected) => {
  const kitchen = await openKitchen();
  const { dispatch, pass, step, getState } = kitchen;
  const cooker = await cookBeef(kitchen);
  await pass(1000);
  dispatch(v2.goToStep({ stepNumber }));
  await pass(5);
  expect(cooker.state).toBe('cooking');
  cooker.handle({ press: 'cancel' });
  await pass(10);
  expect([step(), selectButtonType(getState())]).toEqual(expected);
  expect(getState().GlobalError.errors).toEqual({});
});

test('a person who has ended a roast and begins it anew hears that somebody else ends it a moment later', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, getState } = kitchen;
  const oven = await roastSalmon(kitchen);
  endHere(kitchen, oven);
  await pass(3);
  dispatch(v2.sendCookCommand());
  await pass(3);
  oven.handle({ press: 'start' });
  await pass(3);
  oven.handle({ press: 'cancel' });
  await pass(10);
  expect(Object.values(getState().GlobalError.errors).map(({ code }) => code)).toEqual(['cook_stopped']);
});

test('a chicken whose cook is ended elsewhere in the app can be watched again', async () => {
  const kitchen = await openKitchen();
  const { hubs, dispatch, pass, play, step, getState } = kitchen;
  const hub = first(hubs);
  await play(chicken, 7, hub, 'TV12');
  dispatch(v2.setSelectedProbe({ address: first(hub.probes).address, name: '' }));
  dispatch(v2.sendCookCommand());
  await pass(10);
  expect([step(), hub.sessions.length]).toEqual([8, 1]);
  endHere(kitchen, hub);
  await pass(20);
  expect([step(), selectButtonType(getState()), hub.sessions]).toEqual([7, 'start_cooking', []]);
});

test('a roast can be put away whose oven was unplugged, once it has no heat on any more', async () => {
  const kitchen = await openKitchen();
  const oven = await roastSalmon(kitchen);
  oven.place({ isPluggedIn: false });
  const show = vi.spyOn(toasts, 'show');
  await kitchen.pass(60);
  endHere(kitchen, oven);
  await kitchen.pass(40);
  expect([kitchen.cooks().length, show.mock.calls.length]).toEqual([1, 1]);
  await kitchen.pass(1800);
  endHere(kitchen, oven);
  await kitchen.pass(1);
  expect([kitchen.cooks().length, kitchen.step()]).toEqual([0, 3]);
  await kitchen.pass(40);
  expect([kitchen.cooks().length, show.mock.calls.length]).toEqual([0, 1]);
});

test('the probe of a recipe that ended without its hub can be had back when that is here again', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass, session } = kitchen;
  const hub = await grillChicken(kitchen);
  const sessionId = session()?.id ?? '';
  hub.place({ isOnWifi: false });
  await pass(5);
  dispatch(v2.endSession());
  await pass(30);
  expect(kitchen.cooks()).toEqual([]);
  hub.place({ isOnWifi: true });
  await pass(30);
  expect(kitchen.cooks()).toMatchObject([{ sessionId, deviceId: hub.id, recipeName: expect.any(String) }]);
  dispatch(endRecipeOrCook(kitchen.getState(), { deviceId: hub.id, sessionId }));
  await pass(10);
  expect([hub.sessions, kitchen.cooks()]).toEqual([[], []]);
});

test.each([
  ['an oven', roastSalmon, (oven: unknown) => (oven as Oven).handle({ press: 'cancel' })],
  ['a cooker', cookBeef, (cooker: unknown) => (cooker as Cooker).cancel()],
  ['a hub', grillChicken, (hub: unknown) => (hub as Hub).endSession('*')],
])('what %s cooks on for a recipe that was left without it is over once', async (_, cook, stop) => {
  const kitchen = await openKitchen();
  const appliance = await cook(kitchen);
  appliance.place({ isOnWifi: false });
  await kitchen.pass(5);
  kitchen.dispatch(v2.endSession());
  await kitchen.pass(40);
  appliance.place({ isOnWifi: true });
  await kitchen.pass(30);
  expect(kitchen.cooks()).toMatchObject([{ deviceId: appliance.id }]);
  stop(appliance);
  await kitchen.pass(10);
  expect(kitchen.cooks()).toEqual([]);
  expect(kitchen.actions.filter(processActionCreators.cookOver.match)).toHaveLength(1);
});

test('a cooker stays with the next recipe when the last one lets go of it late', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = first(kitchen.cookers);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  dispatch(v2.sendCookCommand());
  await pass(4);
  cooker.nextCommand = 'late';
  dispatch(v2.endSession());
  await kitchen.play({ ...beef, name: 'Beef again' }, 1, cooker, 'TP21-6-WIFI');
  await pass(20);
  expect([cooker.state, cooker.isLinked]).toEqual(['standby', true]);
});

test('a cooker that comes back is told once of a recipe that somebody has begun again and again meanwhile', async () => {
  const kitchen = await openKitchen();
  const cooker = first(kitchen.cookers);
  cooker.place({ isOnWifi: false });
  for (let time = 0; time < 3; time += 1) {
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    await kitchen.pass(5);
    kitchen.dispatch(v2.endSession());
    await kitchen.pass(5);
  }
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  await kitchen.pass(5);
  kitchen.asked.length = 0;
  cooker.place({ isOnWifi: true });
  await kitchen.pass(20);
  expect(kitchen.asked.filter((request) => request.includes('/set_setting/'))).toHaveLength(1);
  expect(cooker.isLinked).toBe(true);
});

test('a cooker that didn’t stop with its recipe still cooks for it when somebody begins it again', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  cooker.nextCommand = 'refused';
  dispatch(v2.endSession());
  await pass(20);
  await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
  expect([kitchen.session()?.id, kitchen.device()?.cookingStatus]).toEqual([
    cooker.cook.session_id,
    'cooking',
  ]);
});

test('a cooker that didn’t hear that its recipe is over stays in sight, also when the phone closes the app', async () => {
  const kitchen = await openKitchen();
  const { dispatch, pass } = kitchen;
  const cooker = await cookBeef(kitchen);
  cooker.nextCommand = 'ignored';
  dispatch(v2.endSession());
  await pass(1);
  await kitchen.restart(5);
  await pass(10);
  expect(kitchen.cooks()).toMatchObject([{ deviceId: cooker.id }]);
  cooker.cancel();
  await pass(10);
  expect([kitchen.cooks(), cooker.isLinked]).toEqual([[], false]);
});

test.each([0, 30])(
  'a cooker that is away when its recipe ends is free once it is back, with the app closed for %i s meanwhile',
  async (closedSec) => {
    const kitchen = await openKitchen();
    const { dispatch, pass } = kitchen;
    const cooker = first(kitchen.cookers);
    await kitchen.play(beef, 2, cooker, 'TP21-6-WIFI');
    cooker.place({ isOnWifi: false });
    dispatch(v2.endSession());
    await pass(30);
    if (closedSec) await kitchen.restart(closedSec);
    await pass(10);
    expect(cooker.isLinked).toBe(true);
    cooker.place({ isOnWifi: true });
    await pass(10);
    expect(cooker.isLinked).toBe(false);
  },
);

test('timers count side by side, also while the phone sleeps', async () => {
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
  expect(left()).toEqual([540, 185, 5]);
  dispatch(v2.pauseTimer(second));
  await sleep(180);
  await pass(1);
  expect(left()).toEqual([359, 185, 0]);
  await pass(60);
  expect(actions.filter(v2.timerFinished.match).map(({ payload }) => payload)).toEqual([third]);
});

test('a timer lasts no longer when somebody sets the phone’s clock back', async () => {
  const { dispatch, getState, pass, setClock } = await openKitchen();
  const step = { text: 'Sear', timer_minutes: 4 };
  setClock(600_000);
  dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps: [step] }] } }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  await pass(60);
  setClock(0);
  await pass(60);
  expect(Object.values(selectTimers(getState()))).toMatchObject([{ remainingSeconds: 120 }]);
});

test('a timer runs on as before when somebody sets the phone’s clock while its recipe is closed', async () => {
  const { dispatch, getState, pass, restart, setClock } = await openKitchen();
  const recipe = { name: 'Steak', 'torvel:instructions': [{ steps: [{ text: 'Rest', timer_minutes: 10 }] }] };
  dispatch(v2.startSession({ recipe }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  await pass(60);
  await restart(60);
  setClock(3600_000);
  await pass(60);
  dispatch(v2.startSession({ recipe }));
  expect(Object.values(selectTimers(getState()))).toMatchObject([
    { status: 'running', remainingSeconds: 420 },
  ]);
});

test('timers stay right when the phone goes out a moment after its clock was put right', async () => {
  const { dispatch, getState, lookAtPhone, pass, restart, setClock } = await openKitchen();
  const steps = [1, 10].map((timer_minutes) => ({ text: 'Rest', timer_minutes }));
  const recipe = { name: 'Steak', 'torvel:instructions': [{ steps }] };
  setClock(3600_000);
  dispatch(v2.startSession({ recipe }));
  for (const step of [1, 2]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
  await pass(70);
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  setClock(0);
  lookAtPhone();
  await restart(50, { isSudden: true });
  schedule.mockClear();
  dispatch(v2.startSession({ recipe }));
  expect(Object.values(selectTimers(getState()))).toMatchObject([
    { status: 'finished' },
    { status: 'running', remainingSeconds: 480 },
  ]);
  await pass(2);
  expect(schedule.mock.calls.map(([{ id }]) => id.split(' ')[1])).toEqual(['timer-step-2']);
});

test('the phone tells of a timer that ends while somebody sets its clock back', async () => {
  const { dispatch, pass, setClock } = await openKitchen();
  const schedule = vi.spyOn(notifications, 'schedule').mockResolvedValue();
  const cancel = vi.spyOn(notifications, 'cancel').mockResolvedValue();
  const step = { text: 'Rest', timer_minutes: 1 };
  dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps: [step] }] } }));
  dispatch(v2.startTimer({ timerId: 'timer-step-1' }));
  await pass(59.9);
  setClock(-3600_000);
  await pass(2);
  const now = Date.now();
  expect(schedule.mock.lastCall?.[1]).toBeLessThanOrEqual(now);
  expect(cancel).not.toHaveBeenCalled();
});

/** The phone's diary, and in how many seconds what stands in it comes. */
function openDiary() {
  const reminders = new Map<string, number>();
  vi.spyOn(notifications, 'schedule').mockImplementation(
    async ({ id }, time) => void reminders.set(id, time),
  );
  vi.spyOn(notifications, 'cancel').mockImplementation(async (id) => void reminders.delete(id));
  vi.spyOn(notifications, 'getScheduledIds').mockImplementation(async () => [...reminders.keys()]);
  const due = () => [...reminders.values()].map((time) => Math.round((time - Date.now()) / 1000));
  return { reminders, due };
}

test('the phone tells of a timer’s end, and a timer runs on while the app is closed', async () => {
  const { dispatch, getState, pass, restart } = await openKitchen();
  const { reminders, due } = openDiary();
  const steps = [10, 4, 1].map((timer_minutes) => ({ text: 'Wait', timer_minutes }));
  const recipe = { name: 'Tea', 'torvel:instructions': [{ steps }] };
  dispatch(v2.startSession({ recipe }));
  for (const step of [1, 2, 3]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
  await pass(10);
  expect(due()).toEqual([590, 230, 50]);
  dispatch(v2.pauseTimer({ timerId: 'timer-step-2' }));
  dispatch(v2.adjustTimer({ timerId: 'timer-step-1', adjustSeconds: 60 }));
  await pass(10);
  expect(due().sort()).toEqual([40, 640]);
  dispatch(v2.adjustTimer({ timerId: 'timer-step-3', adjustSeconds: -60 }));
  await pass(1);
  expect(due()).toEqual([639]);

  await restart(60);
  reminders.clear();
  dispatch(v2.startSession({ recipe }));
  await pass(2);
  const timers = Object.values(selectTimers(getState()));
  expect(timers.map(({ status, remainingSeconds }) => [status, remainingSeconds])).toEqual([
    ['running', 577],
    ['paused', 230],
    ['finished', 0],
  ]);
  // What is over has been told.
  expect(due()).toEqual([577]);
  dispatch(v2.endSession());
  await pass(1);
  expect(due()).toEqual([]);
});

test('a timer still rings when a notification led away from its recipe, and somebody has begun another one since', async () => {
  const { dispatch, pass, session } = await openKitchen();
  const { due } = openDiary();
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
  expect(due()).toEqual([580, 1190]);
  dispatch(v2.endSession());
  await pass(1);
  expect([session(), due()]).toEqual([null, [579]]);

  // A person who takes it up again can also end it.
  dispatch(v2.startSession({ recipe: rest('Steak', 10) }));
  await pass(1);
  expect(due()).toEqual([578]);
  dispatch(v2.endSession());
  await pass(1);
  expect(due()).toEqual([]);
});

test.each([
  ['ahead', 3600_000, [10, 550]],
  ['back', -3600_000, [10, 550]],
  ['back, and the first is over by then', -3600_000, [-10, 510], 40],
])(
  'the phone tells of a closed recipe’s timers at their end when its clock was set %s, and of none once the recipe is ended',
  async (_, leadMs, expected, moreSec = 0) => {
    const { dispatch, pass, restart, session, setClock } = await openKitchen();
    recallClock();
    const { due } = openDiary();
    const steps = [1, 10].map((timer_minutes) => ({ text: 'Rest', timer_minutes }));
    dispatch(v2.startSession({ recipe: { name: 'Steak', 'torvel:instructions': [{ steps }] } }));
    for (const step of [1, 2]) dispatch(v2.startTimer({ timerId: `timer-step-${step}` }));
    await pass(1);
    const { id: sessionId = '' } = session() ?? {};
    const isStarted = restart(39 + moreSec);
    setClock(leadMs);
    await isStarted;
    recallClock();
    await pass(10);
    expect(due()).toEqual(expected);
    dispatch(v2.endRecipe({ sessionId }));
    await pass(1);
    expect(due()).toEqual([]);
  },
);
