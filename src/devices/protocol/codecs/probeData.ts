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

/** Probes are stored in whole degrees, so that they only change when somebody could see it. */
function roundTemperatures(probe: ProbeRecord): ProbeRecord {
  const fields = Object.entries(probe).flatMap(([field, value]) => {
    if (!TEMPERATURES.has(field)) return [[field, value]];
    return typeof value === 'number' ? [[field, Math.round(value)]] : [];
  });
  return Object.fromEntries(fields);
}

/** A reading with what its temperatures say of the probe. A broken sensor's are no temperatures. */
function judge({ ambient_temp, internal_temp, ...others }: ProbeRecord): ProbeRecord {
  const temperatures = { ambientTemp: ambient_temp, internalTemp: internal_temp };
  if (isProbeSensorFail(temperatures)) return { ...others, is_sensor_fail: true, is_overheat: false };
  return {
    ...others,
    ...(isDefined(ambient_temp) && { ambient_temp, showAmbient: shouldShowAmbient(ambient_temp) }),
    ...(isDefined(internal_temp) && { internal_temp }),
    // One temperature alone can't tell that the other sensor works again.
    ...(isDefined(ambient_temp) &&
      isDefined(internal_temp) && { is_sensor_fail: false, is_overheat: isProbeOverheat(temperatures) }),
  };
}

/** The cloud says 1 where the radio says true, and a probe that both report would change with every reading. */
const isSame = (value: unknown, stored: unknown) =>
  typeof value === 'boolean' || typeof stored === 'boolean'
    ? isDefined(stored) && Number(value) === Number(stored)
    : isDeepEqual(value, stored);

interface ProbeReading {
  /** The stored probes by address. */
  probes: ProbeMap;
  probeData: ProbeRecord;
  updateSource: ProbeUpdateSource;
  isProbeInDeviceDockedList: boolean;
  /** In ms. */
  now: number;
}

/**
 * What one reading changes in the stored probe. Readings come by several roads at once, and one that was overtaken may
 * only add what the newer one doesn't tell.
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
  // A hub reports 0 for a probe that is in another hub's dock, too.
  const isDockKnown = updateSource === 'insta_read' || !!dock_number || isProbeInDeviceDockedList;
  const reading: ProbeRecord = {
    ...judge(roundTemperatures(others)),
    ...(isDefined(dock_number) && isDockKnown && { dock_number }),
  };

  const storedTime = getReadingTime(stored, now / 1000);
  const overtakenBy =
    isDefined(time_stamp) && time_stamp <= storedTime ? stored.last_update_source : undefined;
  const keptFields: readonly (keyof ProbeRecord)[] = overtakenBy ? ProbeUpdateSourceMap[overtakenBy] : [];
  if (overtakenBy) {
    const secondsLate = storedTime - (time_stamp ?? 0);
    systemLog.debug('Overtaken probe reading:', { secondsLate, from: updateSource, by: overtakenBy });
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
      ...(!overtakenBy && { last_update_source: updateSource, ...(isDefined(time_stamp) && { time_stamp }) }),
    },
  };
}
