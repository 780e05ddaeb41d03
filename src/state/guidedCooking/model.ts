import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import type { RecipeCommand } from '@/state/recipe/types';

/** What a step asks of the appliance, of the probe or of a timer. */
export type GuidedStepAction = RecipeCommand;

export const SectionActionCommandEnum = {
  StartCookingFunc: 'start_cooking_func',
  EndCookingFunc: 'end_cooking_func',
  SetDoneness: 'set_doneness',
} as const;
export const SectionConditionCodeEnum = { StartCondition: 'start_condition' } as const;
export const SectionPropertiesConditionEnum = {
  // Recipes spell it so.
  TempereatureReached: 'tempereature_reached',
  TimerCompleted: 'timer_completed',
  PreheatDone: 'preheat_done',
} as const;
export const StepActionCommandEnum = { Timer: 'start_timer', CookingTimer: 'start_cooking_timer' } as const;
export const StepPropertiesConditionEnum = { TimerCompleted: 'timer_completed' } as const;

/** What an appliance is started with. */
export const GUIDED_COOKING_COMMANDS = {
  PRESSURE: 'mc_pc',
  SEAR_SAUTE: 'mc_sear_saute',
  SLOW: 'mc_slow',
  FERMENT: 'mc_ferment',
  STEAM: 'mc_steam',
  KEEP_WARM: 'mc_keep_warm',
  STOP_DEVICE: 'stop_device',
  FORCE_STOP_TIMER: 'force_stop_timer',
  RELINK_DEVICE: 'relink_device',
  START_COOKING_FUNCTION: 'start_cooking_func',
} as const;

export const GUIDED_COOKING_COMMAND_TYPE = {
  SMART: 'smart',
  /** Somebody has to press the cooker's key. */
  SMART_WAIT: 'smart_wait',
  RELINK_DEVICE: 'relink_device',
  NON_SMART: 'non_smart',
} as const;
export type GuidedCookingCommandType =
  (typeof GUIDED_COOKING_COMMAND_TYPE)[keyof typeof GUIDED_COOKING_COMMAND_TYPE];

/** A step whose first action is one of these has a timer. */
export const GUIDED_COOKING_TIMER_COMMANDS = {
  PRESSURE: 'mc_pc',
  SEAR_SAUTE: 'mc_sear_saute',
  SLOW: 'mc_slow',
  FERMENT: 'mc_ferment',
  STEAM: 'mc_steam',
  KEEP_WARM: 'mc_keep_warm',
  EXECUTE_TIMER: 'execute_timer',
} as const;

/** While the cooker runs a step whose first action is one of these, a card shows its stage. */
export const MAGIC_STACK_COOKING_COMMANDS: readonly string[] = ['mc_pc', 'mc_slow', 'mc_ferment', 'mc_steam'];

export const GUIDED_COOKING_THERMOMETER_COMMANDS = {
  RECORD_PROBE_DATA: 'record_probe_data',
  SET_DONENESS: 'set_doneness',
  START_SESSION: 'th_start_session',
  SET_SESSION_NOTIFICATION_AMBIENT: 'set_session_notification_ambient',
  SET_COOKING_STATE_NOTIFICATION: 'set_cooking_state_notification',
  SET_SESSION_NOTIFICATION_RESTING_TIME: 'set_session_notification_resting_time',
} as const;
export const GUIDED_COOKING_THERMOMETER_COMMAND_VALUES: readonly string[] = Object.values(
  GUIDED_COOKING_THERMOMETER_COMMANDS,
);

/** What is the matter below an oven's step; the first that holds is shown. */
export const GCWarning = {
  PREHEAT_NOT_FINISHED: 'preheatNotFinished',
  CLOSE_DOOR: 'closeDoor',
  BELOW_FREEZING: 'belowFreezing',
  DOCKED: 'docked',
} as const;

/** For this long after it opens the page has no button. */
export const INITIAL_SCREEN_ENTRY_TIMEOUT = 2000;
/** A probe's alert ends a step this long after the step before at the earliest. */
export const TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT = 30_000;
/** For this long after a step is done the page counts as moving to the next one. */
export const CAROUSEL_NEXT_STEP_DELAY = 500;

/** Linked when the recipe reaches a section that names their model. */
export const LINK_FROM_SECTION_DEVICES: readonly string[] = [...thermometerTypes];
/** Linked at the start of the recipe. */
export const LINK_FROM_START_DEVICES: readonly string[] = [...smartCookerTypes, ...smartToafTypes];

/** Some are alerts too, whose buttons go on from there. */
export const GUIDED_COOKING_FAILURE_CODES = {
  NO_RESPONSE: 'no_response',
  DEVICE_NOT_AVAILABLE: 'device_not_available',
  DEVICE_NOT_AVAILABLE_SMART_COOKER: 'device_not_available_smart_cooker',
  DEVICE_NOT_AVAILABLE_SMART_THERMOMETER: 'device_not_available_thermometer',
  GC_UNLINK_WARNING: 'gc_unlink_warning',
  GC_UNLINK_ERROR: 'gc_unlink_error',
  /** The cooker's own errors begin so. */
  OPERATION_ERROR: 'oe_',
  GC_LOAD_ERROR: 'gc_load_error',
  TH_GC_TERMINATED_NO_SESSION: 'th_gc_terminated_no_session',
  CANCEL_DEVICE: 'cancel_device',
  END_PROCESS: 'end_process',
  DELETE_TIMERS: 'delete_timers',
  MISC_SAGA_CRASH: 'misc_saga_crash',
  MISSING_DATA_TO_CREATE_PROCESS: 'missing_data_to_create_process',
  STEP_HANDLER_FAIL: 'step_handler_failed',
  MARK_COMPLETE_TIME_OUT: 'mark_complete_time_out',
  MARK_COMPLETE_FAIL: 'mark_complete_fail',
  START_DEVICE_FAIL: 'start_device_fail',
  THERMOMETER_STEP_ACTION_FAIL: 'thermometer_step_action_fail',
  LOOK_AHEAD_LINK_FAIL: 'look_ahead_link_fail',
  MISSING_GUIDED_OR_RECIPE_ID: 'missing_guided_or_recipe_id',
  NO_TIMER_FOUND: 'no_timer_found',
  PAUSE_RESUME_VERIFICATION_FAIL: 'pause_resume_verification_fail',
  UPDATE_TIMER_FAIL: 'update_timer_fail',
  NOT_IN_SEAR_SAUTE: 'not_in_sear_saute',
  SKIP_STAGE_FAIL: 'skip_stage_fail',
  EXECUTE_TIMER_FAIL: 'execute_timer_fail',
  RECIPE_PROGRESS_NOT_FOUND: 'recipe_progress_not_found',
  NO_DEVICE_LINKED: 'no_device_linked',
} as const;
export type GuidedFailureCode =
  (typeof GUIDED_COOKING_FAILURE_CODES)[keyof typeof GUIDED_COOKING_FAILURE_CODES];

/** What the button that moves a recipe on says and does. */
export const CTAVariantEnum = {
  JUMP_START: 'jumpStart',
  CONNECTING: 'connecting',
  CONNECTED: 'connected',
  NOT_LINKED: 'notLinked',
  LOOK_AHEAD_LINK: 'lookAheadLink',
  /** Nobody cooks: the page turns, and the recipe stays where it is. */
  READ_ON: 'readOn',
  BACK_TO_CURRENT: 'BackToCurrent',
  TRY_AGAIN: 'tryAgain',
  PROGRESS: 'progress',
  SLIDE_TO_SKIP: 'slideToSkip',
  SLIDE_TO_END: 'slideToEnd',
  SET_UNIT: 'setUnit',
  NEXT: 'next',
  LAST_STEP: 'lastStep',
  START_TIMER: 'startTimer',
  EXECUTE_MISSED_ACTIONS: 'executeMissedActions',
  SET_DONENESS: 'setDoneness',
} as const;
export type CTAVariant = (typeof CTAVariantEnum)[keyof typeof CTAVariantEnum];

/** What the guided page asks before it acts. */
export const ModalVariantEnum = { JUMP_START: 'jumpStart', END_RECIPE: 'endRecipe' } as const;
export type ModalVariant = (typeof ModalVariantEnum)[keyof typeof ModalVariantEnum];

/** How far a question to the person has come. */
export const UpdateTopLevelValueStatusEnum = {
  Initial: 'initial',
  Waiting: 'waiting',
  Acknowledged: 'acknowledged',
  Finished: 'finished',
  Canceled: 'canceled',
} as const;
export type UpdateTopLevelValueStatus =
  (typeof UpdateTopLevelValueStatusEnum)[keyof typeof UpdateTopLevelValueStatusEnum];

/** What the guided pages and their workers tell each other. */
export const UpdateTopLevelKeys = {
  CTAVariant: 'CTAVariant',
  CTAButtonText: 'CTAButtonText',
  ConnectOverlayOpen: 'connectOverlayOpen',
  IsRecipeFinished: 'isRecipeFinished',
  InKeepWarmMode: 'inKeepWarmMode',
  MagicStackGuidedId: 'magicStackGuidedId',
  ScaleDrawerUpdateRequest: 'scaleDrawerUpdateRequest',
  SnapCarouselUpdateRequest: 'snapCarouselUpdateRequest',
  OpenModalUpdateRequest: 'openModalUpdateRequest',
  GuidedCookingPageErrorMessageUpdateRequest: 'guidedCookingPageErrorMessageUpdateRequest',
  MarkAsCompleteState: 'markAsCompleteState',
  ShowSendButtonUpdateRequest: 'showSendButtonUpdateRequest',
  DonenessDrawerUpdateRequest: 'donenessDrawerUpdateRequest',
  TemperatureStatusDrawerUpdateRequest: 'temperatureStatusDrawerUpdateRequest',
  ProbeButtonDrawerUpdateRequest: 'probeButtonDrawerUpdateRequest',
  IngredientVideoSource: 'ingredientVideoSource',
} as const;

/** What the page shows now. */
export interface PageGlobals {
  CTAVariant: CTAVariant;
  CTAButtonText: string;
  isRecipeFinished: boolean;
  /** The page says that the connection is lost. */
  connectOverlayOpen: boolean;
  inKeepWarmMode: boolean;
  /** The recipe whose cooker's stage has a card, by its guided id; empty without one. */
  magicStackGuidedId: string;
}

/** Each is taken once: the view that serves it sets it back to nothing, then acts. */
export interface PageRequests {
  scaleDrawerUpdateRequest?: true;
  temperatureStatusDrawerUpdateRequest?: true;
  probeButtonDrawerUpdateRequest?: true;
  /** The step to scroll to, from 0. */
  snapCarouselUpdateRequest?: number;
  openModalUpdateRequest?: ModalVariant;
  /** The empty text takes the shown message away. */
  guidedCookingPageErrorMessageUpdateRequest?: string;
  showSendButtonUpdateRequest?: boolean;
  /** How far the question has come, or the position of the chosen level. */
  donenessDrawerUpdateRequest?: UpdateTopLevelValueStatus | number;
  /** The address of the ingredient's video that plays over the guided page. */
  ingredientVideoSource?: string;
}
