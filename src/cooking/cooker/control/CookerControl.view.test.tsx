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
import { answerCookHistory } from '@/testing/cookHistory';
import { holdFrames } from '@/testing/holdFrames';
import { holdTimers } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';

// Loaded before the tests' patience counts.
await import('./CookerControl');

/** The person who has begun the cook, and the others who take part in it. */
let people = { starter: 'Ann', joined: [] as string[] };
let refusals = 0;
let isRecorded = true;
graphqlClient.setLink(
  new ApolloLink(({ operationName }) => {
    if (operationName === 'GetSessionsCookingHistory') {
      return of({ data: isRecorded ? answerCookHistory(people) : { sessionsCookingHistory: [] } });
    }
    if (operationName === 'GetSharedDevices') return of({ data: { sharedDevices: null } });
    if (operationName !== 'CookJoin') return NEVER;
    if (refusals-- > 0) return of({ errors: [{ message: 'The kitchen is full' }] });
    people = { ...people, joined: [...people.joined, 'Ann'] };
    return of({ data: { cookJoin: null } });
  }),
);

interface Scene {
  device?: DeviceRecord;
  starter?: string;
  isFollowed?: boolean;
  deviceId?: string;
  hasTimeDrift?: boolean;
}

/** Nobody hears more of the pot than what a test reports. */
function* silentPot() {
  yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
    // biome-ignore lint/correctness/useYield: it says nothing
    implementPromiseAction(action, function* () {
      return undefined;
    }),
  );
}

/** Ann looks at her pot, or at Bob's. */
async function openPot({ device, starter = 'Ann', isFollowed = true, deviceId = 'pot', ...app }: Scene = {}) {
  people = { starter, joined: [] };
  await graphqlClient.clearStore();
  const pot: DeviceRecord = {
    device_id: 'pot',
    category_id: '2',
    is_wifi_connected: 1,
    device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot', manifest_version: '1.3.0' },
    status: { operating_error: 0, operating_warning: 0 },
    state: { operating_state: State.STANDBY },
    ...device,
  };
  const control = { screen: 'CookerControl', initial: false, params: { deviceId } };
  return renderApp({
    routes: [{ name: 'Main', params: { screen: 'CookControl', params: control } }],
    families: [silentPot],
    state: {
      App: app,
      Auth: { user: { user_id: 'Ann' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: { uniqueDevices: { pot } },
      Process: { uniqueProcesses: isFollowed ? { stew: { sessionId: 'stew', deviceId: 'pot' } } : {} },
    },
  });
}

/** A slow cook of 20 minutes, as the pot reports it now. */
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

const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();
const button = (name: string | RegExp) => page.getByRole('button', { name });
const isAbsent = (name: string) => expect.element(button(name)).not.toBeInTheDocument();
const cookOf = (app: Awaited<ReturnType<typeof openPot>>) => app.getState().Device.uniqueDevices.pot?.state;

/** No time passes for the app, however long the test takes. */
function holdClock() {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.UTC(2026, 0, 1));
  onTestFinished(() => clock.mockRestore());
  return clock;
}

test('the time is set while the cook goes on to its next phase, and a refusal takes it back', async () => {
  const showToast = vi.spyOn(toasts, 'show');
  const clock = holdClock();
  const app = await openPot({ device: cooking() });
  await see('00:10:00');
  clock.mockReturnValue(Date.now() + 5000);
  await see('00:09:55');
  await button(/^progress/).click();
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toBeVisible();
  const state = { operating_state: State.BUILD_PRESSURE, state_remaining_time: 0 };
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state } }));
  (page.getByRole('slider', { name: 'minutes' }).element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toHaveAttribute('aria-valuetext', '30');
  await button(/^set$/i).last().click();

  await expect.poll(() => app.actions.filter(deviceActionCreators.updateCook.match)).toHaveLength(1);
  const [update] = app.actions.filter(deviceActionCreators.updateCook.match);
  expect(update?.payload).toMatchObject({ deviceId: 'pot', data: { cooking_time: 1800 } });
  expect(cookOf(app)).toMatchObject({ ...state, cooking_time: 1800 });

  app.dispatch(
    commandCenterActionCreators.addDeviceCommandResponse({
      requestId: commandResponseKey(update?.payload.requestId ?? '', 'pot'),
      status: { loading: false, data: null, error: { message: 'No' } },
    } as never),
  );
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  expect(cookOf(app)).toMatchObject({ ...state, cooking_time: 1200 });
});

test.each([
  ['cooks are what is left of it', State.COOKING, 1489, '25'],
  ['stands are so, too', State.STOP, 1489, '25'],
  ['is nearly done are so, too', State.COOKING, 20, '1'],
  ['builds pressure are its whole time', State.BUILD_PRESSURE, 0, '30'],
])('the minutes to change of a cook that %s', async (_, operating_state, state_remaining_time, minutes) => {
  holdClock();
  const counts = { operating_state, state_remaining_time };
  const app = await openPot({ device: cooking({ cooking_method: 0, cooking_time: 1800, ...counts }) });
  await button(/^progress/).click();
  const wheel = page.getByRole('slider', { name: 'minutes' });
  await expect.element(wheel).toHaveAttribute('aria-valuetext', minutes);
  await button(/^set$/i).last().click();
  await expect.element(wheel).not.toBeInTheDocument();
  // Nobody has changed them.
  expect(app.actions.filter(deviceActionCreators.updateCook.match)).toEqual([]);
});

test.each([
  [
    'the cooker has just gone out of reach',
    deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected: 0 } }),
    'Reconnect Torvel Cooker',
  ],
  [
    'the phone has just gone offline',
    networkActionCreators.setNetInfo({ isInternetReachable: false } as never),
    'No Internet',
  ],
])('a time that is set when %s is refused at once', async (_, loss, banner) => {
  const showToast = vi.spyOn(toasts, 'show');
  const app = await openPot({ device: cooking() });
  await button(/^progress/).click();
  await expect.element(page.getByRole('slider', { name: 'minutes' })).toBeVisible();
  app.dispatch(loss);
  await see(banner);
  (page.getByRole('slider', { name: 'minutes' }).element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await button(/^set$/i).last().click();
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  expect(cookOf(app)).toMatchObject({ cooking_time: 1200 });
});

test.each([
  ['waits', State.DELAY_START, 'progress 00:20:00 20m'],
  ['was stopped as it waited', State.STOP, 'progress 00:20:00 20m'],
  ['keeps warm', State.KEEP_WARM, 'progress 00:20:00 20m'],
  // Somebody has added to it at the cooker.
  ['cooks', State.COOKING, /^progress 00:\d\d:\d\d 1h 10m$/],
])(
  'a cooker that %s shows the time of its cook, whatever else it counts',
  async (_, operating_state, name) => {
    const counts = { state_elapsed_time: 600, state_remaining_time: 3600 };
    await openPot({ device: cooking({ operating_state, ...counts }) });
    await expect.element(button(name)).toBeVisible();
  },
);

test('a switch only moves when the cooker says so', async () => {
  const app = await openPot({ device: cooking({ temp_level: 0 }) });
  const high = page.getByRole('radio', { name: 'High' });
  await expect.element(high).toBeEnabled();
  await high.click();
  expect(app.actions.filter(deviceActionCreators.updateCook.match)).toMatchObject([
    { payload: { deviceId: 'pot', data: { temp_level: 1 } } },
  ]);
  await expect.element(high).not.toBeChecked();
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state: { temp_level: 1 } } }));
  await expect.element(high).toBeChecked();
});

test('without internet the settings are locked and look so', async () => {
  const app = await openPot({ device: cooking({ temp_level: 0 }) });
  const high = page.getByRole('radio', { name: 'High' });
  const isFaded = () => {
    const isClear = (element: Element | null): boolean =>
      !element || (getComputedStyle(element).opacity === '1' && isClear(element.parentElement));
    return !isClear(high.element());
  };
  await expect.element(high).toBeEnabled();
  expect(isFaded()).toBe(false);
  // The line to the cloud still seems to be alive.
  app.dispatch(networkActionCreators.setNetInfo({ type: 'none', isInternetReachable: false } as never));
  await expect.element(high).toBeDisabled();
  expect(isFaded()).toBe(true);
  await expect.element(button(/^progress/)).toBeDisabled();
});

test("a guest who only looks on changes nothing of another phone's recipe", async () => {
  const device = { role: 'VIEW', ...cooking({ gc_link: 1 }) };
  const app = await openPot({ device, starter: 'Bob' });
  await see('In Use With Another Device');
  await button('End Cook').click();
  await button(/got it/i).click();
  const orders = [
    deviceActionCreators.updateCook,
    deviceActionCreators.cancelCook,
    processActionCreators.endCook,
  ];
  expect(app.actions.filter((action) => orders.some(({ match }) => match(action)))).toEqual([]);
  await isAbsent('Join Cook');
});

test('a pot that a recipe document keeps can be had back', async () => {
  const app = await openPot({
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
  app.dispatch(processActionCreators.startProcessSuccess({ sessionId: 'stew', processObj: process }));
  await see('Stew is in progress.');
  await button('End Cook').click();
  await see('End Recipe?');
  await button('End').click();
  await expect
    .poll(() => app.actions)
    .toContainEqual(guidedCookingV2Actions.endRecipe({ sessionId: 'stew' }));
});

test('a guest joins a cook, at the second attempt, and can leave it again', async () => {
  refusals = 1;
  await openPot({ device: { role: 'CONTROL', ...cooking() }, starter: 'Bob' });
  await see('Bob is cooking');
  await expect.element(button(/^progress/)).toBeDisabled();
  await isAbsent('Leave Cook');
  await button('Join Cook').click();
  await see('The kitchen is full');
  await button('Join Cook').click();
  await see('Bob and 1 other are cooking');
  await expect.element(button(/^progress/)).toBeEnabled();
  await isAbsent('Join Cook');
  await button('Leave Cook').click();
  await see(/leave/i);
});

test("a cook that its owner records a moment later is not everybody's", async () => {
  const goOn = holdTimers(2000);
  isRecorded = false;
  await openPot({ device: { role: 'CONTROL', ...cooking() }, starter: 'Bob' });
  await expect.element(button(/^progress/)).toBeEnabled();
  isRecorded = true;
  goOn();
  await see('Bob is cooking');
  await expect.element(button(/^progress/)).toBeDisabled();
});

test('nobody is sent to turn on a cooker of which the cloud has yet to say whether it is there', async () => {
  const app = await openPot({
    device: { is_wifi_connected: undefined, state: undefined },
    isFollowed: false,
  });
  app.dispatch(wifiActionCreators.setWifiState({ isPresenceAwaited: true }));
  await see('Just a second...');
  await expect.element(page.getByText('Reconnect Torvel Cooker')).not.toBeInTheDocument();
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected: 0 } }));
  await see('Reconnect Torvel Cooker');
});

test.each<[string, Scene, boolean]>([
  ['out of reach', { device: { is_wifi_connected: 0 } }, true],
  ['while the clock is off', { hasTimeDrift: true }, true],
  ['idle, from its banner', {}, true],
  ['at work', { device: cooking() }, false],
])('a cook is planned on a cooker %s', async (_, scene, isOffered) => {
  const app = await openPot({ ...scene, isFollowed: false });
  await expect.element(page.getByRole('heading', { name: 'Big Pot' })).toBeVisible();
  if (!isOffered) return isAbsent('Plan A Cook');
  await button('Plan A Cook').click();
  const isOpen = { type: 'APP_RATING_SET_SHOULD_IGNORE_RATING', payload: true };
  await expect.poll(() => app.actions).toContainEqual(isOpen);
});

test('a person who plans a cook before the drawer for it is drawn gets it then', async () => {
  const draw = holdFrames();
  await openPot({ isFollowed: false });
  await waitUntil(() => button('Plan A Cook').query());
  (button('Plan A Cook').element() as HTMLElement).click();
  await nextFrame();
  draw();
  await expect.element(page.getByRole('dialog', { name: 'Set Cook' })).toBeVisible();
});

test.each([
  ['stays', 1],
  ['has gone on to something else', 0],
])('a pot that stays away is connected anew for somebody who %s', async (_, connections) => {
  const giveUp = holdTimers(7000);
  const app = await openPot({ device: { is_wifi_connected: 0, is_wifi_required: true } });
  await button('Reconnect').click();
  await expect.element(button('Reconnect')).toHaveAttribute('aria-busy', 'true');
  if (!connections) await page.getByRole('tab', { name: 'More' }).click();
  giveUp();
  await expect.poll(() => document.querySelector('[aria-busy="true"]')).toBeNull();
  expect(app.actions.filter(deviceActionCreators.connect.match)).toHaveLength(connections);
});

test('an appliance that is gone has no screen', async () => {
  const goOn = holdTimers(10_000);
  const app = await openPot({ deviceId: 'sold' });
  // The list of appliances may still come.
  await expect.element(button('Reconnect')).toBeVisible();
  goOn();
  await expect.poll(app.getScreen).toBe('CookControlMain');
});

test('a guest leaves the screen of an appliance whose owner takes it back', async () => {
  const app = await openPot({ device: { role: 'CONTROL' } });
  await see('Tap To Get Started');
  app.dispatch(deviceActionCreators.deleteDevice('pot'));
  await expect.poll(app.getScreen).toBe('CookControlMain');
});

test('of an update that the cooker has heard of first, the news are asked for', async () => {
  const manifest = { version: '1.4.0', description: 'Better timers.' };
  const app = await openPot({ device: { system: { has_new_update: 1 }, manifest } });
  await see('1.4.0');
  const asked = () => app.actions.filter(deviceActionCreators.checkForUpdate.match).length;
  expect(asked()).toBe(0);
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { manifest: {} } }));
  await expect.poll(asked).toBe(1);
});
