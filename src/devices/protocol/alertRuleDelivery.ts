import { put, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { owedRulesSelector } from '@/state/bluetooth/selectors';
import type { OwedRule } from '@/state/bluetooth/types';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { asList } from './cloud/fields';
import { awaitOutcome, LINK_LIMIT_MS } from './commandOutcome';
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
  // Before the action: whoever hears of it may look for missing rules.
  for (const key of Object.keys(owed)) underway.add(key);
  yield* put(actions.oweRules(owed));
}

function* settle(rules: OwedRule[]) {
  if (rules.length > 0) yield* put(actions.settleRules(rules.map(getKey)));
}

const LOST: unknown[] = [APP_ERROR.REQUEST_FAILED, APP_ERROR.REQUEST_TIMED_OUT];
const isLost = (error: unknown) => LOST.includes(getPromiseError(error).code);

const QUESTIONS = 3;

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

/** The rules whose command has failed: a refusal is final, all else may be mended. */
function* followFailure(rules: OwedRule[], error: unknown) {
  for (const rule of rules) underway.delete(getKey(rule));
  if (!isLost(error)) return yield* settle(rules);
  const kinds = new Map(rules.map((rule) => [rule.command, rule]));
  for (const rule of kinds.values()) yield* askForRules(rule);
}

function* followRule(rule: OwedRule, requestId: RequestId) {
  const { deviceId, command } = rule;
  // The rules of a cook stand in one queue.
  const outcome = yield* awaitOutcome({ deviceId, requestId }, 10 * LINK_LIMIT_MS);
  if (outcome && !outcome.error) {
    underway.delete(getKey(rule));
    return yield* settle([rule]);
  }
  const error = getPromiseError(outcome?.error ?? Errors.RequestTimedOut());
  workerLog.error(`FAILED ${command}:`, error);
  sentryCaptureException({ error, tags: { functionName: 'writeCommandNotifications', command } });
  yield* followFailure([rule], error);
}

interface NotificationCommands {
  deviceId: string;
  /** Of the first command; the others get ids of their own. */
  requestId: RequestId;
  command: string;
  sessionId: RequestId;
  notifications: Fields[];
}

/** One command per alert rule: a frame has no room for a list of them. */
export function* writeCommandNotifications({
  deviceId,
  requestId,
  command,
  sessionId,
  notifications,
}: NotificationCommands): SagaGenerator<void> {
  const rules = notifications.map((rule): OwedRule => ({ deviceId, command, sessionId, rule }));
  yield* setOut(rules);
  for (const [index, rule] of rules.entries()) {
    const own = { deviceId, requestId: index === 0 ? requestId : getRequestId() };
    yield* spawn(followRule, rule, own.requestId);
    yield* put(
      actions.writeCommand({
        ...own,
        service: 'thermometer',
        command,
        values: [{ session_id: sessionId, ...rule.rule }],
      }),
    );
  }
}

/** Sends what a hub lacks of one kind of a cook's rules, now that it says which it has. */
export function* writeMissingRules({
  deviceId,
  command,
  sessionId,
  presentIds,
}: Omit<NotificationCommands, 'requestId' | 'notifications'> & { presentIds: unknown[] }) {
  const owed = Object.values(yield* select(owedRulesSelector)).filter(
    (rule) => rule.command === command && rule.sessionId === sessionId && !underway.has(getKey(rule)),
  );
  const isPresent = ({ rule }: OwedRule) => presentIds.includes(rule.notification_id);
  const notifications = owed.filter((rule) => !isPresent(rule)).map(({ rule }) => rule);
  yield* writeCommandNotifications({
    deviceId,
    requestId: getRequestId(),
    command,
    sessionId,
    notifications,
  });
  yield* settle(owed.filter(isPresent));
}

/** The rules that a cook's start brings to the hub, by the commands that carry them. */
export const getRuleCommands = (start: Fields): [command: string, rules: Fields[]][] => [
  ['set-notification/cooking-state', asList(start.cooking_state_notifications)],
  ['set-notification/session', asList(start.session_notifications)],
];

function* followStart(rules: OwedRule[], own: { deviceId: string; requestId: RequestId }) {
  const outcome = yield* awaitOutcome(own);
  // The rules are on their way by now.
  if (outcome && !outcome.error) return;
  yield* followFailure(rules, outcome?.error ?? Errors.RequestTimedOut());
}

/** The rules of a cook follow the hub's answer to its start. The hub may cook, and the answer get lost. */
export function* oweRulesOfStart(own: { deviceId: string; requestId: RequestId }, start: Fields) {
  const sessionId = start.session_id as RequestId | undefined;
  if (!sessionId) return;
  const rules = getRuleCommands(start).flatMap(([command, list]) =>
    list.map((rule): OwedRule => ({ deviceId: own.deviceId, command, sessionId, rule })),
  );
  if (rules.length === 0) return;
  yield* setOut(rules);
  yield* spawn(followStart, rules, own);
}
