import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getInternalTemp, isPastEvent } from '@/devices/cooks/readAlertRules';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { deviceNameSelector, recordedDataSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { orderRule, RULE_UPDATE } from './hubRules';

type Command = ReturnType<typeof actions.deviceSetCommand>;

/** The temperature at which a command lets an alert rule of a cook sound, if it does. */
function readMove({ payload: { command, data } }: Command) {
  const { session_id, notification_id, update } = (data ?? {}) as {
    session_id?: string;
    notification_id?: string;
    update?: Partial<CookingStateNotification>;
  };
  const temperature = getInternalTemp(update as CookingStateNotification | undefined);
  return command === RULE_UPDATE && session_id && temperature
    ? { sessionId: session_id, ruleId: notification_id, temperature }
    : undefined;
}

interface Path {
  /** Of the food when the cook began. */
  from: number;
  oldRemoval: number;
  removal: number;
}

/** An alert on the way to the removal stays as far on that way; nothing where it would come after it. */
function moveAlong(temperature: number, { from, oldRemoval, removal }: Path): number | undefined {
  const moved = from + ((temperature - from) / (oldRemoval - from)) * (removal - from);
  return moved < removal ? moved : undefined;
}

/**
 * A hub waits for its alerts one after the other: while it waited for food to be turned that is to come off the heat earlier
 * by now, it would say nothing of that.
 */
function* keepOrder(action: Command): SagaGenerator<void> {
  const { deviceId, requestId } = action.payload;
  const move = readMove(action);
  if (!move || !requestId) return;
  const { sessionId, ruleId, temperature: removal } = move;
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const rules = process?.cooking_state_notifications ?? [];
  const currentId = process?.state_notification?.notification_id;
  const position = rules.findIndex(({ notification_id }) => notification_id === ruleId);
  const moved = rules[position];
  if (moved?.notification_category !== Category.REMOVE_FROM_HEAT) return;
  const inTheWay = rules.slice(0, position).filter((rule) => {
    const search = { notificationId: rule.notification_id, cookingStateNotifications: rules };
    return (getInternalTemp(rule) ?? 0) >= removal && !isPastEvent({ ...search, currentId });
  });
  if (inTheWay.length === 0) return;
  const outcome = yield* awaitOutcome({ deviceId, requestId });
  if (!outcome || outcome.error) return;

  const recorded = yield* select(recordedDataSelector, { recordedDataId: sessionId });
  const from = recorded?.internal_temp || USUAL_INITIAL_TEMPERATURE;
  const path = { from, oldRemoval: getInternalTemp(moved) ?? removal, removal };
  for (const rule of inTheWay) {
    const gte = moveAlong(getInternalTemp(rule) ?? removal, path);
    const update = gte === undefined ? undefined : { condition: { internal_temp: { gte } } };
    if (yield* orderRule({ deviceId, sessionId, ruleId: rule.notification_id, update })) continue;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
    return;
  }
}

export function* followRemovals(): SagaGenerator<void> {
  yield* takeEvery(actions.deviceSetCommand, guarded('followRemovals error: ', keepOrder));
}
