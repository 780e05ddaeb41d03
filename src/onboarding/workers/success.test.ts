/*
 * Checks that the app doesn't report a command to an appliance as successful unless the appliance
 * has carried it out. Set-up, change of network and reset are sent to a cooker, an oven and a hub,
 * first undisturbed and then with each fault. sendDuringFault prepares the appliance, times the
 * fault around the command, and compares the state in the app's store with the state of the
 * simulated appliance.
 */
import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceActionCreators as device } from '@/state/device/actions';
import { type ApplianceKind, startWithNewAppliance } from '@/testing/newAppliances';

// Vitest hoists these calls above the imports, so the factories load their modules themselves
// instead of using imported names.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Home = Awaited<ReturnType<typeof startWithNewAppliance>>;

const KITCHEN = { ssid: 'Kitchen', pwd: 'dinnertime', auth: 3 };
const GUESTS = { ssid: 'Guests', auth: 0 };

const leave = ({ appliance }: Home) => appliance.setConnectivity({ isInRange: false });

/** A fault, and when it occurs: in seconds after the command, or before it if negative. */
type Fault = [second: number, strike: (home: Home) => void];

const faults: Record<string, Fault> = {
  'the phone was taken away from it': [-5, leave],
  'the phone is taken away from it': [0.5, leave],
  'it has lost its power, of which the cloud hears a minute later': [
    -5,
    ({ appliance, cloud }) => {
      // The original method must be kept before the spy replaces it. Calling it through the broker
      // inside the mock would call the mock again.
      const publishPresence = cloud.broker.publishPresence.bind(cloud.broker);
      vi.spyOn(cloud.broker, 'publishPresence').mockImplementation((...message) => {
        // A message sent at the moment of the power loss, 5 s before the command, gets through 55
        // s after the command. Until then the cloud still takes the appliance to be online.
        setTimeout(() => publishPresence(...message), 60_000);
      });
      appliance.setConnectivity({ isPluggedIn: false });
    },
  ],
  'the phone’s line to the cloud has died unnoticed': [
    -5,
    ({ connections }) => {
      for (const connection of connections) connection.state = 'dead';
    },
  ],
};

/** Commands to an appliance, each with the result that the app reports and the appliance's real state. */
const commands = {
  'set-up': {
    order: ({ deviceId }: Home) => actions.connectToCloud({ deviceId, network: KITCHEN }),
    read: ({ requests }: Home) => requests().connectToCloudState,
    isDone: ({ appliance }: Home) => appliance.isOnline,
  },
  'change of network': {
    order: ({ deviceId }: Home) =>
      actions.connectToCloud({ deviceId, network: GUESTS, isChangeNetwork: true }),
    read: ({ requests }: Home) => requests().connectToCloudState,
    // Being online proves nothing here, because prepare has already connected the appliance to the
    // Kitchen network. Only the new name shows that the change took place.
    isDone: ({ appliance }: Home) => appliance.isOnline && appliance.ssid === 'Guests',
  },
  reset: {
    order: ({ deviceId }: Home) => device.resetDevice({ deviceId }),
    read: ({ getState }: Home) => getState().Device.resetDeviceState,
    // Requires exactly one reset, so a command that was carried out twice doesn't count as done.
    isDone: ({ appliance }: Home) => appliance.resetCount === 1,
  },
};

async function prepare(kind: ApplianceKind, isNew: boolean) {
  const home = await startWithNewAppliance(kind);
  const { dispatch, deviceId, learnNetworks, pass, end } = home;
  await learnNetworks();
  if (isNew) return home;
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  await end('connectToCloud');
  await pass(5);
  return home;
}

/**
 * Sends a command while a fault occurs. Returns whether the app reports success, and whether the command was really
 * carried out.
 */
async function sendDuringFault(
  command: keyof typeof commands,
  kind: ApplianceKind,
  [second, causeFault]: Fault,
) {
  const { order, read, isDone } = commands[command];
  const home = await prepare(kind, command === 'set-up');
  const { dispatch, pass } = home;
  // The sign of the second selects one of two orders. With -5 the fault comes first, then 5 s
  // pass, then the command is sent. With 0.5 the command is sent first and the fault follows half
  // a second later. With 0 neither branch runs.
  if (second < 0) causeFault(home);
  await pass(Math.max(0, -second));
  dispatch(order(home));
  await pass(Math.max(0, second));
  if (second > 0) causeFault(home);
  // The app may still report success after it has reported a failure.
  for (let count = 0; count < 120 && !read(home)?.data; count += 1) await pass(1);
  await pass(2);
  return { isReported: Boolean(read(home)?.data), isDone: isDone(home) };
}

const rows = (Object.keys(commands) as (keyof typeof commands)[]).flatMap((command) =>
  (['cooker', 'oven', 'hub'] as const).map((kind) => [command, kind] as const),
);

test.each(rows)('a successful %s of a %s is reported as a success', async (command, kind) => {
  expect(await sendDuringFault(command, kind, [0, () => undefined])).toEqual({
    isReported: true,
    isDone: true,
  });
});

test.each(
  Object.entries(faults).flatMap(([name, fault]) => rows.map((row) => [...row, name, fault] as const)),
)('a %s of a %s is reported as a success only if it was one: %s', async (command, kind, _, fault) => {
  const { isReported, isDone } = await sendDuringFault(command, kind, fault);
  // Only a false success fails the test. A command that was carried out but not reported is
  // accepted, since the phone can lose contact before it hears the result.
  expect(isReported && !isDone).toBe(false);
});
