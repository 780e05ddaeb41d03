/*
 * Builds store states for tests of recipe documents. `createPlayingState` makes the guided
 * session, the linked appliance with its reports, and the process of the cook, which refer to each
 * other through the shared `ids`. `createReopenedState` starts from that result and leaves only
 * what the process remembers, without the guided session.
 */
import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import type { OvenSession } from '@/state/device/cookReports';
import type { CookerState, DeviceStatus } from '@/state/device/types';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { DOCUMENT_ENGINE, type DocumentCook } from '@/state/guidedCookingV2/record';
import { createGuidedCookingV2Session, linkDevice } from '@/state/guidedCookingV2/session';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import type { GuidedCookingV2Device, GuidedCookingV2Timer } from '@/state/guidedCookingV2/types';
import { ClientStatus } from '@/state/wifi/types';

/**
 * The session id also serves as the guided id and as the key of the process, so changing it in one
 * place only would separate the cook from its recipe.
 */
export const ids = { sessionId: 'meal', deviceId: 'appliance', probeAddress: 'probe' };

/**
 * One model for each kind of appliance. The device's category is looked up from it.
 */
const models = { oven: 'TV11', cooker: 'TP21-6-WIFI', hub: 'TV12-1-HUB' } as const;

/**
 * Only the recipe is required. `cook` describes a cooker's report, while `state` and `session`
 * describe an oven's.
 */
export interface PlayingOptions {
  recipe: object;
  /** Number of the step that the recipe is at. */
  step?: number;
  /**
   * Number of the step on screen, counted from 1. The same as `step` if left out.
   */
  viewed?: number;
  /**
   * Changes to the recipe's timers, by step number. An entry for a step without a timer has no
   * effect.
   */
  timers?: Record<number, Partial<GuidedCookingV2Timer>>;
  /** Kind of the linked appliance. Undefined if none is linked. */
  appliance?: keyof typeof models;
  /**
   * Replaces parts of the link to the appliance. Ignored if there is no `appliance`.
   */
  linked?: Partial<GuidedCookingV2Device>;
  /** Whether the appliance has no Wi-Fi. */
  isDisconnected?: boolean;
  /**
   * Belongs to the recipe's own session unless it contains another `session_id`.
   */
  cook?: CookerState;
  status?: DeviceStatus;
  /** The end of an oven's state name, such as `PREHEAT`, and the oven's cook. */
  state?: string;
  /**
   * Used only together with `state`. Without that, the oven is in standby and has no cook.
   */
  session?: OvenSession;
}

/** Returns the app's state while a recipe document is being cooked. */
export function createPlayingState({
  recipe,
  step = 1,
  viewed = step,
  timers = {},
  ...rest
}: PlayingOptions) {
  const { sessionId, deviceId, probeAddress } = ids;
  const { appliance, linked, isDisconnected, cook, status, state, session: cookingSession } = rest;
  const session = { ...createGuidedCookingV2Session(recipe), id: sessionId, currentStepNumber: step };
  // Steps before the current one count as completed: at step 3, these are steps 1 and 2.
  session.stepProgress = session.stepProgress.map((entry) => ({
    ...entry,
    completed: entry.stepNumber < step,
  }));
  // `Object.assign` skips undefined, so timers that the test doesn't mention keep their values.
  for (const timer of Object.values(session.timers)) Object.assign(timer, timers[timer.stepNumber]);
  const model = appliance && models[appliance];
  if (model) session.connectedDevice = { ...linkDevice(deviceId, model, 'connected'), ...linked };
  // `PREHEAT` becomes `APPL_STATE_PREHEAT`.
  const applianceSession = state ? { state: `APPL_STATE_${state}` } : undefined;
  const cookingSessions = state ? [{ session_id: sessionId, ...cookingSession }] : undefined;
  const device = {
    device_id: deviceId,
    category_id: DeviceModelCategoryMap[model ?? ''],
    device: { model_number: model, device_name: 'Our appliance' },
    is_wifi_connected: !isDisconnected,
    state: cook && { session_id: sessionId, ...cook },
    status,
    device_state: state ? 'DEV_STATE_COOKING_SESSION_RUNNING' : 'DEV_STATE_STANDBY',
    cooking_sessions: cookingSessions,
    appliance_session: applianceSession,
  };
  // The process names an appliance only if one is cooking. Its timestamp is the current time, so
  // under a fake clock an oven's countdown starts from the moment the state is created.
  const process: DocumentCook = {
    engine: DOCUMENT_ENGINE,
    recipeKey: getRecipeKey(normalizeRecipe(recipe)),
    sessionId,
    guidedId: sessionId,
    deviceId: state || cook ? deviceId : undefined,
    timestamp: Date.now(),
    applianceSession,
    cookingSessions,
  };
  // The probe is known even when no appliance is linked. `currentViewIndex` counts from 0, hence
  // `viewed - 1`.
  return {
    Device: {
      uniqueDevices: model ? { [deviceId]: device } : {},
      accessories: {
        probes: {
          [probeAddress]: {
            address: probeAddress,
            name: 'Probe 2',
            number: 2,
            model_variant: 'TV12-PRC-02',
            is_active: true,
            battery_level: 80,
            internal_temp: 163.6,
          },
        },
      },
    },
    Process: { uniqueProcesses: { [sessionId]: process } },
    GuidedCookingV2: { session, currentViewIndex: viewed - 1 },
    Wifi: { clientStatus: ClientStatus.CONNECTED },
  };
}

/** Returns the app's state after it was closed during a recipe. There is a probe near the oven. */
export function createReopenedState(playing: PlayingOptions) {
  // Takes the guided session out of the state, so that the app has to restore it from the process.
  const { Process, GuidedCookingV2, ...state } = createPlayingState(playing);
  const device = state.Device.uniqueDevices[ids.deviceId];
  // Without a linked appliance there is no device to report the probe.
  if (device) Object.assign(device, { scanned_probes: [ids.probeAddress] });
  // Adds the step and the linked appliance to the process, since the session that held them is
  // gone.
  const record = {
    ...Process.uniqueProcesses[ids.sessionId],
    stepNumber: playing.step,
    linkedDevice: GuidedCookingV2.session.connectedDevice,
  };
  return { ...state, Process: { uniqueProcesses: { [ids.sessionId]: record } } };
}
