/*
 * Supplies sample data for progress cards: a store state with appliances and probes, and cooks in
 * various stages that refer to them. The link between both is made by ids alone, so the device
 * ids, the probe addresses p1 and p2, and the keys of the cooks have to match across the builders.
 * Builders take the current time in milliseconds as a parameter, which lets a test compute the
 * expected countdowns. Variants are made by spreading a base cook and overriding fields, so later
 * spreads win.
 */
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { CATEGORIES } from '@/base/catalogue/profiles';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import type { GuidedTimer } from '@/state/globalTimer/types';
import type { DocumentCook } from '@/state/guidedCookingV2/record';
import type { CookProcess } from '@/state/process/types';

/**
 * The keys double as device ids. Each value holds the category and model number used to look up
 * the appliance's profile; `as const` keeps them as literal types for that lookup.
 */
const models = {
  cooker: ['2', 'TP21-6-WIFI'],
  secondCooker: ['2', 'TP21-6-WIFI'],
  hub: ['3', 'TV12-4D-HUB'],
  oven: ['4', 'TV11'],
} as const;

/**
 * The profile from the catalogue is spread first, so the id, name and connection given here win
 * over fields of the same name. If the lookup finds nothing, the spread adds nothing and the
 * record holds just these fields.
 */
function applianceOf(device_id: keyof typeof models, device_name: string): DeviceRecord {
  const [category, model_number] = models[device_id];
  return {
    ...CATEGORIES[category]?.types[model_number],
    device_id,
    device: { model_number, device_name },
    is_wifi_connected: 1,
  };
}

/**
 * The order is significant, because the thermometer's texts look at the rule before the current
 * one and at whether it is the last. "rest" has a timer and therefore shows a countdown. "closing"
 * has no category, which marks it as the rule that merely ends the cook.
 */
const plan = [
  { notification_id: 'flip', notification_category: Category.FLIP_FOOD },
  { notification_id: 'remove', notification_category: Category.REMOVE_FROM_HEAT },
  { notification_id: 'rest', notification_category: Category.REST_TIME_COMPLETE, timer: 600 },
  { notification_id: 'closing', timer: 300 },
];

/**
 * Has to be spread after a base cook, or the base's `type` would turn the recipe back into an
 * ordinary cook.
 */
const guided = {
  type: COOKING_CATEGORY.GUIDED_COOKING,
  recipeName: 'Braised Short Ribs',
  coverPhoto: 'https://media.invalid/ribs.jpg',
};

/**
 * 600 seconds done and 3300 left make a total of 3900 seconds, or 1 hour 5 minutes, the same as
 * for the oven's roast.
 */
const pressureCook: CookerState = {
  operating_state: OPERATING_STATE.COOKING,
  cooking_method: COOKING_METHOD.PRESSURE,
  state_elapsed_time: 600,
  state_remaining_time: 3300,
};

const awake = { is_active: true };

interface Kitchen {
  /**
   * Milliseconds, as from `Date.now()`.
   */
  now?: number;
  /**
   * Keyed by session id. Left out, the appliances exist without any entry in `Process`.
   */
  cooks?: Record<string, DocumentCook>;
  timers?: Record<string, Record<string, GuidedTimer>>;
}

/** The cooker that a recipe with the engine "v2" reserves while nothing is cooking. */
export const linkedCooker: DocumentCook['linkedDevice'] = {
  deviceId: 'cooker',
  modelNumber: models.cooker[1],
  connectionStatus: 'connected',
  cookingStatus: 'idle',
};

/** State of a kitchen with two cookers, an oven, and a hub with two probes. */
export function createKitchenState({ now = Date.now(), cooks = {}, timers = {} }: Kitchen = {}) {
  // Cookers report whole seconds, hence the division and rounding. The report is 100 seconds old,
  // so of the 3300 seconds left, 3200 remain at `now`.
  const cook = { ...pressureCook, time_stamp: Math.floor(now / 1000) - 100 };
  return {
    Device: {
      uniqueDevices: {
        cooker: { ...applianceOf('cooker', 'Big Cooker'), state: { ...cook, session_id: 'beans' } },
        secondCooker: {
          ...applianceOf('secondCooker', 'Cabin'),
          state: { ...cook, operating_state: OPERATING_STATE.KEEP_WARM, session_id: 'rice' },
        },
        hub: applianceOf('hub', 'Patio Quill'),
        oven: applianceOf('oven', 'Kitchen Oven'),
      },
      accessories: {
        probes: {
          p1: {
            ...awake,
            address: 'p1',
            number: 1,
            name: 'Probe 1',
            model_variant: 'TV12-PRD-01',
            internal_temp: 121,
          },
          p2: {
            ...awake,
            address: 'p2',
            number: 2,
            name: 'Probe 2',
            model_variant: 'TV12-PRD-02',
            internal_temp: 88,
          },
        },
      },
    },
    Process: { uniqueProcesses: cooks },
    GlobalTimer: { timers },
  };
}

const oven = { deviceId: 'oven', model_number: 'TV11' };
/**
 * Carries the alert plan, so each cook spread from it can resolve its `notification_id` to a rule.
 */
const hub = { deviceId: 'hub', model_number: 'TV12-4D-HUB', cooking_state_notifications: plan };
const cooker = { deviceId: 'cooker', model_number: 'TP21-6-WIFI' };

/** A roast that the oven cooks by time. */
export const ovenRoast = (now: number): CookProcess => ({
  ...oven,
  sessionId: 'roast',
  type: COOKING_CATEGORY.MANUAL,
  name: 'Roast',
  timestamp: now,
  applianceSession: { state: 'APPL_STATE_COOKING', state_elapsed_time: 600, state_remaining_time: 3300 },
  cookingSessions: [
    {
      session_id: 'roast',
      state: 'SESSION_STATE_COOKING',
      method_id: 'm',
      settings: { cooking_methods: [{ method_id: 'm', cooking_method: 'METHOD_ROAST', cooking_time: 3900 }] },
    },
  ],
});

/** A steak that has to be flipped, with the estimated time until then. */
export const steak = (now: number, remaining = 3900): CookProcess => ({
  ...hub,
  sessionId: 'steak',
  type: COOKING_CATEGORY.PRESET,
  name: 'Steak',
  probe_address: 'p1',
  target_temp: 135,
  timestamp: now,
  remaining_cooking_time: remaining,
  state_notification: { notification_id: 'flip', is_running: 1, remaining_time: remaining },
});

/** One cook for each appearance of a card. */
export function createCooks(now: number): Record<string, CookProcess> {
  // Shared by the chicken, the paused lasagna and the pie. Their spreads are shallow, so changing
  // a nested object of one cook in place could change the others as well.
  const roast = ovenRoast(now);
  // The list is optional in the type, so `session` may be undefined to the compiler; the fallback
  // keeps the destructuring valid.
  const [session] = roast.cookingSessions ?? [];
  // Added to the roast's settings for the chicken, which keeps its cooking method and gains a
  // target temperature.
  const probe = { probe_address: 'p2', target_temp: 165 };
  return {
    beans: { ...cooker, type: COOKING_CATEGORY.MANUAL, name: 'Beans' },
    rice: {
      ...cooker,
      deviceId: 'secondCooker',
      type: COOKING_CATEGORY.PRESET,
      name: 'Rice',
      description: 'Basmati',
    },
    ribs: { ...cooker, ...guided, sessionId: 'ribs', recipeId: 'r', guidedId: 'g', stepNumber: 3 },
    roast,
    chicken: {
      ...roast,
      sessionId: 'chicken',
      name: 'Chicken',
      cookingSessions: [
        { ...session, temp_based: 1, state_remaining_time: 1800, settings: { ...session?.settings, probe } },
      ],
    },
    paused: {
      ...roast,
      sessionId: 'paused',
      name: 'Lasagna',
      applianceSession: { state: 'APPL_STATE_PAUSE' },
      cookingSessions: [{ ...session, state: 'SESSION_STATE_PAUSE', operating_warning: 1 }],
    },
    pie: { ...roast, ...guided, sessionId: 'pie', guidedId: 'pie', recipeName: 'Apple Pie' },
    steak: steak(now),
    resting: {
      ...steak(now),
      sessionId: 'resting',
      name: 'Brisket',
      state_notification: { notification_id: 'rest', is_running: 1, remaining_time: 299 },
    },
    lost: { ...steak(now), sessionId: 'lost', name: 'Pork Loin', operating_warning: 11 },
    salmon: {
      ...steak(now),
      ...guided,
      sessionId: 'salmon',
      recipeId: 'r',
      guidedId: 'g',
      recipeName: 'Salmon',
      stepNumber: 2,
      gcStatus: 'Active',
      inSession: true,
    },
  };
}
