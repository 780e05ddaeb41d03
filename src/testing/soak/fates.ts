import { isAnyOf } from '@reduxjs/toolkit';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { CookFate } from '@/state/process/fate';
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import type { Fields } from '../../../simulator/appliances/appliance';
import type { Home } from './home';
import { listCooks, type Machine, type RealCook } from './places';

/** How the phone's owner cooks something. */
type Way = 'byHand' | 'document' | 'recipe';

/** What people must hear when a cook of theirs has really come to this end, and what they may hear. */
interface News {
  /** Those who don't see it for themselves. */
  due: readonly Way[];
  /** The alerts that are true then. */
  words: readonly string[];
}

const recipes: readonly Way[] = ['document', 'recipe'];
const noWords: News = { due: [], words: [] };
/** True however it ended. */
const unclear = ['cook_unclear', 'step_unclear'];
const stopped = ['cook_stopped', 'step_stopped', 'gc_unlink_error', 'th_gc_terminated_no_session'];
const lost = ['cook_interrupted', 'power_lost'];

const news: Readonly<Record<CookFate, News>> = {
  [CookFate.NotBegun]: noWords,
  // The phone may have been away, and the oven has put its cook away since.
  [CookFate.Done]: { due: [], words: unclear },
  // The oven says why.
  [CookFate.GivenUp]: { due: [], words: unclear },
  [CookFate.EndedHere]: noWords,
  // A person who ends what was set by hand stands before the food.
  [CookFate.Ended]: { due: recipes, words: [...stopped, ...unclear] },
  [CookFate.Replaced]: {
    due: recipes,
    words: ['cook_replaced', 'step_replaced', ...stopped, ...unclear],
  },
  // A recipe's page says it.
  [CookFate.AccessOver]: { due: ['byHand', 'document'], words: ['access_ended'] },
  [CookFate.Lost]: { due: ['byHand', ...recipes], words: [...lost, ...unclear] },
  // What a phone may say that has missed the end, whatever that was.
  [CookFate.Unknown]: { due: [], words: [...lost, ...unclear, 'access_ended'] },
};

const allNews = new Set(Object.values(news).flatMap(({ words }) => words));

/** What becomes of a cook that somebody ends. */
const fateOfEnded: Readonly<Record<RealCook['stage'], CookFate | undefined>> = {
  waiting: CookFate.NotBegun,
  cooking: undefined,
  failed: CookFate.GivenUp,
  over: CookFate.Done,
};

/** After these ends the food wasn't done: a person who finds another cook there takes it for the reason. */
const replaceable: readonly CookFate[] = [CookFate.Ended, CookFate.Lost, CookFate.GivenUp];

/** Closer to its end a cook may have come to it by itself, for all that the phone can tell when the appliance is back. */
const NEARLY_DONE_SEC = 300;

/** Whether a guided recipe of this phone goes on with which the appliance has cooked that. */
const isOfRecipe = ({ GuidedCooking }: RootState, deviceId: string, cookId: string): boolean =>
  Object.entries(GuidedCooking.guidedSessions).some(([guidedId, { connectedDevices }]) => {
    const linked = connectedDevices?.[deviceId];
    return !!linked && [guidedId, String(linked.sessionId)].includes(cookId);
  });

/**
 * The way in which a person cooks who follows the cook on this phone, and has heard of it by that; nothing where nobody does.
 */
function findWay(state: RootState, { id: deviceId, kind }: Machine, cookId: string): Way | undefined {
  const { Device, Process } = state;
  const process = Process.uniqueProcesses[cookId];
  const { state: ovenState } = process?.applianceSession ?? {};
  const { session_id, operating_state } = Device.uniqueDevices[deviceId]?.state ?? {};
  // Before that, nobody has heard that somebody has set it going.
  const isHeard = {
    cooker: () => String(session_id) === cookId && operating_state !== OPERATING_STATE.PENDING_COOKING,
    oven: () => ovenState !== undefined && ovenState !== ApplianceSessionState.ATTENDED_BLOCK,
    hub: () => process?.deviceId === deviceId,
  };
  if (kind === 'dehydrator' || !isHeard[kind]()) return undefined;
  if (isDocumentRecord(process)) return process.guidedId ? 'document' : undefined;
  if (isOfRecipe(state, deviceId, cookId)) return 'recipe';
  return process && whoseCook(state, { deviceId, sessionId: cookId }) === 'phone' ? 'byHand' : undefined;
}

/** What a pot reports that has no cook. */
const potsAtRest: readonly number[] = [OPERATING_STATE.STANDBY, OPERATING_STATE.SLEEP, OPERATING_STATE.ERROR];

/** The cooks that an oven or a pot has by its report; nothing when that is about something else. */
export function listReported({
  device_state,
  cooking_sessions = [],
  state,
}: DeviceRecord): string[] | undefined {
  if (device_state !== undefined) return cooking_sessions.map(({ session_id }) => String(session_id));
  if (state?.operating_state === undefined) return undefined;
  // It keeps the id of what it has cooked.
  return potsAtRest.includes(state.operating_state) ? [] : [String(state.session_id)];
}

interface FollowedCook extends RealCook {
  /** When the phone could first know of it. */
  since: number;
  /** What a pot had complained of before: when it stops for the same reason again, that is no news. */
  oldError: number;
  /** When its food was to be done by what the phone has last heard. */
  plannedAt?: number;
  way?: Way;
  /** Its hub has found done food. The phone may take that for the last one's, and wait for the next. */
  isBegunDone: boolean;
}

interface End extends FollowedCook {
  machine: Machine;
  fate: CookFate;
  at: number;
  /** Somebody else has ended it, or taken its appliance. */
  isByOthers: boolean;
  /** When the phone heard again what the appliance does. */
  heardAt?: number;
  /** The phone has told of it. */
  isTold?: boolean;
  isJudged?: boolean;
}

/** A pot says so until somebody has put it right. */
const readError = (machine: Machine) => (machine.kind === 'cooker' ? machine.error : 0);

/** An appliance that came or went a moment ago may have forgotten its cook by itself, for all that the phone can tell. */
const RETURN_MS = 30_000;

/** A phone that is there hears of an end within so long. */
const REPORT_MS = 10_000;

/** So long a phone asks what became of a cook before it tells of that. */
const ASKING_MS = 15_000;

/** A person who ends a recipe doesn't wait for what its appliance loses by so much earlier or later. */
const WISH_MS = 15_000;

const timeOf = (at: number) => new Date(at).toISOString().slice(11, 19);

/** A person who hears so long after the food was to be done has eaten something else. */
const MEAL_MS = 6 * 3600_000;

/** An alert comes at the latest so long after the end of its cook. */
const MEMORY_MS = 24 * 3600_000;

/** Remembers what really becomes of each cook, and compares with it what people are told. */
export function createFateVerdict(home: Home) {
  const { getState, onAction, onStart, onWish, hubs, ovens, cookers, now, sleeps } = home;
  const machines: Machine[] = [...hubs, ...ovens, ...cookers];
  const known = new Map<Machine, FollowedCook[]>();
  let ends: End[] = [];
  const untrue: string[] = [];
  /** When people here have asked the app to end a cook, by its id. */
  const unwanted = new Map<string, number>();
  /** When people here have asked the app to end a recipe, by its appliance's id. */
  const leftAt = new Map<string, number>();
  /** When an appliance has last come into reach or gone, by its id. */
  const linkedAt = new Map<string, number>();
  /** The appliances that the phone may see. What a friend lends no longer cooks on all the same. */
  const accessible = new Set<Machine>();
  let areOthersActing = false;
  let isChanging = false;

  const isOurs = ({ id }: Machine) => id in getState().Device.uniqueDevices;

  function look(machine: Machine) {
    const before = known.get(machine) ?? [];
    const cooks = listCooks(machine).map((cook) => {
      // A recipe sends its step again under the same id, and then nobody has heard yet that somebody has set it going.
      const last = cook.stage === 'waiting' ? undefined : before.find(({ id }) => id === cook.id);
      const { way, since = now(), oldError = readError(machine), plannedAt } = last ?? {};
      const isBegunDone = last?.isBegunDone ?? (machine.kind === 'hub' && cook.left === 0);
      if (!isOurs(machine)) return { ...cook, since: now(), oldError, isBegunDone };
      const wayNow = last && (findWay(getState(), machine, cook.id) ?? way);
      return { ...cook, way: wayNow, since, oldError, plannedAt, isBegunDone };
    });
    known.set(machine, cooks);
    return { before, cooks };
  }

  /** Notes which cooks are gone, and what somebody cooks in their place. */
  function compare(machine: Machine, judge: (cook: RealCook) => CookFate) {
    const { before, cooks } = look(machine);
    const isNoLongerLent = !isOurs(machine) && accessible.delete(machine);
    if (isOurs(machine)) accessible.add(machine);
    for (const cook of before) {
      const isThere = cooks.some(({ id }) => id === cook.id);
      if (isThere && !isNoLongerLent) continue;
      const stage = cook.isBegunDone ? 'cooking' : cook.stage;
      const fate = fateOfEnded[stage] ?? (isThere ? CookFate.AccessOver : judge(cook));
      console.log('A cook is over:', { deviceId: machine.id, fate, ...cook });
      // A phone that hears only now hears of this failure, and of nothing that came before.
      if (fate === CookFate.GivenUp) {
        for (const end of ends) end.isTold ||= end.place === cook.place && !end.heardAt;
      }
      const heardAt = isThere ? now() : undefined;
      ends.push({ ...cook, machine, fate, at: now(), isByOthers: areOthersActing, heardAt });
    }
    // A person who goes on at this phone has seen what became of it.
    if (!areOthersActing) return;
    for (const { id, place } of cooks.filter((cook) => !before.some((other) => other.id === cook.id))) {
      const last = ends.findLast((end) => end.place === place);
      // The phone hears of the new one alone.
      if (last && replaceable.includes(last.fate) && last.id !== id && !last.heardAt) {
        last.fate = CookFate.Replaced;
      }
    }
  }

  const byItself = () => CookFate.Done;
  const byPeople = () => (areOthersActing ? CookFate.Ended : CookFate.EndedHere);
  const byPowerCut = () => CookFate.Lost;

  /** Notes which people or failures end its cooks. */
  function follow(machine: Machine) {
    // What was wrong before it cooked doesn't end it.
    const byHands = ({ error }: Fields) => (error ? CookFate.GivenUp : byPeople());
    const watchEnds = <Values extends unknown[]>(
      act: (...values: Values) => void,
      judge: (...values: Values) => CookFate,
    ) =>
      function change(...values: Values) {
        if (isChanging) return act.apply(machine, values);
        compare(machine, byItself);
        isChanging = true;
        try {
          act.apply(machine, values);
        } finally {
          isChanging = false;
        }
        compare(machine, () => judge(...values));
      };
    machine.take = watchEnds(machine.take, byPeople);
    machine.handle = watchEnds(machine.handle, byHands);
    machine.cutPower = watchEnds(machine.cutPower, byPowerCut);
  }
  for (const machine of machines) follow(machine);

  function watch() {
    for (const machine of machines) compare(machine, byItself);
  }

  onWish((action) => {
    if (processActionCreators.endCook.match(action)) unwanted.set(String(action.payload.sessionId), now());
    else if (isAnyOf(guidedCookingV2Actions.cancelCook, guidedCookingV2Actions.endSession)(action)) {
      unwanted.set(selectSession(getState())?.id ?? '', now());
    } else if (guidedCookingActions.deleteGuidedSession.match(action)) {
      leftAt.set(currentDeviceIdSelector(getState(), action.payload), now());
    }
  });
  /** Their command may have got lost, and somebody else has ended the cook then. */
  const isUnwanted = ({ id, since, machine, at }: End) =>
    (unwanted.get(id) ?? 0) >= since || Math.abs(at - (leftAt.get(machine.id) ?? 0)) < WISH_MS;

  onStart(({ isSudden, storedUntil }) => {
    // The phone may have gone out before it had stored whose cook that is.
    const isForgotten = ({ since }: FollowedCook) => isSudden && since > storedUntil;
    for (const cook of [...ends, ...[...known.values()].flat()]) if (isForgotten(cook)) cook.way = undefined;
    // A person who opens the app after its end sees on the recipe's page that the step is to be cooked again.
    for (const { connectedDevices = {}, lostStep } of Object.values(
      getState().GuidedCooking.guidedSessions,
    )) {
      if (lostStep === undefined) continue;
      for (const end of ends) end.isTold ||= end.machine.id in connectedDevices;
    }
  });

  const told = new Set<string>();

  /** The phone knows by each report when the food is to be done. */
  function notePlans(deviceId: string, cooks: readonly string[]) {
    const there = [...known].flatMap(([{ id }, itsCooks]) => (id === deviceId ? itsCooks : []));
    for (const cook of there.filter(({ id }) => cooks.includes(id))) {
      const leftSec = cook.guessLeft ? cook.guessLeft() : cook.left;
      cook.plannedAt = leftSec === undefined ? undefined : now() + leftSec * 1000;
    }
  }

  /** One that was on its way when a cook ended still has that. */
  function hearReport(deviceId: string, cooks: readonly string[]) {
    const heard = ends.filter(({ machine, id }) => machine.id === deviceId && !cooks.includes(id));
    for (const end of heard) end.heardAt ??= now();
  }

  function hearNews(code: string, deviceId: string) {
    // What it tells of may have happened a moment ago.
    watch();
    // A recipe may have lost its appliance's id, as when the phone went out before it had stored that.
    const there = ends.filter(({ machine }) => !deviceId || machine.id === deviceId);
    for (const end of there) end.isTold = true;
    const isMissed = ({ at, heardAt }: End) =>
      !heardAt || heardAt - at > REPORT_MS || at - (linkedAt.get(deviceId) ?? 0) < RETURN_MS;
    // A person who hears only then of a pot that had failed finds a cook that is over, and no reason.
    const isPutRight = ({ fate, machine, oldError }: End) =>
      fate === CookFate.GivenUp && machine.kind === 'cooker' && [0, oldError].includes(machine.error);
    // One that still vented or kept its food warm for a recipe can't go on with that.
    const isTaken = ({ fate, machine, isByOthers }: End) =>
      fate === CookFate.Done && machine.kind === 'cooker' && isByOthers;
    // The kitchen may be quicker than the phone counts, which finds another cook there before the food was to be done.
    const isEarly = ({ fate, machine, id, place, plannedAt = 0 }: End) =>
      fate === CookFate.Done &&
      now() < plannedAt &&
      listCooks(machine).some((cook) => cook.place === place && cook.id !== id);
    const isTrue = (end: End) =>
      [
        end.fate,
        ...(isEarly(end) ? [CookFate.Replaced] : []),
        ...(isMissed(end) ? [CookFate.Unknown] : []),
        ...(isPutRight(end) || isTaken(end) ? [CookFate.Ended] : []),
      ].some((fate) => news[fate].words.includes(code));
    if (there.some(isTrue)) return;
    const real =
      there
        .slice(-5)
        .map(({ id, fate }) => `${id} was ${fate}`)
        .join(', ') || 'nothing has ended';
    untrue.push(`The phone tells "${code}" of ${deviceId} at ${timeOf(now())}, where ${real}`);
  }

  onAction((action) => {
    if (deviceActionCreators.updateDevice.match(action)) {
      const { deviceId, device } = action.payload;
      const known = getState().Device.uniqueDevices[deviceId];
      const hasMoved = (['is_wifi_connected', 'is_bt_connected'] as const).some(
        (link) => device?.[link] !== undefined && !device[link] !== !known?.[link],
      );
      if (hasMoved) linkedAt.set(deviceId, now());
      const cooks = device && listReported(device);
      if (!cooks) return;
      notePlans(deviceId, cooks);
      hearReport(deviceId, cooks);
    } else if (processActionCreators.notify.match(action)) {
      const { deviceId, session, sessions } = action.payload;
      const ids = sessions?.map(({ session_id }) => String(session_id));
      // Over Bluetooth a hub tells of one cook after the other.
      notePlans(deviceId, ids ?? [String(session?.session_id)]);
      if (ids) hearReport(deviceId, ids);
    } else if (globalErrorActionCreators.processErrorMessage.match(action)) {
      const { code, deviceId = '', removeFlag, newsUntil } = action.payload;
      // After a start people are told once more what they haven't read.
      const news = `${code} ${deviceId} ${newsUntil}`;
      if (removeFlag || !allNews.has(code) || told.has(news)) return;
      told.add(news);
      hearNews(code, deviceId);
    }
  });

  /** A person who has ended the recipe meanwhile waits for nothing. */
  const isFollowed = ({ id, way, machine }: End): boolean => {
    if (way === 'byHand') return true;
    if (way === 'document') return !!getState().Process.uniqueProcesses[id]?.guidedId;
    return isOfRecipe(getState(), machine.id, id);
  };

  /** The phone asks appliance and cloud what became of a cook, and may fall asleep meanwhile. */
  const findOutAt = (heardAt: number) =>
    sleeps.find(({ from }) => from >= heardAt && from < heardAt + ASKING_MS)?.until ?? heardAt;

  /** Whether the phone's owner has to be told, and can be. */
  function isDue(end: End): boolean {
    const { machine, fate, way, at, heardAt, left = Infinity, plannedAt = at + left * 1000, place } = end;
    if (!way || !news[fate].due.includes(way) || !heardAt) return false;
    if (isUnwanted(end) || !isFollowed(end)) return false;
    // A phone that was away for so long can't know that the food isn't done. What looks done, people take out of an oven a little earlier.
    const knownAt = findOutAt(heardAt);
    const earlySec = machine.kind === 'oven' && way === 'byHand' ? NEARLY_DONE_SEC : 0;
    if (left <= NEARLY_DONE_SEC || knownAt >= at + (left - earlySec) * 1000) return false;
    if (knownAt >= plannedAt + MEAL_MS) return false;
    return fate === CookFate.AccessOver || !listCooks(machine).some((cook) => cook.place === place);
  }

  return {
    /** What others do with the appliances. */
    byOthers(act: () => void) {
      areOthersActing = true;
      act();
      areOthersActing = false;
    },
    watch,
    /** Gives what people were told without a reason, and what was kept from them. */
    judge(): string[] {
      watch();
      const fresh = ends.filter(({ isJudged }) => !isJudged);
      for (const end of fresh) end.isJudged = true;
      ends = ends.filter(({ at }) => now() - at < MEMORY_MS);
      const kept = fresh
        .filter((end) => !end.isTold && isDue(end))
        .map(
          ({ id, machine, fate, way, at }) =>
            `The cook ${id} (${way}) of ${machine.id} was ${fate} at ${timeOf(at)}, and nobody was told`,
        );
      return [...untrue.splice(0), ...kept];
    },
  };
}
