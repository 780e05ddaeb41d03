import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { Home } from './home';
import { listCooks, type Place } from './places';

/** An oven also calls people to put food in or to turn it. */
const DONE = /^(Take your food out|Your food is done)/;

/** People look every few seconds. */
const LEEWAY_F = 3;
const LEEWAY_SEC = 30;

/**
 * Notes when people are called to food that is done: by its temperature in °F where a probe is in it, or else by the seconds that it has
 * cooked since the last call. One that comes as it was wanted counts as just that.
 */
export function noteCalls(home: Home, { machine, probe }: Place, wanted: readonly number[] = []) {
  const calls: number[] = [];
  const ids = new Set<string>();
  let heard = home.rings.length;
  let cookedSec = 0;

  const findSession = () =>
    machine.kind === 'hub' ? machine.sessions.find((session) => session.probe === probe) : undefined;

  function isCooking(): boolean {
    if (machine.kind === 'hub') return false;
    if (machine.kind === 'oven') return machine.cook?.stage === 'cooking';
    // Who sears stands beside the pot.
    return machine.state === 'cooking' && machine.cook.cooking_method !== COOKING_METHOD.SEAR_SAUTE;
  }

  /** A reminder is no call of its own. */
  function isDone(body: string): boolean {
    if (machine.kind !== 'hub') return DONE.test(body);
    const { rules = [], triggered } = findSession()?.rules ?? {};
    const rule = rules.find(({ notification_id }) => notification_id === triggered?.notification_id);
    return rule?.notification_category === Category.REMOVE_FROM_HEAT && !triggered?.is_reminder;
  }

  function note(call: number) {
    const due = wanted[calls.length] ?? 0;
    const isInTime = Math.abs(call - due) <= (probe ? LEEWAY_F : LEEWAY_SEC);
    calls.push(isInTime ? due : Math.round(call));
  }

  return {
    calls: calls as readonly number[],
    /** What has cooked there. */
    ids: ids as ReadonlySet<string>,
    /** After so many seconds. Gives whether somebody was called just now, to whatever. */
    listen(seconds: number): boolean {
      for (const { id, place } of listCooks(machine)) {
        if (machine.kind !== 'hub' || place.endsWith(probe?.address ?? '')) ids.add(id);
      }
      if (isCooking()) cookedSec += seconds;
      const rings = home.rings.slice(heard).filter(({ groupId = '' }) => ids.has(groupId));
      heard = home.rings.length;
      for (const { body = '' } of rings) {
        if (!isDone(body)) continue;
        note(probe ? probe.internal : cookedSec);
        cookedSec = 0;
      }
      return rings.length > 0;
    },
    isCalledOff: () => !!findSession()?.rules.hasReachedRemoval,
  };
}
