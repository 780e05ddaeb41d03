/*
 * Tests the live activities of cooks, mostly by running the real root saga on a test store while
 * the cloud, the app state and the phone's live activity functions are mocked. These tests
 * dispatch process actions, advance the fake clock so that pending sagas can run, and then check
 * the mock calls and the activity ids in the store. The mocks keep their state at module level, so
 * a change made there outlasts a test unless it is reset. Other tests call the oven's step logic
 * directly or compare constants with the files of the native module.
 */
import { readFileSync } from 'node:fs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { setTemperatureUnit } from '@/base/temperatureUnit';
import { liveActivities } from '@/platform/liveActivities';
import type { LiveActivities, LiveActivity } from '@/platform/liveActivities/types';
import { processActionCreators as actions } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { startTestStore } from '@/testing/testStore';
import { processRootSaga } from '../tracking/processRootSaga';
import { getToafStateAndStep } from './content';
import {
  cookingMethodTranslationKeyMap,
  notificationCategoryTranslationKeyMap,
  StepTranslationKey,
} from './steps';

/**
 * Vitest moves vi.mock calls above the imports, so the state that their factories use has to be
 * hoisted as well.
 */
const cloud = vi.hoisted(() => ({ calls: [] as unknown[], isSilent: false }));
vi.mock('@/cloud/rest/fetchApi', () => ({
  // biome-ignore lint/correctness/useYield: the mock must be a generator like the original
  *fetchApi({ functionParams }: { functionParams: unknown }) {
    // The call is recorded before the mock fails, so the expected lists below include attempts
    // that never reached the cloud.
    cloud.calls.push(functionParams);
    if (cloud.isSilent) throw new Error('offline');
  },
}));

/**
 * Stands for the phone's app state. Listeners are kept in a set so that the function returned on
 * subscribing can remove exactly its own.
 */
const phone = vi.hoisted(() => ({ state: 'active', listeners: new Set<(state: string) => void>() }));
vi.mock('@/platform/appState', () => ({
  getAppState: () => phone.state,
  onAppStateChange(listener: (state: string) => void) {
    phone.listeners.add(listener);
    return () => phone.listeners.delete(listener);
  },
}));
function setAppState(state: string) {
  // The state changes before the listeners run, so a listener that calls getAppState sees the new
  // value.
  phone.state = state;
  for (const listener of phone.listeners) listener(state);
}

/**
 * The activities that the phone reports. The mocked start doesn't add to this list, so an activity
 * begun in a test is missing here unless the test pushes it.
 */
const shown: LiveActivity[] = [];
const iPhone: Partial<LiveActivities> = {
  isSupported: true,
  isLiveActivitiesEnabled: () => true,
  isFrequentUpdatesEnabled: () => true,
  getLiveActivities: () => shown,
  start: vi.fn(async () => {
    // Imitates the rule that the app can begin a live activity only while it is in the foreground.
    if (phone.state !== 'active') throw new Error('Nobody sees the app');
    return { activityId: 'activity' };
  }),
  update: vi.fn(async () => undefined),
  end: vi.fn(async () => undefined),
};

beforeEach(() => {
  // The mocks are assigned onto the shared liveActivities object, which the code under test
  // imports too. The copy lets the returned cleanup, which Vitest runs after each test, put the
  // real functions back.
  const before = { ...liveActivities };
  Object.assign(liveActivities, iPhone);
  // A fixed clock makes the timestamps predictable: these milliseconds become 1_800_000_000 in
  // updatedAt, which is in seconds.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  setTemperatureUnit('celsius');
  cloud.calls.length = 0;
  return () => {
    vi.useRealTimers();
    setTemperatureUnit('fahrenheit');
    Object.assign(liveActivities, before);
  };
});

/**
 * Starts the store with one hub and one probe. The probe has a dock number, which is why the
 * content expected below has the error type probe_docked.
 */
function start(uniqueProcesses: Record<string, CookProcess> = {}) {
  const app = startTestStore({
    families: [processRootSaga],
    state: {
      UserClient: { clientId: 'phone' },
      Process: { uniqueProcesses },
      Device: {
        uniqueDevices: { hub: { category_id: '3', device: { model_number: 'TV12-1-HUB' } } },
        accessories: { probes: { steel: { number: 2, dock_number: 1 } } },
      },
    },
  });
  return { ...app, activityOf: (id: string) => app.getState().Process.uniqueProcesses[id]?.liveActivityId };
}

// The first part expects two calls for the roast, the failed one and its repetition. The second
// part removes the stew before the cloud answers again, so only its failed attempt is added and
// the total is three.
test('a live activity that began offline is reported to the cloud later, unless the cook is over', async () => {
  const off = { notification_id: 'off', notification_category: 0, condition: { internal_temp: { gte: 70 } } };
  const cook = {
    deviceId: 'hub',
    model_number: 'TV12-1-HUB',
    probe_address: 'steel',
    cooking_state_notifications: [off],
  };
  const { dispatch } = start({ roast: cook, stew: cook });
  cloud.isSilent = true;
  dispatch(actions.startSessionLiveActivity({ sessionId: 'roast' }));
  await vi.advanceTimersByTimeAsync(1000);
  cloud.isSilent = false;
  await vi.advanceTimersByTimeAsync(60_000);
  const active = ['activity', { activity_state: 'active' }];
  expect(cloud.calls).toEqual([active, active]);

  cloud.isSilent = true;
  dispatch(actions.startSessionLiveActivity({ sessionId: 'stew' }));
  await vi.advanceTimersByTimeAsync(1000);
  dispatch(actions.removeProcess({ sessionId: 'stew' }));
  cloud.isSilent = false;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(cloud.calls).toEqual([active, active, active]);
});

// Follows one cook through start, update and end. The start is requested before any report exists,
// so the activity can begin only once the first report has brought the cook's data.
test('a cook is on the lock screen from its first report to its end', async () => {
  const { dispatch, activityOf } = start();
  dispatch(actions.startSessionLiveActivity({ sessionId: 'roast' }));
  const rules = [
    { notification_id: 'flip', notification_category: 1, condition: { internal_temp: { gte: 60 } } },
    { notification_id: 'off', notification_category: 0, condition: { internal_temp: { gte: 70 } } },
  ];
  const session = {
    session_id: 'roast',
    probe_address: 'steel',
    internal_temp: 20,
    cooking_state_notifications: rules,
  };
  dispatch(actions.notify({ deviceId: 'hub', session }));
  await vi.advanceTimersByTimeAsync(0);
  const content = {
    cookingState: 'cooking',
    internalTemp: 20,
    errorType: 'probe_docked',
    updatedAt: 1_800_000_000,
  };
  // From 20 degrees to the removal at 70, the flip at 60 takes 80 percent of the rise and the
  // removal 20. The minimum width of 25 for two steps turns this into 75 and 25.
  expect(iPhone.start).toHaveBeenLastCalledWith(
    {
      deviceId: 'hub',
      sessionId: 'roast',
      clientId: 'phone',
      probeAddress: 'steel',
      probeModelVariant: 'TV12-PR-02',
      tempUnit: 1,
    },
    expect.objectContaining({
      ...content,
      progressBar: [
        [75, 0],
        [25, 0],
      ],
      currentStep: { translationKey: 'stepPlaceFood' },
    }),
  );
  expect([activityOf('roast'), cloud.calls]).toEqual([
    'activity',
    [['activity', { activity_state: 'active' }]],
  ]);

  await vi.advanceTimersByTimeAsync(20_000);
  const warmer = {
    ...session,
    internal_temp: 65,
    cooking_state_notification_id: 'off',
    cooking_state_is_running: 1,
  };
  // The same report arrives twice, but only one update is expected.
  for (const _ of [1, 2]) dispatch(actions.notify({ deviceId: 'hub', session: warmer }));
  await vi.advanceTimersByTimeAsync(0);
  expect(iPhone.update).toHaveBeenCalledOnce();
  // The flip is done, and at 65 degrees the food is halfway from 60 to 70, so the second segment
  // shows 50. The widths are still those computed from the initial 20 degrees.
  const update = expect.objectContaining({
    progressBar: [
      [75, 100],
      [25, 50],
    ],
    currentStep: undefined,
    nextStep: expect.objectContaining({ translationKey: 'stepRemove' }),
  });
  expect(iPhone.update).toHaveBeenCalledWith('activity', update);

  // A report without sessions means that the hub's cook is over.
  dispatch(actions.notify({ deviceId: 'hub', sessions: [] }));
  await vi.waitFor(() => expect(iPhone.end).toHaveBeenCalledWith('activity'));
});

// The app goes to the background between the request and the first report, so the mocked start
// would throw. Even a minute later there must be no activity id, and returning to the foreground
// must be enough to get one.
test('if the app is left right after the start, the live activity begins when it is opened again', async () => {
  const { dispatch, activityOf } = start();
  onTestFinished(() => setAppState('active'));
  dispatch(actions.startSessionLiveActivity({ sessionId: 'roast' }));
  setAppState('background');
  const session = { session_id: 'roast', probe_address: 'steel', internal_temp: 20 };
  dispatch(actions.notify({ deviceId: 'hub', session }));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(activityOf('roast')).toBeUndefined();
  setAppState('active');
  await vi.advanceTimersByTimeAsync(0);
  expect(activityOf('roast')).toBe('activity');
});

// The report has the session id as a number and the activity has it as a string, so the match
// depends on the conversion. Two reports must lead to a single message to the cloud and no start
// of a second activity.
test('the app takes over an activity that the cloud has started', async () => {
  shown.push({ id: 'theirs', state: 'active', sessionId: '7' });
  onTestFinished(() => void shown.splice(0));
  const { dispatch, activityOf } = start();
  const session = { session_id: 7, probe_address: 'steel', internal_temp: 20 };
  for (const _ of [1, 2]) dispatch(actions.notify({ deviceId: 'hub', session }));
  await vi.advanceTimersByTimeAsync(0);
  expect(activityOf('7')).toBe('theirs');
  expect(cloud.calls).toEqual([['theirs', { activity_state: 'active' }]]);

  dispatch(actions.notify({ deviceId: 'hub', sessions: [] }));
  await vi.waitFor(() => expect(iPhone.end).toHaveBeenCalledWith('theirs'));
  expect(iPhone.start).not.toHaveBeenCalled();
});

// The process in the store has no activity id here, so the activity to end can be found only
// through its session id.
test('a live activity that the cloud has started ends with its cook, even if the app didn’t know it', async () => {
  shown.push({ id: 'theirs', state: 'active', sessionId: 'roast' });
  onTestFinished(() => void shown.splice(0));
  const { dispatch } = start({
    roast: { deviceId: 'hub', model_number: 'TV12-1-HUB', probe_address: 'steel' },
  });
  dispatch(actions.notify({ deviceId: 'hub', sessions: [] }));
  await vi.waitFor(() => expect(iPhone.end).toHaveBeenCalledWith('theirs'));
});

// Activity b is listed as dismissed and c isn't listed at all; both count as dismissed. Their ids
// are removed from the store once the cloud has been told, while a stays.
test('the app reports to the cloud which live activities the user has dismissed', async () => {
  shown.push({ id: 'a', state: 'active' }, { id: 'b', state: 'dismissed' });
  const { dispatch, activityOf } = start({
    1: { liveActivityId: 'a' },
    2: { liveActivityId: 'b' },
    3: { liveActivityId: 'c' },
  });
  dispatch(actions.updateDismissedLiveActivities());
  await vi.advanceTimersByTimeAsync(0);
  expect(cloud.calls).toEqual([
    ['b', { activity_state: 'dismissed' }],
    ['c', { activity_state: 'dismissed' }],
  ]);
  expect(['1', '2', '3'].map(activityOf)).toEqual(['a', undefined, undefined]);
});

/**
 * Two methods with an alert on the first only, so the cases below can choose a step through
 * method_id and the alert alone.
 */
const methods = [
  {
    method_id: 'one',
    cooking_method: 'METHOD_BAKE',
    cooking_state_notifications: [{ notification_id: 'x', notification_category: 1, timer: 90 }],
  },
  { method_id: 'two', cooking_method: 'METHOD_BROIL' },
];

test.each<[string, string, object, object]>([
  [
    'preheating, even if an alert is due',
    'APPL_STATE_PREHEAT',
    { state_notification: { notification_id: 'x' } },
    { currentStep: { translationKey: 'stepPreheating', remainingTime: 30 } },
  ],
  [
    'an alert',
    '',
    { state_notification: { notification_id: 'x', remaining_time: 20 } },
    { nextStep: { translationKey: 'stepFlip', initialTime: 90, remainingTime: 20 } },
  ],
  ['the second cooking method', '', {}, { nextStep: { translationKey: 'stepBroil', remainingTime: 30 } }],
  [
    'the removal before the rest',
    '',
    { method_id: 'two', settings: { cooking_methods: methods, rest_time: 60 } },
    { nextStep: { translationKey: 'stepRemove', remainingTime: 30 } },
  ],
  [
    'the end',
    '',
    { method_id: 'two' },
    { nextStep: { translationKey: 'stepCookComplete', remainingTime: 30 } },
  ],
])('an oven cook announces %s', (_, state, cook, step) => {
  // The case is spread last, so it can override the defaults. It replaces settings as a whole,
  // which is why the case with a rest time repeats the methods.
  const session = {
    method_id: 'one',
    state_remaining_time: 30,
    settings: { cooking_methods: methods },
    ...cook,
  };
  expect(getToafStateAndStep({ applianceSession: { state }, cookingSessions: [session] })).toMatchObject(
    step,
  );
});

// Neither old id is on the phone any more, so the age of the cook decides: after nine hours the
// activity counts as expired and is replaced, after one hour as dismissed.
test('a cook gets a new live activity after the old one has expired, but not if it was dismissed', async () => {
  const hours = (count: number) => Date.now() - count * 3_600_000;
  const cook = { deviceId: 'hub', model_number: 'TV12-1-HUB', probe_address: 'steel' };
  const app = start({
    brisket: { ...cook, liveActivityId: 'old', createdAt: hours(9) },
    steak: { ...cook, liveActivityId: 'away', createdAt: hours(1) },
  });
  // Without internet, the expired activity is replaced, too. The dismissed one stays in the record until the cloud
  // knows.
  cloud.isSilent = true;
  app.dispatch(actions.updateDismissedLiveActivities());
  await vi.advanceTimersByTimeAsync(1000);
  cloud.isSilent = false;
  expect([app.activityOf('brisket'), app.activityOf('steak')]).toEqual(['activity', 'away']);

  // The user dismisses the new activity as well.
  app.dispatch(actions.updateDismissedLiveActivities());
  await vi.advanceTimersByTimeAsync(1000);
  expect([app.activityOf('brisket'), app.activityOf('steak')]).toEqual([undefined, undefined]);
});

test('the lock screen has a text for every step, in both languages', () => {
  const { strings } = JSON.parse(
    readFileSync('modules/live-activities/widget/Localizable.xcstrings', 'utf8'),
  );
  const steps = [StepTranslationKey, notificationCategoryTranslationKeyMap, cookingMethodTranslationKeyMap];
  // The key is passed as the message, so a failure names the step. A key without an entry gives an
  // empty list and fails too, and the order of the languages counts.
  for (const key of steps.flatMap<string>(Object.values)) {
    expect(Object.keys(strings[key]?.localizations ?? {}), key).toEqual(['en', 'fr-CA']);
  }
});

test('the lock screen shows no remaining time before there is an estimate', () => {
  const code = readFileSync('modules/live-activities/ios/LiveActivityAttributes.swift', 'utf8');
  // Underscores are allowed in Swift numbers, but Number would turn them into NaN. If the constant
  // isn't found, the result is NaN as well and the comparison fails.
  const limit = code.match(/unknownSeconds = ([\d_.]+)/)?.[1]?.replaceAll('_', '');
  expect(Number(limit)).toBe(VALID_COOK_TIME_LIMIT_SEC);
  expect(code).toContain('seconds < unknownSeconds');
});
