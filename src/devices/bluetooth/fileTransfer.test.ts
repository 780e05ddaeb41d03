import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each(['hubs', 'ovens', 'cookers'] as const)('%s take files and start anew', async (kind) => {
  const home = await openHome(() => 0.5);
  const { dispatch, getState, pass, cloud, asked } = home;
  const [appliance] = home[kind];
  if (!appliance) throw new Error('There is none');
  const { id: deviceId } = appliance;
  await pass(5);
  dispatch(actions.scanForDeviceAndConnect({ deviceId }));
  await pass(20);
  const end = async (name: 'fileTransferState' | 'rebootState') => {
    while (getState().Bluetooth[name]?.loading !== false) await pass(0.5);
    return getState().Bluetooth[name];
  };

  for (const fileName of ['serverCertificate', 'config'] as const) {
    dispatch(actions.fileTransfer({ deviceId, fileName }));
    expect(await end('fileTransferState')).toMatchObject({ data: true, deviceId });
  }
  expect(appliance.fileCount).toBe(2);
  const type = kind === 'cookers' ? 'string' : 'buffer';
  expect(cloud.seen('/devices/certificates').at(-1)?.query).toBe(
    `?type=${type}&file_name=root.ca.bundle.pem`,
  );

  // One piece is refused: the rest stays here.
  dispatch(actions.fileTransfer({ deviceId, fileName: 'serverCertificate' }));
  await pass(0.6);
  appliance.nextCommand = 'refused';
  if (kind === 'cookers') cloud.radio.drop(deviceId, 8);
  expect(await end('fileTransferState')).toMatchObject({ data: null, error: { code: expect.anything() } });
  expect(appliance.fileCount).toBe(2);
  appliance.nextCommand = undefined;

  const before = asked.length;
  dispatch(actions.fileTransfer({ deviceId, fileName: 'passwords' as 'config' }));
  expect(await end('fileTransferState')).toMatchObject({ error: { message: 'Invalid file name' } });
  expect(asked).toHaveLength(before);

  dispatch(actions.scanForDeviceAndConnect({ deviceId }));
  await pass(20);
  dispatch(actions.reboot({ deviceId }));
  expect(await end('rebootState')).toMatchObject({ data: true });
  expect(appliance.isOn).toBe(false);

  // Out of reach nobody hears it.
  await pass(20);
  appliance.place({ isInRange: false });
  dispatch(actions.reboot({ deviceId }));
  expect(await end('rebootState')).toMatchObject({ data: null, error: { code: expect.anything() } });
});
