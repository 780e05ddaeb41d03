import { expect, test, vi } from 'vitest';
import { clockChanged } from '@/state/access/clock';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { startWithNewAppliance } from '@/testing/newAppliances';
import { createIdentityProvider } from '@/testing/soak/identityProvider';
import type { Cloud } from '../../../simulator/cloud';
import { appliancesOf } from '../../../simulator/services/appliances';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const findOwner = (cloud: Cloud, deviceId: string) =>
  appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId)?.owner;

/** Resets a cooker while the devices service can't remove it from the account. */
async function resetDuringOutage() {
  const home = await startWithNewAppliance('cooker');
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
  ['is removed from the account as soon as possible', false, 0],
  ['stays in the account if it has been set up again on a tablet', true, 0],
  [
    'stays in the account if it has been set up again, even if the phone’s clock was set back',
    true,
    -3_600_000,
  ],
])(
  "an appliance that was reset while it couldn't be removed from the account %s",
  async (_, isSetUpAgain, changeMs) => {
    const { ann, cloud, dispatch, getState, deviceId, pass } = await resetDuringOutage();
    if (isSetUpAgain) cloud.kitchen.assignOwner(deviceId, ann.id);
    vi.setSystemTime(Date.now() + changeMs);
    dispatch(clockChanged(changeMs));
    await pass(5 * 60);
    cloud.switches.clear();
    await pass(10 * 60);
    expect(findOwner(cloud, deviceId)).toBe(isSetUpAgain ? ann.id : undefined);
    expect(deviceId in getState().Device.uniqueDevices).toBe(isSetUpAgain);
    expect(getState().Device.owedDeregistrations).toEqual({});
  },
);

test('an appliance that was reset leaves the account when its owner signs in again', async () => {
  const home = await resetDuringOutage();
  const { ann, cloud, dispatch, getState, deviceId, pass } = home;
  const provider = createIdentityProvider(home);
  dispatch(authActionCreators.signOutUser(false));
  await pass(5 * 60);
  cloud.switches.clear();
  await provider.signIn(ann);
  expect(findOwner(cloud, deviceId)).toBeUndefined();
  expect(getState().Device.uniqueDevices).toEqual({});
});
