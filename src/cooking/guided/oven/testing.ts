/*
 * Builds the app's state for tests in which an oven bakes cookies for a guided recipe. One set of
 * ids ties the slices together: the guided session, the oven's process and its cook share
 * `guidedId`, and the oven is found by `deviceId`. The same appliance session and cooks go into
 * both Device and Process, so a test starts with two slices that agree about the oven.
 */
import { convertRecipeToLegacy, type RecipeSearchDocument } from '@/recipes/record/convertRecipe';
import type { OvenSession } from '@/state/device/cookReports';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import { CookOutcome } from '@/state/process/cookOutcome';
import { ClientStatus } from '@/state/wifi/types';
import { recipes } from '../../../../simulator/content/recipes.ts';

const document = recipes.find(({ recipe_id }) => recipe_id === 'chocolate-chip-cookies');
export const cookieRecipe = convertRecipeToLegacy(document as unknown as RecipeSearchDocument);

export const ids = { recipeId: cookieRecipe.recipe_id, guidedId: 'bake', deviceId: 'oven' };

export interface BakingOptions {
  /** Number of completed steps. */
  done?: number;
  /** The oven's state without its prefix, such as `COOKING`. If undefined, the oven is on standby. */
  state?: string;
  /** Progress of the oven's state, in percent. */
  percent?: number;
  /**
   * Fields of the oven's cook, spread over its session id. They have no effect without `state`,
   * because the oven has no cook then.
   */
  cook?: OvenSession;
  /** Timer of the recipe's current step. */
  timer?: Partial<GuidedTimer>;
  isLinked?: boolean;
  isConnected?: boolean;
  /** Whether the oven has forgotten its cook, and nobody knows whether the food is done. */
  isUnclear?: boolean;
}

/** Returns the app's state while an oven bakes cookies for a guided recipe. */
export function createBakingState({
  done = 0,
  state,
  percent = 0,
  cook,
  timer,
  isLinked = true,
  isConnected = true,
  isUnclear = false,
}: BakingOptions = {}) {
  const { recipeId, guidedId, deviceId } = ids;
  const applianceSession = {
    state: state && `APPL_STATE_${state}`,
    state_progress_percent: percent,
    cavity_temp: 212,
    settings: { target_cavity_temp: 350 },
  };
  // Undefined rather than an empty list on standby, so readers must cope with a missing list.
  const cookingSessions = state ? [{ session_id: guidedId, ...cook }] : undefined;
  const connected = { deviceId, deviceType: 'TV11', group: 1 as const, sessionId: guidedId };
  // With `done: 5`, the steps at index 0 to 4 are complete and the timer is filed under index 5.
  // The timer's own `stepNumber` is 6, because it counts from 1.
  const session = buildGuidedSession({
    guidedId,
    recipeId,
    recipe: cookieRecipe,
    sessionId: guidedId,
    deviceTypes: ['TV11'],
    timers: timer ? { [done]: 'timer' } : {},
    progress: cookieRecipe.steps.map((_, index) => index < done),
    ...(isUnclear && { lostStep: done, lostBy: CookOutcome.Unknown }),
    connectedDevices: { [deviceId]: { ...connected, isLinkedToGuidedCooking: isLinked } },
  });
  // The process takes its timestamp from Date.now(), so a test with a fake clock must install it
  // before calling this function. The fields of `timer` are spread last and can replace the
  // default ids and step number.
  return {
    Device: {
      uniqueDevices: {
        [deviceId]: {
          device_id: deviceId,
          category_id: '4',
          is_wifi_connected: isConnected ? 1 : 0,
          device: { model_number: 'TV11', device_name: 'Mini Oven' },
          device_state: state ? 'DEV_STATE_COOKING_SESSION_RUNNING' : 'DEV_STATE_STANDBY',
          appliance_session: applianceSession,
          cooking_sessions: cookingSessions,
        },
      },
    },
    Process: {
      uniqueProcesses: {
        [guidedId]: {
          sessionId: guidedId,
          deviceId,
          timestamp: Date.now(),
          applianceSession,
          cookingSessions,
        },
      },
    },
    GuidedCooking: {
      foregroundRecipeId: recipeId,
      activeRecipes: { [recipeId]: { recipeId, guidedId, deviceTypes: ['TV11'] } },
      guidedSessions: { [guidedId]: session },
    },
    GlobalTimer: {
      timers: {
        [guidedId]: timer ? { timer: { timerId: 'timer', guidedId, stepNumber: done + 1, ...timer } } : {},
      },
    },
    Wifi: { clientStatus: ClientStatus.CONNECTED },
  };
}
