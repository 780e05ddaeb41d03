/*
 * Runs the probe dialogs inside the whole app and checks what they show and which commands they
 * send. `openKitchen` starts the app with one hub and one registered probe. A test then opens a
 * dialog through `modalPortal` and clicks through it. No hub exists here, so `answer` plays its
 * part by dispatching a response to the latest command of a type, and `last` lets a test inspect
 * that command.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import type { CommandStatus } from '@/state/commandCenter/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { preloadDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Load the dialogs first, so that this doesn't count towards the tests' time limits.
await preloadDialogs('ProbeActionsDrawer', 'ProbesSignalDrawer');

const roast: ProbeRecord = { address: 'p', name: 'Roast', number: 2, is_active: 1, rssi: -70, registered: 1 };

/**
 * The hub and probe fields are merged over the defaults, so a test names only what differs.
 */
interface Kitchen {
  hub?: DeviceRecord;
  probe?: ProbeRecord;
  /** Whether an oven is cooking with the hub's probe. */
  isCooking?: boolean;
}

/**
 * By default the hub is online over the cloud, the probe is active and not docked, and nothing
 * cooks. With `isCooking`, the cook belongs to the oven although the probe is registered at the
 * hub.
 */
async function openKitchen({ hub, probe, isCooking = false }: Kitchen = {}) {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Auth: { user: { accessToken: 'token', email: 'sam@example.com' } as never },
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            category_id: '3',
            is_wifi_connected: 1,
            device: { model_number: 'TV12-3B-HUB', device_name: 'Patio' },
            registered_list: ['p'],
            ...hub,
          },
        },
        accessories: { probes: { p: { ...roast, ...probe } } },
      },
      Process: {
        uniqueProcesses: isCooking
          ? { cook: { sessionId: 'cook', deviceId: 'oven', probe_address: 'p' } }
          : {},
      },
    },
  });
  // Searches the recorded actions from the end at each call, so the result is undefined until such
  // a command was dispatched.
  const last = (type: string) =>
    app.actions.findLast((action) => action.type === type) as
      | { payload: { requestId: number; data: object; command: string; name: string } }
      | undefined;
  return {
    ...app,
    last,
    /** Simulates the hub's response to the latest command of this type. */
    answer(type: string, status: Partial<CommandStatus>) {
      // The response is stored under a key made of request ID and device, so it reaches only the
      // dialog that waits for this very command. A command must have been sent before, or the ID
      // falls back to 0.
      const requestId = commandResponseKey(last(type)?.payload.requestId ?? 0, 'hub');
      app.dispatch(
        commandCenterActionCreators.addDeviceCommandResponse({
          requestId,
          status: { loading: false, ...status },
        }),
      );
    },
  };
}
// Runs even after a failed test, so a faked clock can't leak into the next one.
afterEach(() => vi.useRealTimers());

const button = (name: string | RegExp) => page.getByRole('button', { name });
const text = (name: string | RegExp) => page.getByText(name);
const ids = { deviceId: 'hub', probeAddress: 'p' };
const failure = Errors.RequestTimedOut().promiseError;

test.each([
  [undefined, ['Probe Connectivity', 'Probe Information', 'Rename Probe', 'Remove Probe']],
  ['CONTROL', ['Probe Connectivity', 'Probe Information']],
  ['VIEW', ['Probe Connectivity', 'Probe Information']],
])('a user with the role %s sees only the permitted actions for a probe', async (role, expected) => {
  await openKitchen({ hub: { role } });
  modalPortal.show('ProbeActionsDrawer', ids);
  await expect.element(button('Probe Connectivity')).toBeVisible();
  // `elements()` reads the page at once without retrying, which is why the test first waits for a
  // visible button. The order of the names counts too.
  const names = button(/Probe/)
    .elements()
    .map(({ textContent }) => textContent);
  expect(names).toEqual(expected);
  await button('Probe Information').click();
  // Closing the information view leads back to the list of actions rather than closing the drawer.
  await page.getByText('Close', { exact: true }).click();
  await expect.element(button('Probe Information')).toBeVisible();
});

/**
 * The hub's list and the probe's own record both say that it is docked. It is inactive as well,
 * yet the title must be about charging, not about a lost connection.
 */
const inDock = { hub: { docked_list: ['p'] }, probe: { dock_number: 2, is_active: 0 } };
// Each row holds a label, the changes to the kitchen, the expected title and whether a refresh is
// possible. An explicit `rssi: undefined` matters: spread over the default, it replaces -70,
// whereas leaving the key out would keep it.
test.each<[string, Kitchen, string, boolean]>([
  ['a weak signal', { probe: { rssi: -90 } }, 'Weak Signal Detected', true],
  ['a good signal', {}, 'Good Signal Detected', true],
  ['a strong signal', { probe: { rssi: 0 } }, 'Strong Signal Detected', true],
  ['an unknown signal', { probe: { rssi: undefined } }, 'Disconnected', true],
  ['a docked probe', inDock, 'Charging', false],
  [
    'a docked probe with an unknown signal',
    { ...inDock, probe: { ...inDock.probe, rssi: undefined } },
    'Charging',
    false,
  ],
  ['an inactive probe', { probe: { is_active: 0 } }, 'Disconnected', false],
  ['an offline hub', { hub: { is_wifi_connected: 0 } }, 'Disconnected', false],
])(
  'for %s, the drawer about the probe’s signal has the right title',
  async (_, kitchen, title, canRefresh) => {
    await openKitchen(kitchen);
    modalPortal.show('ProbeActionsDrawer', { ...ids, initialView: 'ProbeConnectivity' });
    await expect.element(page.getByText(title, { exact: true })).toBeVisible();
    const refresh = expect.element(button('Refresh Probe'));
    // Both assertions retry until they hold or time out, so the button may settle after the title
    // appears.
    await (canRefresh ? refresh.toBeEnabled() : refresh.toBeDisabled());
  },
);

test('the app asks a hub for readings only if the hub doesn’t send them by itself', async () => {
  const { last, answer, dispatch } = await openKitchen();
  const REQUEST_READINGS = deviceActionCreators.getLatestProbeData.type;
  modalPortal.show('ProbeActionsDrawer', ids);
  await button('Probe Connectivity').click();
  // Opening the view has already sent a request, without a click on the refresh button.
  const firstRequest = last(REQUEST_READINGS);
  expect(firstRequest?.payload).toMatchObject({ deviceId: 'hub' });
  answer(REQUEST_READINGS, { loading: true });
  await expect.element(button('Refreshing Probe')).toBeDisabled();
  // A failed request must release the button too, so that the user can try again.
  answer(REQUEST_READINGS, { error: failure });
  await expect.element(button('Refresh Probe')).toBeEnabled();

  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_bt_connected: 1 } }));
  // Gives the page a frame to render the new connection, so that the click doesn't meet a handler
  // that still takes the hub for one without Bluetooth.
  await new Promise(requestAnimationFrame);
  await button('Refresh Probe').click();
  // No response is simulated from here on, so the refreshing state has to end by itself.
  await expect.element(button('Refreshing Probe')).toBeDisabled();
  await expect.element(button('Refresh Probe')).toBeEnabled();
  // Compares identity: a second request would be another action object, even with equal contents.
  expect(last(REQUEST_READINGS)).toBe(firstRequest);
});

test('no dialog covers the page for writing to support', async () => {
  // A time at which support doesn't answer the telephone: Sunday night.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 10, 1, 8) });
  const { getScreen } = await openKitchen();
  // Two dialogs are now open, one above the other. The upper one can close the lower one only
  // through `onLeave`, which gets its ID here.
  const { modalID } = modalPortal.show('ProbesSignalDrawer', { probeAddresses: ['p'] });
  modalPortal.show('ProbeActionsDrawer', {
    ...ids,
    initialView: 'ProbeConnectivity',
    isTroubleShootOpen: true,
    onLeave: () => dialogs.hide(modalID),
  });
  await page.getByRole('link', { name: /Contact us/ }).click();
  await expect.poll(getScreen).not.toBe('Main');
  // An empty list proves that both dialogs are gone, not just the upper one.
  await expect.poll(dialogs.getListed).toEqual([]);
});

test('removing a probe also ends its cook, even in an oven, and the hub may refuse', async () => {
  const { actions, answer } = await openKitchen({ isCooking: true });
  modalPortal.show('ProbeActionsDrawer', ids);
  await button('Remove Probe').click();
  // A name given as a string also matches parts of longer names, so `Remove` finds `Remove Probe`
  // as well. The last match is the button of the confirmation.
  await button('Remove').last().click();
  const SET = deviceActionCreators.deviceSetCommand.type;
  const sent = actions.filter(({ type }) => type === SET || processActionCreators.endCook.type === type);
  // Length and order count here: the cook ends first, with the oven's ID rather than the hub's,
  // and then the probe is deregistered.
  expect(sent).toMatchObject([
    { payload: { deviceId: 'oven', sessionId: 'cook' } },
    { payload: { command: 'deregister-probe', data: { address: 'p' } } },
  ]);
  answer(SET, { loading: true });
  await expect.element(button('Remove').last()).toBeDisabled();
  answer(SET, { error: failure });
  await expect.element(page.getByRole('alert')).toBeVisible();

  // After a refusal the dialog stays open for another attempt, and the old error disappears as
  // soon as that starts.
  await button('Remove').last().click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  answer(SET, { data: {} });
  await expect.poll(dialogs.getListed).toEqual([]);
});

// The confirmation differs by route: the cloud repeats the address and the name, while Bluetooth
// returns empty data. Both must count as success.
test.each([
  ['over the cloud', { address: 'p', name: "Sam's" }],
  ['over Bluetooth', {}],
])(
  'a probe in its hub can be renamed, but only to a name that hubs can show, %s',
  async (_, confirmation) => {
    // The hub holds only another probe at first, so the dialog asks for the right one until `p` is
    // added to the docked list.
    const { dispatch, last, answer } = await openKitchen({ hub: { docked_list: ['other'] } });
    const RENAME = deviceActionCreators.updateProbeName.type;
    modalPortal.show('ProbeActionsDrawer', ids);
    await button('Rename Probe').click();
    await expect.element(text('Please insert the correct probe.')).toBeVisible();
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { docked_list: ['other', 'p'] } }));

    const field = page.getByRole('textbox');
    const save = button('Save');
    await field.fill('  ');
    await expect.element(save).toBeDisabled();
    // The Enter key gets around the disabled button, so the form itself has to reject a blank
    // name.
    await userEvent.keyboard('{Enter}');
    await expect.element(text("Name can't be blank.")).toBeVisible();
    // Each character takes two bytes.
    await field.fill('é'.repeat(16));
    // Sixteen of them take 32 bytes, which is over 30, although there are only 16 characters. A
    // check of the string's length would let them pass.
    await expect.element(text('Error: Maximum 30 characters')).toBeVisible();
    await expect.element(text("Name can't be blank.")).not.toBeInTheDocument();
    await expect.element(save).toBeDisabled();
    expect(last(RENAME)).toBeUndefined();

    // The curly apostrophe is sent as a straight one, and the cloud's confirmation is compared
    // with that form.
    await field.fill('Sam’s');
    await save.click();
    expect(last(RENAME)?.payload).toMatchObject({ address: 'p', name: "Sam's" });
    answer(RENAME, { error: failure });
    await expect.element(text(/timed out|try again/i)).toBeVisible();
    await save.click();
    // A success that carries a different name doesn't confirm this renaming, so the dialog must
    // stay open.
    answer(RENAME, { data: { name: 'Another' } });
    await expect.element(field).toBeVisible();
    answer(RENAME, { data: confirmation });
    await expect.poll(dialogs.getListed).toEqual([]);
  },
);

test('the list shows the probes in the nests, and the error of a failed renaming stays visible', async () => {
  const { dispatch, answer } = await openKitchen();
  modalPortal.show('RenameProbeDrawer', { deviceId: 'hub' });
  await expect.element(text('Searching for probes')).toBeVisible();
  // The probe's dock number and the hub's docked list are set one after the other, as two separate
  // updates.
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'p', probe: { dock_number: 1 } }));
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { docked_list: ['p'] } }));
  await expect.element(page.getByRole('heading', { name: 'Patio' })).toBeVisible();
  await button('Roast').click();
  await page.getByRole('textbox').fill('Ham');
  await button('Save').click();
  answer(deviceActionCreators.updateProbeName.type, { error: failure });
  await expect.element(page.getByRole('alert')).toBeInTheDocument();
  await button('Cancel').click();
  // The alert must outlast the dialog in which the renaming was started.
  await expect.element(page.getByRole('alert')).toBeVisible();
});

test.each(['Manual', 'Presets'])('a cook for an idle probe can be set up with %s', async (name) => {
  // The hub is offline on purpose: planning a cook must not depend on a connection.
  const { getScreen } = await openKitchen({ hub: { is_wifi_connected: 0 } });
  modalPortal.show('ProbeCardDrawer', ids);
  await expect.element(text('Plan A Cook')).toBeVisible();
  await button(name).click();
  await expect.poll(getScreen).not.toBe('Main');
  await expect.poll(dialogs.getListed).toEqual([]);
});
