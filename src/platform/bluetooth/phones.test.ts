import BleManager from 'react-native-ble-manager';
import { beforeEach, expect, test, vi } from 'vitest';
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
    getBondedPeripherals: vi.fn(),
    createBond: vi.fn(),
    removeBond: vi.fn(),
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
