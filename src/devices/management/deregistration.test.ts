import { expect, test, vi } from 'vitest';
import { clockSet } from '@/state/access/clock';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { unpack } from '@/testing/newAppliances';
import { appliancesOf } from '../../../simulator/services/appliances';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([
  ['leaves the account as soon as that answers', false, 0],
  ['stays where it was set up again on a tablet meanwhile', true, 0],
  ['stays there also when somebody has set the phone’s clock back', true, -3_600_000],
])('an appliance that was reset while the account was out of reach %s', async (_, isSetUpAgain, setBy) => {
  const { ann, cloud, dispatch, getState, deviceId, pass, learnNetworks, end } = await unpack('cooker');
  await learnNetworks();
  dispatch(bluetooth.connectToCloud({ deviceId, network: { ssid: 'Guests', auth: 0 } }));
  await end('connectToCloud');
  await pass(5);

  cloud.switches.add({ path: '/devices/deregister', status: 500 });
  dispatch(actions.resetDevice({ deviceId }));
  await pass(30);
  expect(getState().Device).toMatchObject({ uniqueDevices: {}, resetDeviceState: { data: {} } });
  if (isSetUpAgain) cloud.kitchen.give(deviceId, ann.id);
  vi.setSystemTime(Date.now() + setBy);
  dispatch(clockSet(setBy));
  await pass(5 * 60);
  cloud.switches.clear();
  await pass(10 * 60);
  const owner = appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId)?.owner;
  expect(owner).toBe(isSetUpAgain ? ann.id : undefined);
  expect(deviceId in getState().Device.uniqueDevices).toBe(isSetUpAgain);
  expect(getState().Device.owedDeregistrations).toEqual({});
});
