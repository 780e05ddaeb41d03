import { Platform } from 'react-native';
import BleManager from 'react-native-ble-manager';
import { check } from '@/platform/permissions';
import { PERMISSIONS } from '@/platform/permissions/types';
import { phoneModel } from '@/platform/phoneModel';
import type { BluetoothCentral, CharacteristicAddress } from './types';

const isIPhone = Platform.OS === 'ios';

/** Besides texts, iPhones give records. */
const toText = (error: unknown): string =>
  typeof error === 'string' ? error : ((error as Partial<Error> | undefined)?.message ?? String(error));

const failWithText = (error: unknown) => Promise.reject(toText(error));

/** Why an iPhone can't connect a peripheral that has forgotten it. Its words for that are in the phone's language. */
const PAIRING_REMOVED = 14;

/** Only what the radio did to the connection counts, not a disconnection that the app asked for meanwhile. */
function failToConnect(error: unknown) {
  if ((error as { code?: number } | undefined)?.code === PAIRING_REMOVED) {
    return Promise.reject('Peer removed pairing information');
  }
  const text = toText(error);
  const isRadio = typeof error === 'object' || text === 'Device disconnected';
  return Promise.reject(isRadio ? `Connection error: ${text}` : text);
}

/** Whom the app has given up since it asked for them. */
const unwanted = new Set<string>();

/** An iPhone says the same of a peripheral that was lost in this moment and of one that the app has given up. */
const isLost = (peripheralId: string, error: unknown) =>
  /did disconnect/.test(toText(error)) && !unwanted.has(peripheralId);

/** An iPhone whose Bluetooth is switched off forgets whom it was to connect, and never answers. */
async function connect(peripheralId: string): Promise<void> {
  unwanted.delete(peripheralId);
  const connection = BleManager.connect(peripheralId).catch((error) =>
    failToConnect(isLost(peripheralId, error) ? 'Device disconnected' : error),
  );
  let stopWaiting = () => {};
  const isOff = new Promise<never>((_, reject) => {
    const subscription = BleManager.onDidUpdateState(({ state }) => {
      if (state !== 'on') reject(`Bluetooth is ${state}`);
    });
    stopWaiting = () => subscription.remove();
  });
  try {
    await Promise.race([connection, isOff]);
  } finally {
    stopWaiting();
  }
}

const isLinked = (peripheralId: string) => BleManager.isPeripheralConnected(peripheralId).catch(failWithText);

/** An iPhone answers before the connection has ended, and that end would then fail the next one. */
async function disconnect(peripheralId: string): Promise<void> {
  unwanted.add(peripheralId);
  const hasEnded =
    (await isLinked(peripheralId)) &&
    new Promise<void>((resolve) => {
      const subscription = BleManager.onDisconnectPeripheral(({ peripheral }) => {
        if (peripheral !== peripheralId) return;
        subscription.remove();
        resolve();
      });
    });
  await BleManager.disconnect(peripheralId).catch(failWithText);
  await hasEnded;
}

/** Android doesn't refuse to tell of bonds without the permission: it ends the app. */
async function mayBond(): Promise<void> {
  if (!phoneModel.scanAndConnectRequired) return;
  const status = await check(PERMISSIONS.ANDROID.BLUETOOTH_CONNECT);
  if (status !== 'granted') return Promise.reject(`The Bluetooth permission is ${status}`);
}

async function getBondedIds(): Promise<string[]> {
  await mayBond();
  const bonded = await BleManager.getBondedPeripherals().catch(failWithText);
  return bonded.map(({ id }) => id);
}

/**
 * The app's own connections on Android. The library would tell of those of other apps as well, and of one that has
 * ended for a second longer, in which the app wants to connect again.
 */
const connected = new Set<string>();

function followConnections(): void {
  BleManager.onConnectPeripheral(({ peripheral }) => void connected.add(peripheral));
  BleManager.onDisconnectPeripheral(({ peripheral }) => void connected.delete(peripheral));
}

/** What stops the library's events, as a function. */
const stopOf = (subscription: { remove(): void }) => () => subscription.remove();

/**
 * An iPhone's answer is the same whether the peripheral agreed to notify or refused: only an event tells, just before it.
 * There is one operation at a time for each peripheral, so that its event is about this one.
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
  if (isRefused) return Promise.reject('The peripheral refuses to notify');
}

/** Longer than any peripheral takes to name its services. */
const SERVICES_LIMIT_MS = 10_000;
let servicesAsked: Promise<unknown> = Promise.resolve();

/** On iPhones the library mixes up the services of two equal appliances that it asks at once. */
function askInTurn<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const answer = servicesAsked.then(ask);
  // One that falls silent holds up nobody else for long.
  servicesAsked = servicesAsked.then(() => {
    let limit: ReturnType<typeof setTimeout>;
    const isLate = new Promise<void>((resolve) => {
      limit = setTimeout(resolve, SERVICES_LIMIT_MS);
    });
    const isOver = answer.then(
      () => clearTimeout(limit),
      () => clearTimeout(limit),
    );
    return Promise.race([isOver, isLate]);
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
    // Android would never answer.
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
    await mayBond();
    await BleManager.createBond(peripheralId).catch(failWithText);
  },
  async removeBond(peripheralId) {
    // Android reports only bonds that change: without one it would never answer.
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
    const ask = () => BleManager.retrieveServices(peripheralId).catch(failWithText);
    const { services = [] } = await (isIPhone ? askInTurn(ask) : ask());
    return services.map(({ uuid }) => uuid);
  },
  read: ({ peripheralId, serviceUUID, characteristicUUID }) =>
    BleManager.read(peripheralId, serviceUUID, characteristicUUID).catch(failWithText),
  write: ({ peripheralId, serviceUUID, characteristicUUID }, value) =>
    // Longer values than the last argument would go in pieces, which appliances take for several values.
    BleManager.write(peripheralId, serviceUUID, characteristicUUID, [...value], value.length || 1).catch(
      failWithText,
    ),
  startNotification,
  stopNotification: ({ peripheralId, serviceUUID, characteristicUUID }) =>
    BleManager.stopNotification(peripheralId, serviceUUID, characteristicUUID).catch(failWithText),

  onAdapterState: (listener) =>
    // An iPhone whose Bluetooth begins anew by itself has lost all connections, and tells of none.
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
