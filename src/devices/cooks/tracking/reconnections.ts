import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { HUB_REPORT_INTERVAL_MS, MAX_REPORT_INTERVAL_MS } from '@/base/catalogue/reportIntervals';
import { getConnectionState } from '@/devices/iot/connectionEvents';
import { clockChanged } from '@/state/access/clock';
import { matchReports } from '@/state/access/matchReports';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';

/** An appliance that is back online reports its state within this time, in ms. */
const STATE_REPORT_MS = 30_000;

/** The cloud reports that an appliance is online at most this long after the appliance's first message, in ms. */
const ARRIVAL_MS = 5000;

const links = ['is_wifi_connected', 'is_bt_connected'] as const;
type Link = (typeof links)[number];

interface Presence {
  isHere: boolean;
  /** When the link was connected or lost, in ms. */
  since: number;
  /**
   * When the app saw the appliance go offline before, in ms. Undefined if the app or the phone was away instead. Also
   * undefined for Bluetooth, where it is unclear which of the two went away.
   */
  wentAt?: number;
  /**
   * Whether the app asks the hub for its cooks when this link is connected again. The phone may sleep before the answer
   * arrives.
   */
  isAsked?: boolean;
}

/** The links of each appliance, by its id. */
const presences = new Map<string, Partial<Record<Link, Presence>>>();

/** Times of an appliance's messages through the cloud. Messages over Bluetooth don't count. */
interface MessageTimes {
  at: number;
  /** When the appliance last sent a message after a silence, in ms. */
  againAt: number;
}

/** Times of the latest messages, keyed by the appliance's id. */
const messageTimes = new Map<string, MessageTimes>();

/** When the phone may last have missed messages from the cloud, in ms. */
let missedAt = 0;

/** When the app last started to ask all appliances for their state, in ms. */
let lastRefreshAt = 0;

/**
 * Returns when the app last started to ask all appliances for their state, in ms. Earlier reports may be out of date,
 * as the phone was away since.
 */
export const getLastRefreshAt = () => lastRefreshAt;

/** Appliances that haven't reported anything since `lastRefreshAt`, although a worker has waited for their report. */
export const unresponsiveDevices = new Set<string>();

/**
 * Records that the phone was disconnected from the cloud. Even during a disconnection that was too short to be noticed,
 * it may have missed messages.
 */
export function storeCloudDisconnection(): void {
  missedAt = Date.now();
  for (const presence of presences.values()) delete presence.is_wifi_connected;
}

function listPresent(deviceId: string, silentMs = 0): Presence[] {
  const { is_bt_connected: bluetooth, is_wifi_connected: wifi } = presences.get(deviceId) ?? {};
  // Whether nothing arrives through the cloud. Then only the hub's Bluetooth connection counts.
  const { at: heardAt = Date.now(), againAt = 0 } = messageTimes.get(deviceId) ?? {};
  const isCloudSilent =
    Math.max(silentMs, Date.now() - heardAt) > HUB_REPORT_INTERVAL_MS ||
    Date.now() - againAt < ARRIVAL_MS ||
    !['Connected', undefined].includes(getConnectionState());
  // Whether the hub has come back over Wi-Fi since its last report. Then it was offline, even if the phone hasn't
  // noticed yet that Bluetooth was disconnected, too.
  const hasReturned = !!wifi?.isHere && wifi.wentAt !== undefined && Date.now() - wifi.since < silentMs;
  if (bluetooth?.isHere && isCloudSilent && !hasReturned) return [bluetooth];
  // Assume that the appliance is online if the cloud hasn't reported that yet. The appliance's first message may come
  // earlier.
  const assumed: Presence = { isHere: true, since: missedAt };
  return Object.values<Presence>({ is_wifi_connected: assumed, ...presences.get(deviceId) }).filter(
    ({ isHere }) => isHere,
  );
}

/**
 * Returns the links over which an appliance may be reporting. If all known links are lost, the appliance is just coming
 * back: its report may arrive before the phone has recorded the link.
 */
function listSpeaking(deviceId: string, now: number, silentMs: number): Presence[] {
  const links = presences.get(deviceId) ?? {};
  const known = Object.values<Presence>(links);
  if (known.length === 0 || known.some(({ isHere }) => isHere)) return listPresent(deviceId, silentMs);
  return [{ isHere: true, since: now, wentAt: links.is_wifi_connected?.since }];
}

interface Report {
  deviceId: string;
  device?: DeviceRecord;
}

const findChanges = ({ deviceId, device = {} }: Report): Link[] =>
  links.filter((link) => link in device && !!device[link] !== presences.get(deviceId)?.[link]?.isHere);

interface ReconnectOptions {
  /** If true, only appliances count that the app has seen going offline. */
  wasSeenDisconnecting?: boolean;
  /**
   * When the appliance last reported the cook or the link that it no longer has, in ms. If the appliance was already
   * back by then, someone has ended it.
   */
  knewAt?: number;
}

/** A gap between an appliance's last report about a cook and its current report. */
export interface ReportGap {
  /**
   * Whether the appliance or the phone was offline. The appliance only counts if its reports came until it went
   * offline.
   */
  by: 'appliance' | 'phone';
  /** When the appliance went offline, in ms. */
  wentAt?: number;
}

/**
 * Returns the gap in which the phone may have missed the end of a cook. `lastHeardAt` is the time of the appliance's
 * last report about the cook. Undefined if there is no gap.
 */
export function findReportGap(deviceId: string, now: number, lastHeardAt?: number): ReportGap | undefined {
  const knewAt = lastHeardAt ?? 0;
  const silentMs = now - (lastHeardAt ?? now);
  const present = listSpeaking(deviceId, now, silentMs);
  // Whether the appliance has sent no report for a long time. If the phone was away, the first report may take longer
  // than usual.
  const isSilent = silentMs > MAX_REPORT_INTERVAL_MS;
  const returned = present.filter(
    ({ since, wentAt, isAsked }) =>
      knewAt <= since && (isAsked || now - since < STATE_REPORT_MS || (isSilent && wentAt === undefined)),
  );
  const departures = returned
    .flatMap(({ wentAt }) => wentAt ?? [])
    // Leave out links that were lost before the appliance's last report: another link was working then. Also leave out
    // links that were lost long after that report: the phone had already been away.
    .filter(
      (wentAt) =>
        knewAt <= wentAt && (lastHeardAt === undefined || wentAt - lastHeardAt < MAX_REPORT_INTERVAL_MS),
    );
  if (departures.length > 0) return { by: 'appliance', wentAt: Math.min(...departures) };
  return returned.length > 0 && returned.length === present.length ? { by: 'phone' } : undefined;
}

/**
 * Whether an appliance or the app has come back a moment ago. If the appliance no longer has its cook then, the cook
 * was lost, and nobody has ended it.
 */
export function hasJustReconnected(
  deviceId: string,
  now: number,
  { wasSeenDisconnecting = false, knewAt = 0 }: ReconnectOptions = {},
): boolean {
  const present = listPresent(deviceId);
  // A hub wasn't away if one of its two links was connected all the time.
  return (
    present.every(({ since }) => now - since < STATE_REPORT_MS && knewAt <= since) &&
    present.some(({ wentAt }) => wentAt !== undefined || !wasSeenDisconnecting)
  );
}

/** Whether an appliance has connected to the cloud so recently that the cloud may not have reported it yet. */
export function isJustConnecting(deviceId: string, now: number): boolean {
  const { since = missedAt } = presences.get(deviceId)?.is_wifi_connected ?? {};
  return now - since < ARRIVAL_MS;
}

/**
 * Adjusts all times to a change of the phone's clock. Otherwise an appliance that came back an hour ago could seem to
 * have just returned.
 */
function shiftTimes({ payload: changeMs }: ReturnType<typeof clockChanged>): void {
  missedAt += changeMs;
  lastRefreshAt += changeMs;
  for (const times of messageTimes.values()) {
    times.at += changeMs;
    times.againAt += changeMs;
  }
  for (const presence of [...presences.values()].flatMap(Object.values<Presence>)) {
    presence.since += changeMs;
    if (presence.wentAt !== undefined) presence.wentAt += changeMs;
  }
}

export function* trackReconnections(): SagaGenerator<void> {
  presences.clear();
  messageTimes.clear();
  missedAt = 0;
  lastRefreshAt = 0;
  unresponsiveDevices.clear();
  yield* takeEvery(clockChanged, shiftTimes);
  yield* takeEvery([wifiActionCreators.connectClient, wifiActionCreators.checkAllDevicesStatus], () => {
    lastRefreshAt = Date.now();
    unresponsiveDevices.clear();
  });
  yield* takeEvery(wifiActionCreators.notify, ({ payload }) => {
    const at = Date.now();
    const before = messageTimes.get(payload.deviceId) ?? { at, againAt: 0 };
    messageTimes.set(payload.deviceId, {
      at,
      againAt: at - before.at > HUB_REPORT_INTERVAL_MS ? at : before.againAt,
    });
  });
  const { match } = deviceActionCreators.updateDevice;
  const ofLinks = matchReports(match, (_state, report) => findChanges(report).length > 0);
  yield* takeEvery(ofLinks, ({ payload }) => {
    const { deviceId, device } = payload;
    const known = presences.get(deviceId);
    const since = Date.now();
    const changes = findChanges(payload).map((link) => [
      link,
      {
        isHere: !!device?.[link],
        since,
        ...(link === 'is_wifi_connected' ? { wentAt: known?.[link]?.since } : { isAsked: true }),
      },
    ]);
    presences.set(deviceId, { ...known, ...Object.fromEntries(changes) });
  });
  let isCutOff = false;
  yield* takeEvery(wifiActionCreators.setWifiState, ({ payload: { clientStatus } }) => {
    if (clientStatus === undefined) return;
    const wasCutOff = isCutOff;
    isCutOff = clientStatus !== ClientStatus.CONNECTED;
    // Also record a disconnection while a connection is being made: the phone may get a first message, and miss the
    // next ones.
    if (isCutOff || wasCutOff) storeCloudDisconnection();
  });
}
