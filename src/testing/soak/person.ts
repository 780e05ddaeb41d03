import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { randomUuid } from '@/base/randomIds';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubCookChange } from '@/state/device/hubCookChange';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import { hasReachedEnd } from '@/state/process/cookEnd';
import { withoutEmptyCalls } from '@/state/process/hubCalls';
import type { CookProcess } from '@/state/process/types';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { FoodKind } from '../../../simulator/appliances/heat';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Dice } from './dice';
import type { Home } from './home';
import { openPages } from './pages';

/** One thing that can cook: a probe, an oven or a pot. */
type OfProbe = { hub: Hub; probe: Probe };
type Place = OfProbe | { oven: Oven } | { cooker: Cooker };

const applianceOf = (place: Place) =>
  'hub' in place ? place.hub : 'oven' in place ? place.oven : place.cooker;

const at = (notification_id: string, notification_category: number, internal: number) => ({
  notification_id,
  notification_category,
  condition: { internal_temp: { gte: internal } },
});

let cookCount = 0;

export function roast(probe: Probe, dice: Dice) {
  cookCount += 1;
  const target = dice.between(90, 140);
  const removal = target - dice.pick([0, 5, 10]);
  const id = (name: string) => `${name}-${cookCount}`;
  return {
    probe_address: probe.address,
    target_temp: target,
    cooking_category: COOKING_CATEGORY.MANUAL,
    cooking_state_notifications: [
      at(id('flip'), 1, removal - 20),
      at(id('off'), 0, removal),
      // It waits until somebody says that the food is off the heat.
      { notification_id: id('rest'), notification_category: 11, timer: 300, trigger_start: 6 },
    ],
    session_notifications: [
      { notification_id: id('hot'), notification_category: 12, condition: { ambient_temp: { gt: 300 } } },
    ],
  };
}

/** In seconds. Some dishes take all night. */
const drawTime = (dice: Dice) => (dice.happens(0.2) ? dice.between(8, 12) * 3600 : dice.between(1200, 6000));

export function pie(dice: Dice) {
  const cooking_time = drawTime(dice);
  const heat =
    cooking_time > 6000
      ? { cooking_method: 'METHOD_SLOW_COOK', target_cavity_temp: 200 }
      : { cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
  return { type: 'MANUAL', cooking_methods: [{ method_id: 'one', cooking_time, ...heat }] };
}

const stew = (dice: Dice) =>
  getSmartCookerCookPayload({
    device: {
      state: {
        cooking_method: COOKING_METHOD.SLOW_COOK,
        cooking_time: drawTime(dice),
        keep_warm: 0,
      },
    },
    isSessionUUIDSupported: true,
  });

/** A phone that was away takes a hub's call for true until the second report. People don't act sooner. */
const READING_MS = 15_000;

type FollowedCook = [sessionId: string, cook: CookProcess];

/** What somebody has asked for with the app, by the id of the request. */
export interface Order {
  what: string;
  deviceId: string;
  requestId: RequestId;
  at: number;
}

/** Somebody who keeps everything in the kitchen cooking, and changes their mind now and then. */
export function invitePerson(
  home: Home,
  dice: Dice,
  isTaken: (deviceId: string, probeAddress?: string) => boolean,
) {
  const { dispatch, getState, hubs, ovens, cookers } = home;
  const places: Place[] = [
    ...hubs.flatMap((hub) => hub.probes.map((probe) => ({ hub, probe }))),
    ...ovens.map((oven) => ({ oven })),
    ...cookers.map((cooker) => ({ cooker })),
  ].filter((place) => !isTaken(applianceOf(place).id, 'probe' in place ? place.probe.address : undefined));
  const pages = openPages(home, dice);
  const orders: Order[] = [];
  const starting = new Set<Place>();
  const contradictions: string[] = [];
  let insertions: { at: number; insert(): void }[] = [];

  let startedAt = 0;
  // Nobody hears any more what became of them.
  home.onStart(() => {
    startedAt = home.now();
    orders.length = 0;
    starting.clear();
  });

  function order(what: string, place: Place) {
    const { id: deviceId, make } = applianceOf(place);
    const requestId = getRequestId(createProtocol(make.model_number).protocolVersion);
    orders.push({ what, deviceId, requestId, at: Date.now() });
    return { deviceId, requestId };
  }

  /** What the app shows there. */
  function findCook(place: Place) {
    const { id } = applianceOf(place);
    return Object.entries(getState().Process.uniqueProcesses).find(
      ([, { deviceId, probe_address }]) =>
        deviceId === id && (!('hub' in place) || probe_address === place.probe.address),
    );
  }

  /** Until then the probe measures the fire. */
  function insertLater({ hub, probe }: OfProbe, food: FoodKind | 'same') {
    const at = home.now() + 1000 * dice.between(5, 30);
    insertions.push({ at, insert: () => probe.food ?? hub.handle({ probe: probe.address, food }) });
  }
  home.cloud.kitchen.onPass(() => {
    const due = insertions.filter(({ at }) => at <= home.now());
    insertions = insertions.filter((one) => !due.includes(one));
    for (const { insert } of due) insert();
  });

  async function start(place: Place) {
    if (starting.has(place)) return;
    starting.add(place);
    if ('hub' in place) {
      place.hub.handle({ probe: place.probe.address, food: '', place: 'grill' });
      insertLater(place, dice.pick(['steak', 'patty', 'chicken', 'roast']));
    }
    const data = 'hub' in place ? roast(place.probe, dice) : 'oven' in place ? pie(dice) : stew(dice);
    const id = 'session_id' in data ? String(data.session_id) : randomUuid();
    const asked = order('start', place);
    try {
      await dispatch(deviceActionCreators.startCookPromise({ ...asked, sessionId: id, data }));
    } catch {
      const command = deviceCommandResponseSelector(getState(), asked);
      // Over Bluetooth the alert rules follow the answer, so that the start is not complete without it. And what the
      // phone breaks off by closing the app has not failed.
      const isToBeTrusted = command?.protocolType === 'wifi' && !home.isAsleep();
      if (isToBeTrusted && getState().Process.uniqueProcesses[id]) {
        contradictions.push(`The start of ${id} counts as failed, and the app shows the cook`);
      }
    }
    starting.delete(place);
  }

  function end(place: Place, sessionId: string) {
    dispatch(processActionCreators.endCook({ ...order('end', place), sessionId }));
  }

  /** As on the cook's page, also after an alert. */
  function changeHubCook(place: Place, [sessionId, cook]: FollowedCook) {
    const change = dice.pick<HubCookChange>([
      { targetTemp: dice.between(90, 140), isRemovalAdjusted: dice.happens(0.7) },
      { removeTemp: Math.min(dice.between(80, 140), cook.target_temp ?? 80) },
      { restSec: dice.between(0, 10) * 60 },
      { ambientRise: dice.between(250, 400), ambientDrop: 0 },
    ]);
    dispatch(deviceActionCreators.changeHubCook({ ...order('change', place), sessionId, change }));
  }

  /** Off the heat it turns out too raw, and goes back for a few degrees more. */
  function cookOn({ hub, probe }: OfProbe, [sessionId, { target_temp = 0 }]: FollowedCook) {
    const change = { targetTemp: target_temp + dice.between(3, 15), isRemovalAdjusted: dice.happens(0.7) };
    dispatch(deviceActionCreators.changeHubCook({ ...order('cook on', { hub, probe }), sessionId, change }));
    hub.handle({ probe: probe.address, place: 'grill' });
  }

  function confirm(place: Place, [sessionId, { state_notification }]: FollowedCook) {
    const alertId = state_notification?.notification_id;
    const answer = { session_id: sessionId, notification_id: alertId };
    // Somebody else may answer the same on another phone.
    if (dice.happens(0.2) && 'hub' in place && place.hub.isOnline) {
      place.hub.take('start-notification/cooking-state', answer, () => {});
    }
    dispatch(deviceActionCreators.ackCookAlert({ ...order('done', place), sessionId, alertId }));
  }

  const hasJustLooked = () => home.now() - Math.max(startedAt, home.sleeps.at(-1)?.until ?? 0) < READING_MS;

  /** Somebody stands at the appliance. */
  function press(place: Place, cook: FollowedCook) {
    if ('hub' in place) {
      // The page says nothing of what the hub has called for outside the food.
      const { state_notification } = withoutEmptyCalls(cook[1]);
      if (state_notification && !state_notification.is_running) {
        if (hasJustLooked()) return;
        confirm(place, cook);
        place.hub.handle({ probe: place.probe.address, place: 'counter' });
      } else if (dice.happens(0.1)) {
        // The meat is moved.
        place.hub.handle({ probe: place.probe.address, food: '' });
        insertLater(place, 'same');
      } else if (place.probe.place === 'counter' && !hasReachedEnd(cook[1])) cookOn(place, cook);
      else if (dice.happens(0.3)) changeHubCook(place, cook);
    } else if ('oven' in place) {
      if (place.oven.cook?.stage !== 'cooking') place.oven.handle({ press: 'start' });
      else if (dice.happens(0.1)) pages.changeOven(place.oven);
    } else if (['pending', 'stop'].includes(place.cooker.state)) place.cooker.handle({ press: 'start' });
    else if (dice.happens(0.1)) pages.changePot(place.cooker);
  }

  /** What is about a recipe waits for its answer. */
  function readAlert() {
    const alerts = Object.entries(getState().GlobalError.errors);
    const [id] = alerts.find(([, { params }]) => !params?.recipeId) ?? [];
    if (id) dispatch(globalErrorActionCreators.deleteError(id));
  }

  return {
    takeContradictions: () => contradictions.splice(0),
    /** What was asked since the last time. */
    takeOrders: () => orders.splice(0),
    /** Looks at one place, and does what comes to mind. */
    act() {
      readAlert();
      const place = dice.pick(places);
      const cook = findCook(place);
      if (!cook) start(place);
      else if (dice.happens(0.1)) end(place, cook[0]);
      else press(place, cook);
    },
  };
}
