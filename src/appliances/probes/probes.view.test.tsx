/*
 * Tests the probe pages as a user sees them, with the store filled by `open` and no hub behind it.
 * The removal test plays the hub's part: it reads the commands that the app dispatched and
 * dispatches the responses itself. The others check what the pages show for a given hub, probe,
 * role or configuration.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import type { ScreenName } from '@/navigation/screens';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import type { CommandStatus } from '@/state/commandCenter/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { preloadDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';

// Load the dialog first, so that loading doesn't count towards a test's timeout.
await preloadDialogs('ProbeActionsDrawer');

const deviceId = 'hub';
/**
 * Creates a registered, active probe whose address follows from its number: 2 gives "p2". It has
 * no reading unless `changes` adds one.
 */
const probe = (number: number, changes?: ProbeRecord): ProbeRecord => ({
  address: `p${number}`,
  name: `Probe ${number}`,
  number,
  registered: 1,
  is_active: 1,
  ...changes,
});

interface Kitchen {
  hub?: DeviceRecord;
  probes?: ProbeRecord[];
}

/**
 * Renders a page for a connected hub with three probes, unless told otherwise. `hub` is spread
 * last, so a test can override the connection or the list of registered probes.
 */
async function open(name: ScreenName, { hub, probes = [probe(1), probe(2), probe(3)] }: Kitchen = {}) {
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId } }],
    state: {
      Device: {
        uniqueDevices: {
          [deviceId]: {
            device_id: deviceId,
            category_id: '3',
            is_wifi_connected: 1,
            device: { model_number: 'TV12-3B-HUB' },
            registered_list: probes.map(({ address = '' }) => address),
            ...hub,
          },
        },
        accessories: { probes: Object.fromEntries(probes.map((one) => [one.address, one])) },
      },
    },
  });
  await expect.element(page.getByRole('heading').last()).toBeVisible();
  return app;
}

const button = (name: string | RegExp) => page.getByRole('button', { name });

test('several probes can be removed at the same time, and another attempt only removes those that are left', async () => {
  const app = await open('RemoveProbes');
  const sent = () => app.actions.filter(deviceActionCreators.deviceSetCommand.match);
  // Responds to a probe's command in the hub's place. A response counts as finished unless
  // `status` sets `loading` again.
  const answer = (address: string, status: Partial<CommandStatus>) => {
    // Takes the latest command for the address. Probe 3 is sent twice in this test, and the second
    // response has to carry the request id of the second command.
    const command = sent().findLast(({ payload: { data } }) => (data as ProbeRecord).address === address);
    const requestId = commandResponseKey(command?.payload.requestId ?? '', deviceId);
    app.dispatch(
      commandCenterActionCreators.addDeviceCommandResponse({
        requestId,
        status: { loading: false, ...status },
      }),
    );
  };
  const remove = button('Remove from my account');
  const box = (name: string) => page.getByRole('checkbox', { name });
  // Goes through the dialog for the given numbers, then waits until it has gone, so that later
  // steps act on the page again.
  const confirm = async (numbers: string) => {
    const dialog = page.getByRole('dialog');
    await remove.click();
    await expect.element(dialog.getByText(new RegExp(`remove probe ${numbers} from`))).toBeVisible();
    await dialog.getByRole('button', { name: 'Remove' }).click();
    await expect.element(dialog).not.toBeInTheDocument();
  };

  await expect.element(remove).toBeDisabled();
  // Probe 3 is ticked before probe 1, yet the question lists "1, 3". Probe 2 is ticked and
  // unticked, so it must not be sent.
  await box('Probe 3').click();
  await box('Probe 1').click();
  await box('Probe 2').click();
  await box('Probe 2').click();
  await confirm('1, 3');
  expect(sent().map(({ payload }) => [payload.command, payload.data])).toEqual([
    ['deregister-probe', { address: 'p1' }],
    ['deregister-probe', { address: 'p3' }],
  ]);
  answer('p1', { loading: true });
  answer('p3', { loading: true });
  await expect.element(remove).toBeDisabled();
  // One removal succeeds and the other fails. The error must appear even though the first one went
  // well.
  answer('p1', { data: {} });
  answer('p3', { error: Errors.RequestTimedOut().promiseError });
  await expect.element(page.getByText(/timed out|try again/i)).toBeVisible();
  // The removed probe is no longer selected, although the hub hasn't reported its new list yet.
  await expect.element(box('Probe 1')).not.toBeChecked();

  // Probe 3 is confirmed without being ticked again, because a failed removal keeps its selection.
  await confirm('3');
  // Two commands from the first attempt and one from the second. A fourth would mean that probe 1
  // was sent again.
  expect(sent()).toHaveLength(3);
  answer('p3', { data: {} });
  const registered_list = ['p2'];
  // Only this update takes the row away, as the page follows the hub's list. With probe 3 gone,
  // nothing is selected and the button is disabled again.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId, device: { registered_list } }));
  await expect.element(box('Probe 3')).not.toBeInTheDocument();
  await expect.element(remove).toBeDisabled();
});

/**
 * On its own, this isn't enough for "Charging": the hub's `docked_list` has to name the probe as
 * well.
 */
const docked = { is_active: 0, dock_number: 2 };
// Columns: title, hub and probes, accessible name of the row, and whether a refresh is possible.
// Three rows contain a reading that must not be shown, since being docked or disconnected takes
// precedence.
test.each<[string, Kitchen, string, boolean]>([
  ['a weak signal', { probes: [probe(1, { rssi: -90 })] }, 'Probe 1 Weak', true],
  ['a probe without a reading', { probes: [probe(1)] }, 'Probe 1', true],
  [
    'a docked probe',
    { hub: { docked_list: ['p1'] }, probes: [probe(1, { ...docked, rssi: -90 })] },
    'Probe 1 Charging',
    false,
  ],
  [
    'a probe that has stopped reporting',
    { probes: [probe(1, { is_active: 0, rssi: -40 })] },
    'Probe 1 Disconnected',
    false,
  ],
  [
    'a disconnected hub',
    { hub: { is_wifi_connected: 0 }, probes: [probe(1, { rssi: -40 })] },
    'Probe 1 Disconnected',
    false,
  ],
])('the list shows the connection between a hub and a probe: %s', async (_, kitchen, name, canRefresh) => {
  await open('ProbeConnectivity', kitchen);
  // The name has to match exactly. Otherwise "Probe 1" would also accept a row that says "Probe 1
  // Weak", and the case without a reading would prove nothing.
  await expect.element(page.getByRole('button', { name, exact: true })).toBeVisible();
  const refresh = expect.element(button('Refresh Probes'));
  await (canRefresh ? refresh.toBeEnabled() : refresh.toBeDisabled());
});

test("a probe's row opens its actions, and only the owner can add probes", async () => {
  const app = await open('ProbeManagement');
  await button('Probe 2').click();
  await expect.element(button('Rename Probe')).toBeVisible();
  // The role changes while the page is open, so this also covers that the row disappears without
  // opening the page again.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId, device: { role: 'CONTROL' } }));
  await expect.element(button('Add New Probe')).not.toBeInTheDocument();
});

test('the certification page only shows ids that this build contains', async () => {
  const { PROBE_CERTIFICATIONS } = config;
  // `config` is shared by the whole module graph, so the original entries are put back even if the
  // test fails.
  onTestFinished(() => void Object.assign(config, { PROBE_CERTIFICATIONS }));
  // The first entry has blank ids and must not produce rows. Only F2 and I2 may appear.
  config.PROBE_CERTIFICATIONS = { first: { fcc: '', ic: '' }, later: { fcc: 'F2', ic: 'I2' } };
  const createAppearance = (decal_type: number) => ({ appearance: { attributes: { decal_type } } });
  await open('ProbeRegulatoryCertification', {
    probes: [
      probe(1, { model_number: 'TV12-PRC', ...createAppearance(1) }),
      probe(2, { model_number: 'TV12-PRD', ...createAppearance(2) }),
      probe(3, { model_number: 'TV12-PR' }),
    ],
  });
  // Probe 3 comes first because it has no appearance, and it has no ids to show. Probe 1 follows
  // with both ids. Probe 2 is missing because of its decal type.
  const rows = ['Certification', 'MODEL', 'TV12-PR', 'MODEL', 'TV12-PRC', 'FCC ID', 'F2', 'IC', 'I2'];
  // Wait for the last text, because the comparison below reads the page once and doesn't retry.
  await expect.element(page.getByText('I2')).toBeVisible();
  // The texts are joined without separators, so an extra row between them, such as an empty FCC
  // ID, would break the match.
  expect(document.body.textContent).toContain(rows.join(''));
});
