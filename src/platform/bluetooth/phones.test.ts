import BleManager from 'react-native-ble-manager';
import { beforeEach, expect, test, vi } from 'vitest';
import { bluetooth } from './index.ts';

vi.mock('react-native-ble-manager', () => ({
  default: {
    checkState: vi.fn(),
    scan: vi.fn(),
    connect: vi.fn(),
    getBondedPeripherals: vi.fn(),
    removeBond: vi.fn(),
    onDiscoverPeripheral: vi.fn(),
  },
}));

const library = vi.mocked(BleManager);

beforeEach(() => void vi.resetAllMocks());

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
