import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import type { RecipeCommand } from '@/state/recipe/types';

/** A step's command to the appliance, the probe or a timer. */
export type GuidedStepAction = RecipeCommand;

export const SectionActionCommandEnum = {
  StartCookingFunc: 'start_cooking_func',
  EndCookingFunc: 'end_cooking_func',
  SetDoneness: 'set_doneness',
} as const;
export const SectionConditionCodeEnum = { StartCondition: 'start_condition' } as const;
export const SectionPropertiesConditionEnum = {
  // This misspelling is correct: recipes contain it.
  TempereatureReached: 'tempereature_reached',
  TimerCompleted: 'timer_completed',
  PreheatDone: 'preheat_done',
} as const;
export const StepActionCommandEnum = { Timer: 'start_timer', CookingTimer: 'start_cooking_timer' } as const;
export const StepPropertiesConditionEnum = { TimerCompleted: 'timer_completed' } as const;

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
  /** The appliance only runs the command once the user has pressed its Start button. */
  SMART_WAIT: 'smart_wait',
  RELINK_DEVICE: 'relink_device',
  NON_SMART: 'non_smart',
} as const;
export type GuidedCookingCommandType =
  (typeof GUIDED_COOKING_COMMAND_TYPE)[keyof typeof GUIDED_COOKING_COMMAND_TYPE];

/** Commands that give a step a timer if they are its first action. */
export const GUIDED_COOKING_TIMER_COMMANDS = {
  PRESSURE: 'mc_pc',
  SEAR_SAUTE: 'mc_sear_saute',
  SLOW: 'mc_slow',
  FERMENT: 'mc_ferment',
  STEAM: 'mc_steam',
  KEEP_WARM: 'mc_keep_warm',
  EXECUTE_TIMER: 'execute_timer',
} as const;

/** Commands for which a card shows the cooker's stage while the step runs, if they are the step's first action. */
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

/** Warnings below an oven's step. Only the first one that applies is shown. */
export const GCWarning = {
  PREHEAT_NOT_FINISHED: 'preheatNotFinished',
  CLOSE_DOOR: 'closeDoor',
  BELOW_FREEZING: 'belowFreezing',
  DOCKED: 'docked',
} as const;

/** For how long the guided page shows no button after it was opened, in ms. */
export const INITIAL_SCREEN_ENTRY_TIMEOUT = 2000;
/** Minimum time between the completion of a step and the next completion by an alert, in ms. */
export const TRIGGERED_NOTIFICATION_MINIMUM_TIMEOUT = 30_000;
/** For how long the page counts as scrolling to the next step after a step was completed, in ms. */
export const CAROUSEL_NEXT_STEP_DELAY = 500;

/** Models that are linked when the recipe reaches a section that names them. */
export const LINK_FROM_SECTION_DEVICES: readonly string[] = [...thermometerTypes];
/** Models that are linked at the start of the recipe. */
export const LINK_FROM_START_DEVICES: readonly string[] = [...smartCookerTypes, ...smartToafTypes];

/** Reasons why a guided recipe's request failed. Some are also alert codes. */
export const GUIDED_COOKING_FAILURE_CODES = {
  NO_RESPONSE: 'no_response',
  DEVICE_NOT_AVAILABLE: 'device_not_available',
  DEVICE_NOT_AVAILABLE_SMART_COOKER: 'device_not_available_smart_cooker',
  DEVICE_NOT_AVAILABLE_SMART_THERMOMETER: 'device_not_available_thermometer',
  GC_UNLINK_WARNING: 'gc_unlink_warning',
  GC_UNLINK_ERROR: 'gc_unlink_error',
  /** Prefix of the cooker's own error codes. */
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

/** Variants of the guided page's main button. They determine its text and its action. */
export const CTAVariantEnum = {
  JUMP_START: 'jumpStart',
  CONNECTING: 'connecting',
  CONNECTED: 'connected',
  NOT_LINKED: 'notLinked',
  LOOK_AHEAD_LINK: 'lookAheadLink',
  /** The user only reads further steps. The page scrolls, but the recipe's progress stays the same. */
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

/** The dialogs in which the guided page asks for confirmation. */
export const ModalVariantEnum = { JUMP_START: 'jumpStart', END_RECIPE: 'endRecipe' } as const;
export type ModalVariant = (typeof ModalVariantEnum)[keyof typeof ModalVariantEnum];

/** State of a question that the guided page asks the user. */
export const UpdateTopLevelValueStatusEnum = {
  Initial: 'initial',
  Waiting: 'waiting',
  Acknowledged: 'acknowledged',
  Finished: 'finished',
  Canceled: 'canceled',
} as const;
export type UpdateTopLevelValueStatus =
  (typeof UpdateTopLevelValueStatusEnum)[keyof typeof UpdateTopLevelValueStatusEnum];

/** Keys of the values that guided pages and their workers exchange. */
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

/** What the guided page currently shows. */
export interface GuidedPageState {
  CTAVariant: CTAVariant;
  CTAButtonText: string;
  isRecipeFinished: boolean;
  /** Whether the page shows that the connection was lost. */
  connectOverlayOpen: boolean;
  inKeepWarmMode: boolean;
  /** `guidedId` of the recipe whose cooker's stage is shown on a card. Empty if there is none. */
  magicStackGuidedId: string;
}

/**
 * Requests to the guided page. The view that handles a request first sets it to undefined, so that it runs only once.
 */
export interface GuidedPageRequests {
  scaleDrawerUpdateRequest?: true;
  temperatureStatusDrawerUpdateRequest?: true;
  probeButtonDrawerUpdateRequest?: true;
  /** Index of the step to scroll to. */
  snapCarouselUpdateRequest?: number;
  openModalUpdateRequest?: ModalVariant;
  /** The error message to show. "" removes the shown message. */
  guidedCookingPageErrorMessageUpdateRequest?: string;
  showSendButtonUpdateRequest?: boolean;
  /** State of the question about the doneness, or the index of the chosen level. */
  donenessDrawerUpdateRequest?: UpdateTopLevelValueStatus | number;
  /** Address of the ingredient's video that plays over the page. */
  ingredientVideoSource?: string;
}
