/*
 * Builds the data that tests of guided cooking start from: a recipe converted from the simulator's
 * content, and a whole app state around it. A test loads a recipe, describes its situation in a
 * few fields, and gets a state whose devices, processes, timers and session refer to each other
 * through the same fixed ids.
 */
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { processRecipeData } from '@/recipes/record/addAlertSteps';
import { convertRecipeToLegacy } from '@/recipes/record/convertRecipe';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import { getRecipeModelNumbers } from '@/state/recipe/models';
import type { Recipe } from '@/state/recipe/types';
import { recipes } from '../../../../simulator/content/recipes';

/** Returns a recipe of the simulated recipes service, in the app's format. */
export function loadRecipe(id: string): Recipe {
  // The id has to exist in the simulator's content: the cast below hides from the compiler that
  // find may return undefined.
  const found = recipes.find(({ recipe_id }) => recipe_id === id);
  return processRecipeData(convertRecipeToLegacy(found as never), Date.now());
}

/**
 * Tests pass these same ids to selectors, since the state is keyed by them.
 */
export const ids = { recipeId: 'recipe', guidedId: 'guided', timerId: 'timer' };
/**
 * Taken once, when the module loads, and in seconds. It dates the cooker's report unless the
 * cooker field overrides time_stamp.
 */
const NOW_SEC = Math.floor(Date.now() / 1000);

interface Situation {
  recipe: Recipe;
  /** Number of completed steps. */
  done?: number;
  /**
   * If false, the session gets no connected device, though the pot still carries the guidedId.
   */
  isLinked?: boolean;
  /**
   * Affects only the pot's Wi-Fi; the hub stays connected over Bluetooth.
   */
  isConnected?: boolean;
  /** Fields of the cooker's report. */
  cooker?: Record<string, unknown>;
  /** Timer of the recipe's current step. */
  timer?: Record<string, unknown>;
  /** Whether the probe is cooking for the recipe. */
  isCooking?: boolean;
  /** Index of the step whose cook was lost in a power cut. */
  lostStep?: number;
  /**
   * Spread last into GuidedCooking, so a key given here replaces the default of the same name,
   * even guidedSessions.
   */
  requests?: Record<string, unknown>;
}

/**
 * State of an app with a cooker and a thermometer. The appliance that the recipe needs first is linked to the recipe.
 */
export function createRecipeKitchenState({
  recipe,
  done = 0,
  isLinked = true,
  isConnected = true,
  ...facts
}: Situation) {
  const { cooker, timer, isCooking = true, lostStep, requests } = facts;
  const { recipeId, guidedId, timerId } = ids;
  // Only the first model decides which appliance is linked. Anything but the pot's model,
  // including a recipe without models, falls to the hub.
  const model = getRecipeModelNumbers(recipe)[0] ?? '';
  const deviceId = model === 'TP21-6-WIFI' ? 'pot' : 'hub';
  const link = {
    deviceId,
    deviceType: model,
    group: 1 as const,
    sessionId: guidedId,
    subDeviceId: 'probe',
    isLinkedToGuidedCooking: true,
  };
  // With done = 2 in a recipe of four steps, progress is [true, true, false, false]. The timer
  // then gets stepNumber 3, counted from 1, but is filed in the session under index 2, counted
  // from 0. A lostStep, even 0, ends the process's session regardless of isCooking.
  return {
    Network: { netInfo: { isInternetReachable: true, type: 'wifi' } },
    Device: {
      uniqueDevices: {
        pot: {
          device_id: 'pot',
          category_id: '2',
          guidedId,
          is_wifi_required: true,
          is_wifi_connected: isConnected ? 1 : 0,
          device: { model_number: 'TP21-6-WIFI', device_name: 'Grandma’s big pot' },
          state: {
            operating_state: OPERATING_STATE.STANDBY,
            cooking_method: COOKING_METHOD.PRESSURE,
            pres_release: 0,
            pres_level: 1,
            time_stamp: NOW_SEC,
            ...cooker,
          },
          status: { operating_error: 0, operating_warning: 0 },
        },
        hub: {
          device_id: 'hub',
          category_id: '3',
          is_bt_connected: true,
          device: { model_number: 'TV12-4D-HUB', device_name: 'Grill Quill' },
          battery: { battery_level: 60, battery_status: 0 },
        },
      },
      accessories: {
        probes: {
          probe: {
            address: 'probe',
            name: 'Probe 1',
            number: 1,
            dock_number: 0,
            is_active: true,
            battery_level: 80,
            internal_temp: 104,
            showAmbient: true,
          },
        },
      },
      recordedData: {
        [guidedId]: {
          internal_temp: 41,
          target_temp: 145,
          remove_temp: 140,
          doneness: 'Medium',
          numDonenessData: 3,
        },
      },
    },
    Process: {
      uniqueProcesses: {
        [guidedId]: {
          sessionId: guidedId,
          deviceId,
          inSession: isCooking && lostStep === undefined,
          internal_temp: 104,
          ambient_temp: 250,
        },
      },
    },
    Overview: { recipesById: { [recipeId]: recipe } },
    GlobalTimer: {
      timers: timer
        ? { [guidedId]: { [timerId]: { timerId, guidedId, stepNumber: done + 1, initial: false, ...timer } } }
        : {},
    },
    GuidedCooking: {
      foregroundRecipeId: recipeId,
      activeRecipes: { [recipeId]: { recipeId, guidedId, deviceTypes: [model] } },
      guidedSessions: {
        [guidedId]: buildGuidedSession({
          guidedId,
          recipeId,
          recipe,
          sessionId: guidedId,
          progress: recipe.steps.map((_, index) => index < done),
          lostStep,
          ...(isLinked && { connectedDevices: { [deviceId]: link } }),
          ...(timer && { timers: { [done]: timerId } }),
        }),
      },
      ...requests,
    },
  };
}
