import { describe, expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import {
  selectActiveTimer,
  selectCurrentStepTimer,
  selectIsLoading,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { openHome } from '@/testing/soak/home';
import { keepReminders } from '@/testing/soak/reminders';
import { dishes } from '../../../../simulator/content/assistantRecipes';
import { sampleRecipes } from '../samples/sampleRecipes';
import {
  selectButtonType,
  selectEndsTooSoon,
  selectMayBeDone,
  selectMustStop,
} from '../session/actionButton';
import type { ButtonType } from '../session/buttonType';
import { heatingKindSelector, isPanHeatingSelector } from '../status/recipeCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const [salmon = {}, beef = {}, barbecue = {}] = sampleRecipes;
const [thighs = {}, risotto = {}] = dishes.map(({ recipe }) => recipe);

/** Nobody waits longer for a call. */
const PATIENCE_SEC = 5 * 3600;
/** So often somebody could look at a kitchen that runs by itself. */
const NAP_SEC = 20;
const REST_SEC = 900;

/**
 * Somebody who cooks a recipe document by its one button. The phone sleeps after each press, and is taken up so much later: after the
 * press or, where there is nothing to press, after the next call.
 */
async function cook(recipe: object, kind: 'oven' | 'cooker' | 'hub', paceSec: number) {
  const home = await openHome(() => 0.5);
  const { dispatch, getState, pass, sleep, rings } = home;
  const reminders = keepReminders();
  const [oven, cooker, hub] = [home.ovens[0], home.cookers[0], home.hubs[0]];
  const probe = hub?.probes[0];
  if (!oven || !cooker || !hub || !probe) throw new Error('Something is missing in the kitchen');
  const appliance = { oven, cooker, hub }[kind];
  probe.put({ place: 'counter', food: 'chicken' });

  /** How often the appliance was told to cook, and for how long it did or, at the hub, counted the rest. */
  const cooked = { times: 0, seconds: 0 };
  home.onAction((action) => {
    if (actions.updateDeviceCookingStatus.match(action)) cooked.times += 1;
  });
  const { SEAR_SAUTE } = COOKING_METHOD;
  function isCooking() {
    if (kind === 'oven') return oven?.cook?.stage === 'cooking';
    if (kind === 'cooker') return cooker?.state === 'cooking' && cooker.cook.cooking_method !== SEAR_SAUTE;
    const [watched] = hub?.sessions ?? [];
    return watched?.rules.current?.timer === REST_SEC && !!watched.report().cooking_state_is_running;
  }
  let seenAt = home.now();
  function watch() {
    if (isCooking()) cooked.seconds += (home.now() - seenAt) / 1000;
    seenAt = home.now();
  }
  async function read(seconds: number) {
    for (let count = 0; count < seconds; count += 1) {
      await pass(1);
      watch();
    }
  }

  /** What the button is for, when a person who wants a good dinner has a reason to press it. */
  function findPress(): ButtonType | undefined {
    const state = getState();
    const type = selectButtonType(state);
    const isWaiting = type === 'waiting' || type === 'insert_food' || isPanHeatingSelector(state);
    const isEarly =
      (type === 'next' && selectEndsTooSoon(state)) || (type === 'done' && heatingKindSelector(state));
    const isCounting = (type === 'next' || type === 'done') && selectActiveTimer(state);
    return selectIsLoading(state) || isWaiting || isEarly || isCounting ? undefined : type;
  }
  function press(type: ButtonType | undefined) {
    if (type === 'link_device') {
      dispatch(actions.connectDevice({ deviceId: appliance.id, modelNumber: appliance.make.model_number }));
      if (kind === 'hub') dispatch(actions.setSelectedProbe({ address: probe?.address ?? '', name: '' }));
    } else if (type === 'start_cooking') {
      if (kind === 'hub') probe?.put({ place: 'grill' });
      dispatch(actions.sendCookCommand());
    } else if (type === 'start_timer') {
      dispatch(actions.startTimer({ timerId: selectCurrentStepTimer(getState())?.id ?? '' }));
    } else if (type === 'off_heat') {
      probe?.put({ place: 'counter' });
      dispatch(actions.confirmFood());
    } else if (type === 'done') dispatch(actions.endSession());
    else if (type === 'next') {
      if (selectMustStop(getState())) dispatch(actions.cancelCook());
      dispatch(actions.advanceToNextStep());
    }
  }
  /** Does what the appliance waits for, and says whether it did. */
  function help(): boolean {
    const stage = oven?.cook?.stage;
    if (cooker?.state === 'pending') cooker.pressStart();
    else if (stage === 'start') oven?.handle({ press: 'start' });
    else if (stage === 'insertion') for (const door of ['open', 'closed']) oven?.handle({ door });
    else return false;
    return true;
  }

  const isPanHeating = () => cooker.state === 'preheating';

  await pass(5);
  dispatch(actions.startSession({ recipe }));
  let isCalled = true;
  for (let turn = 0; turn < 500 && isCalled && selectSession(getState()); turn += 1) {
    await read(4);
    const type = findPress();
    // The oven was off again by then, and the food is done.
    if (selectMayBeDone(getState())) dispatch(actions.advanceToNextStep());
    else press(type);
    await read(2);
    const heard = rings.length;
    reminders.ring();
    const isThere = !!type || help();
    const wasHeating = isPanHeating();
    let comesAt = isThere ? home.now() + paceSec * 1000 : Number.POSITIVE_INFINITY;
    await sleep(PATIENCE_SEC, (isThere ? Math.min(paceSec, NAP_SEC) : NAP_SEC) * 1000, () => {
      watch();
      // Who stands at a pan sees that it is hot.
      const isHot = wasHeating && !isPanHeating();
      const isRung = isHot || reminders.ring().length > 0 || rings.length > heard;
      if (isRung) comesAt = Math.min(comesAt, home.now() + paceSec * 1000);
      return home.now() >= comesAt;
    });
    isCalled = comesAt < Number.POSITIVE_INFINITY;
    help();
  }
  return { ...cooked, isCalled, step: selectSession(getState())?.currentStepNumber };
}

/** In seconds. */
const paces = [5, 10, 20, 30, 45, 60, 90, 120, 200, 300];

describe.each([
  ['salmon', salmon, 'oven', 2, 1860],
  ['beef', beef, 'cooker', 2, 4 * 3600],
  ['barbecue', barbecue, 'hub', 1, REST_SEC],
  ['thighs', thighs, 'oven', 1, 2100],
  ['risotto', risotto, 'cooker', 2, 360],
] as const)('a recipe for %s', (_, recipe, kind, times, seconds) => {
  test.each(paces)('is cooked once and for its whole time at a pace of %i s', async (pace) => {
    expect(await cook(recipe, kind, pace)).toEqual({
      times,
      seconds: expect.closeTo(seconds, -2),
      isCalled: true,
      step: undefined,
    });
  });
});
