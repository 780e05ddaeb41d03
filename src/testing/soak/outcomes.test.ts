/*
 * Tests the outcome check itself: each test lets simulated appliances cook, disturbs a cook and
 * compares what `listWrongAlerts` returns with the expected result. The tests down to the one
 * about a friend who stops sharing drop the app's alerts, so an entry there is an alert that the
 * user needed. The later ones dispatch an alert by hand to a complete check, so an entry there is
 * a false alert. The check is created before the cook begins, because it wraps `take`, `handle`
 * and `cutPower` to see who or what ends a cook. Simulated time moves on with `home.pass`, in
 * seconds, which gives reports time to reach the phone.
 */
import { expect, test, vi } from 'vitest';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { createDice } from './dice';
import { type Home, startHomeSimulation } from './homeSimulation';
import { createOvenCook } from './kitchenUser';
import { createOutcomeCheck } from './outcomes';
import { listCooks } from './places';
import { createRecipeFollower } from './recipeFollower';
import { shareFriendsAppliance } from './sharedAppliance';

// Vitest hoists these calls above the imports, so the app's modules already get the replacements
// when they load. The factories import their helpers dynamically, because they can run before the
// static imports are available.
vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/**
 * Creates the check without the app's alerts, so that it lists all alerts that are expected. It still gets the
 * appliances' reports.
 */
function createSilentCheck(home: Home) {
  const { match: isReport } = deviceActionCreators.updateDevice;
  return createOutcomeCheck({
    ...home,
    // Since `processErrorMessage` never arrives, no cook is marked as alerted by `checkAlert`.
    // `onUserAction` is passed on unchanged, so requests to end a cook or recipe still count.
    onAction: (listener) => home.onAction((action) => isReport(action) && listener(action)),
  });
}

test.each([
  ['has received reports of it', true, 0, 1],
  ['has been offline since before it began', false, 0, 0],
  ['was offline for some minutes', true, 300, 1],
  ['was offline until the food would have been done', true, 3600, 0],
])('whether a lost cook needs an alert from a phone that %s', async (_, isOnWifi, offlineSec, count) => {
  const home = await startHomeSimulation(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  const outcomes = createSilentCheck(home);
  const reader = createRecipeFollower(home, 'chocolate-chip-cookies', oven);
  await reader.open();
  while (!oven.cook) {
    reader.pressPageButton();
    await home.pass(2);
  }
  // This comes before the Start button. An oven that is offline here can't report the start, so
  // the phone only knows a waiting cook and `getCookMode` returns undefined.
  oven.setConnectivity({ isOnWifi });
  oven.handle({ press: 'start' });
  // The report of the start needs time to arrive. `cutPower` then updates the followed cooks
  // before it acts, and this is when the check reads the mode that the alert depends on.
  await home.pass(20);
  const reconnect = offlineSec > 0 ? home.loseNetwork() : undefined;
  await home.pass(2);
  oven.cutPower(10);
  // The oven comes back online even if it was offline before. Without a report of the end,
  // `isAlertRequired` returns false, and the case with the unknown start would give 0 for the
  // wrong reason.
  oven.setConnectivity({ isOnWifi: true });
  await home.pass(offlineSec);
  reconnect?.();
  await home.pass(30);
  expect(outcomes.listWrongAlerts()).toHaveLength(count);
});

/**
 * Starts a manual cook from the phone and returns its oven once the phone has had time to learn of
 * the start. The command needs the first seconds after the dispatch to reach the oven, because the
 * Start button only helps when a cook is waiting.
 */
async function bake(home: Home) {
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await home.pass(5);
  home.dispatch(
    deviceActionCreators.startCookPromise({ deviceId: oven.id, data: createOvenCook(createDice(1)) }),
  );
  await home.pass(4);
  oven.handle({ press: 'start' });
  await home.pass(20);
  return oven;
}

// The pie is a manual cook. `Lost` requires an alert for that mode, while `Ended` requires one
// only for recipes, so a cancel by another user gives 0.
test.each<[string, number, (oven: Oven, outcomes: ReturnType<typeof createSilentCheck>) => void]>([
  ['its power fails', 1, (oven) => oven.cutPower(5)],
  ['the oven stops automatically', 0, (oven) => oven.handle({ ending: 'heater' })],
  [
    'another user stops it',
    0,
    (oven, { runAsOthers }) => runAsOthers(() => oven.handle({ press: 'cancel' })),
  ],
])('number of alerts expected for a pie in the oven when %s: %i', async (_, count, disturbCook) => {
  const home = await startHomeSimulation(() => 0.5);
  const outcomes = createSilentCheck(home);
  const oven = await bake(home);
  disturbCook(oven, outcomes);
  await home.pass(30);
  expect(outcomes.listWrongAlerts()).toHaveLength(count);
});

// `wasEndedByUser` accepts a request less than 15 seconds from the end of the cook. With a delay
// of 0 the power cut falls within this window, while 60 seconds are too long, so the lost cook
// needs an alert again.
test.each([
  ['then', 0, 0],
  ['a minute later', 60, 1],
])(
  'whether an alert is expected for a recipe that couldn’t be ended, if its oven loses power %s',
  async (_, delaySec, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const [oven] = home.ovens;
    if (!oven) throw new Error('There is no oven');
    const outcomes = createSilentCheck(home);
    const recipeId = 'chocolate-chip-cookies';
    const reader = createRecipeFollower(home, recipeId, oven);
    await reader.open();
    // This is the oven's own stage, not the stage from `listCooks`, which has no "preheat". While
    // the oven has no cook, the value is undefined and the reader goes on.
    while (oven.cook?.stage !== 'preheat') await reader.act();
    await home.pass(5);
    // Must be set before the recipe is deleted. If the oven obeyed the command, the cook would end
    // there and the power cut would have nothing to interrupt.
    oven.nextCommand = 'refused';
    home.dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
    await home.pass(delaySec);
    oven.cutPower(5);
    await home.pass(30);
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

test('a report from before a power cut doesn’t count as news of it', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const outcomes = createSilentCheck(home);
  // The cook is read before the power cut, because the report below needs its id. `cutPower` works
  // without its oven, because the check's wrapper applies the method to the appliance itself.
  const { id: deviceId, cook, cutPower } = await bake(home);
  const reconnect = home.loseNetwork();
  cutPower(5);
  const cooking_sessions = [{ session_id: cook?.id }];
  // This report still lists the cook, so `recordReportedEnds` must leave `endReportedAt` unset. If
  // it counted as news, the phone would have known of the loss long before the food was due, and
  // an alert would be missing.
  home.dispatch(
    deviceActionCreators.updateDevice({
      deviceId,
      device: { device_state: DeviceState.COOKING_SESSION_RUNNING, cooking_sessions },
    }),
  );
  await home.pass(7200);
  reconnect();
  await home.pass(30);
  expect(outcomes.listWrongAlerts()).toEqual([]);
});

// A manual oven cook counts as done 300 seconds early. A phone that reconnects with 900 seconds
// remaining learns of the loss before that limit, so it must alert. With 60 remaining the limit
// has passed, and the pie may seem to have ended normally.
test.each([
  ['a while', 900, 1],
  ['shortly', 60, 0],
])(
  'whether an alert is expected from a phone that reconnects %s before a lost pie should be done',
  async (_, remainingSec, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const outcomes = createSilentCheck(home);
    const oven = await bake(home);
    // The remaining time has to be read before the power cut, while the oven still lists the cook.
    const [{ left = 0 } = {}] = listCooks(oven);
    const reconnect = home.loseNetwork();
    oven.cutPower(5);
    await home.pass(left - remainingSec);
    reconnect();
    await home.pass(20);
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

test('no alert is expected for a pie that was sent again, if the phone never knew that it had started', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const outcomes = createSilentCheck(home);
  const oven = await bake(home);
  oven.handle({ ending: 'heater' });
  await home.pass(5);
  oven.start(oven.cook?.id ?? '', createOvenCook(createDice(1)));
  await home.pass(5);
  // `start` isn't wrapped, so the check has to be told to look. It finds the known id in the stage
  // "waiting" and drops the mode of the first attempt. Otherwise "manual" would carry over to an
  // attempt whose start the phone never received.
  outcomes.watch();
  const reconnect = home.loseNetwork();
  oven.handle({ press: 'start' });
  await home.pass(2);
  oven.cutPower(5);
  reconnect();
  await home.pass(30);
  expect(outcomes.listWrongAlerts()).toEqual([]);
});

test('an alert is expected for a pie in an oven that a friend stops sharing', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const share = shareFriendsAppliance(home, home.ovens[0]?.id ?? '');
  const outcomes = createSilentCheck(home);
  await bake(home);
  // The mode must be recorded while the phone still has access, because `updateCooks` stores none
  // afterwards. The end of sharing isn't a wrapped method, so `listWrongAlerts` discovers it when
  // it calls `watch`.
  outcomes.watch();
  share.end();
  await home.pass(10);
  expect(outcomes.listWrongAlerts()).toEqual([expect.stringContaining('was accessOver')]);
});

// `power_lost` is true only after the power cut. `cook_stopped` isn't among the codes of `Lost`,
// so it is false although a cook did end. `checkAlert` also marks that cook as alerted, so it
// isn't counted a second time as a missing alert.
test.each([
  ['power_lost', true, 1],
  ['power_lost', false, 0],
  ['cook_stopped', false, 1],
])(
  'whether the alert "%s" counts as false, with the oven still cooking: %s',
  async (code, isStillCooking, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const outcomes = createOutcomeCheck(home);
    const oven = await bake(home);
    if (!isStillCooking) oven.cutPower(5);
    await home.pass(30);
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: oven.id }));
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

test.each([
  ['has stopped', 0],
  ['lets cook on', 1],
])(
  'whether an alert is false for a cook that a friend %s while the phone has no access',
  async (friendsAction, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const share = shareFriendsAppliance(home, home.ovens[0]?.id ?? '');
    const outcomes = createOutcomeCheck(home);
    const oven = await bake(home);
    outcomes.watch();
    share.end();
    await home.pass(10);
    // The cancel leaves two records: the wrapper first notes `AccessOver` for the running cook,
    // then `Ended` once it is gone. One matching record is enough for `checkAlert`, so the second
    // makes the alert true.
    if (friendsAction === 'has stopped') outcomes.runAsOthers(() => oven.handle({ press: 'cancel' }));
    share.shareAgain();
    await home.pass(30);
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'cook_stopped', deviceId: oven.id }));
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

// An error normally explains the end, so "cook_stopped" is false while 8 is still set. Once it is
// back to 0, `isErrorFixed` also allows the codes of `Ended`, because the user finds no reason on
// the cooker.
test.each([
  ['still reports the error', 8, 1],
  ['was fixed in the meantime', 0, 0],
])('whether "cook_stopped" is false for a cooker that has failed and %s', async (_, error, count) => {
  const home = await startHomeSimulation(() => 0.5);
  const outcomes = createOutcomeCheck(home);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  const stew = { session_id: 70, category: 2, name: 'Stew', cooking_method: 3, cooking_time: 3600 };
  cooker.take('cook', { ...stew, keep_warm: 0 }, () => undefined);
  cooker.handle({ press: 'start' });
  await home.pass(20);
  cooker.handle({ error: 8 });
  cooker.handle({ error });
  const code = 'cook_stopped';
  home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: cooker.id }));
  expect(outcomes.listWrongAlerts()).toHaveLength(count);
});

test.each([
  ['was then used by another user', true, 0],
  ['continues to keep it warm', false, 1],
])(
  'whether "Cooking Was Stopped" is false for a cooker that kept a recipe warm and %s',
  async (_, isTakenOver, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const outcomes = createOutcomeCheck(home);
    const [cooker] = home.cookers;
    if (!cooker) throw new Error('There is no cooker');
    // The cooking time of 10 seconds fits into the 20 that pass below, so the stew is already
    // being kept warm. If another user then cancels it, the outcome is still `Done`, but
    // `isTakenOver` adds the codes of `Ended`.
    const stew = { session_id: 70, category: 3, name: 'Stew', cooking_method: 3, cooking_time: 10 };
    cooker.take('cook', { ...stew, keep_warm: 1 }, () => undefined);
    cooker.handle({ press: 'start' });
    await home.pass(20);
    outcomes.watch();
    if (isTakenOver) outcomes.runAsOthers(() => cooker.handle({ press: 'cancel' }));
    const code = 'gc_unlink_error';
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: cooker.id }));
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

test.each([
  ['was raw when its cook began', 0, 1],
  // The phone may take this patty, which is hot from the start, for the previous one. It then still waits for the new one,
  // and the alert counts as correct.
  ['was done before its cook began', 600, 0],
])(
  'whether "Cooking Was Stopped" is false for a patty that its hub reported as done and that %s',
  async (_, grilledSec, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const outcomes = createOutcomeCheck(home);
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no probe');
    await home.pass(5);
    hub.handle({ probe: probe.address, food: 'patty', place: 'grill' });
    // After 600 seconds on the grill the patty has no time left when its session starts, so
    // `wasDoneAtStart` is set. Its end is then treated like that of a cook in progress and becomes
    // `Ended` instead of `Done`.
    await home.pass(grilledSec);
    const session_id = 'patty';
    const removalAlert = {
      notification_id: 'off',
      notification_category: 0,
      condition: { internal_temp: { gte: 120 } },
    };
    const cook = { session_id, probe_address: probe.address, target_temp: 125, auto_cancel: false };
    hub.take('start-session', { ...cook, cooking_state_notifications: [removalAlert] }, () => undefined);
    await home.pass(600);
    // Makes sure that the hub has reported the patty as done and still holds the session. The
    // cancel below would otherwise end a different kind of cook.
    expect(hub.sessions).toMatchObject([{ rules: { hasEnded: true } }]);
    outcomes.runAsOthers(() => hub.take('cancel-session', { session_id }, () => undefined));
    const code = 'th_gc_terminated_no_session';
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: hub.id }));
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);

test.each([
  ['before the dough should be done', 3, 0],
  ['after the dough should be done', 1, 1],
])(
  'whether an alert about risen dough is false for a phone that is back online %s',
  async (_, speed, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const outcomes = createOutcomeCheck(home);
    const [oven] = home.ovens;
    if (!oven) throw new Error('There is no oven');
    const rise = {
      method_id: 'one',
      cooking_method: 'METHOD_PROOF',
      cooking_time: 600,
      target_cavity_temp: 90,
    };
    const begin = (session_id: string) => {
      const settings = { type: 'MANUAL', cooking_methods: [rise] };
      oven.take('cooking-session/start', { session_id, settings }, () => undefined);
      oven.handle({ press: 'start' });
    };
    await home.pass(5);
    begin('ours');
    // For a cook without its own estimate, a report's planned end is based on the `left` that the
    // check last recorded. Watching each second keeps that value fresh until the network is lost.
    for (let second = 0; second < 20; second += 1) {
      await home.pass(1);
      outcomes.watch();
    }
    const reconnect = home.loseNetwork();
    // The phone keeps the end planned at the old speed. At 3 the dough is done before that time,
    // so `isEarly` lets "cook_replaced" count as true. At 1 the planned time has passed, and the
    // alert is false.
    home.cloud.kitchen.speed = speed;
    while (!oven.cook?.isClosed) await home.pass(5);
    await home.pass(5);
    // `isEarly` also needs a different cook in the same place, which this one provides.
    outcomes.runAsOthers(() => begin('theirs'));
    reconnect();
    home.dispatch(
      globalErrorActionCreators.processErrorMessage({ code: 'cook_replaced', deviceId: oven.id }),
    );
    expect(outcomes.listWrongAlerts()).toHaveLength(count);
  },
);
