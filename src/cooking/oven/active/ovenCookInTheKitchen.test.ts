/*
 * Runs whole cooks through the app's store and a simulated oven, and checks what the title,
 * subtitle, bar and button functions make of the result. startPie sets up the home and sends the
 * cook; its read derives the shown values from the current state. The tests then act on the oven
 * or the probe and let simulated time pass before they read again.
 */
import { expect, test, vi } from 'vitest';
import { getOvenCookTexts } from '@/cookControl/progress/ovenTexts';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { isReachableSelector } from '@/state/device/reachability';
import { processActionCreators } from '@/state/process/actions';
import { processByDeviceIdSelector, processSessionIdSelector } from '@/state/process/selectors';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { toasts } from '@/ui/design/toast/toasts';
import { getActiveCook } from './activeCook';
import { getBarText, getSegmentProgress } from './cookBar';
import { getButtonRow } from './cookButtons';
import { getActiveCookSubtitle, getActiveCookTitle } from './cookTexts';

// Vitest moves these calls above the imports, so modules that import the MQTT client, the phone or
// the network get the in-process replacements from the start.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const t = i18n.bind('components', 'ovenActiveCook');

/** Starts a cook in the simulated oven. The returned `read` returns what the app shows of this cook. */
async function startPie(method: object = {}, hasProbe = false) {
  const home = await startHomeSimulation(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  const { id: deviceId } = oven;
  await home.pass(10);
  const [probe] = home.hubs[0]?.probes ?? [];
  if (hasProbe) probe?.move({ place: 'counter' });
  const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 600, target_cavity_temp: 350 };
  // The method's fields are spread last, so a test can replace or extend the default bake, for
  // example with alerts. Spreading false adds nothing, so a cook without a probe has no rest time
  // either.
  const data = {
    type: 'MANUAL',
    keep_warm: true,
    cooking_methods: [{ method_id: 'bake', ...bake, ...method }],
    ...(hasProbe && { rest_time: 600, probe: { probe_address: probe?.address, target_temp: 165 } }),
  };
  // Every test still presses start at the oven after this command.
  home.dispatch(deviceActionCreators.startCook({ deviceId, data }));
  await home.pass(5);
  const getCook = () => processByDeviceIdSelector(home.getState(), { deviceId });
  // Works everything out anew from the store at each call, so a result doesn't follow later
  // changes. Confetti counts as already shown, which keeps the celebration out of the compared
  // values.
  function read() {
    const process = getCook();
    const isConnected = isReachableSelector(home.getState(), { deviceId });
    const cook = getActiveCook({ process, isConnected, hasShownConfetti: true, hasStep: false });
    const input = { cook, process, tempUnit: undefined };
    const session = process?.cookingSessions?.[0];
    const subtitle = getActiveCookSubtitle(input, t);
    // A subtitle can be an object instead of a string; its origin, such as 'closeDoor', is then
    // compared.
    return {
      title: getActiveCookTitle(input, t).value,
      subtitle: typeof subtitle === 'string' ? subtitle : subtitle.origin,
      bar: [getSegmentProgress(input).currentIndex, getBarText(input, t)],
      buttons: getButtonRow({ cook, session, isJoined: true, mayJoin: false, isLoadingPeople: false }),
      isKeepWarm: cook.isKeepWarm,
      isCompleted: cook.isCompleted,
      isDisabled: cook.isDisabled,
    };
  }
  // Watches the stage of the oven itself, not the app's state, and then passes a little more time
  // before it reads what the app shows. The stage is looked at only every 10 steps of time, and
  // the loop goes on for as long as the stage doesn't come.
  async function waitFor(stage: string) {
    while (oven?.cook?.stage !== stage) await home.pass(10);
    await home.pass(6);
    return read();
  }
  return { ...home, oven, probe, deviceId, getCook, read, waitFor };
}

test('a pie from preheating to keeping warm', async () => {
  const { oven, read, pass, waitFor } = await startPie();
  oven.handle({ press: 'start' });
  await pass(6);
  expect(read()).toMatchObject({ subtitle: 'Preheating until 350°F', bar: [0, '10m'], buttons: ['end'] });
  expect(await waitFor('insertion')).toMatchObject({ title: '350°F' });
  oven.handle({ door: 'open' });
  oven.handle({ door: 'closed' });
  expect(await waitFor('cooking')).toMatchObject({ title: '', subtitle: 'Remaining' });
  // Opening the door in the middle of cooking must pause the bar without moving it off segment 0.
  oven.handle({ door: 'open' });
  await pass(6);
  expect(read()).toMatchObject({ title: 'Close Door', subtitle: 'closeDoor', bar: [0, 'Paused'] });
  oven.handle({ door: 'closed' });
  expect(await waitFor('keepWarm')).toMatchObject({ isKeepWarm: true });
});

test("cookies that nobody took out after the oven's alert count as done, not as failed", async () => {
  // The timers count one after the other: the first alert comes after 300 seconds and the second
  // after 600, which is the end of the default cooking time.
  const alerts = ['turn', 'remove'].map((notification_id) => ({ notification_id, timer: 300 }));
  const { oven, read, getCook, pass } = await startPie({ cooking_state_notifications: alerts });
  oven.handle({ press: 'start' });
  while (oven.cook?.stage !== 'terminated') {
    await pass(10);
    // Tells the two alerts apart. At the first one, no more than 300 seconds are spent and start
    // confirms it; at the second one the time is beyond that, so nobody answers and the oven gets
    // to the terminated stage.
    const isTurned = !!oven.cook && oven.cook.run.spentSec > 300;
    if (oven.cook?.stage === 'insertion' || (oven.cook?.stage === 'alert' && !isTurned)) {
      oven.handle({ press: 'start' });
    }
  }
  await pass(6);
  expect(read()).toMatchObject({ isCompleted: true, isDisabled: false });
  // The texts of the general cook progress come from another function, which must agree that the
  // cook succeeded.
  const input = { process: getCook() ?? {}, isConnected: true, now: Date.now() };
  expect(getOvenCookTexts(input, i18n.bind('common', 'ovenProgress'))).toMatchObject({
    status: 'Cooking Complete',
    statusColor: 'textPrimary',
  });
});

test("a chicken with the probe beside it isn't done when the probe reaches the target temperature, and its cook can be continued", async () => {
  const { oven, probe, read, waitFor, getCook, deviceId, dispatch, pass } = await startPie({}, true);
  oven.handle({ press: 'start' });
  await waitFor('insertion');
  oven.handle({ door: 'open' });
  // The probe lies in the oven without food, so reaching its target says nothing about the
  // chicken.
  probe?.move({ place: 'mini oven' });
  oven.handle({ door: 'closed' });
  // Expected at removal, resting and complete alike: putting the probe into the chicken after the
  // removal stage has come must not turn the cook into a finished one.
  const undone = { title: 'Food Not Done', isCompleted: false, buttons: ['close', 'cookOn'] };
  expect(await waitFor('removal')).toMatchObject(undone);
  // The user puts the probe into the food and closes the door.
  oven.handle({ door: 'open' });
  probe?.move({ food: 'chicken' });
  oven.handle({ door: 'closed' });
  expect(await waitFor('resting')).toMatchObject(undone);
  expect(await waitFor('complete')).toMatchObject(undone);
  const sessionId = String(getCook()?.sessionId);
  // More time takes the oven from complete back to cooking, and the row of buttons shrinks to
  // 'end'.
  dispatch(deviceActionCreators.addTime({ deviceId, sessionId, duration: 1800 }));
  await pass(10);
  expect([oven.cook?.stage, read().buttons]).toEqual(['cooking', ['end']]);
});

test.each([
  ['beside it', { title: 'Food Not Done', isCompleted: false }],
  ['in the meat', { isCompleted: true }],
])(
  "a phone that was asleep until the cook's end shows whether the chicken is done: probe %s",
  async (place, expected) => {
    const { oven, probe, read, waitFor, sleep, pass } = await startPie({}, true);
    oven.handle({ press: 'start' });
    await waitFor('insertion');
    oven.handle({ door: 'open' });
    probe?.move({ place: 'mini oven', food: place === 'in the meat' ? 'chicken' : '' });
    oven.handle({ door: 'closed' });
    // The callback acts at the oven while the phone sleeps through up to four hours. In both rows
    // the probe is in the chicken by the end, so the last state alone can't tell them apart; what
    // differs is where it was during cooking.
    await sleep(4 * 3600, 10_000, () => {
      if (oven.cook?.stage === 'removal') {
        oven.handle({ door: 'open' });
        probe?.move({ food: 'chicken', place: place === 'in the meat' ? 'counter' : 'mini oven' });
        oven.handle({ door: 'closed' });
      }
      return oven.cook?.stage === 'complete';
    });
    await pass(10);
    expect(read()).toMatchObject(expected);
  },
);

test('a cook that the oven refuses to end stays visible', async () => {
  const { oven, deviceId, dispatch, getState, getCook, pass } = await startPie();
  oven.handle({ press: 'start' });
  await pass(6);
  oven.nextCommand = 'refused';
  const sessionId = processSessionIdSelector(getState(), { deviceId }) ?? '';
  dispatch(processActionCreators.endCook({ deviceId, sessionId }));
  // Checked before any time passes: sending the command alone must not remove the cook.
  expect(getCook()).toBeDefined();
  await pass(3);
  expect(toasts.getShown()?.text1).toBe('Command Failed');
  await pass(6);
  expect(getCook()).toMatchObject({ applianceSession: { state: 'APPL_STATE_PREHEAT' } });
});
