/*
 * Runs the app's hooks and store actions against simulated appliances within one process. A
 * command travels from a hook through the in-process connection to the appliance's `take`, which
 * the tests wrap to refuse, drop or precede it with another. Simulated time moves on with `pass`,
 * given in seconds, and `flushHooks` lets the opened hooks catch up before they are read again.
 * Each test first brings its cooks to the stage it needs, because the wrappers must not affect the
 * commands that start them.
 */
import { expect, test, vi } from 'vitest';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { flushHooks, runHook } from '@/testing/runHook';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { toasts } from '@/ui/design/toast/toasts';
import {
  type Appliance,
  answerCodes,
  type CommandAnswer,
  type Fields,
} from '../../simulator/appliances/appliance';
import type { Cooker } from '../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../simulator/appliances/oven/oven';
import { useChangeCookSettings } from './cooker/control/useChangeCookSettings';
import { useStepTime } from './guided/oven/useStepTime';
import { useLiveCookSettings } from './oven/live/useLiveCookSettings';
import { useCookChanges } from './oven/settings/editor/useCookChanges';

// These tests change running cooks of ovens and cookers, and compare the page with the appliance.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
// Vitest hoists these calls above the imports, so the hooks get the replacements from the start.
// Both modules come from the same replacement.
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * In seconds, the unit of cooking times and of `pass`.
 */
const MINUTE = 60;
/** Rounds to 5 minutes, because the cook continues during the test. */
const toMinutes = (seconds: unknown) => 5 * Math.round(Number(seconds) / (5 * MINUTE));

const openOven = ({ id }: Oven) =>
  runHook(() => {
    // `changeCook` is taken out and handed to the editor's hook as its callback, which connects
    // the two like on a page. The merged result offers both the live values and the functions to
    // change them.
    const { changeCook, ...cook } = useLiveCookSettings(id, {});
    return { ...cook, ...useCookChanges({ ...cook, isRunning: true, onSettingsChange: changeCook }) };
  });
const openCooker = ({ id }: Cooker) => runHook(() => useChangeCookSettings(id));

function bake({ dispatch }: Home, { id: deviceId }: Oven, more: object = {}) {
  // The id "bake" is what the tests later pass to `changeMethod` to address this method.
  const method = { method_id: 'bake', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
  const cooking_methods = [{ ...method, cooking_time: 60 * MINUTE }];
  dispatch(deviceActionCreators.startCook({ deviceId, data: { type: 'MANUAL', cooking_methods, ...more } }));
}
function stew({ dispatch }: Home, { id: deviceId }: Cooker) {
  const state = { cooking_method: 3, cooking_time: 60 * MINUTE, keep_warm: 0 };
  // The payload builder also creates the command id, which is reused as the request id.
  const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  dispatch(deviceActionCreators.startCook({ deviceId, requestId: data.command, data }));
}

type Take = Appliance['take'];
/** Outcomes of a command that changes a cook. `isDone` tells whether the appliance carries out the change. */
const endings: [name: string, isDone: boolean, handle: (take: Take) => Take][] = [
  ['is done', true, (take) => take],
  ['is done without an answer', true, (take) => (name, data) => take(name, data, () => {})],
  [
    'is refused',
    false,
    () => (_name: string, _data: Fields, answer: (answer: CommandAnswer) => void) =>
      answer({ code: answerCodes.failed }),
  ],
  ['gets lost', false, () => () => {}],
];

// Seven settings on five appliances are changed at once, then compared as a whole with either the
// wished or the old values.
test.each(endings)(
  'after a change that %s, page and appliance agree, also if the cook is paused',
  async (_, isDone, handle) => {
    // A constant in place of varying numbers keeps each run the same.
    const home = await startHomeSimulation(() => 0.5);
    const { hubs, ovens, cookers, pass } = home;
    const [oven, pausedOven, probeOven] = ovens as [Oven, Oven, Oven];
    const [runningCooker, stoppedCooker] = cookers as [Cooker, Cooker];
    const probe = hubs[0]?.probes[0];
    // The probe has to be in the food before a cook refers to its address, hence also the short
    // wait.
    hubs[0]?.handle({ probe: probe?.address, food: 'roast', place: 'mini oven' });
    await pass(5);
    bake(home, oven);
    bake(home, pausedOven);
    const temperatures = { probe_address: probe?.address, target_temp: 135, remove_temp: 130 };
    bake(home, probeOven, { rest_time: 300, probe: temperatures });
    stew(home, runningCooker);
    stew(home, stoppedCooker);
    await pass(5);
    for (const cooker of [runningCooker, stoppedCooker]) cooker.pressStart();
    // Ovens that preheat just need time; in other stages the Start button is pressed. The loop
    // ends once all of them are cooking.
    while (ovens.some(({ cook }) => cook?.stage !== 'cooking')) {
      for (const { cook } of ovens) if (cook?.stage !== 'preheat') cook?.pressStart();
      await pass(10);
    }
    // Brings the remaining time to about 55 minutes, clearly different from the initial 60 and the
    // wished 90.
    await pass(5 * MINUTE);
    pausedOven.cook?.pause();
    // The second press stops this cooker, whereas the first one started it.
    stoppedCooker.pressStart();
    await pass(10);

    const baking = await openOven(oven);
    const paused = await openOven(pausedOven);
    const probed = await openOven(probeOven);
    const stewing = await openCooker(runningCooker);
    const stopped = await openCooker(stoppedCooker);
    /** For each setting: the value on the page, the value on the appliance, and the value that the test sets. */
    const settings: [what: string, shown: () => unknown, real: () => unknown, wished: number][] = [
      [
        'the oven’s time',
        () => toMinutes(baking.current.timeLeft),
        () => toMinutes(oven.cook?.run.leftSec()),
        90,
      ],
      [
        'the oven’s temperature',
        () => baking.current.cookSettings.cooking_methods[0]?.target_cavity_temp,
        () => oven.cook?.run.current.target_cavity_temp,
        400,
      ],
      [
        'a paused oven’s time',
        () => toMinutes(paused.current.timeLeft),
        () => toMinutes(pausedOven.cook?.run.leftSec()),
        90,
      ],
      [
        'the food’s target',
        () => probed.current.cookSettings.probe?.target_temp,
        () => probeOven.cook?.run.settings.probe?.target_temp,
        150,
      ],
      [
        'the food’s removal temperature',
        () => probed.current.cookSettings.probe?.remove_temp,
        () => probeOven.cook?.run.settings.probe?.remove_temp,
        145,
      ],
      [
        'the cooker’s time',
        () => toMinutes(stewing.current.readTime().initialTime),
        () => toMinutes(runningCooker.reportState().state_remaining_time),
        90,
      ],
      [
        'a stopped cooker’s time',
        () => toMinutes(stopped.current.readTime().initialTime),
        () => toMinutes(stoppedCooker.reportState().state_remaining_time),
        90,
      ],
    ];
    const compare = () => settings.map(([what, shown, real]) => [what, shown(), real()]);
    const before = compare();
    // Page and appliance must agree before the change, or the comparison afterwards would prove
    // nothing.
    for (const [what, shown, real] of before) expect([what, shown]).toEqual([what, real]);

    for (const appliance of [...ovens, ...cookers]) {
      // Binding keeps the original method usable with its appliance after the property is replaced
      // below.
      const take: Take = appliance.take.bind(appliance);
      const change = handle(take);
      // Only commands that change a cook meet the chosen outcome; all others reach the appliance
      // as usual.
      appliance.take = (name, ...rest) => (/update|adjust|set_/.test(name) ? change : take)(name, ...rest);
    }
    // Clears calls from the preparation and from earlier runs, so that only toasts about these
    // changes count.
    const showToast = vi.spyOn(toasts, 'show').mockClear();
    const cooking_time = 90 * MINUTE;
    baking.current.changeMethod('bake', { cooking_time });
    paused.current.changeMethod('bake', { cooking_time });
    // Just the target is set, yet the removal temperature is expected to follow: 135 and 130
    // become 150 and 145, which keeps the gap of 5 degrees.
    probed.current.changeProbe({ target_temp: 150 });
    // The user changes the value twice in a row.
    for (const target_cavity_temp of [375, 400]) {
      baking.current.changeMethod('bake', { target_cavity_temp });
      await pass(2);
      await flushHooks();
    }
    // Both changes follow each other without any time in between, and the later one, 90 minutes,
    // has to win.
    for (const { current } of [stewing, stopped]) {
      current.change({ cooking_time: 75 * MINUTE }, current.readTime().shown);
      current.change({ cooking_time }, current.readTime().shown);
    }
    // Within these 30 seconds the page has to return to the old values if the change was refused
    // or lost.
    await pass(MINUTE / 2);
    await flushHooks();
    const after = settings.map(([what, , , wished]) => [what, wished, wished]);
    expect(compare()).toEqual(isDone ? after : before);
    // The user is told about a failure only. A change that was carried out without an answer must
    // not raise a toast.
    expect(showToast.mock.calls.length > 0).toBe(!isDone);
  },
);

test('if two phones change a roast at the same time, its removal temperature stays below its target', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [oven] = home.ovens as [Oven];
  const probe = home.hubs[0]?.probes[0];
  home.hubs[0]?.handle({ probe: probe?.address, food: 'roast', place: 'mini oven' });
  await home.pass(5);
  bake(home, oven, { probe: { probe_address: probe?.address, target_temp: 150, remove_temp: 145 } });
  await home.pass(5);
  const page = await openOven(oven);
  const take: Take = oven.take.bind(oven);
  oven.take = (name, data, answer) => {
    const theirs = {
      session_id: data.session_id,
      settings: { probe: { target_temp: 128, remove_temp: 123 } },
    };
    // The other phone's change arrives just before this one's. If the page sent the removal
    // temperature alone, 140 would end up above the other phone's target of 128; the expected pair
    // of 150 and 140 needs both values in the command.
    if (name === 'cooking-session/update') take(name, theirs, () => {});
    take(name, data, answer);
  };
  page.current.changeProbe({ remove_temp: 140 });
  await home.pass(10);
  expect(oven.cook?.run.settings.probe).toMatchObject({ target_temp: 150, remove_temp: 140 });
});

/** Follows a recipe until its last cookies are in the oven, with the recipe's page open. */
async function bakeLastCookies() {
  const home = await startHomeSimulation(() => 0.5);
  const [oven] = home.ovens as [Oven];
  const recipeId = 'chocolate-chip-cookies';
  const reader = createRecipeFollower(home, recipeId, oven);
  await reader.open();
  // Reads the store anew on each call, so the loop and the tests see the current step.
  const readStep = () => activeStepActionTimerSelector(home.getState(), { recipeId });
  // Also goes on while the timer is paused, so the cookies are really baking when the tests begin.
  while (readStep()?.timerId !== 'cookies-remove' || readStep()?.pause) {
    if (oven.cook?.stage === 'alert') oven.handle({ press: 'start' });
    await reader.act();
  }
  return { ...home, oven, readStep, time: await runHook(useStepTime) };
}

test('an oven cooks until a recipe’s added time is over, even if it never confirmed the addition', async () => {
  const { oven, pass, readStep, time } = await bakeLastCookies();
  const take: Take = oven.take.bind(oven);
  // The oven carries out the commands, but its answers are dropped.
  oven.take = (name, data) => take(name, data, () => {});
  for (let presses = 0; presses < 3; presses += 1) time.current.tap(1);
  await pass(15);
  oven.take = take;
  // Taken from the oven itself, because its time includes the additions that the page never saw
  // confirmed. The checks then fall 10 seconds before and 10 seconds after the real end.
  const left = oven.cook?.run.leftSec() ?? 0;
  await pass(left - 10);
  expect([oven.cook?.stage, readStep()?.timerFinished]).toEqual(['cooking', false]);
  await pass(20);
  expect(readStep()).toBeUndefined();
});

test('cookies bake two minutes longer if the user adds that time in the last seconds, press by press', async () => {
  const { oven, pass, readStep, time } = await bakeLastCookies();
  // Half-second steps make the loop stop within the last 3 seconds, before the time runs out.
  while (time.current.left > 3) {
    await pass(0.5);
    await flushHooks();
  }
  for (let presses = 0; presses < 4; presses += 1) {
    time.current.tap(1);
    // Lets the hook take in this press before the next, so each one builds on the time already
    // added.
    await flushHooks();
    await pass(0.5);
    await flushHooks();
  }
  // Four presses add 120 seconds to the few that were left. After 100 seconds the oven must still
  // be cooking, and 30 more go past the end.
  await pass(100);
  expect([oven.cook?.stage, readStep()?.timerFinished]).toEqual(['cooking', false]);
  await pass(30);
  // The oven alerts the user until they react.
  expect([oven.cook?.stage, oven.cook?.run.spentSec, readStep()]).toEqual(['alert', 13 * 60, undefined]);
});
