import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { Home } from './homeSimulation';
import { type CookingSpot, listCooks } from './places';

/** Matches an oven's alerts for finished food. Others ask the user to insert or turn food. */
const DONE = /^(Take your food out|Your food is done)/;

/** Allowed difference from the expected alert. The tests check only every few seconds. */
const LEEWAY_F = 3;
const LEEWAY_SEC = 30;

/**
 * Records the alerts for finished food: the food's temperature in °F if it has a probe, otherwise the seconds cooked
 * since the previous alert. If a value is close to the one in `expectedValues`, the expected value is recorded.
 */
export function recordFoodAlerts(
  home: Home,
  { appliance, probe }: CookingSpot,
  expectedValues: readonly number[] = [],
) {
  const alertValues: number[] = [];
  const ids = new Set<string>();
  let seenAlertCount = home.phoneAlerts.length;
  let cookedSec = 0;

  const findSession = () =>
    appliance.kind === 'hub' ? appliance.sessions.find((session) => session.probe === probe) : undefined;

  function isCooking(): boolean {
    if (appliance.kind === 'hub') return false;
    if (appliance.kind === 'oven') return appliance.cook?.stage === 'cooking';
    // Searing doesn't count, because the user stands at the cooker.
    return appliance.state === 'cooking' && appliance.cook.cooking_method !== COOKING_METHOD.SEAR_SAUTE;
  }

  /** Whether an alert says that the food is done. A hub's reminders don't count. */
  function isDone(body: string): boolean {
    if (appliance.kind !== 'hub') return DONE.test(body);
    const { rules = [], triggered } = findSession()?.rules ?? {};
    const rule = rules.find(({ notification_id }) => notification_id === triggered?.notification_id);
    return rule?.notification_category === Category.REMOVE_FROM_HEAT && !triggered?.is_reminder;
  }

  function recordValue(value: number) {
    const expected = expectedValues[alertValues.length] ?? 0;
    const isAsExpected = Math.abs(value - expected) <= (probe ? LEEWAY_F : LEEWAY_SEC);
    alertValues.push(isAsExpected ? expected : Math.round(value));
  }

  return {
    alertValues: alertValues as readonly number[],
    /** Ids of all cooks at this place. */
    ids: ids as ReadonlySet<string>,
    /**
     * Call this every few seconds, with the seconds since the last call. Returns whether there was any alert in that
     * time.
     */
    recordNewAlerts(seconds: number): boolean {
      for (const { id, place } of listCooks(appliance)) {
        if (appliance.kind !== 'hub' || place.endsWith(probe?.address ?? '')) ids.add(id);
      }
      if (isCooking()) cookedSec += seconds;
      const newAlerts = home.phoneAlerts.slice(seenAlertCount).filter(({ groupId = '' }) => ids.has(groupId));
      seenAlertCount = home.phoneAlerts.length;
      for (const { body = '' } of newAlerts) {
        if (!isDone(body)) continue;
        recordValue(probe ? probe.internal : cookedSec);
        cookedSec = 0;
      }
      return newAlerts.length > 0;
    },
    hasReachedRemoval: () => !!findSession()?.rules.hasReachedRemoval,
  };
}
