/*
 * Runs the settings hook against simulated hubs, probes and food, all in one process, and compares
 * what the page shows with what the hub will do. A test starts a cook through the app's store,
 * brings the food into a phase, changes a setting through the page and then lets simulated time
 * pass. `home.pass` moves that time on in seconds, while `food.pass` heats a piece of food without
 * moving the home's clock. Many tests replace `hub.take`, the entry point for commands, to drop,
 * delay or observe them. The expected alerts are those still pending at the hub, or the food
 * temperatures at which new ones were raised.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { type CookingParams, createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { useAppSelector } from '@/state/access/hooks';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { hasFiredAllAlerts } from '@/state/process/cookEnd';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { flushHooks, runHook } from '@/testing/runHook';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { answerCodes, type CommandAnswer, type Fields } from '../../../../../simulator/appliances/appliance';
import type { FoodKind } from '../../../../../simulator/appliances/heat';
import type { Hub } from '../../../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../../../simulator/appliances/hub/probe';
import { useCookSettings } from './useCookSettings';

// Checks how each change to a running cook affects the page, the hub and the pending alerts.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
// Vitest hoists these calls above the imports, so the app's modules get the in-process phone and
// network from the start.
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * `restTime` is in minutes here, but the hub's timers count seconds, so 5 appears as 300 in the
 * lists below. The removal alert is 5 °F below the target.
 */
const STEAK = { targetTemp: 135, removeTemp: 130, restTime: 5, hasFlipNotification: false };

/**
 * Sends the start command the way the app does, through the store. `params` override the steak's
 * defaults in the alert rules, but `target_temp` stays at 135.
 */
function orderCook(home: Home, hub: Hub, probe: Probe, params: Partial<CookingParams> = {}) {
  const data = {
    probe_address: probe.address,
    cooking_category: COOKING_CATEGORY.MANUAL,
    target_temp: STEAK.targetTemp,
    ...createAlertRules({ ...STEAK, ...params }, undefined),
  };
  return home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
}

/**
 * Puts food on the grill for each probe and starts a cook there. The result keeps the order of
 * `places`, which callers rely on to match cooks by index.
 */
async function startCooks(
  home: Home,
  places: { hub: Hub; probe: Probe }[],
  { food = 'roast', ...params }: Partial<CookingParams> & { food?: FoodKind } = {},
) {
  // All starts are sent before time moves on, and their promises are awaited only after
  // `home.pass`, so the cooks run side by side.
  const starts = places.map(({ hub, probe }) => {
    hub.handle({ probe: probe.address, food, place: 'grill' });
    return orderCook(home, hub, probe, params);
  });
  // Wait until the probes have cooled down to the food's temperature.
  await home.pass(90);
  const ids = await Promise.all(starts);
  return places.map((place, index) => ({ ...place, sessionId: ids[index]?.sessionId ?? '' }));
}
type Cook = Awaited<ReturnType<typeof startCooks>>[number];

/**
 * Undefined once the hub no longer has the session, which the test about ending a cook relies on.
 */
const findSession = ({ hub, sessionId }: Cook) => hub.sessions.find(({ id }) => id === sessionId);

/**
 * Builds the hook's input from the phone's store, as a page would. If the phone doesn't know the
 * cook, the fallback to an empty process leaves the target and the alerts undefined.
 */
const openPage = ({ hub, sessionId }: Cook) =>
  runHook(() => {
    const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId })) ?? {};
    return useCookSettings({
      deviceId: hub.id,
      sessionId,
      isFinished: hasFiredAllAlerts(process),
      targetTemp: process.target_temp,
      cookingStateNotifications: process.cooking_state_notifications,
      sessionNotifications: process.session_notifications,
    });
  });
type Page = Awaited<ReturnType<typeof openPage>>['current'];

/** Alerts that the hub hasn't raised yet, as temperatures in °F or times in seconds. */
function listAlerts(cook: Cook) {
  // Rules before the current one have been dealt with, so the list starts at `current`. A new cook
  // gives 130, 300, 300: the removal temperature, the resting time and the timer of the rule that
  // ends the cook. Ambient rules come last.
  const { rules, ambientRules } = findSession(cook) ?? {};
  const { current, rules: all = [] } = rules ?? {};
  const pendingRules = current ? all.slice(all.indexOf(current)) : [];
  return [...pendingRules, ...(ambientRules?.rules ?? [])].map(
    ({ condition, timer }) => condition?.internal_temp?.gte ?? condition?.ambient_temp?.gt ?? timer,
  );
}

/**
 * Heats the food past its removal alert. The last degrees rise slowly, because the app takes a sudden rise for a probe
 * in the fire.
 */
async function heat(home: Home, cooks: Cook[]) {
  // The first loop heats the food in steps of 10 s without the home's clock, up to 120 °F. From
  // there the clock runs too, second by second, until each food has reached 131 °F, one degree
  // past the removal alert. The food must already be in place, or the first loop wouldn't end.
  for (const { probe } of cooks) while (probe.internal < 120) probe.food?.pass(10, probe.surroundings);
  while (cooks.some(({ probe }) => probe.internal < 131)) await home.pass(1);
}

/** Heats the food to its removal alert, then takes it off the heat. */
async function heatAndRemove(home: Home, cooks: Cook[]) {
  // The food is heated past 130 °F directly, and the 2 s afterwards let the hub notice it and
  // raise the alert. After `heat`, the food is already at 131 °F and the loop does nothing.
  for (const { probe } of cooks) while (probe.internal < 131) probe.food?.pass(10, probe.surroundings);
  await home.pass(2);
  for (const { hub, probe } of cooks) hub.handle({ probe: probe.address, place: 'counter' });
}
/**
 * Acknowledges the removal alert in the app after the food has left the grill. The pending alerts
 * are 300 and 300 before and after this, so the two phases differ only in the acknowledgement.
 */
async function rest(home: Home, cooks: Cook[]) {
  await heatAndRemove(home, cooks);
  for (const cook of cooks) {
    const { hub, sessionId } = cook;
    const alertId = findSession(cook)?.rules.current?.notification_id;
    home.dispatch(deviceActionCreators.ackCookAlert({ deviceId: hub.id, sessionId, alertId }));
  }
  await home.pass(3);
}

/** Phases in which the cooks are changed, the latest first, and the alerts that are pending in them. */
const phases = {
  finished: {
    // Passing the resting time of 5 × 60 = 300 s, after the 3 s in `rest`, fires the second rule
    // and leaves just the last timer of 300.
    async reach(home: Home, cooks: Cook[]) {
      await rest(home, cooks);
      await home.pass(STEAK.restTime * 60);
    },
    alerts: [300],
  },
  resting: { reach: rest, alerts: [300, 300] },
  called: { reach: heatAndRemove, alerts: [300, 300] },
  cooking: { reach: async () => {}, alerts: [130, 300, 300] },
};
type Phase = keyof typeof phases;

/**
 * A row of the big test: what the user does, what the page must show then, and what the hub must
 * still raise in each phase.
 */
interface Change {
  apply(page: Page): void;
  /** What the page shows after the change. */
  shown: Partial<Page>;
  /**
   * Alerts still to come after the change, each as a temperature in °F or a time in seconds. Without `finished`, the
   * change isn't possible in a finished cook.
   */
  alerts: Record<Exclude<Phase, 'finished'>, number[]> & { finished?: number[] };
}

const changes: Record<string, Change> = {
  // The food goes back to the heat, and gets a new removal alert and a new resting time.
  target: {
    // The `true` moves the removal temperature along with the target. It was 135 − 5 = 130, so a
    // target of 150 gives 145.
    apply: ({ changeTarget }) => changeTarget(150, true),
    shown: { target: 150, removal: 145 },
    alerts: {
      cooking: [145, 300, 300],
      called: [145, 300, 300],
      resting: [145, 300, 300],
      finished: [145, 300, 300],
    },
  },
  removal: {
    // 134 stays below the target of 135. Food that was already called or resting gets a removal
    // alert again, so its list grows from two entries to three.
    apply: ({ changeRemoval }) => changeRemoval(134),
    shown: { target: 135, removal: 134 },
    alerts: { cooking: [134, 300, 300], called: [134, 300, 300], resting: [134, 300, 300] },
  },
  rest: {
    // The value is in seconds. Only the resting timer changes from 300 to 600, and the timer that
    // ends the cook remains 300.
    apply: ({ changeRest }) => changeRest(600),
    shown: { rest: 600 },
    alerts: { cooking: [130, 600, 300], called: [600, 300], resting: [600, 300] },
  },
  air: {
    // A bottom of 0 means no lower alert, so a single entry of 500 joins the end of each list.
    apply: ({ changeAmbientAlerts }) => changeAmbientAlerts({ top: 500, bottom: 0 }),
    shown: { rise: 500 },
    alerts: { cooking: [130, 300, 300, 500], called: [300, 300, 500], resting: [300, 300, 500] },
  },
};

interface Cell {
  change: Change;
  phase: Phase;
}

/**
 * What the page shows before a change, and again after one that the hub didn't carry out. The 300
 * is the steak's resting time of 5 minutes.
 */
const initialSettings: Partial<Page> = { target: 135, removal: 130, rest: 300, rise: undefined };
/**
 * Keeps just the settings that a change names, so the comparison ignores the rest of the page,
 * including its functions.
 */
const pick = (page: Partial<Page> | undefined, names: object) =>
  Object.fromEntries(Object.keys(names).map((name) => [name, page?.[name as keyof Page]]));

/**
 * The shape of `hub.take`: a command's name, its data and a callback for the answer.
 */
type Take = (name: string, data: Fields, answer: (answer: CommandAnswer) => void) => void;

/** How the hub handles the commands that change a cook. */
const endings: Record<string, { isDone: boolean; handle(take: Take): Take }> = {
  'is done': { isDone: true, handle: (take) => take },
  'is done without an answer': {
    isDone: true,
    // The hub carries out the command, but the callback does nothing, so the phone can't tell this
    // from a lost command until it sees the hub's state.
    handle: (take) => (name, data) => take(name, data, () => {}),
  },
  'is refused': {
    isDone: false,
    // The real `take` is never called, so nothing changes at the hub, but the phone does get an
    // answer, with the failure code.
    handle: () => (_name, _data, answer) => answer({ code: answerCodes.failed }),
  },
  'gets lost': { isDone: false, handle: () => () => {} },
};

const links = {
  'Wi-Fi': async () => {},
  // The hubs are connected before their Wi-Fi goes off, and 5 s pass so that the phone can notice
  // the switch.
  async Bluetooth(home: Home) {
    await home.connectHubs();
    for (const hub of home.hubs) hub.setConnectivity({ isOnWifi: false });
    await home.pass(5);
  },
};

// Combines both links with the four endings, which makes eight runs. Each run covers every pair of
// a change and a phase.
test.each(
  Object.entries(links).flatMap(([name, connect]) =>
    Object.entries(endings).map(([ending, how]) => ({ ending, name, connect, ...how })),
  ),
)(
  'over $name, a change that $ending has the same result on the page and at the hub',
  async ({ connect, isDone, handle }) => {
    // The constant function returns 0.5 at each call, so values drawn from it are the same in each
    // run.
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    await connect(home);
    // Each change has its own hub, with a probe for each phase.
    const cells = Object.values(changes).flatMap((change, index) =>
      (Object.keys(phases) as Phase[]).map((phase, place) => {
        // The change selects the hub and the phase selects the probe, so four changes in four
        // phases occupy four hubs with four probes each. A fifth change would need a fifth hub,
        // which the cast doesn't check.
        const hub = home.hubs[index] as Hub;
        return { change, phase, hub, probe: hub.probes[place] as Probe };
      }),
    );
    // `startCooks` keeps the order of the cells, so the index joins each cook with its change and
    // phase again.
    const cooks = (await startCooks(home, cells)).map((cook, index) => ({
      ...cook,
      ...(cells[index] as Cell),
    }));
    // Reaching the finished phase takes more than 300 s for all cooks. It comes first, so that the
    // resting and called cooks aren't carried past their own phase by that wait.
    for (const phase of Object.keys(phases) as Phase[]) {
      await phases[phase].reach(
        home,
        cooks.filter((cook) => cook.phase === phase),
      );
    }
    await home.pass(5);

    for (const hub of home.hubs) {
      // The hub's method is bound before it is replaced, because the replacement calls it as a
      // plain function.
      const take: Take = hub.take.bind(hub);
      const change = handle(take);
      // Only commands that update, set or delete something meet the chosen ending. Others, such as
      // those that read the hub's state, still work, so the phone can learn what really happened.
      hub.take = (name, ...rest) => (/^(update|set|delete)-/.test(name) ? change : take)(name, ...rest);
    }
    // All pages are opened before the first change is applied, so each one starts from the
    // settings of an unchanged cook.
    const pages: Awaited<ReturnType<typeof openPage>>[] = [];
    for (const cook of cooks) pages.push(await openPage(cook));
    for (const [index, { change }] of cooks.entries()) if (pages[index]) change.apply(pages[index].current);
    // A page must return to the old values if its change was refused or lost, so a good four
    // minutes pass before the comparison. The flush then lets the hooks render the last state.
    await home.pass(250);
    await flushHooks();

    const found = cooks.map((cook, index) => ({
      phase: cook.phase,
      shown: pick(pages[index]?.current, cook.change.shown),
      target: findSession(cook)?.settings.target_temp,
      alerts: listAlerts(cook),
    }));
    // A change counts only if the hub carried it out and the phase allows it. A new removal
    // temperature in a finished cook has no entry, so even when commands work, the page must show
    // 130, the target must stay 135 and the alert list must stay at 300.
    const expected = cooks.map(({ phase, change: { shown, alerts } }) =>
      isDone && alerts[phase]
        ? { phase, shown, target: shown.target ?? 135, alerts: alerts[phase] }
        : { phase, shown: pick(initialSettings, shown), target: 135, alerts: phases[phase].alerts },
    );
    expect(found).toEqual(expected);
  },
);

/** Records the food's temperature at each new alert of the hub. Reminders are ignored. */
function recordAlerts({ hub, probe, sessionId }: Cook) {
  // The array is returned at once and filled later, while the hub sends events. Callers therefore
  // start recording before the alerts that they want to see.
  const temperatures: number[] = [];
  hub.listen((message) => {
    if (message.type !== 'event' || message.data.session_id !== sessionId) return;
    // Events without a notification have no `is_reminder`, so the strict comparison with 0 skips
    // them as well as reminders.
    const { is_reminder } = (message.data.triggered_notification ?? {}) as Fields;
    if (is_reminder === 0) temperatures.push(Math.round(probe.internal));
  });
  return temperatures;
}

/**
 * Degrees added to the target of 135, giving 138, 140 and 150. The removal temperatures 5 °F lower
 * would be 133, 135 and 145. In the table below, food that has rested for 2 minutes gets its alert
 * at the full target of 140 instead of 135.
 */
const RAISES = [3, 5, 15];
/**
 * Food temperatures at the second removal alert, keyed by the minutes that the steak has rested before. Each list has
 * one temperature for each of the `RAISES` of the target.
 */
const secondAlertTemps = { 0: [138, 135, 145], 2: [138, 140, 145], 5: [139, 140, 145] };

test.each(Object.entries(links))(
  'over %s, food that needs a few more degrees gets another removal alert',
  async (_, connect) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    await connect(home);
    // Each hub stands for one raise and each of its first three probes for one resting time, which
    // makes nine cooks.
    const places = RAISES.flatMap((_raise, index) =>
      [0, 1, 2].map((place) => ({
        hub: home.hubs[index] as Hub,
        probe: home.hubs[index]?.probes[place] as Probe,
      })),
    );
    // A resting time of 15 minutes is longer than the longest wait of 5 minutes, so no cook
    // finishes before its target changes.
    const cooks = await startCooks(home, places, { food: 'steak', restTime: 15 });
    // Heating slowly first matters here, because the app mistakes a sudden rise for a probe in the
    // fire. The loop inside `rest` then finds the food hot enough already.
    await heat(home, cooks);
    await rest(home, cooks);
    const alertTemps = cooks.map(recordAlerts);
    const minutes = Object.keys(secondAlertTemps).map(Number);
    for (const [place, rested] of minutes.entries()) {
      // The keys are total minutes, so only the difference from the previous one passes: 0, then
      // 120, then 180 s.
      await home.pass((rested - (minutes[place - 1] ?? 0)) * 60);
      // This finds one cook per hub, in the order of the hubs, so `index` also selects the right
      // raise.
      const raised = cooks.filter(({ hub, probe }) => hub.probes[place] === probe);
      for (const [index, cook] of raised.entries()) {
        const page = await openPage(cook);
        page.current.changeTarget(STEAK.targetTemp + (RAISES[index] ?? 0), true);
      }
      // The commands get 20 s to reach the hub before the food is back on the grill.
      await home.pass(20);
      for (const { hub, probe } of raised) hub.handle({ probe: probe.address, place: 'grill' });
    }
    await home.pass(480);
    // Each expected list has a single temperature, so a missing alert fails the test just like a
    // second one. The first hub's cooks expect 138, 138 and 139.
    expect(alertTemps).toEqual(
      RAISES.flatMap((_raise, index) => Object.values(secondAlertTemps).map((at) => [at[index]])),
    );
  },
);

/**
 * The setup for tests with a single cook: the first probe of the first hub, with optional changes
 * to the steak's parameters.
 */
async function startOneCook(params?: Partial<CookingParams>) {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  const hub = home.hubs[0] as Hub;
  const [cook] = await startCooks(home, [{ hub, probe: hub.probes[0] as Probe }], params);
  return { home, cook: cook as Cook };
}

test.each([
  ['changes with the target', true],
  ['stays the same', false],
])(
  'food that goes back to the heat gets new alerts when its removal temperature %s',
  async (_, isAdjusted) => {
    // Both rows expect the alert at 145, even if the removal temperature isn't moved with the
    // target. The food has already passed the old 130, so that value can't call it a second time.
    const { home, cook } = await startOneCook();
    const { hub, probe } = cook;
    await heat(home, [cook]);
    await heatAndRemove(home, [cook]);
    (await openPage(cook)).current.changeTarget(150, isAdjusted);
    await home.pass(20);
    hub.handle({ probe: probe.address, place: 'grill' });
    const alertTemps = recordAlerts(cook);
    // Heating to 146 goes just past the new alert. The resting and final timers must then be all
    // that is left.
    while (probe.internal < 146) await home.pass(1);
    expect(alertTemps).toEqual([145]);
    expect(listAlerts(cook)).toEqual([300, 300]);
  },
);

test('the page continues to show that the food is resting while the hub receives a higher target', async () => {
  const { home, cook } = await startOneCook();
  await rest(home, [cook]);
  const page = await openPage(cook);
  page.current.changeTarget(150, true);
  // The set collects each different resting time that the page shows during 20 s. A single 300 at
  // the end proves that it never flickered, although the hub's rules were being replaced.
  const shown = new Set<number | undefined>();
  for (let second = 0; second < 20; second += 1) {
    await home.pass(1);
    await flushHooks();
    shown.add(page.current.rest);
  }
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
  expect([...shown]).toEqual([300]);
});

test('the removal temperature keeps its distance from the target, even after an unanswered change', async () => {
  const { home, cook } = await startOneCook();
  const page = await openPage(cook);
  const take: Take = cook.hub.take.bind(cook.hub);
  // The hub carries out the change, but the app never hears so. A target of 140 must still give
  // 135, and the later 150 must give 145, so the distance of 5 °F survives both.
  cook.hub.take = (name, data) => take(name, data, () => {});
  page.current.changeTarget(140, true);
  await home.pass(250);
  cook.hub.take = take;
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([135, 300, 300]);
  await flushHooks();
  page.current.changeTarget(150, true);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('food back on the heat gets its alert despite unanswered commands and a second attempt', async () => {
  const { home, cook } = await startOneCook();
  await heatAndRemove(home, [cook]);
  const page = await openPage(cook);
  const take: Take = cook.hub.take.bind(cook.hub);
  // Again the hub works without answering, this time after the food has been called. The same
  // target is sent twice, and the second attempt must not leave a second set of alerts.
  cook.hub.take = (name, data) => take(name, data, () => {});
  page.current.changeTarget(150, true);
  await home.pass(250);
  cook.hub.take = take;
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
  await flushHooks();
  page.current.changeTarget(150, true);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('a target that is raised after another phone has lowered it gets its alert', async () => {
  const { home, cook } = await startOneCook();
  const { hub, probe, sessionId: session_id } = cook;
  await heatAndRemove(home, [cook]);
  // The command goes straight to the hub, so this phone's own change functions aren't involved.
  hub.take('update-session', { session_id, target_temp: 100 }, () => {});
  // Use a cold steak, as if the food had cooled down.
  hub.handle({ probe: probe.address, food: 'steak', place: 'grill' });
  await home.pass(10);
  // The expected alert is at 110, the target itself, and not at 105.
  (await openPage(cook)).current.changeTarget(110, true);
  const alertTemps = recordAlerts(cook);
  while (probe.internal < 115) await home.pass(1);
  expect(alertTemps).toEqual([110]);
});

test('food gets another alert even if its target changes before the phone knows the alerts', async () => {
  const { home, cook } = await startOneCook();
  const { hub, probe, sessionId } = cook;
  await heatAndRemove(home, [cook]);
  const page = await openPage(cook);
  // A phone that has just started doesn't know the cook's alerts yet.
  const process = { cooking_state_notifications: undefined };
  // Clears only the cook's alerts from the store. The page must accept the change without knowing
  // them, and the hub must still get an alert at 145.
  home.dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  page.current.changeTarget(150, true);
  await home.pass(20);
  hub.handle({ probe: probe.address, place: 'grill' });
  const alertTemps = recordAlerts(cook);
  // Heating goes beyond the target of 150, so an extra alert there would be recorded too.
  while (probe.internal < 152) await home.pass(1);
  expect(alertTemps).toEqual([145]);
});

test.each([
  ['Wi-Fi', true],
  ['Bluetooth', false],
])(
  'over %s, food that was done while the app was closed gets an alert for a new target',
  async (_, isOnWifi) => {
    const { home, cook } = await startOneCook();
    const { hub, probe } = cook;
    if (!isOnWifi) await home.connectHubs();
    hub.setConnectivity({ isOnWifi });
    await home.pass(20);
    // The food stops just short of the removal temperature of 130, so it passes it during the 120
    // s in which the app is closed.
    while (probe.internal < 129) probe.food?.pass(10, probe.surroundings);
    await home.restart(120);
    // Checks that the situation was really reached. Without it, the test could pass with an
    // ordinary first alert.
    expect(findSession(cook)?.rules.hasReachedRemoval).toBe(true);
    (await openPage(cook)).current.changeTarget(150, true);
    await home.pass(30);
    const alertTemps = recordAlerts(cook);
    while (probe.internal < 152) await home.pass(1);
    expect(alertTemps).toEqual([145]);
  },
);

test('over Bluetooth, the removal temperature follows a target that changes during the start', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  await home.connectHubs();
  hub.setConnectivity({ isOnWifi: false });
  await home.pass(20);
  const take: Take = hub.take.bind(hub);
  // The phone learns of the cook before the hub confirms the start.
  hub.take = (name, data, answer) =>
    take(name, data, name === 'start-session' ? (response) => setTimeout(answer, 3000, response) : answer);
  // The promise isn't awaited, because the hub's confirmation is held back for 3 s and the change
  // has to happen before it arrives.
  void orderCook(home, hub, probe);
  // Steps of 0.1 s catch the cook soon after the hub creates it. The next loop waits until the
  // phone's store has it too.
  while (hub.sessions.length === 0) await home.pass(0.1);
  const cook = { hub, probe, sessionId: hub.sessions[0]?.id ?? '' };
  while (!(cook.sessionId in home.getState().Process.uniqueProcesses)) await home.pass(0.1);
  (await openPage(cook)).current.changeTarget(145, true);
  await home.pass(60);
  // The new target of 145 less the distance of 5 °F gives 140, although the cook was ordered with
  // 130.
  expect(listAlerts(cook)).toEqual([140, 300, 300]);
});

test('food gets another alert if its target changes as soon as Bluetooth finds the cook', async () => {
  const { home, cook } = await startOneCook();
  const { hub, probe, sessionId } = cook;
  const isShown = () => sessionId in home.getState().Process.uniqueProcesses;
  await home.connectHubs();
  hub.setConnectivity({ isOnWifi: false });
  await heatAndRemove(home, [cook]);
  hub.setConnectivity({ isInRange: false });
  await home.pass(20);
  // The phone forgets the cook while the hub is out of range, so it has to find it again over
  // Bluetooth.
  home.dispatch(processActionCreators.removeProcessSuccess({ sessionId, userIntended: false }));
  hub.setConnectivity({ isInRange: true });
  // The page opens within about 0.1 s of the cook's return, when the phone has had little time to
  // learn more about it.
  while (!isShown()) await home.pass(0.1);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(30);
  const alertTemps = recordAlerts(cook);
  hub.handle({ probe: probe.address, place: 'grill' });
  while (probe.internal < 152) await home.pass(1);
  expect(alertTemps).toEqual([145]);
});

test('if the hub doesn’t report its cooks, the target stays, and the page shows that', async () => {
  const { home, cook } = await startOneCook();
  const { hub } = cook;
  const take: Take = hub.take.bind(hub);
  // The hub is online, but doesn't report its cooks.
  hub.take = (name, data, answer) =>
    take(name, data, (response) => answer({ ...response, data: { ...response.data, sessions: undefined } }));
  // The hub's own messages stop as well. Otherwise the phone could learn about the cook from them,
  // despite the trimmed answers.
  Object.assign(hub, { notifyListeners() {} });
  await heatAndRemove(home, [cook]);
  home.dispatch(wifiActionCreators.checkAllDevicesStatus());
  const page = await openPage(cook);
  page.current.changeTarget(150, true);
  await home.pass(30);
  await flushHooks();
  // The first value is the hub's target and the second the page's. Both must still be 135, so the
  // page doesn't promise a change that wasn't made.
  expect([findSession(cook)?.settings.target_temp, page.current.target]).toEqual([135, 135]);
});

test.each([
  ['at once', 0],
  ['two minutes later', 120],
])(
  'food back on the heat gets an alert when the air around it cools down, if the old removal alert is deleted %s',
  async (_, ignoringSec) => {
    const { home, cook } = await startOneCook({ ambientAlertsTemp: { bottom: 200, top: 0 } });
    const { hub, probe } = cook;
    await home.pass(60);
    await heatAndRemove(home, [cook]);
    const alertTemps = recordAlerts(cook);
    await home.pass(120);
    const take: Take = hub.take.bind(hub);
    // With a delay of 0 this is false, which equals no command name, so nothing is ignored.
    const ignored = ignoringSec > 0 && 'delete-notification/cooking-state';
    // An ignored command neither reaches the hub nor gets an answer. After the delay, the real
    // `take` is back and the deletion can succeed.
    hub.take = (name, ...order) => name === ignored || take(name, ...order);
    (await openPage(cook)).current.changeTarget(150, true);
    await home.pass(ignoringSec);
    hub.take = take;
    await home.pass(100);
    hub.handle({ probe: probe.address, place: 'grill' });
    await home.pass(60);
    // Back on the grill, the food must not raise an alert. On the counter, the air cools down and
    // exactly one must come.
    expect(alertTemps).toEqual([]);
    hub.handle({ probe: probe.address, place: 'counter' });
    await home.pass(60);
    expect(alertTemps).toHaveLength(1);
  },
);

// Each link is combined with the three commands at which the phone turns off, which makes six
// runs.
test.each(
  Object.keys(links).flatMap((link) => [
    [link, 'has just got its new target', 'update-session'],
    [link, 'has just given that alert up', 'delete-notification/session'],
    [link, 'has just forgotten its call', 'delete-notification/cooking-state'],
  ]),
)(
  'over %s, removal and ambient alerts work even if the phone turns off when the hub %s',
  async (link, _, last) => {
    const { home, cook } = await startOneCook({ ambientAlertsTemp: { bottom: 200, top: 0 } });
    const { hub, probe } = cook;
    await links[link as keyof typeof links](home);
    await home.pass(60);
    await heatAndRemove(home, [cook]);
    await home.pass(120);
    const take: Take = hub.take.bind(hub);
    let hasReachedLast = false;
    // The flag is set just before the command is handed on, so the hub still carries out that last
    // command. For the two session commands the first one counts. For the cooking state it must be
    // the deletion that finds four rules left.
    hub.take = (name, ...order) => {
      // The rules for the removal alert and for the resting time are deleted one after the other.
      hasReachedLast ||=
        name === last && (last.endsWith('session') || findSession(cook)?.rules.rules.length === 4);
      take(name, ...order);
    };
    (await openPage(cook)).current.changeTarget(150, true);
    // Half-second steps keep the gap short between the awaited command and the sudden end of the
    // app.
    while (!hasReachedLast) await home.pass(0.5);
    await home.restart(60, { isSudden: true });
    await home.pass(100);
    // Only the first three entries are compared, which leaves out the ambient rule at the end of
    // the list.
    expect(listAlerts(cook).slice(0, 3)).toEqual([145, 300, 300]);
    const alertTemps = recordAlerts(cook);
    hub.handle({ probe: probe.address, place: 'grill' });
    await home.pass(60);
    hub.handle({ probe: probe.address, place: 'counter' });
    await home.pass(60);
    expect(alertTemps).toHaveLength(1);
  },
);

test('food gets another alert if its target changes at the moment of the first alert', async () => {
  const { home, cook } = await startOneCook();
  const { hub, probe } = cook;
  const page = await openPage(cook);
  // The listener below watches this list. It changes the target once the first alert is in, and
  // stops as soon as the page no longer shows 135.
  const alertTemps = recordAlerts(cook);
  // The app sends its command just before it learns of the alert.
  hub.listen(
    () => alertTemps.length === 1 && page.current.target === 135 && page.current.changeTarget(150, true),
  );
  // Fast heating ends at about 129.9 °F, so the first alert at 130 comes while the home's clock is
  // running.
  while (probe.internal < 129.9) probe.food?.pass(1, probe.surroundings);
  while (probe.internal < 147) await home.pass(1);
  expect(alertTemps).toEqual([130, 145]);
});

test('food gets another alert if the first one comes just before the new removal temperature', async () => {
  const { home, cook } = await startOneCook();
  const { hub, probe } = cook;
  const alertTemps = recordAlerts(cook);
  const take: Take = hub.take.bind(hub);
  hub.take = (name, ...order) => {
    // Before the hub sees the new removal temperature, the food is heated to 130 °F and the hub
    // moves on, so the old alert fires first. The empty list limits this to one time.
    if (name.startsWith('update-notification') && alertTemps.length === 0) {
      while (probe.internal < 130) probe.food?.pass(1, probe.surroundings);
      hub.pass(1, 1);
    }
    take(name, ...order);
  };
  (await openPage(cook)).current.changeTarget(150, true);
  while (probe.internal < 147) await home.pass(1);
  expect(alertTemps).toEqual([130, 145]);
});

test('the removal temperature follows the target even if the phone turns off after sending the target', async () => {
  const { home, cook } = await startOneCook();
  const { hub } = cook;
  const take: Take = hub.take.bind(hub);
  // The target gets through, but the command that would move the removal alert is dropped without
  // an answer.
  hub.take = (name, ...order) => name.startsWith('update-notification') || take(name, ...order);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(2);
  // The phone turns off in the middle of the change. After the restart, the app has to notice that
  // 130 no longer fits the target of 150.
  await home.restart(10, { isSudden: true });
  hub.take = take;
  await home.pass(60);
  expect([findSession(cook)?.settings.target_temp, ...listAlerts(cook)]).toEqual([150, 145, 300, 300]);
});

test('food gets its next alert on time, even if the hub deletes the first one later', async () => {
  const { home, cook } = await startOneCook();
  await rest(home, [cook]);
  const take: Take = cook.hub.take.bind(cook.hub);
  // New rules are accepted, but deletions are dropped, so old and new rules exist at the hub side
  // by side for a while.
  cook.hub.take = (name, ...order) => name.startsWith('delete-') || take(name, ...order);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(120);
  // One of the three 300s is the timer of the earlier rule that ends the cook. The hub hasn't deleted that rule yet.
  expect(listAlerts(cook)).toEqual([145, 300, 300, 300]);
  cook.hub.take = take;
  // Deletions work again, and within 100 s the leftover timer must be gone without another action
  // by the user.
  await home.pass(100);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('when the user ends a cook, the hub gets no more commands of an earlier change', async () => {
  const { home, cook } = await startOneCook();
  const { hub, sessionId } = cook;
  await heatAndRemove(home, [cook]);
  (await openPage(cook)).current.changeTarget(150, true);
  // The new alerts are being sent.
  await home.pass(1);
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId }));
  await home.pass(30);
  expect(findSession(cook)).toBeUndefined();
  // Recording starts only after the session is gone, so commands sent before the end don't count.
  const orders: string[] = [];
  const take: Take = hub.take.bind(hub);
  hub.take = (name, ...order) => {
    orders.push(name);
    take(name, ...order);
  };
  await home.pass(100);
  // Commands that read the state are still allowed. Anything else would come from the abandoned
  // change.
  expect(orders.filter((name) => !name.startsWith('get-'))).toEqual([]);
});

test('a resting time that the hub has only partly changed is correct after the next change', async () => {
  const { home, cook } = await startOneCook({ restTime: 0 });
  const take: Take = cook.hub.take.bind(cook.hub);
  // Without a resting time, the cook starts with 130 and 300. The change adds 600 and a new final
  // 300, but the old 300 can't be deleted, which explains the four entries below.
  cook.hub.take = (name, ...order) => name.startsWith('delete-') || take(name, ...order);
  const page = await openPage(cook);
  page.current.changeRest(600);
  await home.pass(250);
  expect(listAlerts(cook)).toEqual([130, 300, 600, 300]);
  cook.hub.take = take;
  await flushHooks();
  // The next change must clean up the leftover as well, so that just 130, 900 and 300 remain.
  page.current.changeRest(900);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([130, 900, 300]);
});

test('if two phones change a cook at the same time, the removal temperature stays within the target', async () => {
  const { home, cook } = await startOneCook();
  const { hub, sessionId: session_id } = cook;
  // While the food is still cooking, the current rule is the one for the removal alert.
  const ruleId = findSession(cook)?.rules.current?.notification_id;
  const update = { condition: { internal_temp: { gte: 155 } } };
  const ignore = () => {};
  // The two commands stand for two phones that don't know of each other. One lowers the target to
  // 128 and the other raises the removal temperature to 155. Within 20 s it must come down to the
  // target, 128.
  hub.take('update-session', { session_id, target_temp: 128 }, ignore);
  hub.take('update-notification/cooking-state', { session_id, notification_id: ruleId, update }, ignore);
  await home.pass(20);
  expect(listAlerts(cook)).toEqual([128, 300, 300]);
});
