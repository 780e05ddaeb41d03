import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceActionCreators as device } from '@/state/device/actions';
import { type Kind, unpack } from '@/testing/newAppliances';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Home = Awaited<ReturnType<typeof unpack>>;

const KITCHEN = { ssid: 'Kitchen', pwd: 'dinnertime', auth: 3 };
const GUESTS = { ssid: 'Guests', auth: 0 };

const leave = ({ appliance }: Home) => appliance.place({ isInRange: false });

/** What gets lost, and how many seconds after the order. */
type Mishap = [second: number, strike: (home: Home) => void];

const mishaps: Record<string, Mishap> = {
  'the phone was taken away from it': [-5, leave],
  'the phone is taken away from it': [0.5, leave],
  'it has lost its power, of which the cloud hears a minute later': [
    -5,
    ({ appliance, cloud }) => {
      const announce = cloud.broker.announce.bind(cloud.broker);
      vi.spyOn(cloud.broker, 'announce').mockImplementation((...news) => {
        setTimeout(() => announce(...news), 60_000);
      });
      appliance.place({ isPluggedIn: false });
    },
  ],
  'the phone’s line to the cloud has died unnoticed': [
    -5,
    ({ lines }) => {
      for (const line of lines) line.state = 'dead';
    },
  ],
};

/** What people want of an appliance, what they are told, and whether it is so. */
const wishes = {
  'set-up': {
    order: ({ deviceId }: Home) => actions.connectToCloud({ deviceId, network: KITCHEN }),
    read: ({ requests }: Home) => requests().connectToCloudState,
    isDone: ({ appliance }: Home) => appliance.isOnline,
  },
  'change of network': {
    order: ({ deviceId }: Home) =>
      actions.connectToCloud({ deviceId, network: GUESTS, isChangeNetwork: true }),
    read: ({ requests }: Home) => requests().connectToCloudState,
    isDone: ({ appliance }: Home) => appliance.isOnline && appliance.ssid === 'Guests',
  },
  reset: {
    order: ({ deviceId }: Home) => device.resetDevice({ deviceId }),
    read: ({ getState }: Home) => getState().Device.resetDeviceState,
    isDone: ({ appliance }: Home) => appliance.resetCount === 1,
  },
};

async function prepare(kind: Kind, isNew: boolean) {
  const home = await unpack(kind);
  const { dispatch, deviceId, learnNetworks, pass, end } = home;
  await learnNetworks();
  if (isNew) return home;
  dispatch(actions.connectToCloud({ deviceId, network: KITCHEN }));
  await end('connectToCloud');
  await pass(5);
  return home;
}

/** Whether people are told that they have what they wanted, and whether it is so. */
async function pursue(wish: keyof typeof wishes, kind: Kind, [second, strike]: Mishap) {
  const { order, read, isDone } = wishes[wish];
  const home = await prepare(kind, wish === 'set-up');
  const { dispatch, pass } = home;
  if (second < 0) strike(home);
  await pass(Math.max(0, -second));
  dispatch(order(home));
  await pass(Math.max(0, second));
  if (second > 0) strike(home);
  // It may still be said once the failure has been read.
  for (let count = 0; count < 120 && !read(home)?.data; count += 1) await pass(1);
  await pass(2);
  return { isTold: Boolean(read(home)?.data), isDone: isDone(home) };
}

const rows = (Object.keys(wishes) as (keyof typeof wishes)[]).flatMap((wish) =>
  (['cooker', 'oven', 'hub'] as const).map((kind) => [wish, kind] as const),
);

test.each(rows)('a %s of a %s is called a success when it is one', async (wish, kind) => {
  expect(await pursue(wish, kind, [0, () => undefined])).toEqual({ isTold: true, isDone: true });
});

test.each(
  Object.entries(mishaps).flatMap(([name, mishap]) => rows.map((row) => [...row, name, mishap] as const)),
)('a %s of a %s is called a success only where it is one: %s', async (wish, kind, _, mishap) => {
  const { isTold, isDone } = await pursue(wish, kind, mishap);
  expect(isTold && !isDone).toBe(false);
});
