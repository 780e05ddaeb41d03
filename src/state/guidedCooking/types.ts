import type { PromiseState } from '@/state/access/promiseState';
import type { CookOutcome } from '@/state/process/cookOutcome';
import type { Recipe } from '@/state/recipe/types';
import type { GuidedPageRequests, GuidedPageState } from './model';

export interface ActiveRecipe {
  recipeId: string;
  guidedId: string;
  deviceTypes: string[];
}

export interface GuidedConnectedDevice {
  deviceId: string;
  /** The appliance's model number. */
  deviceType: string;
  group: 1;
  /** Id of the recipe's cook. */
  sessionId: string;
  /** The address of the probe. */
  subDeviceId?: string;
  /** Whether the appliance is currently working for the recipe. */
  isLinkedToGuidedCooking: boolean;
}

interface EndedCook {
  fate: CookOutcome;
  /** For ovens: `cooking_func_id` of the cook. */
  functionId?: string;
  /** Cooking time that was left when the cook ended early, in seconds. */
  leftSec?: number;
  /** Index of the recipe's current step when the cook ended. */
  index?: number;
}

export interface GuidedSession {
  guidedId: string;
  recipeId: string;
  /** The model numbers of the recipe's appliances. */
  deviceTypes: string[];
  /** Whether each step of the recipe is done. */
  progress: boolean[];
  /** Timer ids by step index. */
  timers: Record<number, string>;
  /** The recipe as it was when the user started it. Later changes to the recipe don't affect the cook. */
  recipe?: Recipe;
  /** When a step was last completed, in ms. */
  lastMarkedComplete: number;
  /** Index of the step whose cook was last sent to the cooker. Undefined after the user has jumped to another step. */
  sentStep?: number;
  /** Index of the step whose cook was sent to the cooker and waits for the Start button. */
  awaitedStep?: number;
  /** Index of the step whose cook the appliance lost before the food was done. The cook can be sent again. */
  lostStep?: number;
  /** Outcome of the cook that the appliance lost. */
  lostBy?: CookOutcome;
  /** `cooking_func_id` of the last cook that was sent to the oven. A recipe may use the oven several times. */
  ovenFunctionId?: string;
  /** How the recipe's last cook ended. Undefined after the user has jumped to another step. */
  endedCook?: EndedCook;
  failedDeleteAttempts: number;
  /** Keyed by device id. Only the first one is used. */
  connectedDevices?: Record<string, GuidedConnectedDevice>;
  /** Id of the recipe's cook. Undefined until there is one. */
  sessionId?: string;
}

/** Commands or values that recipes can use with appliances, as loaded from the devices service. */
export type GuidedActionCatalogue = Record<string, Record<string, unknown>>;

/** The recipe or appliance of a request. One of the recipe's ids is enough. */
export interface RequestTarget {
  recipeId?: string;
  guidedId?: string;
  deviceId?: string;
}

/**
 * State of the latest request of a kind, and of the latest one for each recipe. Requests without a recipe are stored by
 * appliance.
 */
export interface GuidedRequestState extends PromiseState {
  byTarget?: Record<string, PromiseState>;
}

/** For each kind of request, the field that contains its state. Kinds that are missing here have no state. */
export const GUIDED_COOKING_PROMISE_STATES = {
  cancelDevice: 'cancelDeviceState',
  createGuidedSession: 'createGuidedSessionState',
  createTimer: 'createTimerState',
  deleteGuidedSession: 'deleteGuidedSessionState',
  deleteProcess: 'deleteProcessState',
  executeOptionalTimer: 'executeOptionalTimer',
  executeTimer: 'executeTimerState',
  getGuidedCookingActions: 'getGuidedCookingActionsState',
  getGuidedCookingActionValues: 'getGuidedCookingActionValuesState',
  fetchData: 'fetchDataState',
  finishLastStep: 'finishLastStep',
  finishTimer: 'finishTimerState',
  handleStepActions: 'handleStepActionsState',
  linkDevice: 'linkDeviceState',
  markAsComplete: 'markAsCompleteState',
  onStartDeviceCompletion: 'onStartDeviceCompletionState',
  pauseDevice: 'pauseDeviceState',
  processGuidedCookingData: 'processGuidedCookingDataState',
  processStartButtonTap: 'processStartButtonTapState',
  pushContactUs: 'pushContactUsState',
  pushRecipe: 'pushRecipeState',
  registerDevice: 'registerDeviceState',
  reLinkDevice: 'reLinkDeviceState',
  resumeDevice: 'resumeDeviceState',
  runTimer: 'runTimerState',
  startDevice: 'startDeviceState',
  stepActionHandler: 'stepActionHandlerState',
  skipStage: 'skipStage',
  toggleOptionalTimer: 'toggleOptionalTimer',
  unlinkDevice: 'unlinkDeviceState',
} as const;
export type GuidedRequestKey =
  (typeof GUIDED_COOKING_PROMISE_STATES)[keyof typeof GUIDED_COOKING_PROMISE_STATES];

export interface GuidedCookingState
  extends GuidedPageState,
    GuidedPageRequests,
    Partial<Record<GuidedRequestKey, GuidedRequestState>> {
  /** Whether recipes and cooks that were restored after a restart have been compared with each other. */
  migrationStatus: boolean;
  /** Id of the recipe whose guided page is open. Empty if there is none. */
  foregroundRecipeId: string;
  /** Keyed by recipe id. A recipe can only be guided once at a time. */
  activeRecipes: Record<string, ActiveRecipe>;
  /** Keyed by `guidedId`. */
  guidedSessions: Record<string, GuidedSession>;
  /** Keyed by command. */
  actions: GuidedActionCatalogue;
  /** Keyed by code. */
  actionValues: GuidedActionCatalogue;
}

export const getTargetKey = (
  { guidedSessions }: Pick<GuidedCookingState, 'guidedSessions'>,
  { recipeId, guidedId = '', deviceId = '' }: RequestTarget,
): string => recipeId || guidedSessions[guidedId]?.recipeId || guidedId || deviceId;
