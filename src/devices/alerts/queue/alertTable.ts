import type { CookerErrorCode, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import type { BatterySystemAlerts, ProbeSystemAlerts } from '@/base/catalogue/statusCodes';
import type { english } from '@/i18n/english';
import { getStore } from '@/state/access/store';
import { deviceSelector } from '@/state/device/selectors';
import type { GlobalErrorMessage, GlobalErrorParams } from '@/state/globalError/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';
import { findActiveCookId, getEndRecipeOrCookAction } from '@/state/process/ending';
import type { RootState } from '@/state/slices';

const COOKER = 'TP21-6-WIFI';
const HUB = 'TV12-1-HUB';

export interface AlertRow {
  /**
   * Appliance that the alert's picture shows. If there is no picture of this appliance for `icon`, the general picture
   * for `icon` is used.
   */
  device_used?: string;
  icon?: string;
  /** Labels for buttons that have none in the texts. */
  button_defaults?: readonly string[];
}

const row = (device_used?: string, icon?: string, ...button_defaults: string[]): AlertRow => ({
  device_used,
  icon,
  button_defaults,
});

type ValueOf<Codes> = Codes[keyof Codes];
type Warning = typeof OPERATING_WARNING;
type BatteryAlert = typeof BatterySystemAlerts;
type ProbeAlert = typeof ProbeSystemAlerts;

/**
 * Codes that never appear in the alert queue. Either the cook's card or another drawer shows them, or there is nothing
 * to report.
 */
type Unqueued =
  | `ow_${Warning['NONE' | 'PRES_GO_RELEASE' | 'LOW_PROBE_RSSI' | 'IDLE_WARNING']}`
  | `sa_1_${BatteryAlert['BATTERY_OK' | 'BATTERY_OVERHEAT']}`
  | `sa_2_${ProbeAlert['PROBE_OK']}`;

/** All other codes that appliances report. The table only compiles if each of them has a row and texts. */
type Reported = Exclude<
  | `oe_${CookerErrorCode}`
  | `ow_${ValueOf<Warning>}`
  | `sa_1_${ValueOf<BatteryAlert>}`
  | `sa_2_${ValueOf<ProbeAlert>}`,
  Unqueued
>;

type Texts = (typeof english)['common']['legacyGlobalError'];

/**
 * Alerts of the queue, keyed by code. The texts are in "legacyGlobalError".
 * - "oe_" and a number: an error of a cooker
 * - "ow_" and a number: a warning of a cooker or a hub
 * - "sa_", a component and an alert: a system alert of a hub
 * - all other codes: a problem with a cook
 */
const rows = {
  oe_1: row(COOKER, 'warning'),
  oe_2: row(COOKER, undefined, 'Contact Us'),
  oe_3: row(COOKER, undefined, 'Contact Us'),
  oe_4: row(COOKER, 'warning', 'Contact Us'),
  oe_5: row(COOKER, 'warning', 'Contact Us'),
  oe_6: row(COOKER, 'warning', 'Contact Us'),
  oe_7: row(COOKER, 'warning', 'Contact Us'),
  oe_8: row(COOKER, undefined, 'Contact Us'),
  oe_9: row(COOKER, 'warning', 'Contact Us'),
  ow_1: row(COOKER),
  ow_2: row(COOKER),
  ow_3: row(COOKER, 'lidCloseLock'),
  ow_4: row(COOKER, 'lidLock'),
  ow_5: row(COOKER, 'lidLock'),
  ow_6: row(COOKER, 'lidUnlocked'),
  ow_8: row(COOKER, 'tempUnusuallyHigh', 'Resume Cooking', 'End Recipe'),
  ow_9: row(COOKER, 'tempUnusualPreheat', 'Resume Cooking', 'End Recipe'),
  ow_10: row(COOKER, 'tempUnusuallyHigh', 'Resume Cooking', 'End Recipe'),
  ow_11: row(HUB, 'warning', 'Got It'),
  ow_12: row(HUB, 'warning', 'Contact Us'),
  ow_13: row(HUB, 'warning', 'Got It'),
  ow_14: row(HUB, 'warning', 'Got It'),
  ow_15: row(HUB, 'warning', 'Got It'),
  sa_1_1: row(HUB, undefined, 'Got It'),
  sa_2_1: row(HUB, 'warning', 'Got It'),
  sa_2_2: row(HUB, 'warning', 'Contact Us'),
  mc_disconnected: row(COOKER, 'alert', 'Cancel'),
  mc_lid_open: row(COOKER, 'lidCloseLock', 'Got it!'),
  mc_lid_unlocked: row(COOKER, 'lockLid', 'Got it!'),
  mc_release_pressure: row(COOKER, 'smartCookerError'),
  mc_sear_saute_lid_closed: row(COOKER, 'openLid', 'Got it!'),
  mc_temp_too_high: row(COOKER, 'highTemp', 'Got it!', 'Cancel'),
  gc_load_error: row(undefined, undefined, 'Try Again', 'Cancel'),
  gc_no_response: row(undefined, undefined, 'Try Again', 'Cancel'),
  gc_unlink_error: row(COOKER, undefined, 'Cancel'),
  gc_unlink_warning: row(COOKER, undefined, 'Try Again', 'Cancel'),
  th_gc_terminated_no_session: row(HUB),
  phone_offline: row(undefined, 'wifiDisable', 'Got It'),
  phone_offline_at_end: row(undefined, 'wifiDisable', 'Got It'),
  power_lost: row(undefined, 'interrupted'),
  step_replaced: row(undefined, 'interrupted'),
  step_stopped: row(undefined, 'interrupted'),
  step_unclear: row(undefined, 'interrupted'),
  device_not_available: row(COOKER, 'warning', 'Reconnect to {device_name}'),
  device_not_available_smart_cooker: row(COOKER),
  device_not_available_thermometer: row(HUB, 'warning'),
  appliance_limit_reached: row(undefined, undefined, 'Close'),
  access_ended: row(undefined, undefined, 'Got It'),
  cook_halted: row(undefined, undefined, 'Got It'),
  cook_interrupted: row(undefined, undefined, 'Got It'),
  cook_replaced: row(undefined, undefined, 'Got It'),
  cook_stopped: row(undefined, undefined, 'Got It'),
  cook_unclear: row(undefined, undefined, 'Got It'),
  data_mismatch: row(COOKER, 'interrupted'),
  no_device_linked: row(COOKER, 'notLinked'),
  no_response: row(COOKER, 'alert'),
  timer_running: row(undefined, undefined, 'Cancel'),
} satisfies {
  [Code in Reported]: Code extends keyof Texts ? AlertRow : 'Its texts are missing in common.json';
} & Partial<Record<keyof Texts, AlertRow>>;
export const LEGACY_GLOBAL_ERRORS: Readonly<Record<string, AlertRow | undefined>> = rows;

const {
  reLinkDevice,
  deleteGuidedSession,
  handleStepActions,
  pushRecipe,
  pushContactUs,
  fetchData,
  resumeDevice,
  confirmFoodDone,
} = guidedCookingActions;

/** Ends whatever the cooker is doing. This needn't be a recipe. */
function endActiveCook({ deviceId = '' }: GlobalErrorParams) {
  const state = getStore().getState();
  return getEndRecipeOrCookAction(state, { deviceId, sessionId: findActiveCookId(state, { deviceId }) });
}
/** Repeats the failed action if the recipe's page is open. Otherwise opens the page, which has a button for that. */
function tryAgain({ recipeId = '', isEnding, press }: GlobalErrorParams) {
  if (isEnding) return deleteGuidedSession({ recipeId });
  const isOpen = foregroundRecipeIdSelector(getStore().getState()) === recipeId;
  return press && isOpen ? handleStepActions(press) : pushRecipe({ recipeId });
}
/**
 * Repeats the failed action, even if the recipe's page has to be opened first, because the food is waiting for its
 * appliance.
 */
function sendAgain({ recipeId = '', press, ...params }: GlobalErrorParams) {
  const shown = tryAgain({ ...params, recipeId, press });
  return press && pushRecipe.match(shown) ? [shown, handleStepActions(press)] : shown;
}
const resendOrConfirmDone = [
  sendAgain,
  ({ recipeId = '' }: GlobalErrorParams) => confirmFoodDone({ recipeId }),
];
const resumeOrEnd = [resumeDevice, endActiveCook];

/** Actions of an alert's buttons, in their order. The buttons of all other alerts only close the drawer. */
const processButtons = {
  ow_8: resumeOrEnd,
  ow_9: resumeOrEnd,
  ow_10: resumeOrEnd,
  ow_12: [pushContactUs],
  sa_2_2: [pushContactUs],
  gc_no_response: [tryAgain],
  power_lost: resendOrConfirmDone,
  step_replaced: resendOrConfirmDone,
  step_stopped: resendOrConfirmDone,
  step_unclear: resendOrConfirmDone,
  gc_unlink_warning: [reLinkDevice, deleteGuidedSession],
  gc_unlink_error: [pushRecipe],
  oe_: [pushContactUs],
  gc_load_error: [fetchData],
  th_gc_terminated_no_session: [pushRecipe],
  no_device_linked: [deleteGuidedSession],
} as const;

/** Returns the actions of an alert's buttons. All errors of a cooker share the entry "oe_". */
export function getButtonActions(code: string) {
  const family = code.startsWith('oe_') ? 'oe_' : code;
  return Object.hasOwn(processButtons, family)
    ? processButtons[family as keyof typeof processButtons]
    : undefined;
}

/** Whether the buttons of an alert resume or end a cook. Not every user may do that. */
export const hasCookButtons = (code: string): boolean => getButtonActions(code) === resumeOrEnd;

const ASKS_FOR_HELP = /^(ow|sa)_|^device_not_available|^phone_offline/;

/**
 * Whether an alert only asks for help with an appliance that the user no longer has. Alerts about the outcome of a cook
 * are still worth reading.
 */
export const isAboutRemovedAppliance = (
  state: RootState,
  { code = '', deviceId }: Partial<GlobalErrorMessage>,
): boolean => ASKS_FOR_HELP.test(code) && !!deviceId && !deviceSelector(state, { deviceId });
