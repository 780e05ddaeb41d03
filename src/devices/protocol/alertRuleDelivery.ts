import { all, cancelled, put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { withNewIds } from '@/devices/cooks/alertRules';
import { sentryCaptureException } from '@/platform/crashReporting';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { saveStateNow } from '@/state/access/saveStateNow';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { pendingRulesSelector } from '@/state/bluetooth/selectors';
import type { PendingRule } from '@/state/bluetooth/types';
import type { HubSession } from '@/state/device/cookReports';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { deviceNameSelector, isBtConnectedSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { asList } from './cloud/fields';
import { isUnansweredError, isUndeliveredError } from './commandErrors';
import { awaitOutcome } from './commandOutcome';
import { getRequestId } from './requestId';
import type { Fields, RequestId } from './types';

/**
 * Sends the alert rules of a cook to its hub. If an alert is missing, the food burns, and nothing on the screen warns
 * of it. So the app stores the rules that a hub hasn't confirmed, also for its next start. Whenever the hub lists its
 * rules, the app sends the missing ones again.
 */
const getKey = ({ sessionId, command, rule }: PendingRule) =>
  `${sessionId} ${command} ${rule.notification_id}`;

/** Pending rules that are being sent. They may still arrive, and must not be sent twice. */
const underway = new Set<string>();

function* storePendingRules(rules: PendingRule[]) {
  if (rules.length === 0) return;
  const pendingRules = Object.fromEntries(rules.map((rule) => [getKey(rule), rule]));
  // Mark the rules as being sent before dispatching the action, because workers that react to it may look for missing
  // rules.
  for (const key of Object.keys(pendingRules)) underway.add(key);
  yield* put(actions.addPendingRules(pendingRules));
  // Store the state at once. If the phone closed the app now, the hub would continue to cook, and nobody else would
  // know which rules are missing.
  saveStateNow();
}

function* clearPendingRules(rules: PendingRule[]) {
  if (rules.length > 0) yield* put(actions.removePendingRules(rules.map(getKey)));
}

const QUERY_ATTEMPTS = 3;
const PAUSE_MS = 1000;

/**
 * Asks a hub which of a cook's rules it has. Does nothing if the hub is disconnected: it is asked as soon as it is
 * back.
 */
function* queryRules({ deviceId, command, sessionId }: PendingRule) {
  const query = command.replace('set-notification', 'get-notification-ids');
  const values = [{ session_id: sessionId }];
  for (let count = 0; count < QUERY_ATTEMPTS; count += 1) {
    if (!(yield* select(isBtConnectedSelector, { deviceId }))) return;
    const own = { deviceId, requestId: getRequestId() };
    yield* put(actions.writeCommand({ ...own, service: 'thermometer', command: query, values }));
    const outcome = yield* awaitOutcome(own);
    if (outcome && !(outcome.error && isUnansweredError(outcome.error))) return;
  }
}

/**
 * Asks the hub which rules it has. Rules whose confirmation is missing may have arrived, and are sent again if they
 * haven't.
 */
function* recover(rules: PendingRule[]) {
  // Wait a moment, because a report through the cloud may have been sent before the rules arrived.
  yield* backgroundDelay(PAUSE_MS);
  for (const rule of rules) underway.delete(getKey(rule));
  const kinds = new Map(rules.map((rule) => [rule.command, rule]));
  for (const rule of kinds.values()) yield* queryRules(rule);
}

/** Whether the hub is online, but no longer connected over Bluetooth. */
const isOnlyInCloudSelector = (state: RootState, hub: { deviceId: string }) =>
  !isBtConnectedSelector(state, hub) && isCloudReachableSelector(state, hub);

/** Sends a rule. Returns the error if that fails. */
function* send({ deviceId, command, sessionId: session_id, rule }: PendingRule, requestId: RequestId) {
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

const SEND_ATTEMPTS = 3;

/** Sends a rule and repeats it after a refusal, because the hub may only be busy. */
function* sendWithRetries(rule: PendingRule) {
  for (let left = SEND_ATTEMPTS; ; left -= 1) {
    const error = yield* send(rule, getRequestId());
    if (!error || isUndeliveredError(error) || left === 1) return error;
    yield* backgroundDelay(PAUSE_MS);
  }
}

const LISTS: Readonly<Record<string, 'cooking_state_notifications' | 'session_notifications' | undefined>> = {
  'set-notification/cooking-state': 'cooking_state_notifications',
  'set-notification/session': 'session_notifications',
};

/**
 * Removes a rule that the hub refuses from the cook, and tells the user about the failure. Otherwise the user would
 * rely on the alert.
 */
function* dropRefusedRule({ deviceId, command, sessionId, rule }: PendingRule) {
  const list = LISTS[command];
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!cook || !list) return;
  const left = cook[list]?.filter(({ notification_id }) => notification_id !== rule.notification_id);
  const session = { session_id: String(sessionId), [list]: left };
  yield* put(processActionCreators.notify({ deviceId, session }));
  showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
}

/**
 * Sends the rules one by one, because a hub goes through them in the order of their arrival. Returns whether the hub
 * has responded to all of them.
 */
function* deliver(rules: PendingRule[], firstId?: RequestId): SagaGenerator<boolean> {
  for (const [index, rule] of rules.entries()) {
    const isAwaited = index === 0 && firstId !== undefined;
    const error = isAwaited ? yield* send(rule, firstId) : yield* sendWithRetries(rule);
    if (error && isUndeliveredError(error)) {
      yield* recover(rules.slice(index));
      return false;
    }
    // If the caller waits for the first rule and that is refused, drop all of the rules: the caller sends all of them
    // again, or none.
    const finishedRules = error && isAwaited ? rules : [rule];
    for (const one of finishedRules) underway.delete(getKey(one));
    yield* clearPendingRules(finishedRules);
    if (error && isAwaited) return false;
    if (error) yield* dropRefusedRule(rule);
  }
  return true;
}

/**
 * Runs a worker for rules that are being sent, until the user signs out. The rules stay pending, and are sent after the
 * next sign-in.
 */
const follow = <Args extends unknown[]>(
  worker: (rules: PendingRule[], ...args: Args) => SagaGenerator<unknown>,
  rules: PendingRule[],
  ...args: Args
) =>
  spawnUntilSignOut(function* () {
    try {
      yield* worker(rules, ...args);
    } finally {
      if (yield* cancelled()) for (const rule of rules) underway.delete(getKey(rule));
    }
  });

interface NotificationCommands {
  deviceId: string;
  /** ID of the first command, if the caller waits for its outcome and handles a refusal. */
  requestId?: RequestId;
  command: string;
  sessionId: RequestId;
  notifications: readonly Pick<PendingRule['rule'], 'notification_id'>[];
}

function* deliverAll(rules: PendingRule[], firstId?: RequestId): SagaGenerator<void> {
  yield* storePendingRules(rules);
  yield* follow(deliver, rules, firstId);
}

const createPendingRules = ({ notifications, requestId: _, ...kind }: NotificationCommands): PendingRule[] =>
  notifications.map((rule) => ({ ...kind, rule: { ...rule } }));

/** Sends each alert rule in its own command, because a Bluetooth message has no room for a list of them. */
export const writeCommandNotifications = (order: NotificationCommands): SagaGenerator<void> =>
  deliverAll(createPendingRules(order), order.requestId);

/**
 * Sends alert rules to a hub again, with new IDs, after `removeOldRules` has removed them there. The rules are stored before
 * that, because the phone may close the app in between. Returns the new IDs, or none if `removeOldRules` fails.
 */
export function* replaceRules(
  order: NotificationCommands,
  removeOldRules: () => SagaGenerator<boolean>,
): SagaGenerator<string[]> {
  const rules = createPendingRules(order);
  yield* storePendingRules(rules);
  let isRemoved = false;
  try {
    isRemoved = yield* removeOldRules();
  } finally {
    for (const rule of rules) underway.delete(getKey(rule));
  }
  // Stop if the rules couldn't be removed. The hub's next report shows whether it still has them.
  if (!isRemoved) return [];
  const notifications = withNewIds(order.notifications);
  yield* clearPendingRules(rules);
  yield* writeCommandNotifications({ ...order, notifications });
  return notifications.map(({ notification_id }) => notification_id);
}

/** Sends the pending rules of one kind that a hub lacks. `presentIds` are those that it has. */
export function* writeMissingRules({
  deviceId,
  command,
  sessionId,
  presentIds,
}: Omit<NotificationCommands, 'requestId' | 'notifications'> & { presentIds: unknown[] }) {
  const pendingRules = Object.values(yield* select(pendingRulesSelector)).filter(
    (rule) =>
      rule.command === command && String(rule.sessionId) === String(sessionId) && !underway.has(getKey(rule)),
  );
  if (pendingRules.length === 0) return;
  const isPresent = ({ rule }: PendingRule) => presentIds.includes(rule.notification_id);
  const notifications = pendingRules.filter((rule) => !isPresent(rule)).map(({ rule }) => rule);
  yield* writeCommandNotifications({ deviceId, command, sessionId, notifications });
  yield* clearPendingRules(pendingRules.filter(isPresent));
}

/**
 * Sends the pending rules that a hub lacks, after a report through the cloud. Such a report contains all of a cook's
 * rules.
 */
export function* writeRulesMissingIn({ deviceId, session }: { deviceId: string; session: HubSession }) {
  const { session_id: sessionId } = session;
  if (!sessionId) return;
  for (const [command, list] of Object.entries(LISTS)) {
    const presentIds = list && session[list]?.map(({ notification_id }) => notification_id);
    if (presentIds) yield* writeMissingRules({ deviceId, command, sessionId, presentIds });
  }
}

/** Drops the pending rules of a cook that its hub no longer has. If the cook is started again, it gets new rules. */
export function* dropPendingRules(sessionId: string): SagaGenerator<void> {
  const pendingRules = Object.values(yield* select(pendingRulesSelector));
  yield* clearPendingRules(pendingRules.filter((rule) => String(rule.sessionId) === sessionId));
}

interface Start {
  deviceId: string;
  sessionId: RequestId;
  start: Fields;
}

/** Returns the alert rules in the data that starts a cook. */
const listRules = ({ start, ...cook }: Start): PendingRule[] => [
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

function* deliverStart(rules: PendingRule[], { deviceId, sessionId: session_id, start }: Start) {
  if (!(yield* deliver(rules)) || !start.auto_cancel) return;
  const values = [{ session_id, auto_cancel: true }];
  yield* put(actions.writeCommand({ deviceId, service: 'thermometer', command: 'update-session', values }));
}

/**
 * Sends the alert rules of a new cook, which don't fit into the Bluetooth message that starts it. Then allows the hub
 * to end the cook by itself: without this permission the cook continues until the user ends it.
 */
export function* writeRulesOfStart(start: Start): SagaGenerator<void> {
  const rules = listRules(start);
  yield* storePendingRules(rules);
  yield* follow(deliverStart, rules, start);
}

function* followStart(rules: PendingRule[], own: { deviceId: string; requestId: RequestId }) {
  const outcome = yield* awaitOutcome(own);
  // Nothing to do if the cook has started: its rules are already being sent.
  if (outcome && !outcome.error) return;
  if (!outcome || isUnansweredError(outcome.error)) return yield* recover(rules);
  for (const rule of rules) underway.delete(getKey(rule));
  yield* clearPendingRules(rules);
}

/**
 * Stores the alert rules of a new cook until the hub has confirmed its start. If the confirmation gets lost, the hub
 * may be cooking without them.
 */
export function* queueRulesOfStart(own: { deviceId: string; requestId: RequestId }, start: Fields) {
  const sessionId = start.session_id as RequestId | undefined;
  if (!sessionId) return;
  const rules = listRules({ deviceId: own.deviceId, sessionId, start });
  if (rules.length === 0) return;
  yield* storePendingRules(rules);
  yield* follow(followStart, rules, own);
}
