import { ACTIVE_DT_INTERVAL, INACTIVE_DT_INTERVAL } from '@/base/catalogue/probeReadings';

interface Hub {
  /** Screens that need fast reports. */
  readers: Set<object>;
  /** Interval that was requested last, in seconds. */
  requested?: number;
  /** Whether the last screen has closed, but the hub hasn't been slowed down yet. */
  isSlowdownPending: boolean;
}

const hubs = new Map<string, Hub>();

interface IntervalRequest {
  deviceId: string;
  reader: object;
  needsFastReports: boolean;
  /** Interval that the hub reports, in seconds. Undefined if the cloud can't reach the hub. */
  reported: number | undefined;
}

/**
 * Returns the interval to request from a hub when a screen starts or stops needing fast reports. Undefined if nothing
 * has to change. Fast reports drain the battery, so the last screen that closes slows the hub down.
 */
export function chooseReportInterval({
  deviceId,
  reader,
  needsFastReports,
  reported,
}: IntervalRequest): number | undefined {
  const hub = hubs.get(deviceId) ?? { readers: new Set(), isSlowdownPending: false };
  hubs.set(deviceId, hub);
  if (needsFastReports) hub.readers.add(reader);
  else if (hub.readers.delete(reader)) hub.isSlowdownPending = true;

  const isFast = hub.readers.size > 0;
  if (!reported || (!isFast && !hub.isSlowdownPending)) return undefined;
  hub.isSlowdownPending = false;
  // Check both the reported interval and the one requested last, which the hub may not have reported yet.
  const known = [reported, hub.requested ?? reported];
  const hasToChange = isFast
    ? known.some((interval) => interval > ACTIVE_DT_INTERVAL)
    : known.some((interval) => interval < INACTIVE_DT_INTERVAL);
  if (!hasToChange) return undefined;
  hub.requested = isFast ? ACTIVE_DT_INTERVAL : INACTIVE_DT_INTERVAL;
  return hub.requested;
}
