import { describe, expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import {
  selectActiveTimer,
  selectCurrentStepTimer,
  selectIsLoading,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { recordReminders } from '@/testing/soak/reminders';
import { recipesByPrompt } from '../../../../simulator/content/assistantRecipes';
import { sampleRecipes } from '../samples/sampleRecipes';
import {
  selectButtonType,
  selectMayFoodBeDone,
  selectMustStopAppliance,
  selectWouldEndCookEarly,
} from '../session/actionButton';
import type { ButtonType } from '../session/buttonType';
import { heatingApplianceKindSelector, isPanHeatingSelector } from '../status/recipeCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const [salmon = {}, beef = {}, barbecue = {}] = sampleRecipes;
const [thighs = {}, risotto = {}] = recipesByPrompt.map(({ recipe }) => recipe);

/** Longest time in seconds that the user waits for an alert. */
const PATIENCE_SEC = 5 * 3600;
/** Seconds between the test's checks for alerts while the phone sleeps. */
const NAP_SEC = 20;
const REST_SEC = 900;

/**
 * Cooks a recipe document by pressing its button. The phone sleeps after each press, and the user returns after
 * `paceSec`. If there was nothing to press, the user returns `paceSec` after the next alert.
 */
async function cook(recipe: object, kind: 'oven' | 'cooker' | 'hub', paceSec: number) {
  const home = await startHomeSimulation(() => 0.5);
  const { dispatch, getState, pass, sleep, phoneAlerts } = home;
  const reminders = recordReminders();
  const [oven, cooker, hub] = [home.ovens[0], home.cookers[0], home.hubs[0]];
  const probe = hub?.probes[0];
  if (!oven || !cooker || !hub || !probe) throw new Error('Something is missing in the kitchen');
  const appliance = { oven, cooker, hub }[kind];
  probe.move({ place: 'counter', food: 'chicken' });

  /**
   * Number of cooks that were started, and their total time. For a hub, `seconds` is the time that the food has rested.
   */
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
  let checkedAt = home.now();
  function recordCookingTime() {
    if (isCooking()) cooked.seconds += (home.now() - checkedAt) / 1000;
    checkedAt = home.now();
  }
  async function read(seconds: number) {
    for (let count = 0; count < seconds; count += 1) {
      await pass(1);
      recordCookingTime();
    }
  }

  /** Returns the button's type if a careful user would press it now. Undefined if it is better to wait. */
  function findButtonToPress(): ButtonType | undefined {
    const state = getState();
    const type = selectButtonType(state);
    const isWaiting = type === 'waiting' || type === 'insert_food' || isPanHeatingSelector(state);
    const isEarly =
      (type === 'next' && selectWouldEndCookEarly(state)) ||
      (type === 'done' && heatingApplianceKindSelector(state));
    const isCounting = (type === 'next' || type === 'done') && selectActiveTimer(state);
    return selectIsLoading(state) || isWaiting || isEarly || isCounting ? undefined : type;
  }
  function press(type: ButtonType | undefined) {
    if (type === 'link_device') {
      dispatch(
        actions.connectDevice({ deviceId: appliance.id, modelNumber: appliance.hardware.model_number }),
      );
      if (kind === 'hub') dispatch(actions.setSelectedProbe({ address: probe?.address ?? '', name: '' }));
    } else if (type === 'start_cooking') {
      if (kind === 'hub') probe?.move({ place: 'grill' });
      dispatch(actions.sendCookCommand());
    } else if (type === 'start_timer') {
      dispatch(actions.startTimer({ timerId: selectCurrentStepTimer(getState())?.id ?? '' }));
    } else if (type === 'off_heat') {
      probe?.move({ place: 'counter' });
      dispatch(actions.confirmFood());
    } else if (type === 'done') dispatch(actions.endSession());
    else if (type === 'next') {
      if (selectMustStopAppliance(getState())) dispatch(actions.cancelCook());
      dispatch(actions.advanceToNextStep());
    }
  }
  /** Presses Start, or opens and closes the oven's door, if the appliance waits for that. Returns whether it did. */
  function operateAppliance(): boolean {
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
  let wasAlerted = true;
  for (let turn = 0; turn < 500 && wasAlerted && selectSession(getState()); turn += 1) {
    await read(4);
    const type = findButtonToPress();
    // Confirm that the food is done when the page asks: the oven has finished and switched off.
    if (selectMayFoodBeDone(getState())) dispatch(actions.advanceToNextStep());
    else press(type);
    await read(2);
    const alertCount = phoneAlerts.length;
    reminders.takeFired();
    const hasActed = !!type || operateAppliance();
    const wasHeating = isPanHeating();
    let returnsAt = hasActed ? home.now() + paceSec * 1000 : Number.POSITIVE_INFINITY;
    await sleep(PATIENCE_SEC, (hasActed ? Math.min(paceSec, NAP_SEC) : NAP_SEC) * 1000, () => {
      recordCookingTime();
      // Whether the pan has become hot. The user sees this without an alert.
      const isHot = wasHeating && !isPanHeating();
      const shouldReturn = isHot || reminders.takeFired().length > 0 || phoneAlerts.length > alertCount;
      if (shouldReturn) returnsAt = Math.min(returnsAt, home.now() + paceSec * 1000);
      return home.now() >= returnsAt;
    });
    wasAlerted = returnsAt < Number.POSITIVE_INFINITY;
    operateAppliance();
  }
  return { ...cooked, wasAlerted, step: selectSession(getState())?.currentStepNumber };
}

/** Seconds that the user takes to return to the phone. */
const paces = [5, 10, 20, 30, 45, 60, 90, 120, 200, 300];

describe.each([
  ['salmon', salmon, 'oven', 2, 1860],
  ['beef', beef, 'cooker', 2, 4 * 3600],
  ['barbecue', barbecue, 'hub', 1, REST_SEC],
  ['thighs', thighs, 'oven', 1, 2100],
  ['risotto', risotto, 'cooker', 2, 360],
] as const)('a recipe for %s', (_, recipe, kind, times, seconds) => {
  test.each(paces)('is cooked once and for its whole time if the user returns after %i s', async (pace) => {
    expect(await cook(recipe, kind, pace)).toEqual({
      times,
      seconds: expect.closeTo(seconds, -2),
      wasAlerted: true,
      step: undefined,
    });
  });
});
