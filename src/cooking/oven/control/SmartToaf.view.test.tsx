/*
 * Opens the oven's screen inside the whole app, with a prepared store and a fake GraphQL link, and
 * checks what the user sees as the state changes. openOven builds the state from a scene, and most
 * tests then dispatch actions or emit events in place of the oven and the cloud. The ids "oven"
 * and "pie" tie the route, the device, the process and the expected actions together.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ApplianceSessionState, DeviceState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { graphqlClient } from '@/cloud/graphql/client';
import { ADAPTIVE_COOK_TIME_CHANGED } from '@/devices/iot/adaptiveCookTime';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { userClientActionCreators } from '@/state/userClient/actions';
import { ClientStatus } from '@/state/wifi/types';
import { createCookHistoryResponse } from '@/testing/cookHistory';
import { renderApp } from '@/testing/renderApp';

// Load the module first, so that loading doesn't count towards a test's timeout.
await import('./SmartToaf');

// Only the cooking history gets an answer, in which Ann, the signed-in user of these tests,
// started the cook. All other requests stay pending forever, so neither data nor errors from them
// can change the screen in the middle of a test.
graphqlClient.setLink(
  new ApolloLink(({ operationName }) =>
    operationName === 'GetSessionsCookingHistory'
      ? of({ data: createCookHistoryResponse({ starter: 'Ann', joined: [] }) })
      : NEVER,
  ),
);

const bake = { method_id: 'bake', cooking_method: 'METHOD_BAKE', cooking_time: 900, target_cavity_temp: 350 };

/**
 * The parameter sets the state of the appliance only; the cooking session inside remains in its
 * cooking state. The timestamp is taken at each call, so the cook has just been reported.
 */
const pie = (state: string = ApplianceSessionState.COOKING): CookProcess => ({
  sessionId: 'pie',
  deviceId: 'oven',
  model_number: 'TV11',
  timestamp: Date.now(),
  applianceSession: { state, state_remaining_time: 600 },
  cookingSessions: [
    { session_id: 'pie', state: 'SESSION_STATE_COOKING', settings: { cooking_methods: [bake] } },
  ],
});

/**
 * Everything is optional: without a cook the oven is idle, and the other two fields override the
 * defaults.
 */
interface Scene {
  cook?: CookProcess;
  device?: DeviceRecord;
  state?: object;
}

/**
 * Both overrides are shallow. Keys in "device" are added to the default oven, whereas a key in
 * "state" replaces a whole slice, so a test that passes Device there would lose the oven.
 */
const openOven = ({ cook, device, state }: Scene = {}) =>
  renderApp({
    routes: [
      {
        name: 'Main',
        params: {
          screen: 'CookControl',
          params: { screen: 'OvenControl', initial: false, params: { deviceId: 'oven' } },
        },
      },
    ],
    state: {
      Auth: { user: { user_id: 'Ann' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: {
        uniqueDevices: {
          oven: {
            device_id: 'oven',
            category_id: '4',
            is_wifi_connected: true,
            device: { model_number: 'TV11', device_name: 'Family oven' },
            ...device,
          },
        },
      },
      Process: { uniqueProcesses: cook ? { pie: cook } : {} },
      ...state,
    },
  });

/**
 * The first match is enough, because the same text may appear in several places.
 */
const expectVisible = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();
/**
 * The check is retried until it holds, so it also works for a text that is about to disappear.
 */
const expectHidden = (text: string) => expect.element(page.getByText(text)).not.toBeInTheDocument();

test('when the user ends a cook, the screen offers the next one at once', async () => {
  const { dispatch, actions } = await openOven({ cook: pie() });
  await expectVisible('Baking');
  await expectHidden('Tap to Start');
  await page.getByRole('button', { name: 'End Cook' }).click();
  // The name has to be exact, since a plain "End" would also match the "End Cook" button.
  await page.getByRole('button', { name: 'End', exact: true }).click();
  await vi.waitFor(() => expect(actions.some(processActionCreators.endCook.match)).toBe(true));
  // No oven answers the request to end the cook, so the test removes the process itself. It waits
  // for the request first; otherwise the screen could change without the button having done
  // anything.
  dispatch(processActionCreators.resetProcesses());
  await expectVisible('Tap to Start');
});

test('while a cook waits for Start on the oven, the screen still offers other cooks', async () => {
  const state = ApplianceSessionState.ATTENDED_BLOCK;
  const device = { device_state: DeviceState.COOKING_SESSION_RUNNING, appliance_session: { state } };
  const { dispatch } = await openOven({ cook: pie(state), device });
  await expectVisible('Tap Start on your Torvel MiniOven');
  await expectVisible('Tap to Start');
  // Replaces the waiting process with one that is cooking, as if someone had pressed Start on the
  // oven.
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'pie', process: pie() }));
  await expectVisible('Baking');
});

test('the screen of an oven that a recipe uses links to the recipe', async () => {
  // The guided session is tied to the oven through connectedDevices. A cook is running as well,
  // which shows that the recipe takes precedence.
  const soup = { recipeId: 'soup', connectedDevices: { oven: { deviceId: 'oven' } } };
  await openOven({ cook: pie(), state: { GuidedCooking: { guidedSessions: { g1: soup } } } });
  await expectVisible('Go to Recipe');
  await expectHidden('Baking');
});

test('the settings button announces an update, but not while the update is being installed', async () => {
  const { dispatch } = await openOven({ device: { system: { has_new_update: 1 } } });
  // Matches the start of the label, so the same locator finds the button with and without the
  // announcement.
  const settings = page.getByRole('button', { name: /^Appliance Settings/ });
  await expect.element(settings).toHaveAccessibleName('Appliance Settings, Update Available');
  const device = { device_state: DeviceState.OTA_IN_PROGRESS };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device }));
  await expect.element(settings).toHaveAccessibleName('Appliance Settings');
});

test("a cook started at the oven gets this phone's notification key when the phone has one", async () => {
  const { actions, dispatch } = await openOven({ cook: pie() });
  // A function, because the list of actions grows during the test and has to be filtered anew each
  // time.
  const getUpdates = () => actions.filter(deviceActionCreators.updateCook.match);
  await expectVisible('Baking');
  // Checked once the cook is visible, so an update sent too early, without a key, would be
  // noticed.
  expect(getUpdates()).toEqual([]);
  dispatch(userClientActionCreators.setClientId('phone'));
  // Polls because the update may follow the dispatch with a delay. The expected array has one
  // element, so a second update would fail the test too.
  await expect
    .poll(getUpdates)
    .toMatchObject([{ payload: { sessionId: 'pie', data: { notification_key: 'client:phone' } } }]);
});

test("a probe that isn't in the food is reported only while the food cooks", async () => {
  // Copies the cook and changes two fields of its single cooking session. The probe's status is
  // the same in both reports, so the session's state alone decides whether the warning is shown.
  const report = (state: string): CookProcess => ({
    ...pie(),
    cookingSessions: [
      { ...pie().cookingSessions?.[0], state, probe_status: SessionProbeStatus.IMPROPER_INSERTION },
    ],
  });
  const { dispatch } = await openOven({ cook: report('SESSION_STATE_COOKING') });
  await expectVisible('Probe Not Inserted Properly');
  const process = report('SESSION_STATE_COMPLETE');
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'pie', process }));
  // Waiting for the finished cook first proves that the new report has arrived before the warning
  // is checked.
  await expectVisible('Cook Complete');
  await expectHidden('Probe Not Inserted Properly');
});

test("only a change of this oven's own cooking time is announced", async () => {
  await openOven({ cook: pie() });
  await expectVisible('Baking');
  const times = { originalTime: 900, adaptedTime: 600 };
  // The other oven's event comes first. In the opposite order, the message of this oven would hide
  // whether the foreign event was ignored.
  ADAPTIVE_COOK_TIME_CHANGED.emit({ deviceId: 'neighbour', ...times });
  await expectHidden('Cook time shortened!');
  ADAPTIVE_COOK_TIME_CHANGED.emit({ deviceId: 'oven', ...times });
  await expectVisible('Cook time shortened!');
  await page.getByRole('button', { name: 'Close' }).click();
  await expectHidden('Cook time shortened!');
});

test("the ways to start a cook don't overlap on the narrowest phones", async () => {
  await page.viewport(320, 568);
  // Registered before anything can fail, so the next test gets the usual size back even if this
  // one breaks off.
  onTestFinished(() => page.viewport(390, 844));
  await openOven();
  const fry = page.getByRole('button', { name: 'Air Fry' });
  await expect.element(fry).toBeVisible();
  // Measures the first child of each button, its round picture, because the button itself may be
  // wider than what is drawn in it.
  const [circle, next] = [fry, page.getByRole('button', { name: 'Bake' })].map((button) =>
    button.element().firstElementChild?.getBoundingClientRect(),
  );
  // Equal width and height mean that the circle wasn't squeezed into an oval by the lack of space.
  expect(circle?.width).toBeCloseTo(circle?.height ?? 0);
  // Air Fry comes directly before Bake in the row, so its right edge must end before Bake's
  // picture begins. If Bake's picture is missing, the fallback of 0 makes the check fail.
  expect(circle?.right).toBeLessThan(next?.left ?? 0);
});
