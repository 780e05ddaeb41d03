import { createAction } from '@reduxjs/toolkit';
import { creatorsOf, createRequestFamily as family } from '@/state/access/requestFamily';
import type { CookFate } from '@/state/process/fate';
import type { Recipe } from '@/state/recipe/types';
import type { GuidedStepAction, PageGlobals, PageRequests } from './model';
import type { ActiveRecipe, Catalogue, GuidedConnectedDevice, GuidedSession } from './types';

interface ForSession {
  guidedId: string;
}
interface ForRecipe {
  recipeId: string;
}
/** `index` counts the recipe's steps from 0. */
interface ForStep extends ForRecipe {
  index: number;
}
/** A recipe by either of its ids. */
interface GuidedTarget {
  recipeId?: string;
  guidedId?: string;
}
/** What an alert of a guided recipe knows of it. */
interface AlertTarget extends GuidedTarget {
  deviceId?: string;
}
type DeviceOfSession = ForSession & { deviceId: string; recipeId?: string };

interface LostCook extends ForRecipe {
  deviceId: string;
  fate?: CookFate;
  /** Until when somebody waits for that food, in ms. Afterwards the recipe's page is enough. */
  newsUntil: number;
}

interface GuidedSessionEnd extends ForRecipe {
  /** Leaves the guided screen where it is. */
  skipScreenPop?: boolean;
  callback?: () => void;
  /** The alert that says why, and until when that is news, in ms. */
  triggerErrorCode?: string;
  newsUntil?: number;
}

/** What a recipe that moves on keeps of the step's cook. */
export type Kept =
  /** The cook, as the appliance has just begun with it. */
  | 'cook'
  /** The news that it was lost, as nobody has pressed anything: the step's time is over. */
  | 'news';

interface Moving {
  /** Nothing where somebody is done with the step, or a hub says how far its food is. */
  keeps?: Kept;
  /** The appliance isn't heard, may cook on, and somebody goes on without it. */
  isApplianceLeft?: boolean;
}

interface StepActionsRequest extends ForStep, Moving {
  /** Completes the step without what it asks of appliances. */
  bypassStepActionsProcessing?: boolean;
  /** Leaves the carousel where it is. */
  bypassStepSnapping?: boolean;
  /** The press was made while the card of the cooker's stage was shown. */
  isMagicStackButtonPress?: boolean;
  /** Catches up on what was left out of the section, and leaves the step open. */
  executeOnlyMissedInSectionActions?: boolean;
}

interface MarkAsCompleteRequest extends ForStep, Moving {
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
  /** Which of the timers in the step's text; 0 is the main one. */
  inTextTimerIndex: number;
}
interface NewTimer extends TimerOfStep {
  /** The appliance drives it. */
  smart?: boolean;
  /** The cooker's stage that it follows. */
  multiStep?: number;
  isDurationInfinite?: boolean;
  required?: boolean;
}

/** What is asked of the guided cooks, each with its outcomes. */
export const guidedRequests = {
  createGuidedSession: family<ForRecipe & { deviceTypes: string[]; numberOfSteps: number }>(
    'GUIDED_COOKING_CREATE_GUIDED_SESSION',
  ),
  createProcess: family<ForSession & { recipe?: Recipe }>('GUIDED_COOKING_CREATE_PROCESS'),
  /** Reports don't bring it back, unless `userIntended` is false. */
  deleteProcess: family<{ sessionId: string; userIntended?: boolean }>('GUIDED_COOKING_DELETE_PROCESS'),
  /** Ends a guided recipe with all that belongs to it, also its cook. */
  deleteGuidedSession: family<GuidedSessionEnd>('GUIDED_COOKING_DELETE_GUIDED_SESSION'),
  getGuidedCookingActions: family('GUIDED_COOKING_GET_GUIDED_COOKING_ACTIONS'),
  getGuidedCookingActionValues: family('GUIDED_COOKING_GET_GUIDED_COOKING_ACTION_VALUES'),
  /** Fetches again what guided recipes are made of. */
  fetchData: family('GUIDED_COOKING_FETCH_DATA'),
  /** Compares the restored recipes with the restored cooks. */
  processGuidedCookingData: family('GUIDED_COOKING_PROCESS_GUIDED_COOKING_DATA'),

  registerDevice: family<
    ForRecipe & { deviceId: string; subDeviceId?: string; jumpStartMode?: boolean; index?: number }
  >('GUIDED_COOKING_REGISTER_DEVICE'),
  linkDevice: family<DeviceOfSession>('GUIDED_COOKING_LINK_DEVICE'),
  unlinkDevice: family<DeviceOfSession>('GUIDED_COOKING_UNLINK_DEVICE'),
  /** Takes up a recipe again on the cooker that left it. */
  reLinkDevice: family<AlertTarget>('GUIDED_COOKING_RE_LINK_DEVICE'),
  /** Links the appliance of the next section ahead of it. */
  handleLookAheadLink: family<ForStep>('GUIDED_COOKING_HANDLE_LOOK_AHEAD_LINK'),
  /** Opens a recipe where it stands. A message says so, unless `showSnackBar` is false. */
  pushRecipe: family<AlertTarget & { showSnackBar?: boolean }>('GUIDED_COOKING_PUSH_RECIPE'),
  /** Opens the support's form. */
  pushContactUs: family('GUIDED_COOKING_PUSH_CONTACT_US'),

  /** Does what a step asks for, then completes it. */
  handleStepActions: family<StepActionsRequest>('GUIDED_COOKING_HANDLE_STEP_ACTIONS'),
  stepActionHandler: family<
    ForStep & { stepAction: GuidedStepAction; bypassStepSnapping?: boolean },
    GuidedStepAction
  >('GUIDED_COOKING_STEP_ACTION_HANDLER'),
  startDevice: family<DeviceStart>('GUIDED_COOKING_START_DEVICE'),
  onStartDeviceCompletion: family<ForStep & { deviceId: string; bypassStepSnapping?: boolean }>(
    'GUIDED_COOKING_ON_START_DEVICE_COMPLETION',
  ),
  /** Waits until somebody has started the cooker by its key. */
  processStartButtonTap: family<ForRecipe & { deviceId: string }>('GUIDED_COOKING_PROCESS_START_BUTTON_TAP'),
  /** Ends the cook of a guided recipe, which goes on. */
  cancelDevice: family<ForSession & { deviceId: string }>('GUIDED_COOKING_CANCEL_DEVICE'),
  pauseDevice: family<{ deviceId: string }>('GUIDED_COOKING_PAUSE_DEVICE'),
  resumeDevice: family<{ deviceId: string }>('GUIDED_COOKING_RESUME_DEVICE'),
  skipStage: family<ForStep & { guidedId?: string }>('GUIDED_COOKING_SKIP_STAGE'),

  createTimer: family<NewTimer>('GUIDED_COOKING_CREATE_TIMER'),
  /** Creates a step's timer where there is none yet, and runs it. */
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

/** What such a request carries. */
export type GuidedRequest<Name extends keyof typeof guidedRequests> = Parameters<
  (typeof guidedRequests)[Name]['request']
>[0];

const { handleLookAheadLinkFailed: handleLookAheadLinkFail, ...requestActions } = creatorsOf(guidedRequests);

type TopLevelValues = PageGlobals & PageRequests & { markAsCompleteState?: undefined };
type TopLevelValue = {
  [Key in keyof TopLevelValues]-?: { key: Key; value: TopLevelValues[Key] };
}[keyof TopLevelValues];

export const guidedCookingActions = {
  ...requestActions,
  handleLookAheadLinkFail,

  /** Starts from what a restart leaves over. */
  initGuidedCooking: createAction('GUIDED_COOKING_INIT_GUIDED_COOKING'),
  setActiveRecipes: createAction<ForRecipe & { activeRecipe: ActiveRecipe }>(
    'GUIDED_COOKING_SET_ACTIVE_RECIPES',
  ),
  removeActiveRecipe: createAction<ForRecipe>('GUIDED_COOKING_REMOVE_ACTIVE_RECIPE'),
  setGuidedSession: createAction<ForSession & { guidedSession: GuidedSession }>(
    'GUIDED_COOKING_SET_GUIDED_SESSION',
  ),
  /** Lays the fields over the session's; records among them replace the session's whole. */
  updateGuidedSession: createAction<ForSession & { data: Partial<GuidedSession> }>(
    'GUIDED_COOKING_UPDATE_GUIDED_SESSION',
  ),
  updateConnectedDevice: createAction<ForSession & Partial<GuidedConnectedDevice> & { deviceId: string }>(
    'GUIDED_COOKING_UPDATE_CONNECTED_DEVICE',
  ),
  deleteGuidedSessionSet: createAction<ForSession>('GUIDED_COOKING_DELETE_GUIDED_SESSION_SET'),
  deleteAllSessions: createAction('GUIDED_COOKING_DELETE_ALL_SESSIONS'),
  deleteGuidedTimers: createAction<ForSession>('GUIDED_COOKING_DELETE_GUIDED_TIMERS'),

  /** A guided page tells its recipe when it opens, and the empty text when it closes. */
  setForegroundRecipeId: createAction<string>('GUIDED_COOKING_SET_FOREGROUND_RECIPE_ID'),
  setGuidedCookingActions: createAction<Catalogue>('GUIDED_COOKING_SET_GUIDED_COOKING_ACTIONS'),
  setGuidedCookingActionValues: createAction<Catalogue>('GUIDED_COOKING_SET_GUIDED_COOKING_ACTION_VALUES'),
  setMigrationStatus: createAction<boolean>('GUIDED_COOKING_SET_MIGRATION_STATUS'),
  updateTopLevelValueByKey: createAction<TopLevelValue>('GUIDED_COOKING_UPDATE_TOP_LEVEL_VALUE_BY_KEY'),
  resetGuidedCookingPageGlobals: createAction('GUIDED_COOKING_RESET_GUIDED_COOKING_PAGE_GLOBALS'),

  /** A recipe's appliance has forgotten the recipe, which goes on, and the cook that it had for it: `fate` is what became of that. */
  loseCook: createAction<LostCook>('GUIDED_COOKING_LOSE_COOK'),
  /** Jumps to a step: those before it count as done, those from it on as open. */
  /** The food is done, says somebody who stands there, whatever became of its cook. */
  takeAsDone: createAction<ForRecipe>('GUIDED_COOKING_TAKE_AS_DONE'),
  setInitialIndex: createAction<ForStep>('GUIDED_COOKING_SET_INITIAL_INDEX'),
  /** Waits again for what the ovens' recipes waited for before a restart. */
  checkAllConditions: createAction('GUIDED_COOKING_CHECK_ALL_CONDITIONS'),
  /** Makes the timer of an oven's step longer, or shorter. */
  updateTimer: createAction<ForRecipe & { updateSeconds: number }>('GUIDED_COOKING_UPDATE_TIMER'),
  /** Pauses the timer of an oven's step, or goes on with it. */
  toggleTimer: createAction<ForRecipe>('GUIDED_COOKING_TOGGLE_TIMER'),
  updateSession: createAction('GUIDED_COOKING_UPDATE_SESSION'),
};
