import type { PromiseState } from '@/state/access/promiseState';
import type { CookFate } from '@/state/process/fate';
import type { Recipe } from '@/state/recipe/types';
import type { PageGlobals, PageRequests } from './model';

export interface ActiveRecipe {
  recipeId: string;
  guidedId: string;
  deviceTypes: string[];
}

export interface GuidedConnectedDevice {
  deviceId: string;
  /** Its model number. */
  deviceType: string;
  group: 1;
  /** Of the recipe's cook. */
  sessionId: string;
  /** The address of the probe. */
  subDeviceId?: string;
  /** The appliance cooks for the recipe. */
  isLinkedToGuidedCooking: boolean;
}

interface EndedCook {
  fate: CookFate;
  /** Of an oven's: what it was for. */
  functionId?: string;
  /** What was left of its time when something interrupted it, in seconds. */
  leftSec?: number;
  /** At which step the recipe was then. */
  index?: number;
}

export interface GuidedSession {
  guidedId: string;
  recipeId: string;
  /** The model numbers of the recipe's appliances. */
  deviceTypes: string[];
  /** For each step of the recipe whether it is done. */
  progress: boolean[];
  /** The id of each timed step's timer, by the step's index. */
  timers: Record<number, string>;
  /** As it was when the user began: a change of the recipe doesn't reach a cook that runs. */
  recipe?: Recipe;
  /** When a step was last done, in ms. */
  lastMarkedComplete: number;
  /** The step whose cook the cooker was last sent. A jump begins anew. */
  sentStep?: number;
  /** The step whose cook the cooker was sent and has to be started by its key. */
  awaitedStep?: number;
  /** The step whose cook the appliance has no more before it was done. It can be sent again. */
  lostStep?: number;
  /** What became of that cook. */
  lostBy?: CookFate;
  /** What the oven was last given for the recipe, which may use it several times: the `cooking_func_id`. */
  ovenFunctionId?: string;
  /** How the recipe's last cook ended. A jump begins anew. */
  endedCook?: EndedCook;
  /** How often the session couldn't be ended. */
  failedDeleteAttempts: number;
  /** By device id; the first one counts. */
  connectedDevices?: Record<string, GuidedConnectedDevice>;
  /** Of the recipe's cook, once there is one. */
  sessionId?: string;
}

/** What appliances can do, as the devices service tells it. */
export type Catalogue = Record<string, Record<string, unknown>>;

/** What a request or a question about it names; a recipe goes by either of its ids. */
export interface RequestTarget {
  recipeId?: string;
  guidedId?: string;
  deviceId?: string;
}

/** The latest of a kind of request, and the latest of it for each recipe, or for each appliance without one. */
export interface GuidedRequestState extends PromiseState {
  byTarget?: Record<string, PromiseState>;
}

/** Where the state of each kind of request is kept. Some kinds have none. */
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
  extends PageGlobals,
    PageRequests,
    Partial<Record<GuidedRequestKey, GuidedRequestState>> {
  /** The restored recipes have been compared with the restored cooks at least once. */
  migrationStatus: boolean;
  /** The recipe whose guided page is open; empty without one. */
  foregroundRecipeId: string;
  /** By recipe id; a recipe is guided once at a time. */
  activeRecipes: Record<string, ActiveRecipe>;
  /** By guided id. */
  guidedSessions: Record<string, GuidedSession>;
  /** By command. */
  actions: Catalogue;
  /** By code. */
  actionValues: Catalogue;
}

export const targetKey = (
  { guidedSessions }: Pick<GuidedCookingState, 'guidedSessions'>,
  { recipeId, guidedId = '', deviceId = '' }: RequestTarget,
): string => recipeId || guidedSessions[guidedId]?.recipeId || guidedId || deviceId;
