/*
 * Tests the judge of the soak, which decides whether news of a lost cook was due and whether a
 * message had a reason. Each test brings a cook to a certain fate, often while the phone hears
 * nothing, and then looks at the complaints from `judge`. With `judgeInSilence` a complaint means
 * that news was due, and with `createFateVerdict` on the whole home it means that the message
 * dispatched by the test was wrong. What others do at an appliance runs inside `byOthers`.
 */
import { expect, test, vi } from 'vitest';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { createDice } from './dice';
import { createFateVerdict } from './fates';
import { type Home, openHome } from './home';
import { borrow } from './loan';
import { pie } from './person';
import { listCooks } from './places';
import { inviteReader } from './reader';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

/** The judge hears what appliances report, and nothing that the app tells people. */
function judgeInSilence(home: Home) {
  const { match: isReport } = deviceActionCreators.updateDevice;
  // The judge gets the home as it is, except for `onAction`. As no message passes this filter, a
  // fate that calls for news stays a complaint, and the length of `judge()` tells how much news
  // was expected.
  return createFateVerdict({
    ...home,
    onAction: (hear) => home.onAction((action) => isReport(action) && hear(action)),
  });
}

test.each([
  ['has heard of it', true, 0, 1],
  ['was away since before it began', false, 0, 0],
  ['was away for some minutes', true, 300, 1],
  ['was away until the food would have been done', true, 3600, 0],
])('the soak expects news of a lost cook from a phone that %s', async (_, isOnWifi, awaySec, count) => {
  const home = await openHome(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  const fates = judgeInSilence(home);
  const reader = inviteReader(home, 'chocolate-chip-cookies', oven);
  await reader.open();
  while (!oven.cook) {
    reader.goOn();
    await home.pass(2);
  }
  // The Wi-Fi has to go between the sending of the cook and the press. Earlier, the oven wouldn't
  // get the cook, and later, the phone could hear of the start.
  oven.place({ isOnWifi });
  oven.handle({ press: 'start' });
  await home.pass(20);
  // A phone that goes away does so after the start was reported but before the power fails, so it
  // learns of the loss only on its return. With 0 seconds it stays connected.
  const comeBack = awaySec > 0 ? home.loseNetwork() : undefined;
  await home.pass(2);
  oven.cutPower(10);
  // Brings the oven of the second case back, so that the expected 0 isn't merely owed to an oven
  // that stays silent.
  oven.place({ isOnWifi: true });
  await home.pass(awaySec);
  comeBack?.();
  await home.pass(30);
  expect(fates.judge()).toHaveLength(count);
});

/**
 * Sends a pie through the app and starts it at the oven. The 4 seconds let the command reach the
 * oven before the press, and the 20 let the phone hear that the pie is cooking. Callers rely on
 * both.
 */
async function bake(home: Home) {
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await home.pass(5);
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: oven.id, data: pie(createDice(1)) }));
  await home.pass(4);
  oven.handle({ press: 'start' });
  await home.pass(20);
  return oven;
}

test.each<[string, number, (oven: Oven, fates: ReturnType<typeof judgeInSilence>) => void]>([
  ['its power fails', 1, (oven) => oven.cutPower(5)],
  ['it stops by itself', 0, (oven) => oven.handle({ ending: 'heater' })],
  ['somebody else stops it', 0, (oven, { byOthers }) => byOthers(() => oven.handle({ press: 'cancel' }))],
])('the soak expects so much news of a pie when %s: %i', async (_, count, happen) => {
  const home = await openHome(() => 0.5);
  const fates = judgeInSilence(home);
  const oven = await bake(home);
  happen(oven, fates);
  await home.pass(30);
  expect(fates.judge()).toHaveLength(count);
});

test.each([
  ['then', 0, 0],
  ['a minute later', 60, 1],
])(
  'the soak expects news of a recipe that couldn’t be ended, unless its oven loses the power %s',
  async (_, passSec, count) => {
    const home = await openHome(() => 0.5);
    const [oven] = home.ovens;
    if (!oven) throw new Error('There is no oven');
    const fates = judgeInSilence(home);
    const recipeId = 'chocolate-chip-cookies';
    const reader = inviteReader(home, recipeId, oven);
    await reader.open();
    while (oven.cook?.stage !== 'preheat') await reader.act();
    await home.pass(5);
    // Has to be set before the recipe is deleted, because it applies to the next command. The oven
    // then cooks on without its recipe. A power cut at that moment calls for no news, but 60
    // seconds later it does.
    oven.nextCommand = 'refused';
    home.dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
    await home.pass(passSec);
    oven.cutPower(5);
    await home.pass(30);
    expect(fates.judge()).toHaveLength(count);
  },
);

test('the soak does not take an older report for news of a lost pie', async () => {
  const home = await openHome(() => 0.5);
  const fates = judgeInSilence(home);
  const { id: deviceId, cook, cutPower } = await bake(home);
  const comeBack = home.loseNetwork();
  cutPower(5);
  const cooking_sessions = [{ session_id: cook?.id }];
  // Says that the pie is still cooking, as it was before the power cut. This must not count as the
  // moment when the phone heard of the loss. That comes 7200 seconds later, when no news is due
  // any more.
  home.dispatch(
    deviceActionCreators.updateDevice({
      deviceId,
      device: { device_state: DeviceState.COOKING_SESSION_RUNNING, cooking_sessions },
    }),
  );
  await home.pass(7200);
  comeBack();
  await home.pass(30);
  expect(fates.judge()).toEqual([]);
});

test.each([
  ['a while', 900, 1],
  ['shortly', 60, 0],
])(
  'the soak expects so much news of a lost pie from a phone that hears of it %s before its end',
  async (_, leftSec, count) => {
    const home = await openHome(() => 0.5);
    const fates = judgeInSilence(home);
    const oven = await bake(home);
    const [{ left = 0 } = {}] = listCooks(oven);
    const comeBack = home.loseNetwork();
    oven.cutPower(5);
    // `left` was read before the power cut. If it were 3000, the phone would be back after 2100
    // seconds in the first case and after 2940 in the second. The 20 seconds that follow still lie
    // before the end in both.
    await home.pass(left - leftSec);
    comeBack();
    await home.pass(20);
    expect(fates.judge()).toHaveLength(count);
  },
);

test('the soak expects no news of a pie that was sent again, and of which nobody has heard that it was set going', async () => {
  const home = await openHome(() => 0.5);
  const fates = judgeInSilence(home);
  const oven = await bake(home);
  oven.handle({ ending: 'heater' });
  await home.pass(5);
  oven.start(oven.cook?.id ?? '', pie(createDice(1)));
  await home.pass(5);
  // The oven has the pie again under its old id, and the judge has to see it waiting. The press
  // and the power cut then happen unheard, so the earlier run alone must not make the judge expect
  // news.
  fates.watch();
  const comeBack = home.loseNetwork();
  oven.handle({ press: 'start' });
  await home.pass(2);
  oven.cutPower(5);
  comeBack();
  await home.pass(30);
  expect(fates.judge()).toEqual([]);
});

test('the soak expects news of a pie in an oven that a friend lends no more', async () => {
  const home = await openHome(() => 0.5);
  const loan = borrow(home, home.ovens[0]?.id ?? '');
  const fates = judgeInSilence(home);
  await bake(home);
  fates.watch();
  loan.end();
  await home.pass(10);
  expect(fates.judge()).toEqual([expect.stringContaining('was accessOver')]);
});

test.each([
  ['power_lost', true, 1],
  ['power_lost', false, 0],
  ['cook_stopped', false, 1],
])(
  'the soak minds what is told without a reason ("%s", the oven cooks on: %s)',
  async (code, cooksOn, count) => {
    const home = await openHome(() => 0.5);
    const fates = createFateVerdict(home);
    const oven = await bake(home);
    // The third case cuts the power too, but its message speaks of a stopped cook, for which that
    // is no reason.
    if (!cooksOn) oven.cutPower(5);
    await home.pass(30);
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: oven.id }));
    expect(fates.judge()).toHaveLength(count);
  },
);

test.each([
  ['has stopped', 0],
  ['lets cook on', 1],
])(
  'the soak minds the news of a cook that a friend %s while the phone may not see it',
  async (does, count) => {
    const home = await openHome(() => 0.5);
    const loan = borrow(home, home.ovens[0]?.id ?? '');
    const fates = createFateVerdict(home);
    const oven = await bake(home);
    // Shows the judge the running pie while the loan still lets the phone see the oven.
    fates.watch();
    loan.end();
    await home.pass(10);
    // The text from the title selects the branch, so rewording it in the table alone would make
    // the first case let the pie cook on.
    if (does === 'has stopped') fates.byOthers(() => oven.handle({ press: 'cancel' }));
    loan.renew();
    await home.pass(30);
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'cook_stopped', deviceId: oven.id }));
    expect(fates.judge()).toHaveLength(count);
  },
);

test.each([
  ['still says so', 8, 1],
  ['was put right meanwhile', 0, 0],
])('the soak minds who is blamed for a pot that has failed and %s', async (_, error, count) => {
  const home = await openHome(() => 0.5);
  const fates = createFateVerdict(home);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  const stew = { session_id: 70, category: 2, name: 'Stew', cooking_method: 3, cooking_time: 3600 };
  cooker.take('cook', { ...stew, keep_warm: 0 }, () => undefined);
  cooker.handle({ press: 'start' });
  await home.pass(20);
  cooker.handle({ error: 8 });
  // The pot has failed in both cases. Here an 8 leaves the failure in place, and a 0 takes it back
  // before any time passes. The message is then minded in the first case but not in the second.
  cooker.handle({ error });
  const code = 'cook_stopped';
  home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: cooker.id }));
  expect(fates.judge()).toHaveLength(count);
});

test.each([
  ['was taken by somebody', true, 0],
  ['goes on with that', false, 1],
])(
  'the soak minds "Cooking Was Stopped" for a pot that kept a recipe warm and %s',
  async (_, isTaken, count) => {
    const home = await openHome(() => 0.5);
    const fates = createFateVerdict(home);
    const [cooker] = home.cookers;
    if (!cooker) throw new Error('There is no cooker');
    // The cook of 10 seconds is over within the 20 that pass below, and `keep_warm: 1` keeps the
    // pot busy after it. Whoever presses cancel then takes finished food.
    const stew = { session_id: 70, category: 3, name: 'Stew', cooking_method: 3, cooking_time: 10 };
    cooker.take('cook', { ...stew, keep_warm: 1 }, () => undefined);
    cooker.handle({ press: 'start' });
    await home.pass(20);
    fates.watch();
    if (isTaken) fates.byOthers(() => cooker.handle({ press: 'cancel' }));
    const code = 'gc_unlink_error';
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: cooker.id }));
    expect(fates.judge()).toHaveLength(count);
  },
);

test.each([
  ['was raw when its cook began', 0, 1],
  // It may be the last one, and the next one is still to be called.
  ['was done before its cook began', 600, 0],
])(
  'the soak minds "Cooking Was Stopped" for a patty that its hub has called, and that %s',
  async (_, grilledSec, count) => {
    const home = await openHome(() => 0.5);
    const fates = createFateVerdict(home);
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no probe');
    await home.pass(5);
    hub.handle({ probe: probe.address, food: 'patty', place: 'grill' });
    // The time on the grill before the session starts is all that differs between the cases.
    await home.pass(grilledSec);
    const session_id = 'patty';
    const call = {
      notification_id: 'off',
      notification_category: 0,
      condition: { internal_temp: { gte: 120 } },
    };
    const cook = { session_id, probe_address: probe.address, target_temp: 125, auto_cancel: false };
    hub.take('start-session', { ...cook, cooking_state_notifications: [call] }, () => undefined);
    await home.pass(600);
    // Makes sure of the premise: the rules have ended, but the session is still there to be
    // cancelled. `toMatchObject` also compares the length of an array, so it is the only one.
    expect(hub.sessions).toMatchObject([{ rules: { hasEnded: true } }]);
    fates.byOthers(() => hub.take('cancel-session', { session_id }, () => undefined));
    const code = 'th_gc_terminated_no_session';
    home.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: hub.id }));
    expect(fates.judge()).toHaveLength(count);
  },
);

test.each([
  ['before that was to be done', 3, 0],
  ['after that', 1, 1],
])(
  'the soak minds "Cooking Was Stopped" for dough that rose unheard, from a phone that is back %s',
  async (_, speed, count) => {
    const home = await openHome(() => 0.5);
    const fates = createFateVerdict(home);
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
    for (let second = 0; second < 20; second += 1) {
      await home.pass(1);
      fates.watch();
    }
    const comeBack = home.loseNetwork();
    // At speed 3 the 600 seconds of rising pass in roughly 200, so the phone is back before the
    // dough was to be done, and the message is accepted. At speed 1 it is back after that time,
    // when the dough had already risen, and the message is minded.
    home.cloud.kitchen.speed = speed;
    while (!oven.cook?.isClosed) await home.pass(5);
    await home.pass(5);
    // Starts only after `ours` has closed, and while the phone is still offline, so the phone
    // finds another cook in the oven without having heard how its own ended.
    fates.byOthers(() => begin('theirs'));
    comeBack();
    home.dispatch(
      globalErrorActionCreators.processErrorMessage({ code: 'cook_replaced', deviceId: oven.id }),
    );
    expect(fates.judge()).toHaveLength(count);
  },
);
