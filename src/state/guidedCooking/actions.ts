import { createAction } from '@reduxjs/toolkit';
import { createRequestActionFamily as family, listActionCreators } from '@/state/access/requestActionFamily';
import type { CookOutcome } from '@/state/process/cookOutcome';
import type { Recipe } from '@/state/recipe/types';
import type { GuidedPageRequests, GuidedPageState, GuidedStepAction } from './model';
import type { ActiveRecipe, GuidedActionCatalogue, GuidedConnectedDevice, GuidedSession } from './types';

interface ForSession {
  guidedId: string;
}
interface ForRecipe {
  recipeId: string;
}
/** `index` is the step's index in the recipe, from 0. */
interface ForStep extends ForRecipe {
  index: number;
}
/** Identifies a recipe by one of its two ids. */
interface GuidedTarget {
  recipeId?: string;
  guidedId?: string;
}
/** The recipe and the appliance that an alert is about. */
interface AlertTarget extends GuidedTarget {
  deviceId?: string;
}
type DeviceOfSession = ForSession & { deviceId: string; recipeId?: string };

interface LostCook extends ForRecipe {
  deviceId: string;
  outcome?: CookOutcome;
  /** Until when the user is alerted, in ms. After that, only the recipe's page shows the loss. */
  newsUntil: number;
}

interface GuidedSessionEnd extends ForRecipe {
  /** Whether to keep the guided page open. */
  skipScreenPop?: boolean;
  callback?: () => void;
  /** Code of the alert that explains the end. The alert is shown until `newsUntil`, in ms. */
  triggerErrorCode?: string;
  newsUntil?: number;
}

/** What is kept of a step's cook when the recipe advances. */
export type KeptFromStep =
  /** The cook itself, because the appliance has just started it. */
  | 'cook'
  /**
   * Only the alert that the cook was lost. The step's timer has ended, and the user may not have seen the alert yet.
   */
  | 'news';

interface StepChangeOptions {
  /**
   * Undefined if nothing is kept. The user has then finished the step, or a hub reports that the food is ready for the
   * next one.
   */
  keeps?: KeptFromStep;
  /** Whether the user continues without the appliance, which is offline and may still be cooking. */
  isApplianceLeft?: boolean;
}

interface StepActionsRequest extends ForStep, StepChangeOptions {
  /** Whether to complete the step without running its commands. */
  bypassStepActionsProcessing?: boolean;
  /** Whether to leave the carousel at this step instead of scrolling to the next one. */
  bypassStepSnapping?: boolean;
  /** Whether the user has pressed the guided page's button while a card on the page showed the cooker's stage. */
  isMagicStackButtonPress?: boolean;
  /**
   * Whether to run only the commands that earlier steps of the section have missed. The step itself isn't completed.
   */
  executeOnlyMissedInSectionActions?: boolean;
}

interface MarkAsCompleteRequest extends ForStep, StepChangeOptions {
  completeOlderSteps?: boolean;
  voidNewerSteps?: boolean;
  skipTimerProcessing?: boolean;
  snapToNextStepOnSuccess?: boolean;
  completeCurrentStep?: boolean;
  isMagicStackButtonPress?: boolean;
}

interface DeviceStart extends ForStep {
  recipe: Recipe;
  deviceId: string;
  properties: GuidedStepAction['properties'];
  bypassStepSnapping?: boolean;
}

interface TimerOfStep extends ForSession {
  index: number;
  /** Index of the timer in the step's text. 0 is the main timer. */
  inTextTimerIndex: number;
}
interface NewTimer extends TimerOfStep {
  /** Whether an appliance controls the timer. */
  smart?: boolean;
  /** The cooker's stage that the timer follows. */
  multiStep?: number;
  isDurationInfinite?: boolean;
  required?: boolean;
}

export const guidedRequests = {
  createGuidedSession: family<ForRecipe & { deviceTypes: string[]; numberOfSteps: number }>(
    'GUIDED_COOKING_CREATE_GUIDED_SESSION',
  ),
  createProcess: family<ForSession & { recipe?: Recipe }>('GUIDED_COOKING_CREATE_PROCESS'),
  /** Deletes the record of a cook. Later reports of the appliance don't restore it, unless `userIntended` is false. */
  deleteProcess: family<{ sessionId: string; userIntended?: boolean }>('GUIDED_COOKING_DELETE_PROCESS'),
  /** Ends a guided recipe and everything that belongs to it, including its cook. */
  deleteGuidedSession: family<GuidedSessionEnd>('GUIDED_COOKING_DELETE_GUIDED_SESSION'),
  getGuidedCookingActions: family('GUIDED_COOKING_GET_GUIDED_COOKING_ACTIONS'),
  getGuidedCookingActionValues: family('GUIDED_COOKING_GET_GUIDED_COOKING_ACTION_VALUES'),
  /** Reloads the lists of the commands that recipes can send, and of their values. */
  fetchData: family('GUIDED_COOKING_FETCH_DATA'),
  /** Deletes recipes and cooks that were restored after a restart and don't belong together. */
  processGuidedCookingData: family('GUIDED_COOKING_PROCESS_GUIDED_COOKING_DATA'),

  registerDevice: family<
    ForRecipe & { deviceId: string; subDeviceId?: string; jumpStartMode?: boolean; index?: number }
  >('GUIDED_COOKING_REGISTER_DEVICE'),
  linkDevice: family<DeviceOfSession>('GUIDED_COOKING_LINK_DEVICE'),
  unlinkDevice: family<DeviceOfSession>('GUIDED_COOKING_UNLINK_DEVICE'),
  /**
   * Links a cooker to its recipe again after it has left the recipe. If it is cooking something else, that cook is
   * cancelled.
   */
  reLinkDevice: family<AlertTarget>('GUIDED_COOKING_RE_LINK_DEVICE'),
  /** Links the appliance of the next section before that section begins. */
  handleLookAheadLink: family<ForStep>('GUIDED_COOKING_HANDLE_LOOK_AHEAD_LINK'),
  /**
   * Opens the guided page of an active recipe at its current step. If the recipe isn't active, opens the recipe's own
   * page instead, where `showSnackBar` shows a hint that leads back to the cook.
   */
  pushRecipe: family<AlertTarget & { showSnackBar?: boolean }>('GUIDED_COOKING_PUSH_RECIPE'),
  pushContactUs: family('GUIDED_COOKING_PUSH_CONTACT_US'),

  /** Runs a step's commands, then completes the step. */
  handleStepActions: family<StepActionsRequest>('GUIDED_COOKING_HANDLE_STEP_ACTIONS'),
  stepActionHandler: family<
    ForStep & { stepAction: GuidedStepAction; bypassStepSnapping?: boolean },
    GuidedStepAction
  >('GUIDED_COOKING_STEP_ACTION_HANDLER'),
  startDevice: family<DeviceStart>('GUIDED_COOKING_START_DEVICE'),
  onStartDeviceCompletion: family<ForStep & { deviceId: string; bypassStepSnapping?: boolean }>(
    'GUIDED_COOKING_ON_START_DEVICE_COMPLETION',
  ),
  /** Waits until the user has pressed the cooker's Start button. */
  processStartButtonTap: family<ForRecipe & { deviceId: string }>('GUIDED_COOKING_PROCESS_START_BUTTON_TAP'),
  /** Ends a recipe's cook. The recipe itself continues. */
  cancelDevice: family<ForSession & { deviceId: string }>('GUIDED_COOKING_CANCEL_DEVICE'),
  pauseDevice: family<{ deviceId: string }>('GUIDED_COOKING_PAUSE_DEVICE'),
  resumeDevice: family<{ deviceId: string }>('GUIDED_COOKING_RESUME_DEVICE'),
  skipStage: family<ForStep & { guidedId?: string }>('GUIDED_COOKING_SKIP_STAGE'),

  createTimer: family<NewTimer>('GUIDED_COOKING_CREATE_TIMER'),
  /** Runs a step's timer, and creates it first if necessary. */
  executeTimer: family<NewTimer & { startPaused?: boolean; onlyOnce?: boolean }>(
    'GUIDED_COOKING_EXECUTE_TIMER',
  ),
  runTimer: family<TimerOfStep & { startPaused?: boolean }>('GUIDED_COOKING_RUN_TIMER'),
  executeOptionalTimer: family<GuidedTarget>('GUIDED_COOKING_EXECUTE_OPTIONAL_TIMER'),
  toggleOptionalTimer: family<
    GuidedTarget & { index: number; inTextTimerIndex?: number; forceResume?: boolean }
  >('GUIDED_COOKING_TOGGLE_OPTIONAL_TIMER'),
  finishTimer: family<
    GuidedTarget & { index: number; inTextTimerIndex: number; force?: boolean; smart?: boolean }
  >('GUIDED_COOKING_FINISH_TIMER'),

  markAsComplete: family<MarkAsCompleteRequest>('GUIDED_COOKING_MARK_AS_COMPLETE'),
  finishLastStep: family<ForRecipe>('GUIDED_COOKING_FINISH_LAST_STEP'),
} as const;

export type GuidedRequest<Name extends keyof typeof guidedRequests> = Parameters<
  (typeof guidedRequests)[Name]['request']
>[0];

const { handleLookAheadLinkFailed: handleLookAheadLinkFail, ...requestActions } =
  listActionCreators(guidedRequests);

type TopLevelValues = GuidedPageState & GuidedPageRequests & { markAsCompleteState?: undefined };
type TopLevelValue = {
  [Key in keyof TopLevelValues]-?: { key: Key; value: TopLevelValues[Key] };
}[keyof TopLevelValues];

export const guidedCookingActions = {
  ...requestActions,
  handleLookAheadLinkFail,

  /** Resets everything that doesn't survive a restart. */
  initGuidedCooking: createAction('GUIDED_COOKING_INIT_GUIDED_COOKING'),
  setActiveRecipes: createAction<ForRecipe & { activeRecipe: ActiveRecipe }>(
    'GUIDED_COOKING_SET_ACTIVE_RECIPES',
  ),
  removeActiveRecipe: createAction<ForRecipe>('GUIDED_COOKING_REMOVE_ACTIVE_RECIPE'),
  setGuidedSession: createAction<ForSession & { guidedSession: GuidedSession }>(
    'GUIDED_COOKING_SET_GUIDED_SESSION',
  ),
  /** Replaces the given fields of a session. Objects in them are replaced as a whole, not merged. */
  updateGuidedSession: createAction<ForSession & { data: Partial<GuidedSession> }>(
    'GUIDED_COOKING_UPDATE_GUIDED_SESSION',
  ),
  updateConnectedDevice: createAction<ForSession & Partial<GuidedConnectedDevice> & { deviceId: string }>(
    'GUIDED_COOKING_UPDATE_CONNECTED_DEVICE',
  ),
  deleteGuidedSessionSet: createAction<ForSession>('GUIDED_COOKING_DELETE_GUIDED_SESSION_SET'),
  deleteAllSessions: createAction('GUIDED_COOKING_DELETE_ALL_SESSIONS'),
  deleteGuidedTimers: createAction<ForSession>('GUIDED_COOKING_DELETE_GUIDED_TIMERS'),

  /** Set to the recipe's id when a guided page opens, and to "" when it closes. */
  setForegroundRecipeId: createAction<string>('GUIDED_COOKING_SET_FOREGROUND_RECIPE_ID'),
  setGuidedCookingActions: createAction<GuidedActionCatalogue>('GUIDED_COOKING_SET_GUIDED_COOKING_ACTIONS'),
  setGuidedCookingActionValues: createAction<GuidedActionCatalogue>(
    'GUIDED_COOKING_SET_GUIDED_COOKING_ACTION_VALUES',
  ),
  setMigrationStatus: createAction<boolean>('GUIDED_COOKING_SET_MIGRATION_STATUS'),
  updateTopLevelValueByKey: createAction<TopLevelValue>('GUIDED_COOKING_UPDATE_TOP_LEVEL_VALUE_BY_KEY'),
  resetGuidedCookingPageGlobals: createAction('GUIDED_COOKING_RESET_GUIDED_COOKING_PAGE_GLOBALS'),

  /**
   * Reports that an appliance no longer has the cook of its recipe. `outcome` is the outcome of the cook. The recipe
   * continues.
   */
  reportLostCook: createAction<LostCook>('GUIDED_COOKING_REPORT_LOST_COOK'),
  /** The user confirms that the food is done, whatever the outcome of its cook was. */
  confirmFoodDone: createAction<ForRecipe>('GUIDED_COOKING_CONFIRM_FOOD_DONE'),
  /** Jumps to a step. Earlier steps then count as done, this step and later ones don't. */
  setInitialIndex: createAction<ForStep>('GUIDED_COOKING_SET_INITIAL_INDEX'),
  /** After a restart of the app, makes oven recipes continue to wait for the conditions of their steps. */
  checkAllConditions: createAction('GUIDED_COOKING_CHECK_ALL_CONDITIONS'),
  /** Adds seconds to the timer of an oven's step, or removes them if negative. */
  updateTimer: createAction<ForRecipe & { updateSeconds: number }>('GUIDED_COOKING_UPDATE_TIMER'),
  /** Pauses or resumes the timer of an oven's step. */
  toggleTimer: createAction<ForRecipe>('GUIDED_COOKING_TOGGLE_TIMER'),
  updateSession: createAction('GUIDED_COOKING_UPDATE_SESSION'),
};
