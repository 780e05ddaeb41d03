/*
 * Plays through the registration dialog in a rendered app whose store holds one hub and its
 * probes. The helper openKitchen prepares that state and returns functions to read the commands
 * sent and to put the hub's responses into the store. A test has to press the register button
 * before it calls answer, because the response reuses the request ID of the recorded command.
 */
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import GlobalModal from '@/app/overlays/GlobalModal';
import { Errors } from '@/base/errors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import type { CommandStatus } from '@/state/commandCenter/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { ProbeRecord } from '@/state/device/types';
import { renderApp } from '@/testing/renderApp';
import { renderView } from '@/testing/renderView';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * The rest comes last, so a test can override any default. For example, probe(3) has the address
 * p3 and sits in nest 3.
 */
const probe = (number: number, rest?: ProbeRecord): ProbeRecord => ({
  address: `p${number}`,
  number,
  dock_number: number,
  ...rest,
});

interface Kitchen {
  model?: string;
  probes?: ProbeRecord[];
  registered?: string[];
}

/** Opens the app with a hub that has three probes in its nests, one of them registered. */
async function openKitchen({
  model = 'TV12-3B-HUB',
  probes = [probe(3), probe(1), probe(2, { registered: 1 })],
  registered = ['p2'],
}: Kitchen = {}) {
  const addresses = probes.map(({ address = '' }) => address);
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            category_id: '3',
            is_wifi_connected: 1,
            device: { model_number: model },
            docked_list: addresses,
            registered_list: registered,
          },
        },
        accessories: { probes: Object.fromEntries(probes.map((one) => [one.address, one])) },
      },
    },
  });
  // Filters the recorded actions anew on each call, so it includes commands sent since the last
  // one.
  const sent = () => app.actions.filter(deviceActionCreators.registerProbe.match);
  return {
    ...app,
    sent,
    // Stores a response under the request ID and the hub, the pair by which the registration hook
    // looks it up. It counts as finished unless the test passes loading as true.
    answer(address: string, status: Partial<CommandStatus>) {
      const { requestId = 0 } = sent().find(({ payload }) => payload.address === address)?.payload ?? {};
      const outcome = {
        requestId: commandResponseKey(requestId, 'hub'),
        status: { loading: false, ...status },
      };
      app.dispatch(commandCenterActionCreators.addDeviceCommandResponse(outcome));
    },
    // The counter that goes up when the user dismisses the offer.
    refusals: () => app.getState().GlobalPopupModal.counters.ignoreRegisterProbeModal,
  };
}

const open = () => modalPortal.show('RegisterProbeModal', { deviceId: 'hub' });
const button = (name: string) => page.getByRole('button', { name });
const shows = (name: string) => expect.element(page.getByRole('heading', { name })).toBeVisible();
/**
 * The same kind of error that the hook itself reports when no response comes in time.
 */
const failure = Errors.RequestTimedOut().promiseError;

test('all new probes are registered at the same time, and if one is refused, the dialog shows a failure', async () => {
  const { sent, answer, refusals, getScreen } = await openKitchen();
  open();
  await shows('NEW PROBES DETECTED');
  await button('REGISTER').click();
  // The order is that of the docked list, not of the nests, and p2 is left out because it is
  // registered already.
  expect(sent().map(({ payload }) => payload.address)).toEqual(['p3', 'p1']);
  answer('p3', { loading: true });
  answer('p1', { error: failure });
  // The offer is still visible here, since the failure appears only after the delay.
  await expect.element(button('REGISTER')).toBeDisabled();
  await shows('REGISTRATION FAILED');
  await expect.element(button('TRY AGAIN')).toBeDisabled();
  // With p3 answered, no probe is pending, which enables the button.
  answer('p3', { data: {} });
  await button('TRY AGAIN').click();
  await expect.poll(getScreen).toBe('AccessorySetup');
  // Trying again neither counts as a refusal nor sends further commands from this dialog.
  expect([refusals(), sent().length]).toEqual([0, 2]);
});

test('the dialog shows that the registration has succeeded, and isn’t offered again after that', async () => {
  const { answer, refusals } = await openKitchen({
    model: 'TV12-1B-HUB',
    probes: [probe(1)],
    registered: [],
  });
  const { promise } = open();
  await shows('NEW PROBE DETECTED');
  await button('REGISTER').click();
  answer('p1', { data: {} });
  await shows('REGISTRATION SUCCESSFUL');
  await button('Close').click();
  // Waits until the dialog has closed before the counter is read.
  await promise;
  expect(refusals()).toBe(1);
});

test('a probe that the hub reports as registered is a success, even if the response is lost', async () => {
  const { answer, dispatch } = await openKitchen({ probes: [probe(1)], registered: [] });
  open();
  await button('REGISTER').click();
  // The probe is marked as registered before the error arrives. The hook checks that mark first,
  // so the error has no effect.
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'p1', probe: { registered: 1 } }));
  answer('p1', { error: failure });
  await shows('REGISTRATION SUCCESSFUL');
});

// In the first case, 1 registered and 1 new probe pass the limit, so the firmware decides. In the
// second, 3 registered and 2 new probes make 5, which exceeds it.
test.each<[string, Kitchen, string]>([
  ['with incompatible firmware', { probes: [probe(1, { is_incompatible: 1 })] }, 'REGISTRATION FAILED'],
  ['for which the hub has no room', { registered: ['a', 'b', 'c'] }, 'MAX LIMIT REACHED'],
])('the app sends no command for probes %s', async (_, kitchen, title) => {
  const { sent } = await openKitchen(kitchen);
  open();
  await button('REGISTER').click();
  await shows(title);
  expect(sent()).toEqual([]);
});

test('after other code has closed the dialog, the offer for other hubs still appears', async () => {
  const { store, getState } = await openKitchen();
  renderView(
    <Provider store={store}>
      <GlobalModal showRegisterProbe={() => open().promise} />
    </Provider>,
  );
  await shows('NEW PROBES DETECTED');
  expect(getState().GlobalPopupModal.currentModal).toBe('registerProbe');
  // Closes the dialog without any of its buttons. The current popup must still be cleared, or it
  // would block the next offer.
  dialogs.hideAll();
  await expect.poll(() => getState().GlobalPopupModal.currentModal).toBeNull();
});
