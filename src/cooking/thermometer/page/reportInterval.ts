import { ACTIVE_DT_INTERVAL, INACTIVE_DT_INTERVAL } from '@/base/catalogue/probeReadings';

interface Hub {
  /** The screens that want its readings fast. */
  readers: Set<object>;
  /** What it was asked for last. */
  asked?: number;
  /** The hub still reports fast for somebody who has left the page. */
  isOwedRest: boolean;
}

const hubs = new Map<string, Hub>();

interface Wish {
  deviceId: string;
  reader: object;
  isWanted: boolean;
  /** Seconds; nothing while the hub can't be asked over the cloud. */
  reported: number | undefined;
}

/**
 * The interval to ask a hub for, if it has to change, now that a screen wants its readings fast or no longer does. Fast
 * readings cost battery, so the last screen to go slows the hub down, and no other.
 */
export function chooseInterval({ deviceId, reader, isWanted, reported }: Wish): number | undefined {
  const hub = hubs.get(deviceId) ?? { readers: new Set(), isOwedRest: false };
  hubs.set(deviceId, hub);
  if (isWanted) hub.readers.add(reader);
  else if (hub.readers.delete(reader)) hub.isOwedRest = true;

  const isFast = hub.readers.size > 0;
  if (!reported || (!isFast && !hub.isOwedRest)) return undefined;
  hub.isOwedRest = false;
  // What was asked for may not have been reported yet.
  const known = [reported, hub.asked ?? reported];
  const hasToChange = isFast
    ? known.some((interval) => interval > ACTIVE_DT_INTERVAL)
    : known.some((interval) => interval < INACTIVE_DT_INTERVAL);
  if (!hasToChange) return undefined;
  hub.asked = isFast ? ACTIVE_DT_INTERVAL : INACTIVE_DT_INTERVAL;
  return hub.asked;
}
