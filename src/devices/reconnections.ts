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

/**
 * A time in which the phone received no reports from an appliance, because one of the two was offline. `lostAt` is when
 * the appliance lost its link, in ms.
 */
export type ReportGap = { by: 'appliance'; lostAt: number } | { by: 'phone' };

interface ConnectedLink {
  isConnected: true;
  connectedAt: number;
  /**
   * Who was offline before. For Bluetooth this is unclear: the user may have carried the phone out of range. It then
   * counts as the phone.
   */
  gapBefore: ReportGap;
  /**
   * Whether the app asks the hub for its cooks when this link is connected again. The phone may sleep before the answer
   * arrives, so the first report may come late.
   */
  isHubAsked?: boolean;
}

interface LostLink {
  isConnected: false;
  lostAt: number;
}

type Link = ConnectedLink | LostLink;

const linkNames = ['is_wifi_connected', 'is_bt_connected'] as const;
type LinkName = (typeof linkNames)[number];

/** The links whose state is known, keyed by the appliance's id. */
const links = new Map<string, Partial<Record<LinkName, Link>>>();

/** Times of an appliance's messages through the cloud. Messages over Bluetooth don't count. */
interface MessageTimes {
  latestAt: number;
  /** When the appliance last sent a message after a silence. */
  resumedAt: number;
}

const messageTimes = new Map<string, MessageTimes>();

/** When the phone was last disconnected from the cloud, and may have missed messages. */
let phoneOfflineAt = 0;

/**
 * Records that the phone was disconnected from the cloud, however briefly. It may have missed messages, so it no longer
 * knows which appliances are online.
 */
export function storeCloudDisconnection(): void {
  phoneOfflineAt = Date.now();
  for (const known of links.values()) delete known.is_wifi_connected;
}

/**
 * Returns an appliance's link to the cloud. If the cloud hasn't reported yet whether the appliance is online, assume
 * that it is: its first message may come earlier.
 */
const getWifiLink = (deviceId: string): Link =>
  links.get(deviceId)?.is_wifi_connected ?? {
    isConnected: true,
    connectedAt: phoneOfflineAt,
    gapBefore: { by: 'phone' },
  };

/** Whether nothing arrives from an appliance through the cloud, or its messages have only just resumed. */
function isCloudSilent(deviceId: string, silentMs: number): boolean {
  const now = Date.now();
  const { latestAt = now, resumedAt = 0 } = messageTimes.get(deviceId) ?? {};
  return (
    Math.max(silentMs, now - latestAt) > HUB_REPORT_INTERVAL_MS ||
    now - resumedAt < ARRIVAL_MS ||
    !['Connected', undefined].includes(getConnectionState())
  );
}

/**
 * Returns the connected links over which an appliance's reports arrive. `silentMs` is the time since its last report
 * about a cook.
 */
function listWorkingLinks(deviceId: string, silentMs = 0): ConnectedLink[] {
  const wifi = getWifiLink(deviceId);
  const bluetooth = links.get(deviceId)?.is_bt_connected;
  // Whether the hub has come back over Wi-Fi since its last report. Then it was offline, even if the phone hasn't
  // noticed yet that Bluetooth was disconnected, too.
  const hasReturned =
    wifi.isConnected && wifi.gapBefore.by === 'appliance' && Date.now() - wifi.connectedAt < silentMs;
  if (bluetooth?.isConnected && isCloudSilent(deviceId, silentMs) && !hasReturned) return [bluetooth];
  return [wifi, bluetooth].flatMap((link) => (link?.isConnected ? link : []));
}

/** Returns the gap that ends when a link is connected. `previous` is the state of the link until then. */
const getGapAfter = (previous: Link | undefined): ReportGap =>
  previous && !previous.isConnected ? { by: 'appliance', lostAt: previous.lostAt } : { by: 'phone' };

/**
 * Returns the links over which an appliance may have sent its current report. If all known links are lost, the
 * appliance is just coming back: its report may arrive before the phone has recorded the link.
 */
function listReportingLinks(deviceId: string, now: number, silentMs: number): ConnectedLink[] {
  const known = links.get(deviceId) ?? {};
  const states = Object.values<Link>(known);
  if (states.length === 0 || states.some(({ isConnected }) => isConnected))
    return listWorkingLinks(deviceId, silentMs);
  return [{ isConnected: true, connectedAt: now, gapBefore: getGapAfter(known.is_wifi_connected) }];
}

/**
 * Returns the gap in which the phone may have missed the end of a cook. `lastReportAt` is the time of the appliance's
 * last report about the cook. Undefined if there is no gap.
 */
export function findReportGap(deviceId: string, now: number, lastReportAt?: number): ReportGap | undefined {
  const silentMs = now - (lastReportAt ?? now);
  const reportingLinks = listReportingLinks(deviceId, now, silentMs);
  const { latestAt = now } = messageTimes.get(deviceId) ?? {};
  // Links over which the current report may be the first. If the phone was offline, the first report may take longer
  // than usual. If a hub reports over Bluetooth that its Wi-Fi is connected, nothing may have arrived over Wi-Fi yet.
  const newLinks = reportingLinks.filter(
    ({ connectedAt, gapBefore, isHubAsked }) =>
      (lastReportAt ?? 0) <= connectedAt &&
      (isHubAsked ||
        now - connectedAt < STATE_REPORT_MS ||
        latestAt < connectedAt ||
        (gapBefore.by === 'phone' && silentMs > MAX_REPORT_INTERVAL_MS)),
  );
  // The appliance's gap only counts if its reports came until then. If the link was lost before the last report,
  // another link was working. If it was lost long after the last report, the phone had already been offline.
  const gapOfAppliance = newLinks
    .map(({ gapBefore }) => gapBefore)
    .find(
      (gap) =>
        gap.by === 'appliance' &&
        (lastReportAt === undefined ||
          (lastReportAt <= gap.lostAt && gap.lostAt - lastReportAt < MAX_REPORT_INTERVAL_MS)),
    );
  if (gapOfAppliance) return gapOfAppliance;
  return newLinks.length > 0 && newLinks.length === reportingLinks.length ? { by: 'phone' } : undefined;
}

interface ReconnectOptions {
  /** Whether to return false if the app hasn't seen the appliance go offline. */
  wasSeenDisconnecting?: boolean;
  /**
   * When the appliance last reported the cook or the link that it no longer has, in ms. If the appliance was already
   * back by then, someone has ended it.
   */
  lastReportAt?: number;
}

/**
 * Whether an appliance or the app has come back a moment ago. If the appliance no longer has its cook then, the cook
 * was lost, and nobody has ended it.
 */
export function hasJustReconnected(
  deviceId: string,
  now: number,
  { wasSeenDisconnecting = false, lastReportAt = 0 }: ReconnectOptions = {},
): boolean {
  const workingLinks = listWorkingLinks(deviceId);
  // A hub wasn't away if one of its two links was connected all the time.
  return (
    workingLinks.every(
      ({ connectedAt }) => now - connectedAt < STATE_REPORT_MS && lastReportAt <= connectedAt,
    ) && workingLinks.some(({ gapBefore }) => gapBefore.by === 'appliance' || !wasSeenDisconnecting)
  );
}

/** Whether an appliance has connected to the cloud so recently that the cloud may not have reported it yet. */
export function isJustConnecting(deviceId: string, now: number): boolean {
  const wifi = getWifiLink(deviceId);
  return wifi.isConnected && now - wifi.connectedAt < ARRIVAL_MS;
}

/**
 * Adjusts all times to a change of the phone's clock. Otherwise an appliance that came back an hour ago could seem to
 * have just returned.
 */
function shiftTimes({ payload: changeMs }: ReturnType<typeof clockChanged>): void {
  phoneOfflineAt += changeMs;
  for (const times of messageTimes.values()) {
    times.latestAt += changeMs;
    times.resumedAt += changeMs;
  }
  for (const link of [...links.values()].flatMap(Object.values<Link>)) {
    if (!link.isConnected) {
      link.lostAt += changeMs;
      continue;
    }
    link.connectedAt += changeMs;
    if (link.gapBefore.by === 'appliance') link.gapBefore.lostAt += changeMs;
  }
}

interface Report {
  deviceId: string;
  device?: DeviceRecord;
}

const findChanges = ({ deviceId, device = {} }: Report): LinkName[] =>
  linkNames.filter((name) => name in device && !!device[name] !== links.get(deviceId)?.[name]?.isConnected);

function storeChanges(report: Report): void {
  const now = Date.now();
  const known = links.get(report.deviceId);
  const changes = findChanges(report).map((name): [LinkName, Link] => {
    if (!report.device?.[name]) return [name, { isConnected: false, lostAt: now }];
    const link = { isConnected: true, connectedAt: now } as const;
    return name === 'is_wifi_connected'
      ? [name, { ...link, gapBefore: getGapAfter(known?.[name]) }]
      : [name, { ...link, gapBefore: { by: 'phone' }, isHubAsked: true }];
  });
  links.set(report.deviceId, { ...known, ...Object.fromEntries(changes) });
}

function storeMessageTime(deviceId: string): void {
  const now = Date.now();
  const { latestAt = now, resumedAt = 0 } = messageTimes.get(deviceId) ?? {};
  messageTimes.set(deviceId, {
    latestAt: now,
    resumedAt: now - latestAt > HUB_REPORT_INTERVAL_MS ? now : resumedAt,
  });
}

export function* trackReconnections(): SagaGenerator<void> {
  links.clear();
  messageTimes.clear();
  phoneOfflineAt = 0;
  yield* takeEvery(clockChanged, shiftTimes);
  yield* takeEvery(wifiActionCreators.notify, ({ payload }) => storeMessageTime(payload.deviceId));
  const { match } = deviceActionCreators.updateDevice;
  const ofLinks = matchReports(match, (_state, report) => findChanges(report).length > 0);
  yield* takeEvery(ofLinks, ({ payload }) => storeChanges(payload));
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
