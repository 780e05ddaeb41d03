import { all, call, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { convertNotificationAudioClips } from '@/base/catalogue/audioClips';
import { type AlertRuleRow, generateCookingStateNotifications } from '@/devices/cooks/alertRules';
import { getLastRefreshAt } from '@/devices/iot/lastRefresh';
import { replaceRules } from '@/devices/protocol/alertRuleDelivery';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { pendingAlertRulesSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { awaitCommandOutcome, type CommandOutcome } from '../awaitCommandOutcome';
import { fetchRule, type HubCook, type RuleKind, ruleLists } from './hubQueries';

type Rule = CookingStateNotification;

const MAX_ATTEMPTS = 2;

/** How long to wait until a hub reports the rules that it has accepted, in ms. */
const REPORT_LIMIT_MS = 60_000;

export function* getRules({ sessionId }: HubCook, kind: RuleKind = 'cooking-state'): SagaGenerator<Rule[]> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  return process?.[ruleLists[kind]] ?? [];
}

/** Creates rules for a running cook. Their spoken texts name the cook's probe. */
export function* createRules({ sessionId }: HubCook, data: readonly AlertRuleRow[]): SagaGenerator<Rule[]> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const notificationCategories = yield* select(notificationCategoriesSelector);
  return convertNotificationAudioClips({
    notifications: generateCookingStateNotifications({ data, notificationCategories }),
    probeNumber: yield* select(probeNumberSelector, { probeAddress: process?.probe_address }),
  });
}

const send = ({ deviceId, sessionId }: HubCook, requestId: number, command: string, data: object) =>
  put(
    deviceActionCreators.deviceSetCommand({
      deviceId,
      requestId,
      version: 'v2',
      command,
      data: { session_id: sessionId, ...data },
    }),
  );

/** Compares values with a tolerance, because hubs round their numbers over Bluetooth. */
export const isNearlyEqual = (a: unknown, b: unknown): boolean =>
  typeof a === 'object' && a !== null
    ? Object.entries(a).every(([name, value]) => isNearlyEqual(value, (b as Record<string, unknown>)?.[name]))
    : a === b || Math.abs(Number(a) - Number(b)) < 1;

interface RuleChange {
  kind?: RuleKind;
  ruleId: string;
  /** Fields of the rule to change. Undefined deletes the rule. */
  update?: Partial<Rule>;
  /** Whether the command still makes sense. Called before it is repeated. If not, the change counts as refused. */
  isStillUseful?: () => SagaGenerator<boolean>;
}

/**
 * Repeats a command until the hub has carried it out, up to `MAX_ATTEMPTS` times. A command may get lost, or the hub
 * may be busy.
 */
function* retryCommand(
  sendCommand: () => SagaGenerator<CommandOutcome>,
  isStillUseful?: () => SagaGenerator<boolean>,
): SagaGenerator<CommandOutcome> {
  let outcome = yield* sendCommand();
  for (let left = MAX_ATTEMPTS - 1; left > 0 && outcome !== 'done'; left -= 1) {
    if (isStillUseful && !(yield* isStillUseful())) return 'refused';
    outcome = yield* sendCommand();
  }
  return outcome;
}

/** Changes or deletes an alert rule of a running cook. The command can be sent twice without harm. */
export function* changeRule(
  cook: HubCook,
  { kind = 'cooking-state', ruleId, update, isStillUseful }: RuleChange,
): SagaGenerator<CommandOutcome> {
  function* isCarriedOut() {
    const response = yield* fetchRule(cook, kind, ruleId);
    return response && (update ? !!response.rule && isNearlyEqual(update, response.rule) : !response.rule);
  }
  const command = `${update ? 'update' : 'delete'}-notification/${kind}`;
  const outcome = yield* retryCommand(function* () {
    const requestId = getRequestId('v2');
    const { result } = yield* all({
      result: awaitCommandOutcome({ deviceId: cook.deviceId, requestId }, isCarriedOut),
      command: send(cook, requestId, command, { notification_id: ruleId, ...(update && { update }) }),
    });
    return result;
  }, isStillUseful);
  if (outcome !== 'done') return outcome;
  // Update the record now, because the next change needs it. The hub reports the change only a moment later.
  const rules = (yield* getRules(cook, kind)).flatMap((rule) => {
    if (rule.notification_id !== ruleId) return [rule];
    return update ? [{ ...rule, ...update }] : [];
  });
  const process = { [ruleLists[kind]]: rules };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: cook.sessionId, process }));
  return outcome;
}

/** Waits until a hub has reported all of these rules. There is no time limit. */
function* awaitRules(cook: HubCook, kind: RuleKind, ids: string[]): SagaGenerator<void> {
  for (;;) {
    const known = (yield* getRules(cook, kind)).map(({ notification_id }) => notification_id);
    if (ids.every((id) => known.includes(id))) return;
    yield* take([processActionCreators.updateUniqueProcess, processActionCreators.startProcessSuccess]);
  }
}

/**
 * Whether a cook's record was updated since the phone was last away, when it may have missed an alert of the hub. Over
 * Bluetooth, a hub's first report contains only the cook's id, which isn't enough.
 */
const isUpToDate = ({ timestamp = 0, total_elapsed_time: spentSec, ...process }: HubProcess) =>
  timestamp >= getLastRefreshAt() && (spentSec ?? process.cooking_state_notifications) !== undefined;

/** Whether a new cook's rules are still being sent. Over Bluetooth, the hub gets them one by one. */
const hasPendingRules = (state: RootState, sessionId: string) =>
  Object.values(pendingAlertRulesSelector(state)).some((rule) => String(rule.sessionId) === sessionId);

/** Waits until the phone knows the cook's current rule, and all rules before it. */
function* awaitStage({ sessionId }: HubCook): SagaGenerator<void> {
  for (;;) {
    while (yield* select(hasPendingRules, sessionId)) yield* take(bluetoothActionCreators.removePendingRules);
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const { state_notification, cooking_state_notifications: rules = [] } = process ?? {};
    const { notification_id: current } = state_notification ?? {};
    const isKnown = !current || rules.some(({ notification_id }) => notification_id === current);
    if (!process || (isKnown && isUpToDate(process))) return;
    yield* take([processActionCreators.updateUniqueProcess, processActionCreators.startProcessSuccess]);
  }
}

/**
 * Waits until the phone knows the cook's current rule, for as long as a command may take. Returns false if the hub
 * hasn't reported the rule in time. Then don't change the cook, as that could suppress the next alert.
 */
export function* awaitCurrentRule(cook: HubCook): SagaGenerator<boolean> {
  yield* race({ known: call(awaitStage, cook), late: backgroundDelay(COMMAND_LIMIT_MS) });
  const process = yield* select(uniqueProcessSelector, { processId: cook.sessionId });
  return !!process && isUpToDate(process);
}

/** Waits until the user has ended a cook on this phone. Changes of its rules are pointless after that. */
const awaitEnd = ({ sessionId }: HubCook) =>
  takePayload(
    processActionCreators.removeProcessSuccess,
    (removal) => !!removal.userIntended && String(removal.sessionId) === sessionId,
  );

/** Adds rules to a running cook, after its existing ones. */
export function* addRules(
  cook: HubCook,
  notifications: Rule[],
  kind: RuleKind = 'cooking-state',
): SagaGenerator<CommandOutcome> {
  const ids = notifications.map(({ notification_id }) => notification_id);
  const isFirstRulePending = (state: RootState) =>
    Object.values(pendingAlertRulesSelector(state)).some(({ rule }) => rule.notification_id === ids[0]);
  function* hasFirst() {
    const response = yield* fetchRule(cook, kind, ids[0] ?? '');
    return response && !!response.rule;
  }
  const { answered, ended } = yield* race({
    reported: call(awaitRules, cook, kind, ids),
    ended: call(awaitEnd, cook),
    answered: call(function* (): SagaGenerator<CommandOutcome> {
      const outcome = yield* retryCommand(function* () {
        const requestId = getRequestId('v2');
        const { result } = yield* all({
          result: awaitCommandOutcome({ deviceId: cook.deviceId, requestId }, hasFirst),
          command: send(cook, requestId, `set-notification/${kind}`, { notifications }),
        });
        // Rules that are still on their way count as done: if they get lost over Bluetooth, they are sent again
        // automatically.
        return (yield* select(isFirstRulePending)) ? 'done' : result;
      });
      if (outcome !== 'done') return outcome;
      yield* backgroundDelay(REPORT_LIMIT_MS);
      if (yield* select(isFirstRulePending)) return 'unknown';
      // Add the rules to the record, even if no report has shown them. The report may have come while the phone was in
      // the background.
      const known = (yield* getRules(cook, kind)).filter(
        ({ notification_id }) => !ids.includes(notification_id),
      );
      const process = { [ruleLists[kind]]: [...known, ...notifications] };
      yield* put(processActionCreators.updateUniqueProcess({ sessionId: cook.sessionId, process }));
      return outcome;
    }),
  });
  if (ended) return 'refused';
  return (answered as CommandOutcome | undefined) ?? 'done';
}

/**
 * Deletes rules, beginning with the last. If the hub's current rule were deleted first, the hub would begin with the
 * next one.
 */
export function* removeRules(
  cook: HubCook,
  rules: readonly Rule[],
  kind: RuleKind = 'cooking-state',
): SagaGenerator<CommandOutcome> {
  for (const { notification_id: ruleId } of [...rules].reverse()) {
    const outcome = yield* changeRule(cook, { kind, ruleId });
    if (outcome !== 'done') return outcome;
  }
  return 'done';
}

/**
 * Calls `removeOldRules`, which deletes rules for the air around the food, and sends these rules again. Waits until the
 * hub has reported them, because the next change needs that.
 */
export function* replaceAirRules(
  cook: HubCook,
  rules: Rule[],
  removeOldRules: () => SagaGenerator<boolean>,
): SagaGenerator<void> {
  const command = { ...cook, command: 'set-notification/session', notifications: rules };
  const ids = yield* replaceRules(command, removeOldRules);
  yield* race({
    reported: awaitRules(cook, 'session', ids),
    ended: awaitEnd(cook),
    late: backgroundDelay(REPORT_LIMIT_MS),
  });
}
