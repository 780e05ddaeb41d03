import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getCookingPayload } from '@/cooking/presets/thermometer/cookingPayload';
import { createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { FoodKind } from '../../../simulator/appliances/heat';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import { presetTrees } from '../../../simulator/content/presets/trees';

type Categories = readonly NotificationCategoryRecord[];

/** A dish for the scenarios without faults. */
export interface Dish {
  /** Name of the cook, which its alerts must contain. */
  name: string;
  on: 'hub' | 'oven' | 'cooker';
  /** Food with a probe in it. Undefined if the dish needs no probe. */
  food?: FoodKind;
  recipeId?: string;
  /**
   * Whether the app may ask the user to check the food, because the appliance can't report later whether it was done.
   */
  isUnsure?: boolean;
  /** Returns what the pages for manual cooks and presets send. */
  order: (probe: Probe, categories: Categories) => Record<string, unknown>;
}

const bake = (name: string, minutes: number, method: object = {}, more: object = {}): Dish => ({
  name,
  on: 'oven',
  order() {
    const oven = { method_id: 'one', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
    const cooking_methods = [{ ...oven, cooking_time: minutes * 60, ...method }];
    return { type: 'MANUAL', name, cooking_methods, ...more };
  },
});

const roast = (name: string, food: FoodKind, target_temp: number): Dish => ({
  ...{ name, food, on: 'oven', isUnsure: true },
  order({ address: probe_address }) {
    const probe = { probe_address, target_temp, remove_temp: target_temp - 5 };
    return { ...bake(name, 90).order({} as Probe, []), rest_time: 180, probe };
  },
});

const boil = (name: string, cooking_method: number, minutes: number, more: object = {}): Dish => ({
  name,
  on: 'cooker',
  // The app may ask the user to check a dish that takes long. The cooker has then only just started to keep it warm,
  // and can't tell later whether it was stopped or lost power.
  isUnsure: minutes > 120,
  order() {
    const state = { cooking_method, cooking_time: minutes * 60, keep_warm: 1, ...more };
    return { ...getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true }), name };
  },
});

const grill = (name: string, food: FoodKind, targetTemp: number, restTime: number): Dish => ({
  ...{ name, food, on: 'hub', isUnsure: true },
  order({ address: probe_address }, categories) {
    const removeTemp = restTime ? targetTemp - 5 : targetTemp;
    const rules = createAlertRules(
      { targetTemp, removeTemp, restTime, hasFlipNotification: true },
      categories,
    );
    const cook = { name, probe_address, target_temp: targetTemp, cooking_category: COOKING_CATEGORY.MANUAL };
    return { ...cook, ...rules };
  },
});

const preset: Dish = {
  ...{ name: 'Ribeye Steak', food: 'steak', on: 'hub', isUnsure: true },
  order({ address, hardware: { number }, internal: initialTemp }, notificationCategories) {
    const node = presetTrees.AST.get('root|beef|steaks|ribeye_steak|1_in|medium_rare|results');
    const multiPresetResult = {
      resultNode: node as unknown as CalculatorAppTree,
      probe: { address, number },
    };
    const food = { deviceId: '', selectedNodes: [], initialTemp, notificationCategories };
    return getCookingPayload({ ...food, multiPresetResult }).data;
  },
};

const follow = (name: string, on: Dish['on'], recipeId: string, food?: FoodKind): Dish => ({
  ...{ name, on, recipeId, food, isUnsure: true },
  order: () => ({}),
});

const { PRESSURE, SLOW_COOK, STEAM, SEAR_SAUTE } = COOKING_METHOD;
const turnAlert = { notification_id: 'turn', notification_category: 4, timer: 600 };

export const dishes: readonly Dish[] = [
  bake('Potato gratin', 40),
  bake('Cookies', 12),
  bake('Toast', 4, { cooking_method: 'METHOD_TOAST' }),
  bake('Chips on two trays', 25, { cooking_state_notifications: [turnAlert] }),
  bake('Lasagna', 30, {}, { keep_warm: true }),
  bake('Banana bread', 50, {}, { rest_time: 180 }),
  roast('Roast beef', 'roast', 135),
  boil('Rice', PRESSURE, 6, { pres_release: 2 }),
  boil('Chickpeas', PRESSURE, 25),
  boil('Beans for six o’clock', PRESSURE, 10, { delay_time: 3600 }),
  boil('Broccoli', STEAM, 10, { keep_warm: 0 }),
  boil('Onions', SEAR_SAUTE, 15, { keep_warm: 0, preheat_enabled: 1 }),
  boil('Beef stew', SLOW_COOK, 240),
  grill('Burger', 'patty', 150, 0),
  grill('Chicken breast', 'chicken', 165, 5),
  preset,
  follow('Ribeye by recipe', 'hub', 'ribeye-steak', 'steak'),
  follow('Rosemary potatoes', 'oven', 'rosemary-potatoes'),
  follow('Chicken stock', 'cooker', 'chicken-stock'),
];
