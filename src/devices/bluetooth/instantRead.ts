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
import { devicesByModelNumberSelector } from '@/state/device/selectors';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';

/** A reading that stays the same is written anew when it gets this old. */
const STALE_SEC = 50;
const TIPS = ['tip1_temp', 'tip2_temp', 'tip3_temp', 'tip4_temp'] as const;

/** Remembers which probe a peripheral is, for the advertisements that don't say. */
export function updatePeripheralToProbeAddress(
  { dispatch, getState }: AppStore,
  { peripheralId, address }: { peripheralId: string; address: string },
): void {
  if (peripheralToProbeAddressSelector(getState())[peripheralId] === address) return;
  dispatch(bluetoothActionCreators.mapPeripheralToProbeAddress({ peripheralId, probeAddress: address }));
}

const isReachable = ({ is_wifi_connected, is_bt_connected }: DeviceRecord) =>
  Boolean(is_wifi_connected || is_bt_connected);

const isTemperature = (value: number | undefined): value is number =>
  isDefined(value) && value < SENSOR_FAIL_THRESHOLD;

/** The probe as it is after the reading. */
function applyReading(stored: ProbeRecord, { ambient_temp, internal_temp, ...reading }: AdvertisedProbe) {
  const probe = {
    ambient_temp: stored.ambient_temp ?? 0,
    internal_temp: stored.internal_temp ?? 0,
    battery_level: reading.battery_level ?? stored.battery_level ?? 0,
    is_active: true,
    is_sensor_fail: stored.is_sensor_fail ?? false,
    is_overheat: stored.is_overheat ?? false,
  };
  const tips = TIPS.map((tip) => {
    const value = reading[tip];
    return [tip, isTemperature(value) ? Math.round(value) : stored[tip]];
  });
  if (isDefined(ambient_temp) && isDefined(internal_temp)) {
    const temperatures = { ambientTemp: ambient_temp, internalTemp: internal_temp };
    probe.is_sensor_fail = isProbeSensorFail(temperatures);
    probe.is_overheat = !probe.is_sensor_fail && isProbeOverheat(temperatures);
    if (!probe.is_sensor_fail) {
      probe.ambient_temp = Math.round(ambient_temp);
      probe.internal_temp = Math.round(internal_temp);
    }
  }
  const showAmbient = shouldShowAmbient(probe.ambient_temp);
  return { ...probe, ...Object.fromEntries(tips), ...(isDefined(showAmbient) && { showAmbient }) };
}

function readProbe({ dispatch, getState }: AppStore, peripheralId: string, data: AdvertisedProbe): void {
  const state = getState();
  const address = peripheralToProbeAddressSelector(state)[peripheralId];
  if (!address) return;
  const hubs = devicesByModelNumberSelector(state, { modelNumberList: thermometerTypes }).filter(
    ({ registered_list }) => registered_list?.includes(address),
  );
  const [firstHub] = hubs;
  if (!firstHub) return;
  const stored = accessoriesProbesSelector(state)[address] ?? {};
  const probe: ProbeRecord = { address, ...applyReading(stored, data) };

  const isSensorFail = probe.is_sensor_fail ?? false;
  const isOverheat = probe.is_overheat ?? false;
  const isNews =
    isSensorFail !== (stored.is_sensor_fail ?? false) || isOverheat !== (stored.is_overheat ?? false);
  // Else the hub or the cloud tells it.
  const code = isNews && !hubs.some(isReachable) && getProbeErrorCode({ isSensorFail, isOverheat });
  if (code) {
    const alert = { code, deviceId: firstHub.device_id, probeAddress: address };
    dispatch(globalErrorActionCreators.processErrorMessage(alert));
  }

  const now = Math.floor(Date.now() / 1000);
  const age = now - getReadingTime(stored, now);
  const changes = getChanges(stored, probe);
  if (age <= 0 || (Object.keys(changes).length === 0 && age <= STALE_SEC)) return;
  for (const hub of hubs) {
    // A hub out of reach can't say that the probe has left its dock.
    const dock_number = isReachable(hub) || !stored.dock_number ? stored.dock_number : 0;
    const update: ProbeRecord = {
      ...changes,
      time_stamp: now,
      last_update_source: 'insta_read',
      dock_number,
    };
    dispatch(deviceActionCreators.updateProbe({ probeAddress: address, probe: update }));
  }
}

/** Applies a reading that a probe has told to everybody around. */
export function handleInstaReadProbeData(
  store: AppStore,
  { peripheralId, data }: { peripheralId: string; data: AdvertisedProbe },
): void {
  try {
    readProbe(store, peripheralId, data);
  } catch (error) {
    sentryCaptureException({ error, tags: { functionName: 'useBluetoothEvent.handleInstaReadProbeData' } });
  }
}
