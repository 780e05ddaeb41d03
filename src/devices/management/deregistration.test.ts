import { expect, test, vi } from 'vitest';
import { clockSet } from '@/state/access/clock';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { unpack } from '@/testing/newAppliances';
import { openProvider } from '@/testing/soak/provider';
import type { Cloud } from '../../../simulator/cloud';
import { appliancesOf } from '../../../simulator/services/appliances';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const findOwner = (cloud: Cloud, deviceId: string) =>
  appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId)?.owner;

/** A cooker is reset while the account can't let go of it. */
async function resetUnheard() {
  const home = await unpack('cooker');
  const { cloud, dispatch, getState, deviceId, pass, learnNetworks, end } = home;
  await learnNetworks();
  dispatch(bluetooth.connectToCloud({ deviceId, network: { ssid: 'Guests', auth: 0 } }));
  await end('connectToCloud');
  await pass(5);

  cloud.switches.add({ path: '/devices/deregister', status: 500 });
  dispatch(actions.resetDevice({ deviceId }));
  await pass(30);
  expect(getState().Device).toMatchObject({ uniqueDevices: {}, resetDeviceState: { data: {} } });
  return home;
}

test.each([
  ['leaves the account as soon as that answers', false, 0],
  ['stays where it was set up again on a tablet meanwhile', true, 0],
  ['stays there also when somebody has set the phone’s clock back', true, -3_600_000],
])('an appliance that was reset while the account was out of reach %s', async (_, isSetUpAgain, setBy) => {
  const { ann, cloud, dispatch, getState, deviceId, pass } = await resetUnheard();
  if (isSetUpAgain) cloud.kitchen.give(deviceId, ann.id);
  vi.setSystemTime(Date.now() + setBy);
  dispatch(clockSet(setBy));
  await pass(5 * 60);
  cloud.switches.clear();
  await pass(10 * 60);
  expect(findOwner(cloud, deviceId)).toBe(isSetUpAgain ? ann.id : undefined);
  expect(deviceId in getState().Device.uniqueDevices).toBe(isSetUpAgain);
  expect(getState().Device.owedDeregistrations).toEqual({});
});

test('an appliance that was reset leaves the account, too, once its owner has signed out and in again', async () => {
  const home = await resetUnheard();
  const { ann, cloud, dispatch, getState, deviceId, pass } = home;
  const provider = openProvider(home);
  dispatch(authActionCreators.signOutUser(false));
  await pass(5 * 60);
  cloud.switches.clear();
  await provider.signIn(ann);
  expect(findOwner(cloud, deviceId)).toBeUndefined();
  expect(getState().Device.uniqueDevices).toEqual({});
});
