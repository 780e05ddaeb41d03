import { all, call, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { convertNotificationAudioClips } from '@/base/catalogue/audioClips';
import { type AlertRuleRow, generateCookingStateNotifications } from '@/devices/cooks/alertRules';
import { getAskedAt } from '@/devices/cooks/tracking/returns';
import { renewRules } from '@/devices/protocol/alertRuleDelivery';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { passTime } from '@/state/access/passTime';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { owedRulesSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { type CommandFate, judgeCommand } from '../judgeCommand';
import { type HubCook, type RuleKind, readRule, ruleLists } from './hubWord';

type Rule = CookingStateNotification;

const TRIES = 2;

/** A hub that has taken the rules reports them a moment later. */
const REPORT_LIMIT_MS = 60_000;

export function* getRules({ sessionId }: HubCook, kind: RuleKind = 'cooking-state'): SagaGenerator<Rule[]> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  return process?.[ruleLists[kind]] ?? [];
}

/** Rules for a running cook, whose voice names its probe. */
export function* makeRules({ sessionId }: HubCook, data: readonly AlertRuleRow[]): SagaGenerator<Rule[]> {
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

/** Over Bluetooth a hub tells its numbers rounded. */
export const isAbout = (a: unknown, b: unknown): boolean =>
  typeof a === 'object' && a !== null
    ? Object.entries(a).every(([name, value]) => isAbout(value, (b as Record<string, unknown>)?.[name]))
    : a === b || Math.abs(Number(a) - Number(b)) < 1;

interface RuleOrder {
  kind?: RuleKind;
  ruleId: string;
  /** Nothing takes the rule away. */
  update?: Partial<Rule>;
}

/** Sends an order until the hub has carried it out, or has had its chances: one may get lost, or find the hub busy. */
function* insist(order: () => SagaGenerator<CommandFate>): SagaGenerator<CommandFate> {
  let fate: CommandFate = 'unknown';
  for (let left = TRIES; left > 0 && fate !== 'done'; left -= 1) fate = yield* order();
  return fate;
}

/** Changes an alert rule of a running cook. Sent twice, it is still the same. */
export function* orderRule(
  cook: HubCook,
  { kind = 'cooking-state', ruleId, update }: RuleOrder,
): SagaGenerator<CommandFate> {
  function* isAsOrdered() {
    const word = yield* readRule(cook, kind, ruleId);
    return word && (update ? !!word.rule && isAbout(update, word.rule) : !word.rule);
  }
  const command = `${update ? 'update' : 'delete'}-notification/${kind}`;
  const fate = yield* insist(function* () {
    const requestId = getRequestId('v2');
    const { judged } = yield* all({
      judged: judgeCommand({ deviceId: cook.deviceId, requestId }, isAsOrdered),
      command: send(cook, requestId, command, { notification_id: ruleId, ...(update && { update }) }),
    });
    return judged;
  });
  if (fate !== 'done') return fate;
  // The hub reports it a moment later, and the next change begins from here.
  const rules = (yield* getRules(cook, kind)).flatMap((rule) => {
    if (rule.notification_id !== ruleId) return [rule];
    return update ? [{ ...rule, ...update }] : [];
  });
  const process = { [ruleLists[kind]]: rules };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: cook.sessionId, process }));
  return fate;
}

/** Waits without end until a hub has reported all of these rules. */
function* awaitRules(cook: HubCook, kind: RuleKind, ids: string[]): SagaGenerator<void> {
  for (;;) {
    const known = (yield* getRules(cook, kind)).map(({ notification_id }) => notification_id);
    if (ids.every((id) => known.includes(id))) return;
    yield* take([processActionCreators.updateUniqueProcess, processActionCreators.startProcessSuccess]);
  }
}

/** A phone learns of a cook first, and over Bluetooth of its rules one by one. */
const LEARNING_LIMIT_MS = 10_000;

/**
 * What the phone has stored of a cook may be from before it was away, and the food may have been called since. Over Bluetooth a hub first
 * only names its cooks.
 */
const isUpToDate = ({ timestamp = 0, total_elapsed_time: spentSec, ...process }: CookProcess) =>
  timestamp >= getAskedAt() && (spentSec ?? process.cooking_state_notifications) !== undefined;

/** Over Bluetooth a hub gets the rules of a new cook one by one. */
const isOwedRules = (state: RootState, sessionId: string) =>
  Object.values(owedRulesSelector(state)).some((rule) => String(rule.sessionId) === sessionId);

/** Waits until the phone has heard how far a cook is by now, and knows the rules up to there. */
function* awaitStage({ sessionId }: HubCook): SagaGenerator<void> {
  for (;;) {
    while (yield* select(isOwedRules, sessionId)) yield* take(bluetoothActionCreators.settleRules);
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const { state_notification, cooking_state_notifications: rules = [] } = process ?? {};
    const { notification_id: current } = state_notification ?? {};
    const isKnown = !current || rules.some(({ notification_id }) => notification_id === current);
    if (!process || (isKnown && isUpToDate(process))) return;
    yield* take([processActionCreators.updateUniqueProcess, processActionCreators.startProcessSuccess]);
  }
}

/** Each change of a cook begins from where that is. Gives whether the hub has said it: else the change could silence the next call. */
export function* learnStage(cook: HubCook): SagaGenerator<boolean> {
  yield* race({ known: call(awaitStage, cook), late: passTime(LEARNING_LIMIT_MS) });
  const process = yield* select(uniqueProcessSelector, { processId: cook.sessionId });
  return !!process && isUpToDate(process);
}

/** Waits until somebody here has ended a cook, which needs nothing more then. */
const awaitEnd = ({ sessionId }: HubCook) =>
  takePayload(
    processActionCreators.removeProcessSuccess,
    (removal) => !!removal.userIntended && String(removal.sessionId) === sessionId,
  );

/** Gives a running cook more rules, behind those that it has. */
export function* addRules(
  cook: HubCook,
  notifications: Rule[],
  kind: RuleKind = 'cooking-state',
): SagaGenerator<CommandFate> {
  const ids = notifications.map(({ notification_id }) => notification_id);
  const isOnItsWay = (state: RootState) =>
    Object.values(owedRulesSelector(state)).some(({ rule }) => rule.notification_id === ids[0]);
  function* hasFirst() {
    const word = yield* readRule(cook, kind, ids[0] ?? '');
    return word && !!word.rule;
  }
  const { answered, ended } = yield* race({
    reported: call(awaitRules, cook, kind, ids),
    ended: call(awaitEnd, cook),
    answered: call(function* (): SagaGenerator<CommandFate> {
      const fate = yield* insist(function* () {
        const requestId = getRequestId('v2');
        const { judged } = yield* all({
          judged: judgeCommand({ deviceId: cook.deviceId, requestId }, hasFirst),
          command: send(cook, requestId, `set-notification/${kind}`, { notifications }),
        });
        // What got lost over Bluetooth is sent again by itself.
        return (yield* select(isOnItsWay)) ? 'done' : judged;
      });
      if (fate !== 'done') return fate;
      yield* passTime(REPORT_LIMIT_MS);
      if (yield* select(isOnItsWay)) return 'unknown';
      // A phone that was put away meanwhile has missed the report.
      const known = (yield* getRules(cook, kind)).filter(
        ({ notification_id }) => !ids.includes(notification_id),
      );
      const process = { [ruleLists[kind]]: [...known, ...notifications] };
      yield* put(processActionCreators.updateUniqueProcess({ sessionId: cook.sessionId, process }));
      return fate;
    }),
  });
  if (ended) return 'refused';
  return (answered as CommandFate | undefined) ?? 'done';
}

/** From the last one on: taken away first, the one that the hub works on would let it begin with the next. */
export function* removeRules(
  cook: HubCook,
  rules: readonly Rule[],
  kind: RuleKind = 'cooking-state',
): SagaGenerator<CommandFate> {
  for (const { notification_id: ruleId } of [...rules].reverse()) {
    const fate = yield* orderRule(cook, { kind, ruleId });
    if (fate !== 'done') return fate;
  }
  return 'done';
}

/** Gives a hub rules about the air anew that `takeAway` takes from it. The next change begins when it has reported them. */
export function* renewAirRules(
  cook: HubCook,
  rules: Rule[],
  takeAway: () => SagaGenerator<boolean>,
): SagaGenerator<void> {
  const order = { ...cook, command: 'set-notification/session', notifications: rules };
  const ids = yield* renewRules(order, takeAway);
  yield* race({
    reported: awaitRules(cook, 'session', ids),
    ended: awaitEnd(cook),
    late: passTime(REPORT_LIMIT_MS),
  });
}
