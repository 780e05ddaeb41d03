import { Platform } from 'react-native';
import BleManager from 'react-native-ble-manager';
import { check } from '@/platform/permissions';
import { PERMISSIONS } from '@/platform/permissions/types';
import { phoneModel } from '@/platform/phoneModel';
import type { BluetoothCentral, CharacteristicAddress } from './types';

const isIPhone = Platform.OS === 'ios';

/** Returns the text of an error. Android reports errors as texts, and iPhones also as objects. */
const toText = (error: unknown): string =>
  typeof error === 'string' ? error : ((error as Partial<Error> | undefined)?.message ?? String(error));

const failWithText = (error: unknown) => Promise.reject(toText(error));

/**
 * An iPhone's error code for a peripheral that has deleted the pairing. Check the code, because the error's text
 * depends on the phone's language.
 */
const PAIRING_REMOVED = 14;

/**
 * Fails with the text of an error. Errors of the radio start with "Connection error". Other errors don't, such as a
 * disconnection that the app requested while it was connecting.
 */
function failToConnect(error: unknown) {
  if ((error as { code?: number } | undefined)?.code === PAIRING_REMOVED) {
    return Promise.reject('Peer removed pairing information');
  }
  const text = toText(error);
  const isRadio = typeof error === 'object' || text === 'Device disconnected';
  return Promise.reject(isRadio ? `Connection error: ${text}` : text);
}

/** Ids of peripherals that the app has disconnected since it last tried to connect to them. */
const unwanted = new Set<string>();

/**
 * Whether the radio lost the peripheral while connecting. An iPhone reports the same error if the app has disconnected
 * the peripheral, which doesn't count.
 */
const isConnectionLost = (peripheralId: string, error: unknown) =>
  /did disconnect/.test(toText(error)) && !unwanted.has(peripheralId);

/**
 * Connects to a peripheral from an iPhone. Fails if Bluetooth is switched off meanwhile, because the iPhone would then
 * never respond.
 */
async function connect(peripheralId: string): Promise<void> {
  unwanted.delete(peripheralId);
  const connection = BleManager.connect(peripheralId).catch((error) =>
    failToConnect(isConnectionLost(peripheralId, error) ? 'Device disconnected' : error),
  );
  let stopWaiting = () => {};
  const bluetoothOff = new Promise<never>((_, reject) => {
    const subscription = BleManager.onDidUpdateState(({ state }) => {
      if (state !== 'on') reject(`Bluetooth is ${state}`);
    });
    stopWaiting = () => subscription.remove();
  });
  try {
    await Promise.race([connection, bluetoothOff]);
  } finally {
    stopWaiting();
  }
}

const isLinked = (peripheralId: string) => BleManager.isPeripheralConnected(peripheralId).catch(failWithText);

/**
 * Disconnects an iPhone from a peripheral. Waits until the connection has ended, because its end would otherwise break
 * the next connection.
 */
async function disconnect(peripheralId: string): Promise<void> {
  unwanted.add(peripheralId);
  const disconnection =
    (await isLinked(peripheralId)) &&
    new Promise<void>((resolve) => {
      const subscription = BleManager.onDisconnectPeripheral(({ peripheral }) => {
        if (peripheral !== peripheralId) return;
        subscription.remove();
        resolve();
      });
    });
  await BleManager.disconnect(peripheralId).catch(failWithText);
  await disconnection;
}

/**
 * Fails if the permission to use Bluetooth bonds is missing. Android would close the app instead of reporting an error.
 */
async function checkBondPermission(): Promise<void> {
  if (!phoneModel.scanAndConnectRequired) return;
  const status = await check(PERMISSIONS.ANDROID.BLUETOOTH_CONNECT);
  if (status !== 'granted') return Promise.reject(`The Bluetooth permission is ${status}`);
}

async function getBondedIds(): Promise<string[]> {
  await checkBondPermission();
  const bonded = await BleManager.getBondedPeripherals().catch(failWithText);
  return bonded.map(({ id }) => id);
}

/**
 * Ids of the peripherals to which this app is connected on Android. The library's own list includes connections of
 * other apps. It also keeps a lost connection for another second, in which the app already wants to reconnect.
 */
const connected = new Set<string>();

function followConnections(): void {
  BleManager.onConnectPeripheral(({ peripheral }) => void connected.add(peripheral));
  BleManager.onDisconnectPeripheral(({ peripheral }) => void connected.delete(peripheral));
}

const stopOf = (subscription: { remove(): void }) => () => subscription.remove();

/**
 * Subscribes to a characteristic. If the peripheral refuses, an iPhone still reports success, and only an event just
 * before shows the refusal. Each peripheral runs one operation at a time, so this event belongs to this request.
 */
async function startNotification({ peripheralId, serviceUUID, characteristicUUID }: CharacteristicAddress) {
  let isRefused = false;
  const subscription = BleManager.onDidUpdateNotificationStateFor(({ peripheral, isNotifying }) => {
    if (peripheral === peripheralId) isRefused = !isNotifying;
  });
  try {
    await BleManager.startNotification(peripheralId, serviceUUID, characteristicUUID).catch(failWithText);
  } finally {
    subscription.remove();
  }
  if (isRefused) return Promise.reject('The peripheral refused the notifications');
}

/** Time limit for a peripheral to list its services. All peripherals need less. */
const SERVICES_LIMIT_MS = 10_000;
let lastServicesRequest: Promise<unknown> = Promise.resolve();

/**
 * Runs requests for services one after the other. On iPhones, the library mixes up the services of two similar
 * appliances if it requests them at the same time.
 */
function queueServicesRequest<Answer>(request: () => Promise<Answer>): Promise<Answer> {
  const answer = lastServicesRequest.then(request);
  // Start the next request after this one or after the time limit, so that a silent peripheral doesn't block the
  // others.
  lastServicesRequest = lastServicesRequest.then(() => {
    let limit: ReturnType<typeof setTimeout>;
    const timeout = new Promise<void>((resolve) => {
      limit = setTimeout(resolve, SERVICES_LIMIT_MS);
    });
    const completion = answer.then(
      () => clearTimeout(limit),
      () => clearTimeout(limit),
    );
    return Promise.race([completion, timeout]);
  });
  return answer;
}

export const bluetooth: BluetoothCentral = {
  start() {
    if (!isIPhone) followConnections();
    return BleManager.start({ showAlert: false }).catch(failWithText);
  },
  async checkState() {
    await BleManager.checkState();
  },
  enable: () => BleManager.enableBluetooth().catch(failWithText),

  async scan({ services, exactName, ...options }) {
    // Fail if Bluetooth is off, because Android would never respond to the scan.
    const state = await BleManager.checkState();
    if (state !== 'on') return Promise.reject(`Bluetooth is ${state}`);
    const serviceUUIDs = [...services];
    return BleManager.scan({ ...options, serviceUUIDs, exactAdvertisingName: exactName }).catch(failWithText);
  },
  stopScan: () => BleManager.stopScan().catch(failWithText),

  async isConnected(peripheralId) {
    return isIPhone ? isLinked(peripheralId) : connected.has(peripheralId);
  },
  getBondedIds,
  async createBond(peripheralId) {
    await checkBondPermission();
    await BleManager.createBond(peripheralId).catch(failWithText);
  },
  async removeBond(peripheralId) {
    // Only remove a bond that exists. Android only reports changes, so removing a missing bond would never end.
    if ((await getBondedIds()).includes(peripheralId)) {
      await BleManager.removeBond(peripheralId).catch(failWithText);
    }
  },
  connect: isIPhone ? connect : (peripheralId) => BleManager.connect(peripheralId).catch(failToConnect),
  disconnect: isIPhone
    ? disconnect
    : (peripheralId) => BleManager.disconnect(peripheralId).catch(failWithText),

  async requestMTU(peripheralId, mtu) {
    if (!isIPhone) return BleManager.requestMTU(peripheralId, mtu).catch(failWithText);
    const valueLength =
      await BleManager.getMaximumWriteValueLengthForWithoutResponse(peripheralId).catch(failWithText);
    return valueLength + 3;
  },
  async retrieveServices(peripheralId) {
    const requestServices = () => BleManager.retrieveServices(peripheralId).catch(failWithText);
    const { services = [] } = await (isIPhone ? queueServicesRequest(requestServices) : requestServices());
    return services.map(({ uuid }) => uuid);
  },
  read: ({ peripheralId, serviceUUID, characteristicUUID }) =>
    BleManager.read(peripheralId, serviceUUID, characteristicUUID).catch(failWithText),
  write: ({ peripheralId, serviceUUID, characteristicUUID }, value) =>
    // The last argument is the maximum length of a part. Use the whole length, because appliances would take several
    // parts for separate values.
    BleManager.write(peripheralId, serviceUUID, characteristicUUID, [...value], value.length || 1).catch(
      failWithText,
    ),
  startNotification,
  stopNotification: ({ peripheralId, serviceUUID, characteristicUUID }) =>
    BleManager.stopNotification(peripheralId, serviceUUID, characteristicUUID).catch(failWithText),

  onAdapterState: (listener) =>
    // Report a restart of an iPhone's Bluetooth as "off". The restart ends all connections without an event, just as
    // switching Bluetooth off does.
    stopOf(BleManager.onDidUpdateState(({ state }) => listener(state === 'resetting' ? 'off' : state))),
  onScanStop: (listener) => stopOf(BleManager.onStopScan(() => listener(undefined))),
  onDiscover: (listener) =>
    stopOf(
      BleManager.onDiscoverPeripheral(({ advertising, ...peripheral }) => {
        const { localName, manufacturerData = {} } = advertising;
        const bytes = Object.entries(manufacturerData).map(([company, data]) => [company, data.bytes]);
        listener({
          ...peripheral,
          advertising: { localName, manufacturerData: Object.fromEntries(bytes) },
        });
      }),
    ),
  onValue: (listener) => stopOf(BleManager.onDidUpdateValueForCharacteristic(listener)),
  onDisconnect: (listener) =>
    stopOf(BleManager.onDisconnectPeripheral(({ peripheral, status }) => listener({ peripheral, status }))),
};
