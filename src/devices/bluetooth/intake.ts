/*
 * Connects the phone's Bluetooth events with the app's state. watchBluetooth subscribes first and
 * starts the radio afterwards, since the answer to the state query arrives as an event and would
 * be lost without a listener. Readings of probes and notified values go to their own handlers; the
 * other events become actions. Whether a scan is wanted is read from the store at every event, so
 * no copy here can become outdated.
 */
import { workerLog } from '@/base/log';
import { processAdvertisingData } from '@/devices/protocol/codecs/advertising';
import { bluetooth } from '@/platform/bluetooth';
import type { AdapterState, AdvertisingPeripheral } from '@/platform/bluetooth/types';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { AppStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import type { AdvertisedProbe } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { handleInstaReadProbeData, updatePeripheralToProbeAddress } from './instantRead';
import { updateValueForCharacteristic } from './notifiedValues';
import { markScanStopped } from './scanner';

/**
 * Takes the operation's name first and returns the handler for `catch`, so a rejected call ends as
 * a warning in the log.
 */
const logFailure = (operationName: string) => (error: unknown) =>
  workerLog.warn(`Bluetooth ${operationName} failed:`, error);

/** Queries whether Bluetooth is on. The result arrives as an event. */
export function queryAdapterState(): void {
  bluetooth.checkState().catch(logFailure('checkState'));
}

function handleAdapterState(store: AppStore, btState: AdapterState): void {
  const { dispatch, getState } = store;
  // Has to be read before setBtState, which overwrites it. Otherwise `previous` would equal the
  // new state, and switching Bluetooth on would never get past the check below.
  const previous = deviceBtStateSelector(getState());
  dispatch(actions.setBtState({ btState }));
  if (btState === 'off') {
    dispatch(actions.disconnectAll({ shouldBtReconnectFromDisconnect: true }));
    dispatch(actions.stopReconnect());
  }
  // A repeated 'on' ends here, so it neither restarts the scan nor reconnects the hubs a second
  // time.
  if (btState !== 'on' || previous === 'on') return;
  // Treat the scan as ended: phones end it when Bluetooth is switched off, but don't report that.
  handleScanStop(store);
  // Reconnect the hubs. They couldn't reconnect while Bluetooth was off, and nothing else starts this now.
  dispatch(actions.reconnectBtForAll());
}

function handleScanStop({ dispatch, getState }: AppStore): void {
  // Comes before continueScan, so that the scan is already marked as ended when its continuation
  // is requested.
  markScanStopped();
  const { isScanProbe, isScanDevice } = getState().Bluetooth;
  if (isScanProbe || isScanDevice) dispatch(actions.continueScan());
}

function readProbeAdvertisement(store: AppStore, peripheralId: string, probeInfo: AdvertisedProbe): void {
  // These three fields are kept out of the stored readings.
  const { soc_temp, cnt, address, ...data } = probeInfo;
  if (address) {
    // Assigns the peripheral to its probe before any data is handled, because readings of an
    // unassigned peripheral are dropped.
    updatePeripheralToProbeAddress(store, { peripheralId, address });
    const { battery_level } = probeInfo;
    if (battery_level) handleInstaReadProbeData(store, { peripheralId, data: { battery_level } });
  }
  handleInstaReadProbeData(store, { peripheralId, data });
}

function handleDiscoverPeripheral(store: AppStore, found: AdvertisingPeripheral): void {
  try {
    const { isScanProbe, isScanDevice } = store.getState().Bluetooth;
    // Advertisements can still arrive after the last scan was ended. They are dropped before being
    // decoded.
    if (!isScanProbe && !isScanDevice) return;
    const advertisingData = processAdvertisingData(found);
    if (!advertisingData) return;
    // While both kinds of scan run, a probe is treated only as a probe. In a scan for appliances
    // alone, it takes the second branch like any other peripheral.
    if (isScanProbe && advertisingData.probeInfo) {
      readProbeAdvertisement(store, found.id, advertisingData.probeInfo);
    } else if (isScanDevice) {
      const { rssi, ...peripheral } = found;
      store.dispatch(actions.handleDiscoverPeripheral({ ...peripheral, advertisingData }));
    }
  } catch (error) {
    // Reports the error instead of passing it on to the radio's event source, so one bad
    // advertisement doesn't interrupt the handling of the next.
    sentryCaptureException({ error, tags: { functionName: 'useBluetoothEvent.handleDiscoverPeripheral' } });
  }
}

/**
 * Starts Bluetooth. Marks all appliances as disconnected, and loads the lists of categories and models again, because
 * the stored ones may be outdated.
 */
function begin({ dispatch }: AppStore): void {
  // Isn't awaited: the actions below are dispatched before the radio has finished starting.
  bluetooth.start().catch(logFailure('start'));
  dispatch(actions.startWatchBleRequests());
  dispatch(actions.disconnectAll({ shouldBtReconnectFromDisconnect: true }));
  queryAdapterState();
  dispatch(deviceActionCreators.loadDeviceCategories());
  dispatch(deviceActionCreators.loadCategories());
  dispatch(deviceActionCreators.loadModels());
  dispatch(deviceActionCreators.loadNotificationCategories());
  dispatch(deviceActionCreators.clearConnectState());
}

/** Handles all events of the phone's Bluetooth. Returns a function that stops this. */
export function watchBluetooth(store: AppStore): () => void {
  const feeds = [
    bluetooth.onAdapterState((state) => handleAdapterState(store, state)),
    bluetooth.onScanStop(() => handleScanStop(store)),
    bluetooth.onDiscover((found) => handleDiscoverPeripheral(store, found)),
    bluetooth.onValue((event) => updateValueForCharacteristic(store, event)),
    bluetooth.onDisconnect((event) => store.dispatch(actions.handleDisconnectPeripheral(event))),
  ];
  begin(store);
  return () => {
    // Ends the subscriptions, but stops neither the radio nor a running scan.
    for (const stop of feeds) stop();
  };
}
