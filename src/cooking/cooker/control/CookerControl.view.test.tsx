/*
 * Runs the whole app in a browser with a seeded store and a scripted GraphQL link, then checks the
 * cooker's screen through what the user sees and the actions the app dispatches. Tests play the
 * part of the cooker and the cloud by dispatching updates themselves. The link answers from
 * variables shared by the whole module. Opening the screen resets the people of the cook but not
 * the refusals or the recorded flag, so a test that needs other values sets them before it opens
 * the screen.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, of } from 'rxjs';
import { takeEvery } from 'typed-redux-saga';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { graphqlClient } from '@/cloud/graphql/client';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { holdFrames } from '@/testing/holdFrames';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';

// Load the module first, so that loading doesn't count towards a test's timeout.
await import('./CookerControl');

/** The user who started the cook, and those who joined it. */
let people = { starter: 'Ann', joined: [] as string[] };
/**
 * How many of the next requests to join are refused. The counter drops with each join request,
 * even below zero, so a test sets it afresh.
 */
let refusals = 0;
/**
 * While false, the cook's history comes back empty, as if its starter were not yet known.
 */
let isRecorded = true;
graphqlClient.setLink(
  new ApolloLink(({ operationName }) => {
    // The answer is built from the current people, so a query after a successful join includes the
    // new member.
    if (operationName === 'GetSessionsCookingHistory') {
      return of({ data: isRecorded ? createCookHistoryResponse(people) : { sessionsCookingHistory: [] } });
    }
    if (operationName === 'GetSharedDevices') return of({ data: { sharedDevices: null } });
    // Operations without a scripted answer stay pending forever, so they add neither data nor
    // errors to a test.
    if (operationName !== 'CookJoin') return NEVER;
    // With refusals at 1, the first request compares 1 and fails, leaving 0. The second compares 0
    // and succeeds.
    if (refusals-- > 0) return of({ errors: [{ message: 'The kitchen is full' }] });
    // Adds Ann, because she is the signed-in user in each scene.
    people = { ...people, joined: [...people.joined, 'Ann'] };
    return of({ data: { cookJoin: null } });
  }),
);

/**
 * Overrides for one test. The deviceId is the one the screen is opened with, while the stored
 * cooker keeps the key pot, so another id opens an appliance that isn't in the store. hasTimeDrift
 * ends up in the App state through the rest parameter.
 */
interface Scene {
  device?: DeviceRecord;
  starter?: string;
  isFollowed?: boolean;
  deviceId?: string;
  hasTimeDrift?: boolean;
}

/** Responds to queries of the cooker's state without data, so that only the tests report its state. */
function* ignoreStateQueries() {
  // The helper answers the action's promise with undefined, so the caller gets a result without
  // any state in it.
  yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
    // biome-ignore lint/correctness/useYield: the cooker reports nothing
    implementPromiseAction(action, function* () {
      return undefined;
    }),
  );
}

/** Opens the cooker's screen on Ann's phone. `starter` is the user who has started the cook. */
async function openCooker({
  device,
  starter = 'Ann',
  isFollowed = true,
  deviceId = 'pot',
  ...app
}: Scene = {}) {
  // The people are reset and the Apollo cache is cleared before rendering. Otherwise the screen
  // could show the cook history cached by the previous test.
  people = { starter, joined: [] };
  await graphqlClient.clearStore();
  // The override is shallow: a test that passes state replaces the whole state object, while
  // status and the model details keep their defaults.
  const cooker: DeviceRecord = {
    device_id: 'pot',
    category_id: '2',
    is_wifi_connected: 1,
    device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot', manifest_version: '1.3.0' },
    status: { operating_error: 0, operating_warning: 0 },
    state: { operating_state: State.STANDBY },
    ...device,
  };
  // With initial set to false, the navigator keeps its own first screen below this one, so there
  // is a screen to return to when the cooker's screen closes.
  const control = { screen: 'CookerControl', initial: false, params: { deviceId } };
  // The process ties session stew to the cooker, which means that this app follows the cook.
  // Without it, the app knows the cook just from the cooker's reports.
  return renderApp({
    routes: [{ name: 'Main', params: { screen: 'CookControl', params: control } }],
    families: [ignoreStateQueries],
    state: {
      App: app,
      Auth: { user: { user_id: 'Ann' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: { uniqueDevices: { pot: cooker } },
      Process: { uniqueProcesses: isFollowed ? { stew: { sessionId: 'stew', deviceId: 'pot' } } : {} },
    },
  });
}

/** A slow cook of 20 minutes with 10 minutes left, as the cooker reports it now. */
const cooking = (changes: object = {}) => ({
  state: {
    operating_state: State.COOKING,
    cooking_method: 3,
    session_id: 'stew',
    cooking_time: 1200,
    state_remaining_time: 600,
    state_elapsed_time: 600,
    time_stamp: Math.floor(Date.now() / 1000),
    ...changes,
  },
});

/**
 * Takes the first match, because a text may appear more than once and a locator with several
 * matches would fail.
 */
const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();
const button = (name: string | RegExp) => page.getByRole('button', { name });
const expectHidden = (name: string) => expect.element(button(name)).not.toBeInTheDocument();
const cookOf = (app: Awaited<ReturnType<typeof openCooker>>) =>
  app.getState().Device.uniqueDevices.pot?.state;

/** Freezes the app's clock for the rest of the test. */
function freezeClock() {
  // Only Date.now is replaced. Real timers keep running, so the app still ticks but reads the same
  // time until a test sets another value.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.UTC(2026, 0, 1));
  onTestFinished(() => clock.mockRestore());
  return clock;
}

test('a cooking time can be set while the cook enters its next phase; a refusal reverts it', async () => {
  const showToast = vi.spyOn(toasts, 'show');
  // The clock has to be frozen before cooking() is called, because that function stamps the report
  // with the current time.
  const clock = freezeClock();
  const app = await openCooker({ device: cooking() });
  await see('00:10:00');
  // Date.now() returns the frozen value here, so this moves the clock exactly 5 seconds on. The
  // remaining 600 seconds become 595, which is 00:09:55.
  clock.mockReturnValue(Date.now() + 5000);
  await see('00:09:55');
  await button(/^progress/).click();
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toBeVisible();
  // The new phase reports no remaining time while the picker is still open, so the chosen time
  // can't depend on that counter.
  const state = { operating_state: State.BUILD_PRESSURE, state_remaining_time: 0 };
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state } }));
  // Key presses go to the focused element, so the slider needs the focus first.
  (page.getByRole('slider', { name: 'minutes' }).element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toHaveAttribute('aria-valuetext', '30');
  await button(/^set$/i).last().click();

  // The picker works in minutes and the command in seconds: 30 minutes are sent as 1800.
  await expect.poll(() => app.actions.filter(deviceActionCreators.updateCook.match)).toHaveLength(1);
  const [update] = app.actions.filter(deviceActionCreators.updateCook.match);
  expect(update?.payload).toMatchObject({ deviceId: 'pot', data: { cooking_time: 1800 } });
  // The store already holds the new time although no response has arrived. The phase reported in
  // the meantime must survive this early change.
  expect(cookOf(app)).toMatchObject({ ...state, cooking_time: 1800 });

  // The response is matched by a key made from the request id and the device id, so it has to use
  // the id of the command that was actually sent.
  app.dispatch(
    commandCenterActionCreators.addDeviceCommandResponse({
      requestId: commandResponseKey(update?.payload.requestId ?? '', 'pot'),
      status: { loading: false, data: null, error: { message: 'No' } },
    } as never),
  );
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  // The refusal restores the earlier 1200 seconds but not the earlier phase, so the revert must
  // not bring back the whole old state.
  expect(cookOf(app)).toMatchObject({ ...state, cooking_time: 1200 });
});

// The last two columns are the reported remaining seconds and the minutes expected. 1489 seconds
// are about 24.8 minutes and show as 25, while 20 seconds show as 1 and not 0. Under pressure
// build-up the remaining time is 0, so the full 1800 seconds give 30.
test.each([
  ['is running: its remaining time', State.COOKING, 1489, '25'],
  ['is paused: its remaining time', State.STOP, 1489, '25'],
  ['is nearly done: at least one minute', State.COOKING, 20, '1'],
  ['builds up pressure: its whole time', State.BUILD_PRESSURE, 0, '30'],
])(
  'minutes in the time picker for a cook that %s',
  async (_, operating_state, state_remaining_time, minutes) => {
    // Keeps the remaining time from running down between opening the screen and reading the
    // picker.
    freezeClock();
    const counts = { operating_state, state_remaining_time };
    const app = await openCooker({ device: cooking({ cooking_method: 0, cooking_time: 1800, ...counts }) });
    await button(/^progress/).click();
    const wheel = page.getByRole('slider', { name: 'minutes' });
    await expect.element(wheel).toHaveAttribute('aria-valuetext', minutes);
    await button(/^set$/i).last().click();
    // Waiting for the picker to close shows that the press was handled, so the missing command
    // below isn't just late.
    await expect.element(wheel).not.toBeInTheDocument();
    // Nothing was changed, so no command is sent.
    expect(app.actions.filter(deviceActionCreators.updateCook.match)).toEqual([]);
  },
);

test.each([
  [
    'the cooker has just disconnected',
    deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected: 0 } }),
    'Reconnect Torvel Cooker',
  ],
  [
    'the phone has just gone offline',
    networkActionCreators.setNetInfo({ isInternetReachable: false } as never),
    'No Internet',
  ],
])('setting a time fails at once if %s', async (_, disconnect, banner) => {
  const showToast = vi.spyOn(toasts, 'show');
  const app = await openCooker({ device: cooking() });
  await button(/^progress/).click();
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toBeVisible();
  // The connection is lost after the picker has opened, because the progress button that opens it
  // is disabled without internet.
  app.dispatch(disconnect);
  await see(banner);
  (page.getByRole('slider', { name: 'minutes' }).element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await button(/^set$/i).last().click();
  // No response to a command is dispatched in this test, so the message has to come from the app
  // itself.
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  expect(cookOf(app)).toMatchObject({ cooking_time: 1200 });
});

// The cook is set to 1200 seconds, or 20 minutes, while the timer reports 3600 seconds left. The
// first three states ignore that timer. When cooking, 600 elapsed and 3600 remaining seconds add
// up to 4200, which is 1h 10m. That row uses a pattern because its clock is running.
test.each([
  ['waits', State.DELAY_START, 'progress 00:20:00 20m'],
  ['was stopped during its delay', State.STOP, 'progress 00:20:00 20m'],
  ['keeps food warm', State.KEEP_WARM, 'progress 00:20:00 20m'],
  // Time was added at the cooker itself.
  ['cooks', State.COOKING, /^progress 00:\d\d:\d\d 1h 10m$/],
])(
  'a cooker that %s shows its cooking time, even while its timer counts something else',
  async (_, operating_state, name) => {
    const counts = { state_elapsed_time: 600, state_remaining_time: 3600 };
    await openCooker({ device: cooking({ operating_state, ...counts }) });
    await expect.element(button(name)).toBeVisible();
  },
);

test('the banner’s button is busy while the cook is ending', async () => {
  const app = await openCooker({ device: cooking() });
  // Checks the enabled state first, so that the busy state can be traced to the action dispatched
  // next.
  await expect.element(button('End Cook')).toBeEnabled();
  app.dispatch(processActionCreators.setCooksEnding({ sessionIds: ['stew'], isEnding: true }));
  await expect.element(button('End Cook')).toBeDisabled();
  await expect.element(button('End Cook')).toHaveAttribute('aria-busy', 'true');
});

test('a switch moves only when the cooker reports the change', async () => {
  const app = await openCooker({ device: cooking({ temp_level: 0 }) });
  const high = page.getByRole('radio', { name: 'High' });
  await expect.element(high).toBeEnabled();
  await high.click();
  expect(app.actions.filter(deviceActionCreators.updateCook.match)).toMatchObject([
    { payload: { deviceId: 'pot', data: { temp_level: 1 } } },
  ]);
  // Unlike the cooking time, this setting is not changed in advance: the command has been sent,
  // but the switch keeps its old position until the cooker's report below.
  await expect.element(high).not.toBeChecked();
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state: { temp_level: 1 } } }));
  await expect.element(high).toBeChecked();
});

test('without internet the settings are disabled and dimmed', async () => {
  const app = await openCooker({ device: cooking({ temp_level: 0 }) });
  const high = page.getByRole('radio', { name: 'High' });
  // Opacity is not inherited as a computed value: a child of a dimmed parent still reports 1. The
  // check therefore climbs through the ancestors and stops at the first one that isn't fully
  // opaque, or past the root.
  const isFaded = () => {
    const isClear = (element: Element | null): boolean =>
      !element || (getComputedStyle(element).opacity === '1' && isClear(element.parentElement));
    return !isClear(high.element());
  };
  // Without this baseline, a control that is disabled or dimmed from the start would also pass.
  await expect.element(high).toBeEnabled();
  expect(isFaded()).toBe(false);
  // The phone is offline, but the cloud connection hasn't been reported as lost yet.
  app.dispatch(networkActionCreators.setNetInfo({ type: 'none', isInternetReachable: false } as never));
  await expect.element(high).toBeDisabled();
  expect(isFaded()).toBe(true);
  await expect.element(button(/^progress/)).toBeDisabled();
});

test("a guest with view access can't change another phone's recipe", async () => {
  // The view role and the recipe link both apply here, and the cook belongs to Bob, while Ann is
  // the one using the app.
  const device = { role: 'VIEW', ...cooking({ gc_link: 1 }) };
  const app = await openCooker({ device, starter: 'Bob' });
  await see('In Use With Another Device');
  await button('End Cook').click();
  await button(/got it/i).click();
  // Covers changing, cancelling and ending a cook, so pressing End Cook and closing the notice
  // must lead to none of the three.
  const cookActions = [
    deviceActionCreators.updateCook,
    deviceActionCreators.cancelCook,
    processActionCreators.endCook,
  ];
  expect(app.actions.filter((action) => cookActions.some(({ match }) => match(action)))).toEqual([]);
  await expectHidden('Join Cook');
});

test('a user can release a cooker that is reserved for a recipe', async () => {
  // The cooker is idle but linked to a recipe, and no process is stored, so the app can't tell
  // which recipe holds it.
  const app = await openCooker({
    device: { state: { operating_state: State.STANDBY, gc_link: 1 } },
    isFollowed: false,
  });
  await see('In Use With Another Device');
  const process = {
    type: 3,
    engine: 'v2',
    sessionId: 'stew',
    guidedId: 'stew',
    recipeName: 'Stew',
    linkedDevice: { deviceId: 'pot', connectionStatus: 'connected' },
  } as const;
  // Once the process is known, the banner names the recipe instead of another device, and ending
  // it becomes possible after a confirmation.
  app.dispatch(processActionCreators.startProcessSuccess({ sessionId: 'stew', processObj: process }));
  await see('Stew is in progress.');
  await button('End Cook').click();
  await see('End Recipe?');
  await button('End').click();
  await expect
    .poll(() => app.actions)
    .toContainEqual(guidedCookingV2Actions.endRecipe({ sessionId: 'stew' }));
});

test('a guest joins a cook at the second attempt and can leave it again', async () => {
  // One refusal makes the first attempt fail and lets the second through.
  refusals = 1;
  await openCooker({ device: { role: 'CONTROL', ...cooking() }, starter: 'Bob' });
  await see('Bob is cooking');
  // The controls stay locked until the guest has joined, although the role already allows control.
  await expect.element(button(/^progress/)).toBeDisabled();
  await expectHidden('Leave Cook');
  await button('Join Cook').click();
  await see('The kitchen is full');
  await button('Join Cook').click();
  // The history now lists Bob as the starter and Ann as the one who joined, hence 1 other. The
  // same step unlocks the controls and replaces the join button.
  await see('Bob and 1 other are cooking');
  await expect.element(button(/^progress/)).toBeEnabled();
  await expectHidden('Join Cook');
  await button('Leave Cook').click();
  await see(/leave/i);
});

test("a guest can't change a cook once its owner is recorded", async () => {
  // The timers are held before the screen opens and released after the history has changed, so the
  // empty answer is what the app works with at first.
  const releaseTimers = holdTimers(2000);
  isRecorded = false;
  await openCooker({ device: { role: 'CONTROL', ...cooking() }, starter: 'Bob' });
  // With no starter recorded, nothing marks the cook as someone else's, so the controls are open.
  await expect.element(button(/^progress/)).toBeEnabled();
  // Makes later history queries return Bob's cook, and also restores the default for the tests
  // that follow.
  isRecorded = true;
  releaseTimers();
  await see('Bob is cooking');
  await expect.element(button(/^progress/)).toBeDisabled();
});

test("the app doesn't ask to turn on a cooker before the cloud has reported whether it is online", async () => {
  // Undefined means that the connection is not reported yet, which differs from 0, reported as
  // offline. The second update below turns the one into the other.
  const app = await openCooker({
    device: { is_wifi_connected: undefined, state: undefined },
    isFollowed: false,
  });
  app.dispatch(wifiActionCreators.setWifiState({ isPresenceAwaited: true }));
  await see('Just a second...');
  await expect.element(page.getByText('Reconnect Torvel Cooker')).not.toBeInTheDocument();
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected: 0 } }));
  await see('Reconnect Torvel Cooker');
});

// The last column tells whether the button is expected. The first two rows reach it by different
// paths: the footer when offline, and the screen's body during a time drift.
test.each<[string, Scene, boolean]>([
  ['that is offline', { device: { is_wifi_connected: 0 } }, true],
  ['while the phone’s clock is wrong', { hasTimeDrift: true }, true],
  ['that is idle', {}, true],
  ['that is cooking', { device: cooking() }, false],
])('whether a cook can be planned on a cooker %s', async (_, scene, isOffered) => {
  const app = await openCooker({ ...scene, isFollowed: false });
  // Waits for the screen to render, because a missing button would prove nothing before that.
  await expect.element(page.getByRole('heading', { name: 'Big Pot' })).toBeVisible();
  if (!isOffered) return expectHidden('Plan A Cook');
  await button('Plan A Cook').click();
  // Opening the drawer pauses the rating prompt, so this action shows that the press reached the
  // drawer's state.
  const isOpen = { type: 'APP_RATING_SET_SHOULD_IGNORE_RATING', payload: true };
  await expect.poll(() => app.actions).toContainEqual(isOpen);
});

test('if Plan A Cook is pressed before the drawer has rendered, the drawer opens as soon as it has rendered', async () => {
  // Frames are held before the app renders, which keeps the drawer unmounted while the button is
  // already there.
  const draw = holdFrames();
  await openCooker({ isFollowed: false });
  await waitUntil(() => button('Plan A Cook').query());
  // Calls the element's own click, which runs at once and doesn't depend on the held frames.
  (button('Plan A Cook').element() as HTMLElement).click();
  await nextFrame();
  draw();
  await expect.element(page.getByRole('dialog', { name: 'Set Cook' })).toBeVisible();
});

// The number is how many connect actions are expected after the failed attempt: one if the user is
// still on the screen, none after switching tabs.
test.each([
  ['stays', 1],
  ['has opened another tab', 0],
])(
  'whether a failed reconnect opens the screens for connecting the cooker, for a user who %s',
  async (_, connections) => {
    const releaseTimers = holdTimers(7000);
    const app = await openCooker({ device: { is_wifi_connected: 0, is_wifi_required: true } });
    await button('Reconnect').click();
    await expect.element(button('Reconnect')).toHaveAttribute('aria-busy', 'true');
    // The tab is switched while the attempt is still pending, before the timers are released, so
    // the failure arrives when the screen is no longer in view.
    if (!connections) await page.getByRole('tab', { name: 'More' }).click();
    releaseTimers();
    // The attempt is over once nothing is busy. Counting earlier could miss a late connect action.
    await expect.poll(() => document.querySelector('[aria-busy="true"]')).toBeNull();
    expect(app.actions.filter(deviceActionCreators.connect.match)).toHaveLength(connections);
  },
);

test('while a phone that was offline reconnects, the button connects to the cloud, not to the cooker', async () => {
  const app = await openCooker();
  app.dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  // The phone has to go offline first and then online again, because the test is about the change
  // from one to the other and not about being online.
  for (const isInternetReachable of [false, true])
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable }));
  await see('Just a second...');
  await button('Reconnect').click();
  expect(app.actions.filter(wifiActionCreators.connectClient.match)).toHaveLength(1);
  // Ends the wait for the connection to return while the client is still disconnected, so the
  // banner moves from waiting to failure.
  app.dispatch(networkActionCreators.endReturn());
  await see('Connecting Failed');
});

test('the screen of an appliance that no longer exists closes', async () => {
  const releaseTimers = holdTimers(10_000);
  // No stored appliance has this id, so the screen opens for something the app can't find.
  const app = await openCooker({ deviceId: 'sold' });
  // Keep the screen open for now, because the list of appliances may still arrive.
  await expect.element(button('Reconnect')).toBeVisible();
  releaseTimers();
  await expect.poll(app.getScreen).toBe('CookControlMain');
});

test("a guest leaves the appliance's screen when its owner stops sharing it", async () => {
  const app = await openCooker({ device: { role: 'CONTROL' } });
  // Confirms that the screen is open and working before the cooker is removed.
  await see('Tap To Get Started');
  app.dispatch(deviceActionCreators.deleteDevice('pot'));
  await expect.poll(app.getScreen).toBe('CookControlMain');
});

test('the app requests the release notes of an update that the cooker reported first', async () => {
  const manifest = { version: '1.4.0', description: 'Better timers.' };
  // The update is flagged and its version is known, so the screen has no reason to ask for
  // details.
  const app = await openCooker({ device: { system: { has_new_update: 1 }, manifest } });
  await see('1.4.0');
  const countChecks = () => app.actions.filter(deviceActionCreators.checkForUpdate.match).length;
  expect(countChecks()).toBe(0);
  // An empty manifest has no version, so the update is still flagged but no longer described, and
  // one check follows. It runs when the app is idle, hence the polling.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { manifest: {} } }));
  await expect.poll(countChecks).toBe(1);
});
