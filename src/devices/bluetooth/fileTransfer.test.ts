/*
 * Runs file transfers and restarts against a simulated home, once for each kind of appliance. The
 * steps build on each other: the appliance is connected first, and `fileCount` carries over from
 * the successful transfers to the refused one. Each step dispatches an action, lets simulated time
 * pass until the matching state has finished loading, then checks both the app's state and the
 * simulated appliance.
 */
import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';

// Vitest hoists these calls above the imports, so the simulation already loads with the in-process
// modules.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each(['hubs', 'ovens', 'cookers'] as const)('%s receive files and restart', async (kind) => {
  const home = await startHomeSimulation(() => 0.5);
  const { dispatch, getState, pass, cloud, sentRequests } = home;
  const [appliance] = home[kind];
  if (!appliance) throw new Error('There is none');
  const { id: deviceId } = appliance;
  await pass(5);
  dispatch(actions.scanForDeviceAndConnect({ deviceId }));
  await pass(20);
  // Compares with `false` exactly, so a state that doesn't exist yet counts as unfinished and time
  // keeps passing.
  const end = async (name: 'fileTransferState' | 'rebootState') => {
    while (getState().Bluetooth[name]?.loading !== false) await pass(0.5);
    return getState().Bluetooth[name];
  };

  for (const fileName of ['serverCertificate', 'config'] as const) {
    dispatch(actions.fileTransfer({ deviceId, fileName }));
    expect(await end('fileTransferState')).toMatchObject({ data: true, deviceId });
  }
  expect(appliance.fileCount).toBe(2);
  // Mirrors `getFileType`: cookers request text, the others bytes.
  const type = kind === 'cookers' ? 'string' : 'buffer';
  expect(cloud.getRequests('/devices/certificates').at(-1)?.query).toBe(
    `?type=${type}&file_name=root.ca.bundle.pem`,
  );

  // The appliance refuses one piece, so the app doesn't send the others.
  dispatch(actions.fileTransfer({ deviceId, fileName: 'serverCertificate' }));
  // Lets the transfer begin before refusals are switched on.
  await pass(0.6);
  appliance.nextCommand = 'refused';
  if (kind === 'cookers') cloud.radio.drop(deviceId, 8);
  expect(await end('fileTransferState')).toMatchObject({ data: null, error: { code: expect.anything() } });
  // Still the two files from the loop: a transfer that was broken off doesn't count.
  expect(appliance.fileCount).toBe(2);
  appliance.nextCommand = undefined;

  const before = sentRequests.length;
  // The cast gets an unknown name past the type checker, to reach the check in `fetchFile`. That
  // throws before anything is fetched, so the number of sent requests stays the same.
  dispatch(actions.fileTransfer({ deviceId, fileName: 'passwords' as 'config' }));
  expect(await end('fileTransferState')).toMatchObject({ error: { message: 'Invalid file name' } });
  expect(sentRequests).toHaveLength(before);

  dispatch(actions.scanForDeviceAndConnect({ deviceId }));
  await pass(20);
  dispatch(actions.reboot({ deviceId }));
  expect(await end('rebootState')).toMatchObject({ data: true });
  // Success is reported while the appliance is still off, so time has to pass before the next
  // step.
  expect(appliance.isOn).toBe(false);

  // Restarting an appliance fails if it is out of reach.
  await pass(20);
  appliance.setConnectivity({ isInRange: false });
  dispatch(actions.reboot({ deviceId }));
  expect(await end('rebootState')).toMatchObject({ data: null, error: { code: expect.anything() } });
});
