import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { PLACES_DIFFER } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { isAsHotAs, isSleptThrough } from './foodPeak';
import { getInternalTemp, isOver } from './readAlertRules';
import type { CookProcess } from './types';

/**
 * Hubs call for whatever their probe has around it: also for the hot air, while somebody holds it over the grill or moves the meat. A call was for
 * the food if that has got so hot. Where nobody knows, the hub is believed.
 */

/** The alerts about how hot the food is that have sounded. */
const listCalls = (process: CookProcess) =>
  (process.cooking_state_notifications ?? []).filter(
    (rule) => getInternalTemp(rule) !== undefined && isOver(process, rule),
  );

/** Whether the last of a cook's calls was for the food, wherever the probe is by now. */
export const wasCalledInFood = (process: CookProcess): boolean =>
  isAsHotAs(getInternalTemp(listCalls(process).at(-1)), process.peak);

/** Whether a hub is believed that has called while nobody listened, though the probe reads cold. The next report may show raw food. */
export function isCallInDoubt(process: CookProcess): boolean {
  const { internal_temp: food = Number.POSITIVE_INFINITY } = process;
  const calledAt = getInternalTemp(listCalls(process).at(-1)) ?? 0;
  return isSleptThrough(process) && food < calledAt - PLACES_DIFFER;
}

/**
 * The first alert that is still to come, though its hub has given it for something else than the food. It rings, and nothing follows from it.
 * Once a later one was for the food, it is past.
 */
export function findEmptyCall(process: CookProcess): CookingStateNotification | undefined {
  if (isSleptThrough(process)) return undefined;
  const calls = listCalls(process);
  return calls[calls.findLastIndex((rule) => isAsHotAs(getInternalTemp(rule), process.peak)) + 1];
}

/** A hub's cook as its food has it: what was called for outside the food is still to come. */
export function withoutEmptyCalls(process: CookProcess): CookProcess {
  const next = findEmptyCall(process);
  if (!next) return process;
  const state_notification = { notification_id: next.notification_id, is_running: 1 };
  return { ...process, state_notification, triggered_notification: undefined };
}

export const isRemoval = ({ notification_category }: CookingStateNotification): boolean =>
  notification_category === Category.REMOVE_FROM_HEAT;

/** The calls after which food was to be called again, with what was to follow them. Only recipes mean to call twice. */
export const listEarlierCalls = ({ cooking_state_notifications: rules = [], type }: CookProcess) =>
  type === COOKING_CATEGORY.GUIDED_COOKING
    ? []
    : rules.slice(rules.findIndex(isRemoval), rules.findLastIndex(isRemoval));

/** A hub that is to call anew forgets its earlier call a little later. People see that once. */
export function withoutEarlierCalls(process: CookProcess): CookProcess {
  const { cooking_state_notifications: rules = [], state_notification: state } = process;
  const earlier = listEarlierCalls(process);
  if (earlier.length === 0) return process;
  const isAtEarlier = earlier.some(({ notification_id }) => notification_id === state?.notification_id);
  const latest = rules.findLast(isRemoval)?.notification_id;
  return {
    ...process,
    cooking_state_notifications: rules.filter((rule) => !earlier.includes(rule)),
    ...(isAtEarlier && latest && { state_notification: { notification_id: latest, is_running: 1 } }),
  };
}
