/*
 * Runs simulated cooks in a simulated home and checks which alerts the phone shows, and what a
 * recipe's page offers, after something happens to the cook. A scenario starts a cook and brings
 * it to a phase, an event changes its fate, and a phone situation decides what the app can notice
 * meanwhile. The large table `expectedAlerts` holds the wanted text by event, scenario and
 * situation, and `cells` turns it into test cases. In these cases, cooks are paused until the
 * event, so that they all meet it in the intended phase. The later tests reuse the scenarios for
 * sequences that the table can't express.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { selectButtonType } from '@/cooking/documents/session/actionButton';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { guidedCookingV2Actions as player } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { listCooks } from '@/testing/soak/places';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { shareFriendsAppliance } from '@/testing/soak/sharedAppliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';
import { findAppliance } from '../../../../simulator/services/appliances';
import { historyOf } from '../../../../simulator/services/userActivity';

// Vitest hoists these calls above the imports, so the app's modules already get the in-process
// versions when they load. The two platform paths resolve to the same module, so both share its
// state.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Appliance = Hub | Oven | Cooker;

/**
 * Phases of a cook. "called" means that the appliance alerts the user. The cook is then "done" only when the user has
 * responded.
 */
const phases = ['heating', 'cooking', 'called', 'done'] as const;
/**
 * Derived from the array, whose order carries meaning: `runCookUntil` compares positions in it to
 * tell whether a cook is still before the wanted phase.
 */
type Phase = (typeof phases)[number];

/**
 * One lookup for two kinds of appliance: the first row holds stages of ovens, the second adds
 * states of cookers, and `cooking` serves both. Hubs don't use it. A stage that isn't listed, such
 * as an oven's `insertion`, gives undefined, which means that the cook is in no phase at the
 * moment.
 */
const phaseOfStage: Readonly<Record<string, Phase | undefined>> = {
  ...{ preheat: 'heating', cooking: 'cooking', alert: 'called', removal: 'done' },
  ...{ preheating: 'heating', buildPressure: 'heating', done: 'done' },
};

/**
 * Brings three ways of reporting progress down to one scale. Ovens have a stage on their cook,
 * cookers a state of their own, and hubs a list of sessions whose rules are asked. The result is
 * undefined if there is no cook or its stage has no phase.
 */
function getPhase(appliance: Appliance): Phase | undefined {
  if (appliance.kind === 'oven') return phaseOfStage[appliance.cook?.stage ?? ''];
  if (appliance.kind !== 'hub') return phaseOfStage[appliance.state];
  // Looks at the first session alone, which is enough because each scenario uses one probe of its
  // hub.
  const [cook] = appliance.sessions;
  // The end has to be checked first. A cook that has ended may have reached removal too, and would
  // otherwise still count as "called".
  if (cook?.rules.hasEnded) return 'done';
  return cook && (cook.rules.hasReachedRemoval ? 'called' : 'cooking');
}

/** Runs a cook up to a phase. The simulated user does what the appliance asks for. */
async function runCookUntil(phase: Phase, appliance: Appliance, advance: () => Promise<void>) {
  // The phase is checked before any time passes, so a cook that is already there isn't moved on.
  // The loop makes up to 151 rounds and then throws, so a cook that has skipped the phase fails
  // with a clear message instead of hanging.
  for (let attempt = 0; getPhase(appliance) !== phase; attempt += 1) {
    if (attempt > 150) throw new Error(`The ${appliance.kind} never comes to ${phase}`);
    await advance();
    // An oven in this stage waits for the user to put the food in. Without the press, it would
    // stay there until the attempts run out.
    if (appliance.kind === 'oven' && appliance.cook?.stage === 'insertion')
      appliance.handle({ press: 'start' });
    const now = getPhase(appliance);
    // Hurries the cook only while it is before the wanted phase. For "called" (position 2), a cook
    // in "cooking" (position 1) is moved on, while one that has no phase yet just gets the time
    // from `advance`. Moving it on after the phase is reached could carry it past.
    if (now && phases.indexOf(now) < phases.indexOf(phase)) appliance.pass(0.5, 600);
  }
  // Let the cook run for a while. At its very beginning, a stop looks like a power failure.
  if (phase === 'heating' || phase === 'cooking') appliance.pass(0.5, 500);
}

/**
 * Stops the progress of a cook, while its appliance continues to report. Returns a function that lets the cook
 * continue.
 */
function pauseCook(appliance: Appliance) {
  // Keeps the original method so that the returned function can put it back. The replacement
  // forwards the elapsed seconds but sets the second argument, the cook's progress, to 0. It uses
  // `call` because the detached method would otherwise lose its `this`.
  const { pass } = appliance;
  appliance.pass = (seconds) => pass.call(appliance, seconds, 0);
  return () => {
    appliance.pass = pass;
  };
}

/** What a recipe's page offers: cook the step again, continue with the next step, or start the recipe again. */
type PageOffer = 'again' | 'on' | 'anew';

/**
 * One way to cook, as the tests need it. `phases` lists the phases in which this cook is tested,
 * and `find` gives undefined if the home has no such appliance, which callers turn into an error
 * or rule out with a cast.
 */
interface Scenario {
  find: (home: Home) => Appliance | undefined;
  phases: readonly Phase[];
  /**
   * Starts a cook and runs it up to the phase. A manual cook takes `hours`. For a recipe, returns a function that reads
   * what its page offers.
   */
  cook: (
    home: Home,
    appliance: Appliance,
    phase: Phase,
    hours?: number,
  ) => Promise<(() => Promise<PageOffer>) | undefined>;
}

/** A manual cook that the user sends from the phone, and then starts on the appliance. */
const createManualScenario = (
  find: Scenario['find'],
  ownPhases: readonly Phase[],
  describe: (appliance: Appliance, cookingSec: number) => Record<string, unknown>,
): Scenario => ({
  find,
  phases: ownPhases,
  // The default of 12 hours outlasts the longest absence of the phone, 10 hours, so the cook would
  // still be running when the app returns. The situation about the planned end passes 3 hours
  // instead and keeps the app closed for 4.
  async cook({ dispatch, pass }, appliance, phase, hours = 12) {
    // Has to come before the dispatch, because for a hub `describe` also moves the probe into the
    // food. The hub's description ignores the duration, as its cook depends on temperature.
    const data = describe(appliance, hours * HOUR_SEC);
    dispatch(deviceActionCreators.startCookPromise({ deviceId: appliance.id, data }));
    await pass(4);
    // Ovens and cookers wait for a press after they have received the cook. A hub starts without
    // one.
    if (appliance.kind !== 'hub') appliance.handle({ press: 'start' });
    await runCookUntil(phase, appliance, () => pass(1));
    // A manual cook has no recipe page. The main test then expects undefined for the page's offer.
    return undefined;
  },
});

/**
 * Variants of the page's main button that count as an offer to cook the step again. Any other
 * variant is read as "continue with the next step". Recipes and recipe documents share this list.
 */
const cookingButtons: readonly string[] = ['tryAgain', 'setUnit', 'start_cooking', 'link_device'];

const createRecipeScenario = (
  recipeId: string,
  find: Scenario['find'],
  ownPhases: readonly Phase[],
): Scenario => ({
  find,
  phases: ownPhases,
  // Follows the recipe as a user would: `reader.act` serves as the `advance` step of
  // `runCookUntil`, so the recipe's own steps lead up to the cook and through it.
  async cook(home, appliance, phase) {
    const reader = createRecipeFollower(home, recipeId, appliance);
    await reader.open();
    await runCookUntil(phase, appliance, reader.act);
    return async () => {
      // The page is brought up and read before the 5 seconds pass. The answer is therefore what
      // the user sees on returning, and the wait afterwards serves to catch a cook that is sent
      // without being asked for.
      reader.show();
      const { variant } = reader.refreshPage();
      // Without an `x` in the progress, or without any progress, the recipe has to be started from
      // the beginning, whatever the button says.
      if (!reader.progress()?.includes('x')) return 'anew';
      await home.pass(5);
      // The page must not send the cook again by itself.
      if (appliance.kind === 'cooker') expect(appliance.state).not.toBe('pending');
      return cookingButtons.includes(variant) ? 'again' : 'on';
    };
  },
});

/** A cook of a recipe document (`guidedCookingV2`), beginning with the step that needs the appliance. */
const createDocScenario = (
  { recipe: index, step }: { recipe: number; step: number },
  find: Scenario['find'],
  ownPhases: readonly Phase[],
): Scenario => ({
  find,
  phases: ownPhases,
  // Dispatches what the player's page would: open the document, choose the appliance, go to the
  // step, then send the cook. The pauses give the app and the appliance time to react before the
  // next action.
  async cook({ dispatch, getState, pass }, appliance, phase) {
    const recipe = sampleRecipes[index] ?? {};
    dispatch(player.startSession({ recipe }));
    dispatch(player.connectDevice({ deviceId: appliance.id, modelNumber: appliance.hardware.model_number }));
    // A hub also needs a probe. It is put into the food first, and then selected by its address,
    // so that the step knows which probe to cook with.
    if (appliance.kind === 'hub') {
      const [probe] = appliance.probes;
      probe?.move({ food: 'chicken', place: 'grill' });
      dispatch(player.setSelectedProbe({ address: probe?.address ?? '', name: '' }));
    }
    dispatch(player.goToStep({ stepNumber: step }));
    await pass(2);
    dispatch(player.sendCookCommand());
    await pass(4);
    if (appliance.kind !== 'hub') appliance.handle({ press: 'start' });
    await runCookUntil(phase, appliance, () => pass(1));
    // Starts the session again with the same recipe object, as if the user had opened the document
    // anew, and reads the button from the state right after that. There is no "anew" here, because
    // a document offers either its step or the next one.
    return async () => {
      dispatch(player.startSession({ recipe }));
      return cookingButtons.includes(selectButtonType(getState())) ? 'again' : 'on';
    };
  },
});

/**
 * The scenario factories above may use this constant although it is declared after them, because
 * they read it inside `cook`, which runs when the module is fully loaded. `steam` below reads it
 * at once, so it has to stay after this line.
 */
const HOUR_SEC = 3600;
const off = { notification_id: 'off', notification_category: 0, condition: { internal_temp: { gte: 190 } } };
const rest = { notification_id: 'rest', notification_category: 11, trigger_start: 2, timer: 300 };
const bake = { method_id: 'one', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
const steam = { cooking_method: COOKING_METHOD.STEAM, cooking_time: 12 * HOUR_SEC, keep_warm: 0 };

/** Ways to cook. Each has its own appliance, so that one test can run them all at the same time. */
const scenarios = {
  'a probe by hand': createManualScenario(
    ({ hubs }) => hubs[0],
    ['cooking', 'called'],
    (hub) => {
      // The cast holds because this description is used with a `find` that returns a hub. The
      // probe leaves its dock here, before its address goes into the cook's data.
      const [probe] = (hub as Hub).probes;
      probe?.move({ food: 'roast', place: 'grill' });
      const data = { probe_address: probe?.address, cooking_category: 2, target_temp: 200 };
      return { ...data, cooking_state_notifications: [off, rest] };
    },
  ),
  'an oven by hand': createManualScenario(
    ({ ovens }) => ovens[0],
    ['heating', 'cooking', 'done'],
    (_, cooking_time) => ({
      type: 'MANUAL',
      rest_time: 180,
      cooking_methods: [{ ...bake, cooking_time }],
    }),
  ),
  'a pot by hand': createManualScenario(
    ({ cookers }) => cookers[0],
    ['heating', 'cooking', 'done'],
    (_, cooking_time) =>
      getSmartCookerCookPayload({
        device: { state: { ...steam, cooking_time } },
        isSessionUUIDSupported: true,
      }),
  ),
  'a recipe with a probe': createRecipeScenario('ribeye-steak', ({ hubs }) => hubs[1], ['cooking', 'done']),
  'a recipe with one alert of a probe': createRecipeScenario('dill-salmon', ({ hubs }) => hubs[2], [
    'cooking',
    'done',
  ]),
  'a recipe with an oven': createRecipeScenario('rosemary-potatoes', ({ ovens }) => ovens[1], [
    'heating',
    'cooking',
    'called',
  ]),
  'a recipe with a pot': createRecipeScenario('chicken-stock', ({ cookers }) => cookers[1], [
    'heating',
    'cooking',
    'done',
  ]),
  'a recipe that sears': createRecipeScenario('beef-stew', ({ cookers }) => cookers[2], ['cooking']),
  'a document with an oven': createDocScenario({ recipe: 0, step: 3 }, ({ ovens }) => ovens[2], [
    'heating',
    'cooking',
  ]),
  // The cooker heats up before the food is seared.
  'a document with a pot': createDocScenario({ recipe: 1, step: 2 }, ({ cookers }) => cookers[2], [
    'heating',
  ]),
  'a document with a probe': createDocScenario({ recipe: 2, step: 7 }, ({ hubs }) => hubs[3], [
    'cooking',
    'called',
  ]),
} satisfies Record<string, Scenario>;
/**
 * `satisfies` checks each entry but keeps the literal keys, so a misspelled name in the table of
 * expected alerts is a type error.
 */
type ScenarioName = keyof typeof scenarios;

/** A user who needs no phone puts the food in, turns it, and takes it out when it is done. */
function tendCook(appliance: Appliance) {
  // Called again and again during a cook, so it must do nothing when nothing is due. For a hub
  // that isn't cooking, the probe goes back to its dock. A cooker is cancelled when done. An oven
  // gets its door opened and closed whenever it asks for the user or is done.
  const phase = getPhase(appliance);
  const isAlerting =
    appliance.kind === 'oven' && ['insertion', 'alert'].includes(appliance.cook?.stage ?? '');
  if (appliance.kind === 'hub') {
    if (phase !== 'cooking') appliance.probes[0]?.move({ food: '', place: 'dock' });
  } else if (appliance.kind === 'cooker') {
    if (phase === 'done') appliance.handle({ press: 'cancel' });
  } else if (isAlerting || phase === 'done') {
    appliance.handle({ door: 'open' });
    appliance.handle({ door: 'closed' });
  }
}

const NO_PROBLEM = 'all goes well';
/**
 * Both names serve as keys of `events` and `expectedAlerts`, and `getExpectedOffer` compares with
 * them. Two tests below write this text out as a literal, so it has to be changed there as well.
 */
const TAKEN_OVER = 'somebody cooks something else there';
/** What happens to a cook while nobody uses this phone. */
const events = {
  // One visit isn't enough, because an oven can ask for the user several times: to put the food
  // in, to turn it, and to take it out. So someone looks after the appliance every 20 seconds.
  [NO_PROBLEM](appliance: Appliance) {
    setInterval(tendCook, 20_000, appliance);
  },
  'its power fails': (appliance: Appliance) => appliance.cutPower(8),
  'somebody stops it'(appliance: Appliance) {
    if (appliance.kind === 'hub') appliance.endSession('*');
    else appliance.handle({ press: 'cancel' });
  },
  // Ends the phone's cook first and then starts another one on the same appliance, so the app
  // finds a session it doesn't know where its own was.
  [TAKEN_OVER](appliance: Appliance) {
    events['somebody stops it'](appliance);
    // The id is unique for each appliance. The test about the person's name builds the same id to
    // store a history entry for this cook, so both have to stay alike.
    const session_id = `theirs on ${appliance.id}`;
    if (appliance.kind === 'hub') {
      const probe_address = appliance.probes[0]?.address;
      const cook = { session_id, probe_address, target_temp: 200, cooking_category: 2 };
      appliance.take('start-session', { ...cook, cooking_state_notifications: [off] }, () => {});
    } else if (appliance.kind === 'oven') {
      appliance.start(session_id, { type: 'MANUAL', cooking_methods: [{ ...bake, cooking_time: HOUR_SEC }] });
    } else appliance.takeCook({ ...steam, session_id, category: 2, gc_link: 0 });
    if (appliance.kind !== 'hub') appliance.handle({ press: 'start' });
  },
  'the oven stops by itself'(appliance: Appliance) {
    // Does nothing for other appliances. The table of expected alerts has only oven rows for this
    // event.
    if (appliance.kind === 'oven') appliance.handle({ ending: 'heater' });
  },
};
type Event = keyof typeof events;

/**
 * How long the phone is away, in seconds. That is longer than the five minutes for which an oven shows why it has
 * stopped.
 */
const ABSENCE_SEC = 320;

/**
 * Decides when the event happens relative to what the phone can see. An implementation has to call
 * `triggerEvent` once, and then let enough time pass for the app to find out and show its alert.
 */
type PhoneBehavior = (home: Home, triggerEvent: () => void) => Promise<void>;
const keepAppOpen: PhoneBehavior = async ({ pass }, triggerEvent) => {
  triggerEvent();
  await pass(60);
};
const closeApp =
  (seconds: number): PhoneBehavior =>
  async ({ restart, pass }, triggerEvent) => {
    // Not awaited yet: the promise settles when the app is open again, and the event has to happen
    // while it is closed. Awaiting it here would turn this into the situation with an open app.
    const isOpened = restart(seconds);
    triggerEvent();
    await isOpened;
    await pass(30);
  };

/**
 * The connection is gone for 2 seconds before the event, so no report of it can reach the phone.
 * After 320 seconds the network returns, and the app gets 30 seconds to catch up.
 */
const loseInternet: PhoneBehavior = async ({ loseNetwork, pass }, triggerEvent) => {
  const restoreNetwork = loseNetwork();
  await pass(2);
  triggerEvent();
  await pass(ABSENCE_SEC);
  restoreNetwork();
  await pass(30);
};

/**
 * Links a behavior of the phone to a column of the expected alerts. Situations may share a column
 * if the user should see the same, as with a closed app and a lost connection (both 2).
 */
interface PhoneSituation {
  simulatePhone: PhoneBehavior;
  /** Index of the expected alert in `ExpectedAlerts`. */
  alertIndex: number;
  /**
   * Drops the rows whose Bluetooth column is untested. It is needed where `alertIndex` is 0, since
   * that column also has alerts for ovens and cookers.
   */
  isForHubsOnly?: boolean;
  /** How many hours a manual cook takes. */
  hours?: number;
  /**
   * Runs before any cook is started, so the cooks are sent under these conditions.
   */
  prepare?: (home: Home) => Promise<void>;
}

/** What the phone does while something happens to the cook. */
const phoneSituations: Record<string, PhoneSituation> = {
  'the app is open': { simulatePhone: keepAppOpen, alertIndex: 0 },
  // The hub's Wi-Fi connection is back before the phone notices that Bluetooth was disconnected.
  'the phone notices late that Bluetooth is gone': {
    simulatePhone: keepAppOpen,
    alertIndex: 0,
    isForHubsOnly: true,
    // The hubs have to be connected over Bluetooth first, as there would otherwise be no
    // connection whose loss the phone could notice late. The 60 seconds in `keepAppOpen` are
    // longer than this silence.
    async prepare({ connectHubs, cloud }) {
      await connectHubs();
      cloud.phones.change('bluetooth', { silenceSec: 20 });
    },
  },
  'the hub has Bluetooth only': {
    simulatePhone: keepAppOpen,
    alertIndex: 1,
    // Wi-Fi is switched off before the cooks begin, so Bluetooth is the one way left from the
    // start.
    async prepare({ connectHubs, hubs }) {
      await connectHubs();
      for (const hub of hubs) hub.setConnectivity({ isOnWifi: false });
    },
  },
  'the app is closed': { simulatePhone: closeApp(ABSENCE_SEC), alertIndex: 2 },
  'there is no internet': { simulatePhone: loseInternet, alertIndex: 2 },
  'the phone is away for 10 hours': { simulatePhone: closeApp(10 * HOUR_SEC), alertIndex: 3 },
  'the app is opened after the planned end': {
    simulatePhone: closeApp(4 * HOUR_SEC),
    alertIndex: 4,
    hours: 3,
  },
};

/**
 * Parts of the alerts' texts, matched with `stringContaining`. Each has to be distinctive enough
 * to identify its alert. Some are also compared by value: `disconnected` in `getExpectedAlert`,
 * and `other` and `recipeEnded` in `getExpectedOffer`.
 */
const disconnected = 'was disconnected, and your cook has stopped';
const powerLost = 'seems to have lost power, and your cook was interrupted';
const unclear = 'If no one stopped it, check whether your food is done.';
const stopped = 'before the food was done.';
const other = 'is now cooking something else.';
const recipeEnded = 'and progress was lost';

/** Marks a case in which the user gets no alert. The text is the reason. */
const silence = (_reason: string) => undefined;
/**
 * All these constants are undefined at runtime. Their names and reasons are for the reader of the
 * table, and code can't tell one from another.
 */
const seen = silence('A person who ends what was set by hand stands before the food.');
const seared = silence('Food sears until it looks right. The heat can be switched on again on the page.');
const eaten = silence('A person who comes so long after dinner has eaten something else.');
const reported = silence('The oven says why, and its own drawer with it.');
const done = silence('Nothing is lost.');
const hot = silence('It had got as hot as it was to.');
const over = silence('An oven remembers nothing, and its time is over.');
/** Marks a case that isn't tested. Only hubs use Bluetooth, and a user who is there sees that all goes well. */
const untested = null;

/**
 * Undefined means that no alert is expected, and this is checked. Null, in the tuple below, means
 * that the combination isn't run at all.
 */
type AlertText = string | undefined;
/** Expected alerts on the phone that has started the cook. `alertIndex` of a place is the index of its alert. */
type ExpectedAlerts = [
  atOnce: AlertText | null,
  byBluetooth: AlertText | null,
  later: AlertText,
  afterHours: AlertText,
  afterEnd: AlertText,
];

/** The appliance can still report that its cook is done, so there is no alert. */
const well: ExpectedAlerts = [untested, untested, done, done, done];

/**
 * A scenario without a row isn't run for that event. For `NO_PROBLEM`, the rows are generated for
 * all scenarios, and the two oven recipes then replace theirs. They have to stay after the spread,
 * or the generated rows would win.
 */
const expectedAlerts: Record<Event, Partial<Record<ScenarioName, ExpectedAlerts>>> = {
  [NO_PROBLEM]: {
    ...Object.fromEntries(Object.keys(scenarios).map((name) => [name, well])),
    'a recipe with an oven': [untested, untested, done, eaten, unclear],
    'a document with an oven': [untested, untested, done, eaten, unclear],
  },
  'its power fails': {
    // Over Bluetooth, it is unclear whether the hub was offline, or the phone was out of range.
    'a probe by hand': [disconnected, unclear, unclear, unclear, unclear],
    'an oven by hand': [disconnected, untested, unclear, unclear, over],
    // A cooker that has forgotten its progress had no power. If someone has stopped it, it still knows its progress.
    'a pot by hand': [disconnected, untested, disconnected, disconnected, unclear],
    'a recipe with a probe': [powerLost, unclear, unclear, eaten, unclear],
    'a recipe with one alert of a probe': [powerLost, unclear, unclear, eaten, unclear],
    'a recipe with an oven': [powerLost, untested, unclear, eaten, unclear],
    'a recipe with a pot': [powerLost, untested, powerLost, eaten, unclear],
    'a recipe that sears': [powerLost, untested, powerLost, eaten, unclear],
    'a document with an oven': [disconnected, untested, unclear, eaten, unclear],
    'a document with a pot': [disconnected, untested, disconnected, eaten, unclear],
    'a document with a probe': [disconnected, unclear, unclear, eaten, unclear],
  },
  'somebody stops it': {
    'a probe by hand': [seen, seen, unclear, unclear, unclear],
    'an oven by hand': [seen, untested, unclear, unclear, seen],
    'a pot by hand': [seen, untested, seen, seen, seen],
    'a recipe with a probe': [recipeEnded, recipeEnded, unclear, eaten, unclear],
    'a recipe with one alert of a probe': [recipeEnded, recipeEnded, unclear, eaten, unclear],
    'a recipe with an oven': [stopped, untested, unclear, eaten, unclear],
    'a recipe with a pot': [stopped, untested, stopped, eaten, unclear],
    'a recipe that sears': [seared, untested, seared, seared, seared],
    'a document with an oven': [stopped, untested, unclear, eaten, unclear],
    'a document with a pot': [stopped, untested, stopped, eaten, unclear],
    'a document with a probe': [stopped, stopped, unclear, eaten, unclear],
  },
  [TAKEN_OVER]: {
    'a probe by hand': [seen, seen, seen, unclear, seen],
    'an oven by hand': [seen, untested, seen, unclear, seen],
    'a pot by hand': [seen, untested, seen, seen, seen],
    'a recipe with a probe': [recipeEnded, recipeEnded, recipeEnded, eaten, unclear],
    'a recipe with one alert of a probe': [recipeEnded, recipeEnded, recipeEnded, eaten, unclear],
    'a recipe with an oven': [other, untested, other, eaten, unclear],
    'a recipe with a pot': [recipeEnded, untested, recipeEnded, eaten, recipeEnded],
    'a recipe that sears': [recipeEnded, untested, recipeEnded, eaten, recipeEnded],
    'a document with an oven': [other, untested, other, eaten, unclear],
    'a document with a pot': [other, untested, other, eaten, unclear],
    'a document with a probe': [other, other, other, eaten, unclear],
  },
  'the oven stops by itself': {
    'an oven by hand': [reported, untested, unclear, unclear, over],
    'a recipe with an oven': [reported, untested, unclear, eaten, unclear],
    'a document with an oven': [reported, untested, unclear, eaten, unclear],
  },
};

/**
 * Probe cooks that are tested in the phase "called". By then the food has reached its temperature,
 * so losing the cook costs the user nothing.
 */
const probeScenarios: readonly string[] = ['a probe by hand', 'a document with a probe'];

/** Returns the expected alert for an event in a phase of the cook. */
function getExpectedAlert(name: string, phase: Phase, alerts: ExpectedAlerts, column: number): AlertText {
  // The table describes cooks that aren't finished. Once a cook is done, no event causes an alert,
  // whatever the row says.
  if (phase === 'done') return done;
  // Whether the app reminds the user of food that may still be on the heat. It does so if it notices that the hub went
  // offline. In a recipe document, the next step reminds the user instead.
  const isReminded = name !== 'a document with a probe' && alerts[column] === disconnected;
  // Take a power failure in the phase "called". For the probe by hand, column 0 is `disconnected`,
  // so the reminder stays and that text is expected. Column 2 is `unclear`, so the food counts as
  // hot and no alert is expected. For the document, even column 0 gives none.
  const isHot = phase === 'called' && probeScenarios.includes(name) && !isReminded;
  // Turns null into undefined for the return type. Untested cells don't get this far, because
  // `listScenarios` leaves them out.
  return isHot ? hot : (alerts[column] ?? undefined);
}

/** Recipes with appliances that can't report afterwards that their cook was done. */
const forgetfulScenarios: readonly string[] = ['a recipe with an oven', 'a document with an oven'];

/** Returns what the page of a recipe should offer. */
function getExpectedOffer(
  name: string,
  phase: Phase,
  alertText: AlertText,
  event: Event,
  hasEnded: boolean,
): PageOffer {
  // The checks run from the special cases to the general rule, so their order matters. If all goes
  // well, the recipe continues, except for oven recipes after a long absence. A document with an
  // oven after 10 hours has no alert and falls through to the last line, which gives "again".
  if (event === NO_PROBLEM && !(hasEnded && forgetfulScenarios.includes(name))) return 'on';
  // Finished food, or food that a probe has found hot enough, needs no second cook. If an alert is
  // expected in spite of that, the step is offered again.
  if (phase === 'done' || (phase === 'called' && probeScenarios.includes(name) && !alertText)) return 'on';
  if (name === 'a recipe that sears' && event === 'somebody stops it') return 'on';
  // If someone else uses the cooker, these recipes end, and have to be started again.
  if (event === TAKEN_OVER && ['a recipe with a pot', 'a recipe that sears'].includes(name)) return 'anew';
  // Continue with the next step, because this one can't be sent to an oven that is in use.
  if (name === 'a document with an oven' && alertText === other) return 'on';
  // What remains depends on the alert. If somebody else takes the hub of a recipe with a probe,
  // the open app expects `recipeEnded` and so "anew". After 10 hours no alert is expected, and the
  // result is "again".
  return alertText === recipeEnded ? 'anew' : 'again';
}

/**
 * What has to be remembered from the start of a cook until its check: the expectations, the reader
 * of the page, which a manual cook lacks, and the function that ends its pause.
 */
interface RunningCook {
  name: string;
  appliance: Appliance;
  alertText: AlertText;
  getPageOffer?: () => Promise<PageOffer>;
  resumeCook: () => void;
}

/** Returns the ways to cook that have this phase, and an expected alert for this place. */
const listScenarios = (event: Event, phase: Phase, { alertIndex: column, isForHubsOnly }: PhoneSituation) =>
  (Object.entries(expectedAlerts[event]) as [ScenarioName, ExpectedAlerts][]).filter(([name, alerts]) => {
    // For the late notice of Bluetooth, the oven by hand has an alert in column 0, but is left out
    // because its column 1 is untested. The probe by hand stays.
    const scenario: Scenario = scenarios[name];
    return (
      scenario.phases.includes(phase) &&
      alerts[column] !== untested &&
      !(isForHubsOnly && alerts[1] === untested)
    );
  });

/**
 * Builds the combinations of event, phase and situation, and drops those without a scenario, so
 * that no case passes without checking a cook. For example, an oven that stops by itself has no
 * case with Bluetooth only, since that column is untested in all its rows. The inner array keeps
 * each triple whole when `flatMap` flattens it.
 */
const cells = (Object.keys(expectedAlerts) as Event[]).flatMap((event) =>
  phases.flatMap((phase) =>
    Object.entries(phoneSituations).flatMap(([name, place]) =>
      listScenarios(event, phase, place).length > 0 ? [[event, phase, name] as const] : [],
    ),
  ),
);

// Runs all scenarios that fit a combination in one home: start and pause each cook, let the
// phone's behavior trigger the event for all of them, then compare alerts and pages per appliance.
test.each(cells)(
  'the user gets the right alert when %s in the phase “%s” of a cook, and %s',
  async (event, phase, situationName) => {
    const home = await startHomeSimulation(() => 0.5);
    const situation = phoneSituations[situationName] as PhoneSituation;
    const { simulatePhone, alertIndex: column, hours, prepare } = situation;
    await home.pass(5);
    await prepare?.(home);
    const cooks: RunningCook[] = [];
    // The scenarios of one case must not share an appliance. The recipe that sears and the
    // document with a pot both use the third cooker, but one is tested while cooking and the other
    // while heating, so they don't meet here.
    for (const [name, alerts] of listScenarios(event, phase, situation)) {
      const scenario: Scenario = scenarios[name];
      const appliance = scenario.find(home);
      if (!appliance) throw new Error(`There is nothing for ${name}`);
      const getPageOffer = await scenario.cook(home, appliance, phase, hours);
      const alertText = getExpectedAlert(name, phase, alerts, column);
      // Paused as soon as the phase is reached. Starting the next cook takes simulated time,
      // during which this one would otherwise move on to a later phase.
      cooks.push({ name, appliance, alertText, getPageOffer, resumeCook: pauseCook(appliance) });
    }
    await home.pass(20);
    const getErrors = () => Object.entries(home.getState().GlobalError.errors);
    // Alerts that came up during the preparation aren't results of the event, so their ids are
    // remembered and left out below.
    const before = getErrors().map(([id]) => id);
    await simulatePhone(home, () => {
      for (const { appliance, resumeCook } of cooks) {
        // The pause has to end before the event. Otherwise a cook that somebody else starts would
        // stand still too.
        resumeCook();
        events[event](appliance);
      }
    });
    // Ignore the alert that asks the user to release the cooker's steam.
    const errors = getErrors().filter(
      ([id, { code }]) => !before.includes(id) && code !== 'mc_release_pressure',
    );
    const ends = home.actions
      .filter(processActionCreators.reportCookEnded.match)
      .map(({ payload }) => payload.sessionId);
    // Each cook may be reported as ended once. The set drops repeated ids, so a list like a, b, a
    // differs from a, b. Soft expectations let the test go on, so one run shows the failures of
    // all its cooks.
    expect.soft(ends).toEqual([...new Set(ends)]);
    for (const { name, appliance, alertText, getPageOffer } of cooks) {
      // Alerts are assigned by the appliance's id. They come from the list taken above, so the
      // time that reading a page takes can't add alerts to those of later cooks.
      const texts = errors.flatMap(([, { deviceId, content }]) => (deviceId === appliance.id ? content : []));
      const page = await getPageOffer?.();
      const expected = [
        alertText ? [expect.stringContaining(alertText)] : [],
        getPageOffer && getExpectedOffer(name, phase, alertText, event, column > 2),
      ];
      // The name is part of both sides, so that a failure shows which of the cooks it is about.
      expect.soft([name, texts, page]).toEqual([name, ...expected]);
    }
  },
);

test.each([
  'a probe by hand',
  'a recipe with a probe',
  'a recipe with one alert of a probe',
  'a document with a probe',
] as const)(
  '%s has lost its cook: the user learns of it, even if the app is closed before it has found out what happened',
  async (name) => {
    const home = await startHomeSimulation(() => 0.5);
    const scenario: Scenario = scenarios[name];
    const hub = scenario.find(home) as Hub;
    await home.pass(5);
    await scenario.cook(home, hub, 'cooking');
    await home.pass(20);
    const { broker, switches } = home.cloud;
    let isOutcomeRequested = false;
    // Waits for the moment when the app has stored that a cook's end is still to be explained, and
    // silences both sources of an answer at once. The app thus can't find the outcome before it is
    // closed.
    home.onAction((action) => {
      if (!processActionCreators.storePendingEnd.match(action)) return;
      isOutcomeRequested = true;
      // The hub doesn't answer whether it still has the cook, and the cloud doesn't answer how hot the steak got.
      broker.mode = 'silent';
      switches.add({ path: '/devices/session-graph', silence: 'hang' });
    });
    const restoreNetwork = home.loseNetwork();
    await home.pass(2);
    hub.cutPower(5);
    await home.pass(60);
    restoreNetwork();
    // Goes in steps of half a second, for 50 seconds at most, to close the app right after the end
    // was stored.
    for (let attempt = 0; !isOutcomeRequested && attempt < 100; attempt += 1) await home.pass(0.5);
    // The services work again while the app is still closed, so the reopened app can get its
    // answers. That is why the restart is awaited only afterwards.
    const isOpened = home.restart(30);
    broker.mode = 'working';
    switches.clear();
    await isOpened;
    await home.pass(60);
    const texts = Object.values(home.getState().GlobalError.errors).map(({ content }) => content);
    const { unsettled } = home.getState().Process;
    // Besides the alert, nothing may be left in `unsettled`. Otherwise the app would still have an
    // end to explain.
    expect([texts, unsettled]).toEqual([[expect.stringContaining(unclear)], {}]);
  },
);

const cutPower = (appliance: Appliance) => appliance.cutPower(5);
// The hours say how long the app stays closed after the alert. The alert for a manual cook is
// still wanted after 10 hours, as is the cooker's own error. A recipe's alert comes back after 1
// hour, but not after 10.
test.each<
  [ScenarioName, hours: number, expectedTexts: string[], triggerEvent: (appliance: Appliance) => void]
>([
  ['an oven by hand', 10, [disconnected], cutPower],
  [
    'a pot by hand',
    10,
    ['stopped due to a temperature sensor failure'],
    (cooker) => cooker.handle({ error: 4 }),
  ],
  ['a recipe with an oven', 1, [powerLost], cutPower],
  ['a recipe with an oven', 10, [], cutPower],
])(
  'the app closes before the alert about %s is read, and shows it after %i h if it still matters',
  async (name, hours, expectedTexts, triggerEvent) => {
    const home = await startHomeSimulation(() => 0.5);
    const scenario: Scenario = scenarios[name];
    const appliance = scenario.find(home);
    if (!appliance) throw new Error(`There is nothing for ${name}`);
    await home.pass(5);
    await scenario.cook(home, appliance, 'cooking');
    triggerEvent(appliance);
    await home.pass(30);
    // Closes the app for some seconds, opens it, and returns the alerts it shows, with their ids.
    const open = async (closedSec: number) => {
      await home.restart(closedSec);
      await home.pass(30);
      return Object.entries(home.getState().GlobalError.errors);
    };
    const alerts = await open(hours * HOUR_SEC);
    expect(alerts.map(([, { content }]) => content)).toEqual(
      expectedTexts.map((text) => expect.stringContaining(text)),
    );
    // Dismisses the alerts as a user would. The second, short restart then proves that a dismissed
    // alert doesn't come back.
    for (const [id] of alerts) home.dispatch(globalErrorActionCreators.deleteError(id));
    expect(await open(5)).toEqual([]);
  },
);

test.each<[string, (cooker: Cooker) => void, string[]]>([
  [
    'the cooker is stopped',
    (cooker) => cooker.handle({ press: 'cancel' }),
    ['mc_release_pressure', 'step_stopped'],
  ],
  ['the cooker fails again', (cooker) => cooker.handle({ error: 4 }), ['oe_4', 'mc_release_pressure']],
])(
  'a cooker that had an error before its recipe began causes the right alert when %s',
  async (_, triggerEvent, codes) => {
    const home = await startHomeSimulation(() => 0.5);
    const scenario = scenarios['a recipe with a pot'];
    const cooker = scenario.find(home) as Cooker;
    await home.pass(5);
    // This error is older than the cook. The app must not take it for the reason why the recipe's
    // cook ends later: a plain stop still has to give `step_stopped`, and a new failure its own
    // code.
    cooker.handle({ error: 8 });
    await scenario.cook(home, cooker, 'cooking');
    await home.pass(10);
    triggerEvent(cooker);
    await home.pass(20);
    const alertCodes = Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
    expect(alertCodes).toEqual(['oe_8', ...codes]);
  },
);

// The numbers are the seconds offline after the user ends the recipe, and the seconds online
// before it. In the first row the network returns 2 seconds too late, in the second it is back
// half a second early.
test.each([
  // Ending the recipe fails. So the recipe continues, and has to be informed that the cooker was stopped.
  ['is offline', 2, 0, ['gc_no_response', 'mc_release_pressure', 'step_stopped'], 'again'],
  ['is just coming online', 0, 0.5, ['mc_release_pressure'], 'over'],
])(
  'the user ends a recipe after its cooker was stopped, while the phone %s',
  async (_, offlineSec, onlineSec, codes, page) => {
    const home = await startHomeSimulation(() => 0.5);
    const scenario = scenarios['a recipe with a pot'];
    const cooker = scenario.find(home) as Cooker;
    await home.pass(5);
    const getPageOffer = await scenario.cook(home, cooker, 'cooking');
    await home.pass(10);
    const restoreNetwork = home.loseNetwork();
    await home.pass(60);
    cooker.handle({ press: 'cancel' });
    if (onlineSec) restoreNetwork();
    await home.pass(onlineSec);
    home.dispatch(guidedCookingActions.deleteGuidedSession({ recipeId: 'chicken-stock' }));
    await home.pass(offlineSec);
    restoreNetwork();
    await home.pass(30);
    const alertCodes = Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
    const isOver = Object.keys(home.getState().GuidedCooking.guidedSessions).length === 0;
    // The alerts are sorted because their order doesn't matter here, so the expected codes have to
    // be listed alphabetically. The page is asked only if the recipe still exists.
    expect([alertCodes.toSorted(), isOver ? 'over' : await getPageOffer?.()]).toEqual([codes, page]);
  },
);

test('no alert if someone else uses the oven after the roast was done, and the phone was offline meanwhile', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const scenario = scenarios['a document with an oven'];
  const oven = scenario.find(home) as Oven;
  await scenario.cook(home, oven, 'cooking');
  await home.pass(10);
  const restoreNetwork = home.loseNetwork();
  // Nobody tends the oven, so this ends when the cooking stage is over. Only then does somebody
  // else take the oven, which is the difference from the same event in the table, where an alert
  // is due.
  while (getPhase(oven) === 'cooking') await home.pass(60);
  events['somebody cooks something else there'](oven);
  await home.pass(60);
  restoreNetwork();
  await home.pass(30);
  expect(Object.values(home.getState().GlobalError.errors).map(({ content }) => content)).toEqual([]);
});

test.each(['a document with an oven', 'a recipe with an oven'] as const)(
  'if %s ends a little early, the user is asked to check the food, as power may have failed',
  async (name) => {
    const home = await startHomeSimulation(() => 0.5);
    const oven = scenarios[name].find(home) as Oven;
    // Gives 0 when the oven has no cook, so the loop below also ends if the cook is gone.
    const getRemainingSec = () => listCooks(oven)[0]?.left ?? 0;
    await home.pass(5);
    await scenarios[name].cook(home, oven, 'cooking');
    const { kitchen } = home.cloud;
    // Shortens the long way to the last minutes. The speed goes back to 1 before the cook is
    // cancelled, as the oven could otherwise reach its planned end first.
    kitchen.speed = 50;
    // Tends the oven after each step, because it would otherwise wait at an alert and its time
    // might not run down.
    for (; getRemainingSec() > 150; tendCook(oven)) await home.pass(0.5);
    kitchen.speed = 1;
    await home.pass(10);
    // The phone is asleep when the oven is cancelled, so the app sees afterwards only that the
    // cook is gone, shortly before its planned end.
    const sleep = home.sleep(60);
    oven.handle({ press: 'cancel' });
    await sleep;
    await home.pass(30);
    const { errors } = home.getState().GlobalError;
    expect(Object.values(errors).map(({ content }) => content)).toEqual([expect.stringContaining(unclear)]);
  },
);

test.each(['a document with an oven', 'a recipe with an oven'] as const)(
  'the alert names the person who has taken an oven from %s, if the history knows them',
  async (scenarioName) => {
    const home = await startHomeSimulation(() => 0.5);
    const oven = scenarios[scenarioName].find(home) as Oven;
    shareFriendsAppliance(home, oven.id);
    await home.pass(10);
    await scenarios[scenarioName].cook(home, oven, 'cooking');
    await home.pass(10);
    // Has to equal the id that the event gives to the other person's cook, as the name is looked
    // up by the cook that has taken over.
    const session_id = `theirs on ${oven.id}`;
    const created_at = new Date().toISOString();
    // Stored before the event, so the entry is there when the app looks for the person. The cook
    // belongs to the oven's owner, not to the user of this phone.
    historyOf(home.cloud).put(session_id, {
      ...{ cooking_history_id: session_id, created_at, updated_at: created_at, cooking_key: undefined },
      ...{ type: 2, model_number: oven.hardware.model_number, data: { device_id: oven.id, session_id } },
      user_id: findAppliance(home.cloud, oven.id).owner ?? '',
    });
    events['somebody cooks something else there'](oven);
    await home.pass(20);
    const texts = Object.values(home.getState().GlobalError.errors).map(({ content }) => content);
    // Anchored at both ends, so it checks the whole text. A non-breaking space keeps the number
    // with the appliance's name.
    const text = /^Roe, Bob is now cooking something else with Torvel MiniOven\u00a0#\d\.$/;
    expect(texts).toEqual([expect.stringMatching(text)]);
  },
);

test.each([
  ['an oven by hand', 1],
  ['a document with an oven', 1],
  // No alert, because the recipe's page shows that.
  ['a recipe with an oven', 0],
] as const)(
  'if a friend stops sharing an oven, the user learns that %s may still be cooking',
  async (scenarioName, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const oven = scenarios[scenarioName].find(home) as Oven;
    const share = shareFriendsAppliance(home, oven.id);
    await home.pass(10);
    await scenarios[scenarioName].cook(home, oven, 'cooking');
    await home.pass(10);
    // Access ends while the oven goes on cooking. This leads to the outcome `AccessOver`, which
    // has codes for manual cooks and documents, but none for recipes.
    share.end();
    await home.pass(10);
    const texts = Object.values(home.getState().GlobalError.errors).map(({ content }) => content);
    // A count of 0 gives an empty list, so the same line also checks that there is no alert.
    expect(texts).toEqual(
      Array(count).fill(
        'You no longer have access to the appliance you were cooking with. The food may still be cooking.',
      ),
    );
  },
);

test('no loss is reported if the app is closed soon after the start, and the cooker is unplugged after the meal', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const scenario = scenarios['a pot by hand'];
  const cooker = scenario.find(home) as Cooker;
  await home.pass(5);
  await scenario.cook(home, cooker, 'heating', 1);
  await home.pass(1);
  let isDinnerOver = false;
  // Unplugs the cooker once, when it is back in standby after its hour of cooking. That call still
  // returns false, and the calls after it return true.
  const isWanted = () => {
    if (cooker.state !== 'standby' || isDinnerOver) return isDinnerOver;
    cooker.cutPower(5);
    isDinnerOver = true;
    return false;
  };
  await home.restart(3 * HOUR_SEC, { isWanted });
  await home.pass(30);
  // Shows that the cooker did finish and was unplugged. Without this, the empty list of alerts
  // would prove nothing.
  expect(isDinnerOver).toBe(true);
  expect(Object.values(home.getState().GlobalError.errors).map(({ content }) => content)).toEqual([]);
});
