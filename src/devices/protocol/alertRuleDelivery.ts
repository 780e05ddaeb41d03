import { all, cancelled, put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { withNewIds } from '@/devices/cooks/alertRules';
import { sentryCaptureException } from '@/platform/crashReporting';
import { passTime } from '@/state/access/passTime';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { owedRulesSelector } from '@/state/bluetooth/selectors';
import type { OwedRule } from '@/state/bluetooth/types';
import type { HubSession } from '@/state/device/cookReports';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { deviceNameSelector, isBtConnectedSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { asList } from './cloud/fields';
import { isLost } from './commandErrors';
import { awaitOutcome } from './commandOutcome';
import { getRequestId } from './requestId';
import type { Fields, RequestId } from './types';

/**
 * Without one of its alerts a roast burns, and nothing on the screen says so. So the app keeps the rules that a hub is
 * still owed, also over a restart, and sends those that are missing whenever the hub says which it has.
 */
const getKey = ({ sessionId, command, rule }: OwedRule) => `${sessionId} ${command} ${rule.notification_id}`;

/** What is owed and on its way. It may arrive yet, and must not be sent twice. */
const underway = new Set<string>();

function* setOut(rules: OwedRule[]) {
  if (rules.length === 0) return;
  const owed = Object.fromEntries(rules.map((rule) => [getKey(rule), rule]));
  // Before the action: the workers that hear of it may look for missing rules.
  for (const key of Object.keys(owed)) underway.add(key);
  yield* put(actions.oweRules(owed));
  // If the phone goes out now, the hub cooks on, and nobody else knows what it lacks.
  storeAtOnce();
}

function* settle(rules: OwedRule[]) {
  if (rules.length > 0) yield* put(actions.settleRules(rules.map(getKey)));
}

const QUESTIONS = 3;
const PAUSE_MS = 1000;

/** Has a hub say which rules of a cook it has. One that is away is asked as soon as it is back. */
function* askForRules({ deviceId, command, sessionId }: OwedRule) {
  const question = command.replace('set-notification', 'get-notification-ids');
  const values = [{ session_id: sessionId }];
  for (let count = 0; count < QUESTIONS; count += 1) {
    if (!(yield* select(isBtConnectedSelector, { deviceId }))) return;
    const own = { deviceId, requestId: getRequestId() };
    yield* put(actions.writeCommand({ ...own, service: 'thermometer', command: question, values }));
    const outcome = yield* awaitOutcome(own);
    if (outcome && !(outcome.error && isLost(outcome.error))) return;
  }
}

/** What didn't get through may have arrived, or can be sent again: the hub is asked which rules it has. */
function* recover(rules: OwedRule[]) {
  // Over the cloud a report may still come from before they arrived.
  yield* passTime(PAUSE_MS);
  for (const rule of rules) underway.delete(getKey(rule));
  const kinds = new Map(rules.map((rule) => [rule.command, rule]));
  for (const rule of kinds.values()) yield* askForRules(rule);
}

/** The phone may be away by now, and the hub online. */
const isOnlyInCloudSelector = (state: RootState, hub: { deviceId: string }) =>
  !isBtConnectedSelector(state, hub) && isCloudReachableSelector(state, hub);

/** Gives what went wrong. */
function* send({ deviceId, command, sessionId: session_id, rule }: OwedRule, requestId: RequestId) {
  const own = { deviceId, requestId };
  const data = { session_id, notifications: [rule] };
  const values = [{ session_id, ...rule }];
  const order = (yield* select(isOnlyInCloudSelector, own))
    ? wifiActionCreators.publish({ deviceId, version: 'v2', payload: { command, requestId, data } })
    : actions.writeCommand({ ...own, service: 'thermometer', command, values });
  const { outcome } = yield* all({ outcome: awaitOutcome(own), command: put(order) });
  if (outcome && !outcome.error) return undefined;
  const error = getPromiseError(outcome?.error ?? Errors.RequestTimedOut());
  workerLog.error(`FAILED ${command}:`, error);
  sentryCaptureException({ error, tags: { functionName: 'writeCommandNotifications', command } });
  return error;
}

const TRIES = 3;

/** A hub that refuses a rule may only be busy. */
function* insist(rule: OwedRule) {
  for (let left = TRIES; ; left -= 1) {
    const error = yield* send(rule, getRequestId());
    if (!error || isLost(error) || left === 1) return error;
    yield* passTime(PAUSE_MS);
  }
}

const LISTS: Readonly<Record<string, 'cooking_state_notifications' | 'session_notifications' | undefined>> = {
  'set-notification/cooking-state': 'cooking_state_notifications',
  'set-notification/session': 'session_notifications',
};

/** Nobody may count on an alert that won't come. */
function* giveUp({ deviceId, command, sessionId, rule }: OwedRule) {
  const list = LISTS[command];
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!cook || !list) return;
  const left = cook[list]?.filter(({ notification_id }) => notification_id !== rule.notification_id);
  const session = { session_id: String(sessionId), [list]: left };
  yield* put(processActionCreators.notify({ deviceId, session }));
  showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
}

/**
 * One after the other: a hub goes through a cook's rules in the order in which they came. Gives whether all of them have been
 * answered.
 */
function* deliver(rules: OwedRule[], firstId?: RequestId): SagaGenerator<boolean> {
  for (const [index, rule] of rules.entries()) {
    const isAwaited = index === 0 && firstId !== undefined;
    const error = isAwaited ? yield* send(rule, firstId) : yield* insist(rule);
    if (error && isLost(error)) {
      yield* recover(rules.slice(index));
      return false;
    }
    // Who waits for the first one sends all of them again, or none.
    const settled = error && isAwaited ? rules : [rule];
    for (const one of settled) underway.delete(getKey(one));
    yield* settle(settled);
    if (error && isAwaited) return false;
    if (error) yield* giveUp(rule);
  }
  return true;
}

/**
 * What follows rules on their way, for as long as their person is here. After coming back, the person finds them owed, and has
 * them sent.
 */
const follow = <Args extends unknown[]>(
  worker: (rules: OwedRule[], ...args: Args) => SagaGenerator<unknown>,
  rules: OwedRule[],
  ...args: Args
) =>
  spawnForPerson(function* () {
    try {
      yield* worker(rules, ...args);
    } finally {
      if (yield* cancelled()) for (const rule of rules) underway.delete(getKey(rule));
    }
  });

interface NotificationCommands {
  deviceId: string;
  /** Of the first command, for somebody who waits for it and cares for its refusal. */
  requestId?: RequestId;
  command: string;
  sessionId: RequestId;
  notifications: readonly Pick<OwedRule['rule'], 'notification_id'>[];
}

function* deliverAll(rules: OwedRule[], firstId?: RequestId): SagaGenerator<void> {
  yield* setOut(rules);
  yield* follow(deliver, rules, firstId);
}

const listOwed = ({ notifications, requestId: _, ...kind }: NotificationCommands): OwedRule[] =>
  notifications.map((rule) => ({ ...kind, rule: { ...rule } }));

/** One command per alert rule: a frame has no room for a list of them. */
export const writeCommandNotifications = (order: NotificationCommands): SagaGenerator<void> =>
  deliverAll(listOwed(order), order.requestId);

/**
 * Gives a hub rules anew that `takeAway` takes from it, if that succeeds. They are owed from before that on, as the phone may go out in
 * between. Gives the ids of the new ones, which are on their way.
 */
export function* renewRules(
  order: NotificationCommands,
  takeAway: () => SagaGenerator<boolean>,
): SagaGenerator<string[]> {
  const rules = listOwed(order);
  yield* setOut(rules);
  let isGone = false;
  try {
    isGone = yield* takeAway();
  } finally {
    for (const rule of rules) underway.delete(getKey(rule));
  }
  // The hub's next word says whether it has them still.
  if (!isGone) return [];
  const notifications = withNewIds(order.notifications);
  yield* settle(rules);
  yield* writeCommandNotifications({ ...order, notifications });
  return notifications.map(({ notification_id }) => notification_id);
}

/** Sends what a hub lacks of one kind of a cook's rules, now that it says which it has. */
export function* writeMissingRules({
  deviceId,
  command,
  sessionId,
  presentIds,
}: Omit<NotificationCommands, 'requestId' | 'notifications'> & { presentIds: unknown[] }) {
  const owed = Object.values(yield* select(owedRulesSelector)).filter(
    (rule) =>
      rule.command === command && String(rule.sessionId) === String(sessionId) && !underway.has(getKey(rule)),
  );
  if (owed.length === 0) return;
  const isPresent = ({ rule }: OwedRule) => presentIds.includes(rule.notification_id);
  const notifications = owed.filter((rule) => !isPresent(rule)).map(({ rule }) => rule);
  yield* writeCommandNotifications({ deviceId, command, sessionId, notifications });
  yield* settle(owed.filter(isPresent));
}

/** Over the cloud a hub tells of its cooks with all the rules that it has. */
export function* writeRulesMissingIn({ deviceId, session }: { deviceId: string; session: HubSession }) {
  const { session_id: sessionId } = session;
  if (!sessionId) return;
  for (const [command, list] of Object.entries(LISTS)) {
    const presentIds = list && session[list]?.map(({ notification_id }) => notification_id);
    if (presentIds) yield* writeMissingRules({ deviceId, command, sessionId, presentIds });
  }
}

/** A cook that its hub hasn't got is owed nothing any more: its next start brings rules of its own. */
export function* forgetOwedRules(sessionId: string): SagaGenerator<void> {
  const owed = Object.values(yield* select(owedRulesSelector));
  yield* settle(owed.filter((rule) => String(rule.sessionId) === sessionId));
}

interface Start {
  deviceId: string;
  sessionId: RequestId;
  start: Fields;
}

/** The rules that a cook's start brings to the hub. */
const listRules = ({ start, ...cook }: Start): OwedRule[] => [
  ...asList(start.cooking_state_notifications).map((rule) => ({
    ...cook,
    command: 'set-notification/cooking-state',
    rule,
  })),
  ...asList(start.session_notifications).map((rule) => ({
    ...cook,
    command: 'set-notification/session',
    rule,
  })),
];

function* deliverStart(rules: OwedRule[], { deviceId, sessionId: session_id, start }: Start) {
  if (!(yield* deliver(rules)) || !start.auto_cancel) return;
  const values = [{ session_id, auto_cancel: true }];
  yield* put(actions.writeCommand({ deviceId, service: 'thermometer', command: 'update-session', values }));
}

/**
 * The frame of a start has no room for the alert rules: they follow once the hub knows the cook, and after them that it may end it by
 * itself. One that never hears that keeps the cook until a person puts it away.
 */
export function* writeRulesOfStart(start: Start): SagaGenerator<void> {
  const rules = listRules(start);
  yield* setOut(rules);
  yield* follow(deliverStart, rules, start);
}

function* followStart(rules: OwedRule[], own: { deviceId: string; requestId: RequestId }) {
  const outcome = yield* awaitOutcome(own);
  // The rules are on their way by now.
  if (outcome && !outcome.error) return;
  if (!outcome || isLost(outcome.error)) return yield* recover(rules);
  for (const rule of rules) underway.delete(getKey(rule));
  yield* settle(rules);
}

/** The rules of a cook follow the hub's answer to its start. The hub may cook, and the answer get lost. */
export function* oweRulesOfStart(own: { deviceId: string; requestId: RequestId }, start: Fields) {
  const sessionId = start.session_id as RequestId | undefined;
  if (!sessionId) return;
  const rules = listRules({ deviceId: own.deviceId, sessionId, start });
  if (rules.length === 0) return;
  yield* setOut(rules);
  yield* follow(followStart, rules, own);
}
