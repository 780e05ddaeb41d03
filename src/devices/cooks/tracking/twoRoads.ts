import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { isWhole, noteGaps } from '@/cloud/soundLists';
import { asList } from '@/devices/protocol/cloud/fields';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { HubSession } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { ApplianceUpdate } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/*
 * A hub that is near says at once how its cooks are, and on a slow line the cloud says some seconds later how they were. Which word is newer,
 * the hub's own clock tells: both roads bring its time, and it needn't be right. All times here are by it, in seconds.
 */

/** So late may the cloud's word come. One that seems older is of a hub whose clock was set back. */
const LATE_SEC = 600;

/** What a hub has told over Bluetooth, and when. */
interface Word {
  /** Its newest time that is known. */
  now: number;
  /** The fields of each cook. */
  cooks: Map<string, Record<string, number>>;
  /** The list of all its cooks. */
  listedAt?: number;
}

const words = new Map<string, Word>();

const isOvertaken = (saidAt: number, knownAt = Number.NEGATIVE_INFINITY) =>
  saidAt <= knownAt && knownAt - saidAt < LATE_SEC;

/** A reading has the hub's time with it; that of a probe that the hub has lost may be an old one. */
function noteTime({ payload }: ReturnType<typeof bluetoothActionCreators.followList>): void {
  const { deviceId, update, values } = payload;
  const time = update === 'probe_data' && Number(asList(values)[0]?.time_stamp);
  if (!time) return;
  const word = words.get(deviceId);
  if (!word) words.set(deviceId, { now: time, cooks: new Map() });
  else if (!isOvertaken(time, word.now)) word.now = time;
}

const idsOf = (sessions: readonly HubSession[]) => sessions.map(({ session_id }) => String(session_id));

function noteWord({ payload }: ReturnType<typeof processActionCreators.notify>): void {
  const { deviceId, device, session, sessions } = payload;
  const word = words.get(deviceId);
  // Only the cloud's reports have the hub's record with them.
  if (!word || device) return;
  const { now, cooks } = word;
  for (const cook of sessions ?? (session ? [session] : [])) {
    const id = String(cook.session_id);
    const told = Object.keys(cook).map((name) => [name, now]);
    cooks.set(id, { ...cooks.get(id), ...Object.fromEntries(told) });
  }
  if (!sessions) return;
  word.listedAt = now;
  const ids = idsOf(sessions);
  for (const id of cooks.keys()) if (!ids.includes(id)) cooks.delete(id);
}

/** Notes what hubs tell over Bluetooth, and when. */
export function* followBluetooth(): SagaGenerator<void> {
  words.clear();
  yield* takeEvery(bluetoothActionCreators.followList, noteTime);
  yield* takeEvery(processActionCreators.notify, noteWord);
}

interface CloudWord extends Pick<ApplianceUpdate, 'deviceId' | 'session' | 'sessions'> {
  saidAt: number | undefined;
}

/** What the cloud says of a hub's cooks, but for what the hub has told over Bluetooth since. */
export function bringUpToDate(state: RootState, { deviceId, saidAt, ...report }: CloudWord) {
  const word = words.get(deviceId);
  if (!word || saidAt === undefined) return report;
  const { session, sessions } = report;
  const { cooks, listedAt } = word;
  const isToldSince = (id: string, name = 'session_id') => isOvertaken(saidAt, cooks.get(id)?.[name]);
  const update = (cook: HubSession): HubSession[] => {
    const id = String(cook.session_id);
    // It is over since.
    if (!isToldSince(id) && isOvertaken(saidAt, listedAt)) return [];
    const news = Object.entries(cook).filter(([name]) => name === 'session_id' || !isToldSince(id, name));
    return [Object.fromEntries(news)];
  };
  if (!sessions) return { session: session && update(session)[0] };

  const ids = idsOf(sessions);
  const known = Object.keys(uniqueProcessesSelector(state));
  const begun = known.filter((id) => isToldSince(id) && !ids.includes(id));
  const list = [...sessions.flatMap(update), ...begun.map((session_id): HubSession => ({ session_id }))];
  if (!isWhole(sessions)) noteGaps(list);
  return { sessions: list };
}
