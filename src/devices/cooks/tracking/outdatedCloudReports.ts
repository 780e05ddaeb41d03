import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { isCompleteList, markIncomplete } from '@/cloud/removeNulls';
import { asList } from '@/devices/protocol/cloud/fields';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { HubSession } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { DecodedApplianceReport } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/*
 * A nearby hub reports its cooks over Bluetooth at once. On a slow connection, the same report comes through the cloud
 * some seconds later, and would replace newer values. So this file drops such outdated values. Both kinds of reports
 * include the time of the hub's clock, which may be wrong. All times in this file are from that clock, in seconds.
 */

/**
 * A report through the cloud is at most this late. If it seems to be older, the hub's clock was set back, and the
 * report counts.
 */
const LATE_SEC = 600;

/** What a hub has reported over Bluetooth, and when. */
interface BluetoothReports {
  /** The latest known time of the hub. */
  now: number;
  /** For each cook, by its id: when each of its fields was last reported. */
  cooks: Map<string, Record<string, number>>;
  /** When the hub last sent the list of all its cooks. */
  listedAt?: number;
}

const bluetoothReports = new Map<string, BluetoothReports>();

const isOutdated = (reportedAt: number, knownAt = Number.NEGATIVE_INFINITY) =>
  reportedAt <= knownAt && knownAt - reportedAt < LATE_SEC;

/**
 * Stores the hub's time, which comes with the reading of a probe. Ignores an earlier time, because it comes with the
 * old reading of a disconnected probe.
 */
function storeHubTime({ payload }: ReturnType<typeof bluetoothActionCreators.followList>): void {
  const { deviceId, update, values } = payload;
  const time = update === 'probe_data' && Number(asList(values)[0]?.time_stamp);
  if (!time) return;
  const reports = bluetoothReports.get(deviceId);
  if (!reports) bluetoothReports.set(deviceId, { now: time, cooks: new Map() });
  else if (!isOutdated(time, reports.now)) reports.now = time;
}

const idsOf = (sessions: readonly HubSession[]) => sessions.map(({ session_id }) => String(session_id));

function storeReport({ payload }: ReturnType<typeof processActionCreators.notify>): void {
  const { deviceId, device, session, sessions } = payload;
  const reports = bluetoothReports.get(deviceId);
  // Ignore reports through the cloud. Only they include `device`.
  if (!reports || device) return;
  const { now, cooks } = reports;
  for (const cook of sessions ?? (session ? [session] : [])) {
    const id = String(cook.session_id);
    const fieldTimes = Object.keys(cook).map((name) => [name, now]);
    cooks.set(id, { ...cooks.get(id), ...Object.fromEntries(fieldTimes) });
  }
  if (!sessions) return;
  reports.listedAt = now;
  const ids = idsOf(sessions);
  for (const id of cooks.keys()) if (!ids.includes(id)) cooks.delete(id);
}

export function* storeBluetoothReports(): SagaGenerator<void> {
  bluetoothReports.clear();
  yield* takeEvery(bluetoothActionCreators.followList, storeHubTime);
  yield* takeEvery(processActionCreators.notify, storeReport);
}

interface CloudReport extends Pick<DecodedApplianceReport, 'deviceId' | 'session' | 'sessions'> {
  reportedAt: number | undefined;
}

/** Returns a hub's report through the cloud, without anything that the hub has reported over Bluetooth since. */
export function dropOutdatedFields(state: RootState, { deviceId, reportedAt, ...report }: CloudReport) {
  const reports = bluetoothReports.get(deviceId);
  if (!reports || reportedAt === undefined) return report;
  const { session, sessions } = report;
  const { cooks, listedAt } = reports;
  const isReportedSince = (id: string, name = 'session_id') => isOutdated(reportedAt, cooks.get(id)?.[name]);
  const update = (cook: HubSession): HubSession[] => {
    const id = String(cook.session_id);
    // Leave out a cook that has ended since the report.
    if (!isReportedSince(id) && isOutdated(reportedAt, listedAt)) return [];
    const currentFields = Object.entries(cook).filter(
      ([name]) => name === 'session_id' || !isReportedSince(id, name),
    );
    return [Object.fromEntries(currentFields)];
  };
  if (!sessions) return { session: session && update(session)[0] };

  const ids = idsOf(sessions);
  const known = Object.keys(uniqueProcessesSelector(state));
  const newIds = known.filter((id) => isReportedSince(id) && !ids.includes(id));
  const list = [...sessions.flatMap(update), ...newIds.map((session_id): HubSession => ({ session_id }))];
  if (!isCompleteList(sessions)) markIncomplete(list);
  return { sessions: list };
}
