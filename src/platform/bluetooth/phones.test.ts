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

test('a scan fails while Bluetooth is off, where the library would never answer', async () => {
  library.checkState.mockResolvedValue('off' as never);
  await expect(bluetooth.scan(options)).rejects.toBe('Bluetooth is off');
  expect(library.scan).not.toHaveBeenCalled();
});

test('a bond that does not exist is removed at once, for the same reason', async () => {
  library.getBondedPeripherals.mockResolvedValue([]);
  await bluetooth.removeBond('A');
  expect(library.removeBond).not.toHaveBeenCalled();
});

test.each([
  ['asked for', () => bluetooth.getBondedIds()],
  ['made', () => bluetooth.createBond('A')],
  ['removed', () => bluetooth.removeBond('A')],
])('without the permission no bond is %s, as Android would end the app', async (_what, use) => {
  vi.mocked(check).mockResolvedValue('denied');
  await expect(use()).rejects.toBe('The Bluetooth permission is denied');
  expect(library.getBondedPeripherals).not.toHaveBeenCalled();
  expect(library.createBond).not.toHaveBeenCalled();
});

test('an Android phone is connected from the connection to its end', async () => {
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
])('a connection that fails with %j', async (error, text) => {
  library.connect.mockRejectedValue(error);
  await expect(bluetooth.connect('A')).rejects.toBe(text);
});

test('an iPhone whose Bluetooth begins anew by itself was off for a moment', () => {
  const heard = vi.fn();
  bluetooth.onAdapterState(heard);
  for (const state of ['resetting', 'on']) library.onDidUpdateState.mock.lastCall?.[0]({ state } as never);
  expect(heard.mock.calls).toEqual([['off'], ['on']]);
});

test('an advertisement keeps its bytes by company', () => {
  const heard = vi.fn();
  bluetooth.onDiscover(heard);
  const data = { CDVType: 'ArrayBuffer' as const, bytes: [1, 2], data: 'AQI=' };
  const advertising = { localName: 'TV12', manufacturerData: { '05cd': data } };
  library.onDiscoverPeripheral.mock.lastCall?.[0]({ id: 'A', rssi: -50, advertising });
  expect(heard).toHaveBeenCalledWith({
    id: 'A',
    rssi: -50,
    advertising: { localName: 'TV12', manufacturerData: { '05cd': [1, 2] } },
  });
});

test('a peripheral that refuses to notify is a failure, though an iPhone answers as if it had agreed', async () => {
  const remove = vi.fn();
  library.onDidUpdateNotificationStateFor.mockReturnValue({ remove } as never);
  const tell = (isNotifying: boolean) => async () =>
    library.onDidUpdateNotificationStateFor.mock.lastCall?.[0]({
      peripheral: 'A',
      characteristic: '2a19',
      isNotifying,
    } as never);
  const address = { peripheralId: 'A', serviceUUID: '180f', characteristicUUID: '2a19' };
  library.startNotification.mockImplementationOnce(tell(false));
  await expect(bluetooth.startNotification(address)).rejects.toMatch('refuses');
  library.startNotification.mockImplementationOnce(tell(true));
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

test('a peripheral that an iPhone loses while it connects may be tried again, unless the app has given it up', async () => {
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

test('an iPhone finds the services of one peripheral after the other, and one that is silent holds up nobody', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const iPhone = await openIPhone();
  const answers = new Map<string, () => void>();
  library.retrieveServices.mockImplementation(
    (id) => new Promise((resolve) => answers.set(id, () => resolve({ services: [{ uuid: id }] } as never))),
  );
  const [first, second] = [iPhone.retrieveServices('A'), iPhone.retrieveServices('B')];
  await vi.advanceTimersByTimeAsync(1000);
  expect([...answers.keys()]).toEqual(['A']);
  answers.get('A')?.();
  expect(await first).toEqual(['A']);
  await vi.advanceTimersByTimeAsync(0);
  expect([...answers.keys()]).toEqual(['A', 'B']);
  const third = iPhone.retrieveServices('C');
  await vi.advanceTimersByTimeAsync(10_000);
  answers.get('C')?.();
  expect(await third).toEqual(['C']);
  answers.get('B')?.();
  expect(await second).toEqual(['B']);
});
