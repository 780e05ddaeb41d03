import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { HUB_REPORT_MS, SILENT_MS } from '@/base/catalogue/reportPace';
import { getConnectionState } from '@/devices/iot/connectionEvents';
import { clockSet } from '@/state/access/clock';
import { concerning } from '@/state/access/concerning';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';

/** An appliance that is back says within so long what it does. */
const NEWS_MS = 30_000;

/** The cloud says at the latest so long after an appliance's first word that it is there. */
const ARRIVAL_MS = 5000;

const links = ['is_wifi_connected', 'is_bt_connected'] as const;
type Link = (typeof links)[number];

interface Presence {
  isHere: boolean;
  /** In ms. */
  since: number;
  /**
   * When the app saw it go before, in ms. Nothing where it is the app that has come back, or the phone; by Bluetooth it can't
   * be told which of the two has gone.
   */
  wentAt?: number;
  /** The phone asks a hub for its cooks as soon as it is back, and may sleep before it hears the answer. */
  isAsked?: boolean;
}

/** By appliance and link. */
const presences = new Map<string, Partial<Record<Link, Presence>>>();

/** When an appliance last spoke through the cloud, in ms. Its cook may also be followed over Bluetooth. */
interface Heard {
  at: number;
  /** When it last did so after a silence. */
  againAt: number;
}

/** By appliance. */
const heard = new Map<string, Heard>();

/** When the phone last missed what appliances told the cloud, in ms. */
let missedAt = 0;

/** When the app last began to ask all appliances how they are, in ms. */
let askedAt = 0;

/** What appliances said before that may no longer hold: the phone was away since. */
export const getAskedAt = () => askedAt;

/** Appliances that somebody has waited for since then, in vain. */
export const silentDevices = new Set<string>();

/** The phone was away from the cloud, be it too shortly for anybody to call that lost: what happened at home is news. */
export function noteGap(): void {
  missedAt = Date.now();
  for (const presence of presences.values()) delete presence.is_wifi_connected;
}

function listPresent(deviceId: string, silentMs = 0): Presence[] {
  const { is_bt_connected: bluetooth, is_wifi_connected: wifi } = presences.get(deviceId) ?? {};
  // While the cloud carries nothing, a hub speaks by Bluetooth alone.
  const { at: heardAt = Date.now(), againAt = 0 } = heard.get(deviceId) ?? {};
  const isCloudSilent =
    Math.max(silentMs, Date.now() - heardAt) > HUB_REPORT_MS ||
    Date.now() - againAt < ARRIVAL_MS ||
    !['Connected', undefined].includes(getConnectionState());
  // One that has come back by Wi-Fi since its last word was away, though the phone may not have noticed that by Bluetooth yet.
  const isBack = !!wifi?.isHere && wifi.wentAt !== undefined && Date.now() - wifi.since < silentMs;
  if (bluetooth?.isHere && isCloudSilent && !isBack) return [bluetooth];
  // An appliance's first word may come before the cloud says that it is there.
  const unsaid: Presence = { isHere: true, since: missedAt };
  return Object.values<Presence>({ is_wifi_connected: unsaid, ...presences.get(deviceId) }).filter(
    ({ isHere }) => isHere,
  );
}

/**
 * What an appliance says may come before the phone has noted the link by which it says so: where all links that are known have gone, it
 * is back just now.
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

interface Returned {
  /** Only after the app has seen it go. */
  wasSeenGoing?: boolean;
  /** When it last said that it still knew, in ms: what it has known since it is back, somebody has ended. */
  knewAt?: number;
}

/** Between what an appliance last said of a cook, and what it says now. */
export interface Gap {
  /** Which of them was away: an appliance only when it was heard until it went. */
  by: 'appliance' | 'phone';
  /** In ms, of an appliance. */
  wentAt?: number;
}

/** Whether the phone has missed what became of a cook that its appliance last knew at that time. */
export function findGap(deviceId: string, now: number, lastHeardAt?: number): Gap | undefined {
  const knewAt = lastHeardAt ?? 0;
  const silentMs = now - (lastHeardAt ?? now);
  const present = listSpeaking(deviceId, now, silentMs);
  // Where the phone was away, the first word may take longer than it should.
  const isSilent = silentMs > SILENT_MS;
  const returned = present.filter(
    ({ since, wentAt, isAsked }) =>
      knewAt <= since && (isAsked || now - since < NEWS_MS || (isSilent && wentAt === undefined)),
  );
  const departures = returned
    .flatMap(({ wentAt }) => wentAt ?? [])
    // What it said after that came by a link that stands. When its last word came long before, the phone had been away already.
    .filter((wentAt) => knewAt <= wentAt && (lastHeardAt === undefined || wentAt - lastHeardAt < SILENT_MS));
  if (departures.length > 0) return { by: 'appliance', wentAt: Math.min(...departures) };
  return returned.length > 0 && returned.length === present.length ? { by: 'phone' } : undefined;
}

/** Whether an appliance has come back a moment ago, or the app has: what it has forgotten by then, nobody took from it. */
export function hasJustReturned(
  deviceId: string,
  now: number,
  { wasSeenGoing = false, knewAt = 0 }: Returned = {},
): boolean {
  const present = listPresent(deviceId);
  // A hub that is heard over one link all the time hasn't been away when the other one comes back.
  return (
    present.every(({ since }) => now - since < NEWS_MS && knewAt <= since) &&
    present.some(({ wentAt }) => wentAt !== undefined || !wasSeenGoing)
  );
}

/** Whether an appliance came to the cloud so short a time ago that the cloud may only now say so. */
export function isArriving(deviceId: string, now: number): boolean {
  const { since = missedAt } = presences.get(deviceId)?.is_wifi_connected ?? {};
  return now - since < ARRIVAL_MS;
}

/** An appliance that came back an hour ago by the old time would else have come back just now. */
function moveAlong({ payload: setBy }: ReturnType<typeof clockSet>): void {
  missedAt += setBy;
  askedAt += setBy;
  for (const word of heard.values()) {
    word.at += setBy;
    word.againAt += setBy;
  }
  for (const presence of [...presences.values()].flatMap(Object.values<Presence>)) {
    presence.since += setBy;
    if (presence.wentAt !== undefined) presence.wentAt += setBy;
  }
}

/** Notes which appliances come back. */
export function* followReturns(): SagaGenerator<void> {
  presences.clear();
  heard.clear();
  missedAt = 0;
  askedAt = 0;
  silentDevices.clear();
  yield* takeEvery(clockSet, moveAlong);
  yield* takeEvery([wifiActionCreators.connectClient, wifiActionCreators.checkAllDevicesStatus], () => {
    askedAt = Date.now();
    silentDevices.clear();
  });
  yield* takeEvery(wifiActionCreators.notify, ({ payload }) => {
    const at = Date.now();
    const before = heard.get(payload.deviceId) ?? { at, againAt: 0 };
    heard.set(payload.deviceId, { at, againAt: at - before.at > HUB_REPORT_MS ? at : before.againAt });
  });
  const { match } = deviceActionCreators.updateDevice;
  const ofLinks = concerning(match, (_state, report) => findChanges(report).length > 0);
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
    // A link that is being made may carry a first word, and nothing more until it stands.
    if (isCutOff || wasCutOff) noteGap();
  });
}
