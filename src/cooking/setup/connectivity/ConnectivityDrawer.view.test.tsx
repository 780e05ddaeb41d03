/*
 * Drives the connectivity drawer on a browser page against a test store and checks the callbacks,
 * the recorded actions and the visible statuses. Each test calls `open`, which seeds the store
 * with the given devices, three probes and three cooks, renders the drawer and returns the mocks,
 * the store's `dispatch` and two readers of recorded actions. The test then presses entries found
 * by role and name, and in some cases dispatches actions to imitate news from a device. Dialogs
 * are closed after each test, so that none covers the next one.
 */
import { NavigationContainer } from '@react-navigation/native';
import type { ComponentProps } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { cacheCookHistory } from '@/testing/cookHistory';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { holdTimers } from '@/testing/holdTimers';
import { pressWhenStill } from '@/testing/pressWhenStill';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { ConnectivityDrawer } from './ConnectivityDrawer';

afterEach(closeDialogs);

const MODEL = 'TP21-6-WIFI';
/**
 * `name` serves as both id and label, so a test can find the entry by /Busy/ and expect the id
 * "Busy". The overrides come last and replace whole top-level fields: passing `device` would drop
 * the model number, too.
 */
const cooker = (name: string, device: DeviceRecord = {}): DeviceRecord => ({
  device_id: name,
  category_id: '2',
  is_wifi_required: true,
  is_wifi_connected: 1,
  device: { model_number: MODEL, device_name: name },
  ...device,
});
/**
 * The id and the addresses must match those in `open`, where the cooks "fish" and "roast" refer to
 * this hub and to p3 and p2.
 */
const hub: DeviceRecord = {
  device_id: 'hub',
  category_id: '3',
  is_bt_connected: 1,
  device: { model_number: 'TV12-4D-HUB', device_name: 'Grill' },
  registered_list: ['p1', 'p2', 'p3'],
};
const probe = (number: number) => ({
  address: `p${number}`,
  number,
  name: `Probe ${number}`,
  is_active: 1,
  battery_level: 80,
});

type Props = Partial<ComponentProps<typeof ConnectivityDrawer>>;

/** The user has started the cooks on "Busy" and on probe 2. Another user has started the one on probe 3. */
function open(devices: DeviceRecord[], props: Props = {}) {
  const callbacks = { onDeviceSelected: vi.fn(), onClosed: vi.fn(), onDeviceConnect: vi.fn() };
  // Ownership depends on matching ids: `recordedData` names "phone" for rice and roast, which is
  // also the `clientId`, while fish has no such record. The three cooks are seeded in every test,
  // so a cooker is occupied simply by being called "Busy".
  const app = startTestStore<typeof slices>({
    state: {
      Device: {
        uniqueDevices: Object.fromEntries(devices.map((device) => [device.device_id ?? '', device])),
        accessories: { probes: { p1: probe(1), p2: probe(2), p3: probe(3) } },
        recordedData: { rice: { startedBy: 'phone' }, roast: { startedBy: 'phone' } },
      },
      Process: {
        uniqueProcesses: {
          fish: { sessionId: 'fish', deviceId: 'hub', probe_address: 'p3' },
          rice: { sessionId: 'rice', deviceId: 'Busy' },
          roast: { sessionId: 'roast', deviceId: 'hub', probe_address: 'p2' },
        },
      },
      UserClient: { clientId: 'phone' },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  // `props` comes after the defaults, so a test with a hub can replace the cooker's model as
  // `deviceType`.
  renderView(
    <DialogStage store={app.store}>
      <NavigationContainer>
        <ConnectivityDrawer isOpen={true} deviceType={MODEL} {...callbacks} {...props} />
      </NavigationContainer>
    </DialogStage>,
  );
  // Filters the actions anew on each call, so that `expect.poll(endings)` also sees those
  // dispatched after `open` has returned.
  const endings = () => app.actions.filter(processActionCreators.endCook.match).map(({ payload }) => payload);
  const connections = () =>
    app.actions.filter(deviceActionCreators.connect.match).map(({ payload }) => payload);
  return { ...app, ...callbacks, endings, connections };
}

/**
 * An entry's accessible name holds its label and its status, so /New.*Selected/ checks both at
 * once.
 */
const entry = (name: RegExp) => page.getByRole('radio', { name });
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('the chosen appliance is returned after the drawer has closed', async () => {
  const { onDeviceSelected, onClosed, onDeviceConnect } = open([cooker('Old'), cooker('New')]);
  await expect.element(button('Next')).toBeDisabled();
  await entry(/Old/).click();
  // With a single choice, this press replaces the first one: "Old" becomes available again, and
  // the result holds one entry.
  await entry(/New/).click();
  await expect.element(entry(/Old.*Available/)).not.toBeChecked();
  await expect.element(entry(/New.*Selected/)).toBeChecked();
  await button('Next').click();
  await vi.waitFor(() => expect(onDeviceSelected).toHaveBeenCalledWith([{ deviceId: 'New' }]));
  await vi.waitFor(() => expect(onClosed).toHaveBeenCalledOnce());
  expect(onDeviceConnect).not.toHaveBeenCalled();
});

test('only the pressed probe’s cook ends, and only if the user takes part in it', async () => {
  // Without this history entry, Bob's cook would count as the user's own.
  cacheCookHistory('fish', { starter: 'bob', joined: [] });
  const { endings } = open([hub], { deviceType: 'TV12-4D-HUB' });
  await pressWhenStill(entry(/Probe 3/));
  // Bob's cook isn't the user's own, so the dialog only informs and offers no button to end it.
  await expect.element(page.getByText('Probe Not Available')).toBeVisible();
  await pressWhenStill(button('Got it'));
  await pressWhenStill(entry(/Probe 2/));
  await pressWhenStill(button('End'));
  await expect.poll(endings).toEqual([{ deviceId: 'hub', sessionId: 'roast' }]);
  // The cook on probe 2 hasn't ended yet.
  await expect.element(button('Next')).toBeDisabled();
});

test('an appliance whose cook is already ending can be chosen without a question', async () => {
  const { dispatch } = open([cooker('Busy')]);
  dispatch(processActionCreators.setCooksEnding({ sessionIds: ['rice'], isEnding: true }));
  // The cook is still in the store at this press. The entry becomes selected once the cook is
  // removed, without a second press.
  await pressWhenStill(entry(/Busy/));
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'rice' }));
  await expect.element(entry(/Busy.*Selected/)).toBeChecked();
  await expect.element(button('Next')).toBeEnabled();
});

// Both cases have the same running cook, "rice". Only the operating state differs, and it decides
// between "Cooking" and "In Use".
test.each([
  ['cooks', OPERATING_STATE.COOKING, /Busy.*Cooking/],
  ['is idle during its recipe', OPERATING_STATE.STANDBY, /Busy.*In Use/],
])('the list shows the status of an appliance that %s', async (_, operating_state, name) => {
  open([cooker('Busy', { state: { operating_state } })]);
  await expect.element(entry(name)).toBeVisible();
});

test('a disconnected appliance continues its cook, and the user can reconnect it', async () => {
  const { endings, connections, onDeviceConnect } = open([cooker('Busy', { is_wifi_connected: 0 })]);
  await entry(/Busy.*In-Use & Disconnected/).click();
  await pressWhenStill(button('End'));
  // Keeps the reconnection pending, so that the busy button can be observed before the connect
  // action is recorded.
  const releaseTimers = holdTimers(7000);
  await button('Connect').click();
  // The appliance is unreachable, so agreeing to end the cook leads on to the reconnection without
  // dispatching `endCook`.
  expect(endings()).toEqual([]);
  await expect.element(button('Connect')).toHaveAttribute('aria-busy', 'true');
  releaseTimers();
  await vi.waitFor(() =>
    expect(connections()).toEqual([{ deviceId: 'Busy', modelNumber: MODEL, isReconnect: true }]),
  );
  expect(onDeviceConnect).toHaveBeenCalledOnce();
});

test('no screen opens after the user has cancelled the reconnection', async () => {
  const { connections, dispatch } = open([cooker('Away', { is_wifi_connected: 0 })]);
  await entry(/Away/).click();
  await button('Connect').click();
  await button('Cancel').click();
  // Wait until the first dialog is gone before pressing the entry again.
  await expect.element(page.getByText('Appliance Disconnected')).not.toBeInTheDocument();

  await entry(/Away/).click();
  await button('Connect').click();
  // The appliance comes online during the second attempt, which closes the dialog without a press
  // on "Cancel".
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'Away', device: { is_wifi_connected: 1 } }));
  await expect.element(page.getByText('Appliance Disconnected')).not.toBeInTheDocument();
  await expect.element(entry(/Away.*Available/)).toBeVisible();
  // Covers both attempts, the cancelled one and the successful one.
  expect(connections()).toEqual([]);
});
