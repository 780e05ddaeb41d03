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
import { hasFiredAllAlerts } from '@/state/process/cookEnd';
import { withoutFalseAlerts } from '@/state/process/hubAlerts';
import type { CookProcess } from '@/state/process/types';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { FoodKind } from '../../../simulator/appliances/heat';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';
import { createCookChanger } from './pages';

/** A place that can cook one thing: a probe, an oven or a cooker. */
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

export function createHubCook(probe: Probe, dice: Dice) {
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
      // Start this rule only when somebody confirms that the food is off the heat.
      { notification_id: id('rest'), notification_category: 11, timer: 300, trigger_start: 6 },
    ],
    session_notifications: [
      { notification_id: id('hot'), notification_category: 12, condition: { ambient_temp: { gt: 300 } } },
    ],
  };
}

/** Returns a random cooking time, in seconds. Some dishes take all night. */
const pickCookingTime = (dice: Dice) =>
  dice.happens(0.2) ? dice.between(8, 12) * 3600 : dice.between(1200, 6000);

export function createOvenCook(dice: Dice) {
  const cooking_time = pickCookingTime(dice);
  const heat =
    cooking_time > 6000
      ? { cooking_method: 'METHOD_SLOW_COOK', target_cavity_temp: 200 }
      : { cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
  return { type: 'MANUAL', cooking_methods: [{ method_id: 'one', cooking_time, ...heat }] };
}

const createCookerCook = (dice: Dice) =>
  getSmartCookerCookPayload({
    device: {
      state: {
        cooking_method: COOKING_METHOD.SLOW_COOK,
        cooking_time: pickCookingTime(dice),
        keep_warm: 0,
      },
    },
    isSessionUUIDSupported: true,
  });

/**
 * How long users wait after opening the app before they act on an alert. Until the hub's second report, the app may
 * show a false alert.
 */
const READING_MS = 15_000;

type FollowedCook = [sessionId: string, cook: CookProcess];

/** A command that the user has sent with the app. */
export interface SentCommand {
  commandName: string;
  deviceId: string;
  requestId: RequestId;
  at: number;
}

/** A user who keeps the whole kitchen cooking, and sometimes changes a cook. */
export function createKitchenUser(
  home: Home,
  dice: Dice,
  isUsedByOthers: (deviceId: string, probeAddress?: string) => boolean,
) {
  const { dispatch, getState, hubs, ovens, cookers } = home;
  const places: Place[] = [
    ...hubs.flatMap((hub) => hub.probes.map((probe) => ({ hub, probe }))),
    ...ovens.map((oven) => ({ oven })),
    ...cookers.map((cooker) => ({ cooker })),
  ].filter(
    (place) => !isUsedByOthers(applianceOf(place).id, 'probe' in place ? place.probe.address : undefined),
  );
  const pages = createCookChanger(home, dice);
  const sentCommands: SentCommand[] = [];
  const starting = new Set<Place>();
  const contradictions: string[] = [];
  let insertions: { at: number; insert(): void }[] = [];

  let startedAt = 0;
  // Forget earlier commands after a restart, because the app doesn't learn their outcome.
  home.onStart(() => {
    startedAt = home.now();
    sentCommands.length = 0;
    starting.clear();
  });

  function createCommand(commandName: string, place: Place) {
    const { id: deviceId, hardware } = applianceOf(place);
    const requestId = getRequestId(createProtocol(hardware.model_number).protocolVersion);
    sentCommands.push({ commandName, deviceId, requestId, at: Date.now() });
    return { deviceId, requestId };
  }

  /** Returns the cook that the app shows for this place. */
  function findCook(place: Place) {
    const { id } = applianceOf(place);
    return Object.entries(getState().Process.uniqueProcesses).find(
      ([, { deviceId, probe_address }]) =>
        deviceId === id && (!('hub' in place) || probe_address === place.probe.address),
    );
  }

  /** Puts the probe into the food some seconds later. Until then it measures the fire. */
  function insertLater({ hub, probe }: OfProbe, food: FoodKind | 'same') {
    const at = home.now() + 1000 * dice.between(5, 30);
    insertions.push({ at, insert: () => probe.food ?? hub.handle({ probe: probe.address, food }) });
  }
  home.cloud.kitchen.onPass(() => {
    const dueInsertions = insertions.filter(({ at }) => at <= home.now());
    insertions = insertions.filter((one) => !dueInsertions.includes(one));
    for (const { insert } of dueInsertions) insert();
  });

  async function start(place: Place) {
    if (starting.has(place)) return;
    starting.add(place);
    if ('hub' in place) {
      place.hub.handle({ probe: place.probe.address, food: '', place: 'grill' });
      insertLater(place, dice.pick(['steak', 'patty', 'chicken', 'roast']));
    }
    const data =
      'hub' in place
        ? createHubCook(place.probe, dice)
        : 'oven' in place
          ? createOvenCook(dice)
          : createCookerCook(dice);
    const id = 'session_id' in data ? String(data.session_id) : randomUuid();
    const commandIds = createCommand('start', place);
    try {
      await dispatch(deviceActionCreators.startCookPromise({ ...commandIds, sessionId: id, data }));
    } catch {
      const command = deviceCommandResponseSelector(getState(), commandIds);
      // Check this only for Wi-Fi: over Bluetooth the alert rules follow the response, so a start may still fail after
      // it. A command that was interrupted by closing the app hasn't failed.
      const isToBeTrusted = command?.protocolType === 'wifi' && !home.isAsleep();
      if (isToBeTrusted && getState().Process.uniqueProcesses[id]) {
        contradictions.push(`The start of ${id} counts as failed, and the app shows the cook`);
      }
    }
    starting.delete(place);
  }

  function end(place: Place, sessionId: string) {
    dispatch(processActionCreators.endCook({ ...createCommand('end', place), sessionId }));
  }

  /** Changes a cook like its page does, also after an alert. */
  function changeHubCook(place: Place, [sessionId, cook]: FollowedCook) {
    const change = dice.pick<HubCookChange>([
      { targetTemp: dice.between(90, 140), isRemovalAdjusted: dice.happens(0.7) },
      { removeTemp: Math.min(dice.between(80, 140), cook.target_temp ?? 80) },
      { restSec: dice.between(0, 10) * 60 },
      { ambientRise: dice.between(250, 400), ambientDrop: 0 },
    ]);
    dispatch(deviceActionCreators.changeHubCook({ ...createCommand('change', place), sessionId, change }));
  }

  /** Puts food that is too raw back on the heat, for a few more degrees. */
  function continueCooking({ hub, probe }: OfProbe, [sessionId, { target_temp = 0 }]: FollowedCook) {
    const change = { targetTemp: target_temp + dice.between(3, 15), isRemovalAdjusted: dice.happens(0.7) };
    dispatch(
      deviceActionCreators.changeHubCook({ ...createCommand('cook on', { hub, probe }), sessionId, change }),
    );
    hub.handle({ probe: probe.address, place: 'grill' });
  }

  function confirmAlert(place: Place, [sessionId, { state_notification }]: FollowedCook) {
    const alertId = state_notification?.notification_id;
    const confirmation = { session_id: sessionId, notification_id: alertId };
    // Sometimes let another user confirm the same alert on another phone.
    if (dice.happens(0.2) && 'hub' in place && place.hub.isOnline) {
      place.hub.take('start-notification/cooking-state', confirmation, () => {});
    }
    dispatch(deviceActionCreators.ackCookAlert({ ...createCommand('done', place), sessionId, alertId }));
  }

  const hasJustOpenedApp = () =>
    home.now() - Math.max(startedAt, home.sleeps.at(-1)?.until ?? 0) < READING_MS;

  /** Does what a user at the appliance would do. */
  function operateAppliance(place: Place, cook: FollowedCook) {
    if ('hub' in place) {
      // Ignore false alerts, which the hub sent while its probe was outside the food. The page ignores them, too.
      const { state_notification } = withoutFalseAlerts(cook[1]);
      if (state_notification && !state_notification.is_running) {
        if (hasJustOpenedApp()) return;
        confirmAlert(place, cook);
        place.hub.handle({ probe: place.probe.address, place: 'counter' });
      } else if (dice.happens(0.1)) {
        // Take the probe out for a while, as when the meat is turned or moved.
        place.hub.handle({ probe: place.probe.address, food: '' });
        insertLater(place, 'same');
      } else if (place.probe.place === 'counter' && !hasFiredAllAlerts(cook[1])) continueCooking(place, cook);
      else if (dice.happens(0.3)) changeHubCook(place, cook);
    } else if ('oven' in place) {
      if (place.oven.cook?.stage !== 'cooking') place.oven.handle({ press: 'start' });
      else if (dice.happens(0.1)) pages.changeOven(place.oven);
    } else if (['pending', 'stop'].includes(place.cooker.state)) place.cooker.handle({ press: 'start' });
    else if (dice.happens(0.1)) pages.changeCooker(place.cooker);
  }

  /** Dismisses an alert. Alerts about recipes are left to the user who follows the recipe. */
  function readAlert() {
    const alerts = Object.entries(getState().GlobalError.errors);
    const [id] = alerts.find(([, { params }]) => !params?.recipeId) ?? [];
    if (id) dispatch(globalErrorActionCreators.deleteError(id));
  }

  return {
    takeContradictions: () => contradictions.splice(0),
    /** Returns the commands since the last call. */
    takeCommands: () => sentCommands.splice(0),
    /** Looks at a random place and does something there. */
    act() {
      readAlert();
      const place = dice.pick(places);
      const cook = findCook(place);
      if (!cook) start(place);
      else if (dice.happens(0.1)) end(place, cook[0]);
      else operateAppliance(place, cook);
    },
  };
}
