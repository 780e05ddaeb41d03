/*
 * Turns readings that probes advertise over Bluetooth into updates of the stored probe records. A
 * peripheral is first matched to a probe address, then to the hubs that have this probe
 * registered; without either, the reading is dropped. The new values are merged with the stored
 * ones, a new fault may raise an alert, and the result is stored only if something changed or the
 * stored reading is stale. The address mapping has to be stored before readings of that peripheral
 * can be used.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import {
  getProbeErrorCode,
  getReadingTime,
  isProbeOverheat,
  isProbeSensorFail,
  SENSOR_FAIL_THRESHOLD,
  shouldShowAmbient,
} from '@/base/catalogue/probeReadings';
import { getChanges } from '@/base/fieldChanges';
import { isDefined } from '@/base/isDefined';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { AppStore } from '@/state/access/store';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { peripheralToProbeAddressSelector } from '@/state/bluetooth/selectors';
import type { AdvertisedProbe } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { isConnected } from '@/state/device/reachability';
import { devicesByModelNumberSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';

/**
 * Maximum age of a stored reading, in seconds. After that, the probe's next reading is stored even if nothing has
 * changed.
 */
const STALE_SEC = 50;
const TIPS = ['tip1_temp', 'tip2_temp', 'tip3_temp', 'tip4_temp'] as const;

/** Stores which probe a peripheral is, because some advertisements don't contain the probe's address. */
export function updatePeripheralToProbeAddress(
  { dispatch, getState }: AppStore,
  { peripheralId, address }: { peripheralId: string; address: string },
): void {
  // Advertisements repeat, so an unchanged mapping is not dispatched again.
  if (peripheralToProbeAddressSelector(getState())[peripheralId] === address) return;
  dispatch(bluetoothActionCreators.mapPeripheralToProbeAddress({ peripheralId, probeAddress: address }));
}

/**
 * Values at or above the threshold are rejected, just like missing ones.
 */
const isTemperature = (value: number | undefined): value is number =>
  isDefined(value) && value < SENSOR_FAIL_THRESHOLD;

type Temperatures = Required<Pick<AdvertisedProbe, 'ambient_temp' | 'internal_temp'>>;

/**
 * Both values are required. A reading with only one of them is treated as having no temperatures.
 */
const hasTemperatures = (data: AdvertisedProbe): data is AdvertisedProbe & Temperatures =>
  isDefined(data.ambient_temp) && isDefined(data.internal_temp);

/**
 * Merges a reading into the stored record. If the sensor has failed, the stored ambient and
 * internal temperatures are kept and overheating isn't reported. Both checks use the raw values,
 * before rounding.
 */
function applyReading(
  stored: ProbeRecord,
  { ambient_temp, internal_temp, battery_level, ...reading }: AdvertisedProbe & Temperatures,
): ProbeRecord {
  const temperatures = { ambientTemp: ambient_temp, internalTemp: internal_temp };
  const is_sensor_fail = isProbeSensorFail(temperatures);
  const air = is_sensor_fail ? stored.ambient_temp : Math.round(ambient_temp);
  const showAmbient = shouldShowAmbient(air);
  // Each tip is judged by itself: 61.6 is stored as 62, while a missing or out-of-range tip keeps
  // its stored value. This doesn't depend on `is_sensor_fail`.
  const tips = TIPS.map((tip) => {
    const value = reading[tip];
    return [tip, isTemperature(value) ? Math.round(value) : stored[tip]];
  });
  return {
    ambient_temp: air,
    internal_temp: is_sensor_fail ? stored.internal_temp : Math.round(internal_temp),
    battery_level: battery_level ?? stored.battery_level,
    is_active: true,
    is_sensor_fail,
    is_overheat: !is_sensor_fail && isProbeOverheat(temperatures),
    ...Object.fromEntries(tips),
    ...(isDefined(showAmbient) && { showAmbient }),
  };
}

function readProbe({ dispatch, getState }: AppStore, peripheralId: string, data: AdvertisedProbe): void {
  const state = getState();
  const address = peripheralToProbeAddressSelector(state)[peripheralId];
  // Readings are ignored until the peripheral's address is known.
  if (!address) return;
  const hubs = devicesByModelNumberSelector(state, { modelNumberList: thermometerTypes }).filter(
    ({ registered_list }) => registered_list?.includes(address),
  );
  const [firstHub] = hubs;
  if (!firstHub) return;
  const stored = accessoriesProbesSelector(state)[address] ?? {};
  if (!hasTemperatures(data)) {
    // Without temperatures, update only the battery level. The stored temperatures must not look current.
    const { battery_level } = data;
    // No `time_stamp` is written here, so the age of the temperatures keeps counting from the last
    // full reading.
    if (!isDefined(battery_level) || battery_level === stored.battery_level) return;
    dispatch(deviceActionCreators.updateProbe({ probeAddress: address, probe: { address, battery_level } }));
    return;
  }
  const probe: ProbeRecord = { address, ...applyReading(stored, data) };

  // A missing flag counts as false on both sides, so the first good reading of a new probe isn't
  // taken for a change.
  const isSensorFail = probe.is_sensor_fail ?? false;
  const isOverheat = probe.is_overheat ?? false;
  const hasChanged =
    isSensorFail !== (stored.is_sensor_fail ?? false) || isOverheat !== (stored.is_overheat ?? false);
  // Warn only if no hub is connected. Otherwise the hub or the cloud reports the problem.
  const code = hasChanged && !hubs.some(isConnected) && getProbeErrorCode({ isSensorFail, isOverheat });
  if (code) {
    const alert = { code, deviceId: firstHub.device_id, probeAddress: address };
    dispatch(globalErrorActionCreators.processErrorMessage(alert));
  }

  // The store keeps time in whole seconds, so milliseconds are cut off.
  const now = Math.floor(Date.now() / 1000);
  const age = now - getReadingTime(stored, now);
  const changes = getChanges(stored, probe);
  // Skips a reading that is no newer than the stored one, even if its values differ. With `now` at
  // 1000 and unchanged values, a stored time of 950 gives an age of 50 and is skipped, while 949
  // gives 51 and is stored again. Changed values are stored from an age of 1.
  if (age <= 0 || (Object.keys(changes).length === 0 && age <= STALE_SEC)) return;
  for (const hub of hubs) {
    // If the hub is disconnected, mark the probe as undocked: the hub can't report that the probe has left its dock.
    const dock_number = isConnected(hub) || !stored.dock_number ? stored.dock_number : 0;
    // The time and source are added only after the comparison. As part of `probe` they would make
    // every reading look changed, and `STALE_SEC` would have no effect.
    const update: ProbeRecord = {
      ...changes,
      time_stamp: now,
      last_update_source: 'insta_read',
      dock_number,
    };
    dispatch(deviceActionCreators.updateProbe({ probeAddress: address, probe: update }));
  }
}

/** Stores a reading that a probe has advertised. */
export function handleInstaReadProbeData(
  store: AppStore,
  { peripheralId, data }: { peripheralId: string; data: AdvertisedProbe },
): void {
  // Errors are reported and not passed on, so one bad advertisement doesn't interrupt the caller.
  try {
    readProbe(store, peripheralId, data);
  } catch (error) {
    sentryCaptureException({ error, tags: { functionName: 'useBluetoothEvent.handleInstaReadProbeData' } });
  }
}
