import {
  getReadingTime,
  isProbeOverheat,
  isProbeSensorFail,
  ProbeUpdateSourceMap,
  shouldShowAmbient,
} from '@/base/catalogue/probeReadings';
import { getChanges } from '@/base/fieldChanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { isDefined } from '@/base/isDefined';
import { systemLog } from '@/base/log';
import type { ProbeMap, ProbeRecord, ProbeUpdateSource } from '@/state/device/types';

export const formatProbeArray = (probes: readonly ProbeRecord[]): string[] =>
  probes.flatMap(({ address }) => address ?? []);

const TEMPERATURES = new Set([
  'ambient_temp',
  'internal_temp',
  'ic_temp',
  'tip1_temp',
  'tip2_temp',
  'tip3_temp',
  'tip4_temp',
]);

/** Rounds temperatures to whole degrees, so that a stored probe changes only when the user would see a difference. */
function roundTemperatures(probe: ProbeRecord): ProbeRecord {
  const fields = Object.entries(probe).flatMap(([field, value]) => {
    if (!TEMPERATURES.has(field)) return [[field, value]];
    return typeof value === 'number' ? [[field, Math.round(value)]] : [];
  });
  return Object.fromEntries(fields);
}

/**
 * Adds to a reading what follows from its temperatures, for example whether the probe is too hot. Removes the values of
 * a broken sensor.
 */
function addDerivedValues({ ambient_temp, internal_temp, ...others }: ProbeRecord): ProbeRecord {
  const temperatures = { ambientTemp: ambient_temp, internalTemp: internal_temp };
  if (isProbeSensorFail(temperatures)) return { ...others, is_sensor_fail: true, is_overheat: false };
  return {
    ...others,
    ...(isDefined(ambient_temp) && { ambient_temp, showAmbient: shouldShowAmbient(ambient_temp) }),
    ...(isDefined(internal_temp) && { internal_temp }),
    // Change these only if both temperatures are known. A single one doesn't show that the other sensor works again.
    ...(isDefined(ambient_temp) &&
      isDefined(internal_temp) && { is_sensor_fail: false, is_overheat: isProbeOverheat(temperatures) }),
  };
}

/** Whether a value is unchanged. The cloud sends 1 where Bluetooth sends `true`: this must not count as a change. */
const isSame = (value: unknown, stored: unknown) =>
  typeof value === 'boolean' || typeof stored === 'boolean'
    ? isDefined(stored) && Number(value) === Number(stored)
    : isDeepEqual(value, stored);

interface ProbeReading {
  /** The stored probes, keyed by their address. */
  probes: ProbeMap;
  probeData: ProbeRecord;
  updateSource: ProbeUpdateSource;
  isProbeInDeviceDockedList: boolean;
  /** Current time in ms. */
  now: number;
}

/**
 * Returns what a reading changes in the stored probe. Readings arrive over Bluetooth and through the cloud at the same
 * time. If an older reading arrives late, it may only add fields that the newer one didn't contain.
 */
export function processUpdateProbeData({
  probes,
  probeData,
  updateSource,
  isProbeInDeviceDockedList,
  now,
}: ProbeReading): { shouldUpdate: boolean; updateProbe: ProbeRecord } {
  const { dock_number, rssi, time_stamp, ...others } = probeData;
  const stored = probes[others.address ?? ''] ?? {};
  // Whether to trust the dock number. A hub also reports 0 if the probe is in another hub's dock.
  const isDockKnown = updateSource === 'insta_read' || !!dock_number || isProbeInDeviceDockedList;
  const reading: ProbeRecord = {
    ...addDerivedValues(roundTemperatures(others)),
    ...(isDefined(dock_number) && isDockKnown && { dock_number }),
  };

  const storedTime = getReadingTime(stored, now / 1000);
  const newerSource =
    isDefined(time_stamp) && time_stamp <= storedTime ? stored.last_update_source : undefined;
  const keptFields: readonly (keyof ProbeRecord)[] = newerSource ? ProbeUpdateSourceMap[newerSource] : [];
  if (newerSource) {
    const secondsLate = storedTime - (time_stamp ?? 0);
    systemLog.debug('Overtaken probe reading:', { secondsLate, from: updateSource, by: newerSource });
  }

  const changes = getChanges(stored, reading, isSame);
  for (const field of keptFields) delete changes[field];
  const shouldUpdate = Object.keys(changes).length > 0;
  if (shouldUpdate) systemLog.debug('Probe reading:', { changes, from: updateSource });
  return {
    shouldUpdate,
    updateProbe: {
      ...changes,
      ...(isDefined(rssi) && { rssi }),
      ...(!newerSource && { last_update_source: updateSource, ...(isDefined(time_stamp) && { time_stamp }) }),
    },
  };
}
