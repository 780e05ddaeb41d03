import { all, cancelled, put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { withNewIds } from '@/devices/cooks/alertRules';
import { sentryCaptureException } from '@/platform/crashReporting';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { saveStateNow } from '@/state/access/saveStateNow';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { pendingAlertRulesSelector } from '@/state/bluetooth/selectors';
import type { PendingAlertRule } from '@/state/bluetooth/types';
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

/*
 * Sends the alert rules of a cook to its hub. If an alert is missing, the food burns, and nothing on the screen warns
 * of it. So the app stores the rules that a hub hasn't confirmed, also for its next start. Whenever the hub lists its
 * rules, the app sends the missing ones again.
 */

/** For each command that sends alert rules, the list of these rules in a cook's record. */
const LISTS: Readonly<Record<string, 'cooking_state_notifications' | 'session_notifications' | undefined>> = {
  'set-notification/cooking-state': 'cooking_state_notifications',
  'set-notification/session': 'session_notifications',
};

const getKey = ({ sessionId, command, rule }: PendingAlertRule) =>
  `${sessionId} ${command} ${rule.notification_id}`;

/** Keys of the pending rules that are being sent. They may still arrive, and must not be sent twice. */
const underway = new Set<string>();

function markAsNotUnderway(rules: PendingAlertRule[]) {
  for (const rule of rules) underway.delete(getKey(rule));
}

function* storePendingRules(rules: PendingAlertRule[]) {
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

function* clearPendingRules(rules: PendingAlertRule[]) {
  if (rules.length > 0) yield* put(actions.removePendingRules(rules.map(getKey)));
}

/**
 * Runs a worker for rules that are being sent, until the user signs out. The rules stay pending, and are sent after the
 * next sign-in.
 */
const spawnForRules = (rules: PendingAlertRule[], worker: () => SagaGenerator<unknown>) =>
  spawnUntilSignOut(function* () {
    try {
      yield* worker();
    } finally {
      if (yield* cancelled()) markAsNotUnderway(rules);
    }
  });

const QUERY_ATTEMPTS = 3;
const PAUSE_MS = 1000;

/**
 * Asks a hub which of a cook's rules it has. Does nothing if the hub is disconnected: it is asked as soon as it is
 * back.
 */
function* queryRules({ deviceId, command, sessionId }: PendingAlertRule) {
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
 * Asks the hub for its rules if a confirmation is missing. The rules may have arrived. If not, the hub's response makes
 * the app send them again.
 */
function* checkArrival(rules: PendingAlertRule[]) {
  // Wait a moment before the mark is removed, so that `resendMissingRules` still skips these rules. A report through
  // the cloud may have been sent before the rules arrived, and would cause them to be sent twice.
  yield* backgroundDelay(PAUSE_MS);
  markAsNotUnderway(rules);
  const kinds = new Map(rules.map((rule) => [rule.command, rule]));
  for (const rule of kinds.values()) yield* queryRules(rule);
}

/** Whether the hub is online, but no longer connected over Bluetooth. */
const isOnlyInCloudSelector = (state: RootState, hub: { deviceId: string }) =>
  !isBtConnectedSelector(state, hub) && isCloudReachableSelector(state, hub);

/** Sends a rule once. Returns the error if that fails. */
function* sendRule(
  { deviceId, command, sessionId: session_id, rule }: PendingAlertRule,
  requestId: RequestId = getRequestId(),
) {
  const own = { deviceId, requestId };
  const data = { session_id, notifications: [rule] };
  const values = [{ session_id, ...rule }];
  const action = (yield* select(isOnlyInCloudSelector, own))
    ? wifiActionCreators.publish({ deviceId, version: 'v2', payload: { command, requestId, data } })
    : actions.writeCommand({ ...own, service: 'thermometer', command, values });
  const { outcome } = yield* all({ outcome: awaitOutcome(own), command: put(action) });
  if (outcome && !outcome.error) return undefined;
  const error = getPromiseError(outcome?.error ?? Errors.RequestTimedOut());
  workerLog.error(`FAILED ${command}:`, error);
  sentryCaptureException({ error, tags: { functionName: 'writeCommandNotifications', command } });
  return error;
}

const SEND_ATTEMPTS = 3;

/** Sends a rule and repeats it after a refusal, because the hub may only be busy. Returns the last error. */
function* sendRuleWithRetries(rule: PendingAlertRule) {
  for (let left = SEND_ATTEMPTS; ; left -= 1) {
    const error = yield* sendRule(rule);
    if (!error || isUndeliveredError(error) || left === 1) return error;
    yield* backgroundDelay(PAUSE_MS);
  }
}

/**
 * Removes a rule from the cook's record after the hub has refused it, and tells the user about the failure. Otherwise
 * the user would rely on the alert.
 */
function* dropRefusedRule({ deviceId, command, sessionId, rule }: PendingAlertRule) {
  const list = LISTS[command];
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!cook || !list) return;
  const left = cook[list]?.filter(({ notification_id }) => notification_id !== rule.notification_id);
  const session = { session_id: String(sessionId), [list]: left };
  yield* put(processActionCreators.notify({ deviceId, session }));
  showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
}

/** Forgets rules that don't have to be sent any more. */
function* finishRules(rules: PendingAlertRule[]) {
  markAsNotUnderway(rules);
  yield* clearPendingRules(rules);
}

/**
 * Sends stored rules one by one, because a hub goes through them in the order of their arrival. Returns whether the hub
 * has responded to all of them. `firstId` is the ID of the first command, if the caller waits for its outcome.
 */
function* sendRules(rules: PendingAlertRule[], firstId?: RequestId): SagaGenerator<boolean> {
  for (const [index, rule] of rules.entries()) {
    const isAwaited = index === 0 && firstId !== undefined;
    const error = isAwaited ? yield* sendRule(rule, firstId) : yield* sendRuleWithRetries(rule);
    if (error && isUndeliveredError(error)) {
      yield* checkArrival(rules.slice(index));
      return false;
    }
    if (error && isAwaited) {
      // Forget all rules: the caller sends all of them again, or none.
      yield* finishRules(rules);
      return false;
    }
    yield* finishRules([rule]);
    if (error) yield* dropRefusedRule(rule);
  }
  return true;
}

interface NotificationCommands {
  deviceId: string;
  /** ID of the first command, if the caller waits for its outcome and handles a refusal. */
  requestId?: RequestId;
  command: string;
  sessionId: RequestId;
  notifications: readonly Pick<PendingAlertRule['rule'], 'notification_id'>[];
}

const createPendingRules = ({
  notifications,
  requestId: _,
  ...kind
}: NotificationCommands): PendingAlertRule[] => notifications.map((rule) => ({ ...kind, rule: { ...rule } }));

/** Sends each alert rule in its own command, because a Bluetooth message has no room for a list of them. */
export function* writeCommandNotifications(commands: NotificationCommands): SagaGenerator<void> {
  const rules = createPendingRules(commands);
  yield* storePendingRules(rules);
  yield* spawnForRules(rules, () => sendRules(rules, commands.requestId));
}

/**
 * Sends alert rules to a hub again, with new IDs, after `removeOldRules` has removed them there. The rules are stored
 * before that, because the phone may close the app in between. Returns the new IDs, or none if `removeOldRules` fails.
 */
export function* replaceRules(
  commands: NotificationCommands,
  removeOldRules: () => SagaGenerator<boolean>,
): SagaGenerator<string[]> {
  const rules = createPendingRules(commands);
  yield* storePendingRules(rules);
  let isRemoved = false;
  try {
    isRemoved = yield* removeOldRules();
  } finally {
    markAsNotUnderway(rules);
  }
  // Stop if the rules couldn't be removed. The hub's next report shows whether it still has them.
  if (!isRemoved) return [];
  const notifications = withNewIds(commands.notifications);
  yield* clearPendingRules(rules);
  yield* writeCommandNotifications({ ...commands, notifications });
  return notifications.map(({ notification_id }) => notification_id);
}

/** Sends the pending rules of one kind that a hub lacks. `presentIds` are those that it has. */
export function* resendMissingRules({
  deviceId,
  command,
  sessionId,
  presentIds,
}: Omit<NotificationCommands, 'requestId' | 'notifications'> & { presentIds: unknown[] }) {
  const pendingRules = Object.values(yield* select(pendingAlertRulesSelector)).filter(
    (rule) =>
      rule.command === command && String(rule.sessionId) === String(sessionId) && !underway.has(getKey(rule)),
  );
  if (pendingRules.length === 0) return;
  const isPresent = ({ rule }: PendingAlertRule) => presentIds.includes(rule.notification_id);
  const notifications = pendingRules.filter((rule) => !isPresent(rule)).map(({ rule }) => rule);
  yield* writeCommandNotifications({ deviceId, command, sessionId, notifications });
  yield* clearPendingRules(pendingRules.filter(isPresent));
}

/**
 * Sends the pending rules that a hub lacks, after a report through the cloud. Such a report contains all of a cook's
 * rules.
 */
export function* resendRulesMissingInReport({
  deviceId,
  session,
}: {
  deviceId: string;
  session: HubSession;
}) {
  const { session_id: sessionId } = session;
  if (!sessionId) return;
  for (const [command, list] of Object.entries(LISTS)) {
    const presentIds = list && session[list]?.map(({ notification_id }) => notification_id);
    if (presentIds) yield* resendMissingRules({ deviceId, command, sessionId, presentIds });
  }
}

/** Drops the pending rules of a cook that its hub no longer has. If the cook is started again, it gets new rules. */
export function* dropPendingRules(sessionId: string): SagaGenerator<void> {
  const pendingRules = Object.values(yield* select(pendingAlertRulesSelector));
  yield* clearPendingRules(pendingRules.filter((rule) => String(rule.sessionId) === sessionId));
}

interface Start {
  deviceId: string;
  sessionId: RequestId;
  /** The data that starts the cook. */
  start: Fields;
}

const listRulesOfStart = ({ start, ...cook }: Start): PendingAlertRule[] =>
  Object.entries(LISTS).flatMap(([command, list]) =>
    asList(list && start[list]).map((rule) => ({ ...cook, command, rule })),
  );

/**
 * Stores the alert rules of a new cook until the hub has confirmed its start. If the confirmation gets lost, the hub
 * may be cooking without them.
 */
export function* storeRulesBeforeStart(own: { deviceId: string; requestId: RequestId }, start: Fields) {
  const sessionId = start.session_id as RequestId | undefined;
  if (!sessionId) return;
  const rules = listRulesOfStart({ deviceId: own.deviceId, sessionId, start });
  if (rules.length === 0) return;
  yield* storePendingRules(rules);
  yield* spawnForRules(rules, function* () {
    const outcome = yield* awaitOutcome(own);
    // If the cook has started, `sendRulesAfterStart` is already sending its rules.
    if (outcome && !outcome.error) return;
    if (!outcome || isUnansweredError(outcome.error)) yield* checkArrival(rules);
    else yield* finishRules(rules);
  });
}

/**
 * Sends the alert rules of a new cook, which don't fit into the Bluetooth message that starts it. Then allows the hub
 * to end the cook by itself: without this permission the cook continues until the user ends it.
 */
export function* sendRulesAfterStart(cook: Start): SagaGenerator<void> {
  const rules = listRulesOfStart(cook);
  yield* storePendingRules(rules);
  yield* spawnForRules(rules, function* () {
    if (!(yield* sendRules(rules)) || !cook.start.auto_cancel) return;
    const { deviceId, sessionId: session_id } = cook;
    const values = [{ session_id, auto_cancel: true }];
    yield* put(actions.writeCommand({ deviceId, service: 'thermometer', command: 'update-session', values }));
  });
}
