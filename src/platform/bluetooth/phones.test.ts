import { Platform } from 'react-native';
import BleManager from 'react-native-ble-manager';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { check } from '@/platform/permissions';
import { phoneModel } from '@/platform/phoneModel';
import { bluetooth } from './index.ts';

phoneModel.scanAndConnectRequired = true;
vi.mock('@/platform/permissions', () => ({ check: vi.fn() }));

vi.mock('react-native-ble-manager', () => ({
  default: {
    start: vi.fn(),
    checkState: vi.fn(),
    scan: vi.fn(),
    connect: vi.fn(),
    disconnect: vi.fn(),
    isPeripheralConnected: vi.fn(),
    getBondedPeripherals: vi.fn(),
    createBond: vi.fn(),
    removeBond: vi.fn(),
    retrieveServices: vi.fn(),
    startNotification: vi.fn(),
    onDidUpdateNotificationStateFor: vi.fn(),
    onDidUpdateState: vi.fn(),
    onDiscoverPeripheral: vi.fn(),
    onConnectPeripheral: vi.fn(),
    onDisconnectPeripheral: vi.fn(),
  },
}));

const library = vi.mocked(BleManager);

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(check).mockResolvedValue('granted');
});

const options = { services: [], seconds: 5, allowDuplicates: true, scanMode: 2 } as const;

test('a scan fails while Bluetooth is off, instead of waiting forever', async () => {
  library.checkState.mockResolvedValue('off' as never);
  await expect(bluetooth.scan(options)).rejects.toBe('Bluetooth is off');
  expect(library.scan).not.toHaveBeenCalled();
});

test('removing a missing bond ends immediately, instead of waiting forever', async () => {
  library.getBondedPeripherals.mockResolvedValue([]);
  await bluetooth.removeBond('A');
  expect(library.removeBond).not.toHaveBeenCalled();
});

test.each([
  ['asked for', () => bluetooth.getBondedIds()],
  ['made', () => bluetooth.createBond('A')],
  ['removed', () => bluetooth.removeBond('A')],
])('without the permission no bond is %s, because Android would close the app', async (_what, use) => {
  vi.mocked(check).mockResolvedValue('denied');
  await expect(use()).rejects.toBe('The Bluetooth permission is denied');
  expect(library.getBondedPeripherals).not.toHaveBeenCalled();
  expect(library.createBond).not.toHaveBeenCalled();
});

test('on Android, a peripheral is connected until its connection ends', async () => {
  library.start.mockResolvedValue();
  await bluetooth.start();
  expect(await bluetooth.isConnected('A')).toBe(false);
  library.onConnectPeripheral.mock.lastCall?.[0]({ peripheral: 'A', status: 0 });
  expect(await bluetooth.isConnected('A')).toBe(true);
  expect(await bluetooth.isConnected('B')).toBe(false);
  library.onDisconnectPeripheral.mock.lastCall?.[0]({ peripheral: 'A', status: 0 });
  expect(await bluetooth.isConnected('A')).toBe(false);
});

test.each([
  ['Device disconnected', 'Connection error: Device disconnected'],
  [{ code: 6, message: 'The connection has timed out' }, 'Connection error: The connection has timed out'],
  [{ code: 14, message: 'Peer removed pairing information' }, 'Peer removed pairing information'],
  ['Disconnect called before the command completed', 'Disconnect called before the command completed'],
])('the error text of a connection that fails with %j', async (error, text) => {
  library.connect.mockRejectedValue(error);
  await expect(bluetooth.connect('A')).rejects.toBe(text);
});

test('a restart of an iPhone’s Bluetooth is reported as off, then on', () => {
  const listener = vi.fn();
  bluetooth.onAdapterState(listener);
  for (const state of ['resetting', 'on']) library.onDidUpdateState.mock.lastCall?.[0]({ state } as never);
  expect(listener.mock.calls).toEqual([['off'], ['on']]);
});

test('an advertisement contains its data by company id', () => {
  const listener = vi.fn();
  bluetooth.onDiscover(listener);
  const data = { CDVType: 'ArrayBuffer' as const, bytes: [1, 2], data: 'AQI=' };
  const advertising = { localName: 'TV12', manufacturerData: { '05cd': data } };
  library.onDiscoverPeripheral.mock.lastCall?.[0]({ id: 'A', rssi: -50, advertising });
  expect(listener).toHaveBeenCalledWith({
    id: 'A',
    rssi: -50,
    advertising: { localName: 'TV12', manufacturerData: { '05cd': [1, 2] } },
  });
});

test('a refused subscription is an error, although an iPhone reports success', async () => {
  const remove = vi.fn();
  library.onDidUpdateNotificationStateFor.mockReturnValue({ remove } as never);
  const reportSubscription = (isNotifying: boolean) => async () =>
    library.onDidUpdateNotificationStateFor.mock.lastCall?.[0]({
      peripheral: 'A',
      characteristic: '2a19',
      isNotifying,
    } as never);
  const address = { peripheralId: 'A', serviceUUID: '180f', characteristicUUID: '2a19' };
  library.startNotification.mockImplementationOnce(reportSubscription(false));
  await expect(bluetooth.startNotification(address)).rejects.toMatch('refused');
  library.startNotification.mockImplementationOnce(reportSubscription(true));
  await bluetooth.startNotification(address);
  expect(remove).toHaveBeenCalledTimes(2);
});

async function openIPhone() {
  const { OS } = Platform;
  onTestFinished(() => {
    Platform.OS = OS;
  });
  Platform.OS = 'ios';
  vi.resetModules();
  return (await import('./index.ts')).bluetooth;
}

test('if an iPhone loses a peripheral while connecting, the app can retry, unless it disconnected the peripheral itself', async () => {
  const iPhone = await openIPhone();
  library.onDidUpdateState.mockReturnValue({ remove() {} } as never);
  library.isPeripheralConnected.mockResolvedValue(false);
  library.disconnect.mockResolvedValue();
  library.connect.mockRejectedValueOnce('Peripheral did disconnect: A');
  await expect(iPhone.connect('A')).rejects.toMatch('Connection error');
  library.connect.mockImplementationOnce(async () => {
    await iPhone.disconnect('A');
    throw 'Peripheral did disconnect: A';
  });
  await expect(iPhone.connect('A')).rejects.toBe('Peripheral did disconnect: A');
});

test('an iPhone that disconnects a peripheral waits for the end of this connection, not of another one', async () => {
  const iPhone = await openIPhone();
  library.isPeripheralConnected.mockResolvedValue(true);
  library.disconnect.mockResolvedValue();
  library.onDisconnectPeripheral.mockReturnValue({ remove() {} } as never);
  const reportEnd = (peripheral: string) =>
    library.onDisconnectPeripheral.mock.lastCall?.[0]({ peripheral } as never);
  const ended: string[] = [];
  const disconnection = iPhone.disconnect('A').then(() => ended.push('A'));
  await vi.waitFor(() => expect(library.disconnect).toHaveBeenCalled());
  reportEnd('B');
  await new Promise(setImmediate);
  expect(ended).toEqual([]);
  reportEnd('A');
  await disconnection;
});

test('an iPhone requests the services of one peripheral after the other, and a silent peripheral doesn’t block the others', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const iPhone = await openIPhone();
  const pendingResponses = new Map<string, () => void>();
  library.retrieveServices.mockImplementation(
    (id) =>
      new Promise((resolve) =>
        pendingResponses.set(id, () => resolve({ services: [{ uuid: id }] } as never)),
      ),
  );
  const [first, second] = [iPhone.retrieveServices('A'), iPhone.retrieveServices('B')];
  await vi.advanceTimersByTimeAsync(1000);
  expect([...pendingResponses.keys()]).toEqual(['A']);
  pendingResponses.get('A')?.();
  expect(await first).toEqual(['A']);
  await vi.advanceTimersByTimeAsync(0);
  expect([...pendingResponses.keys()]).toEqual(['A', 'B']);
  const third = iPhone.retrieveServices('C');
  await vi.advanceTimersByTimeAsync(10_000);
  pendingResponses.get('C')?.();
  expect(await third).toEqual(['C']);
  pendingResponses.get('B')?.();
  expect(await second).toEqual(['B']);
});
