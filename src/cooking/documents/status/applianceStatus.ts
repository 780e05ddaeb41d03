/*
 * Translates the raw states of cookers and ovens into what a status card shows: icon, colour, text
 * and flags. `getCookerLook` and `getOvenLook` build a complete look from a report, while the
 * constants cover a hub, a busy appliance and a disconnected one. The oven look and the constants
 * start from the same resting values and override what differs. Nothing is stored, so the same
 * report and translations give the same look.
 */
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsRunning } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { cookerMethodKeys, cookerStateKeys } from '@/cooking/guided/drawers/applianceTexts';
import type { Translate } from '@/i18n/i18n';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';

const { BUILD_PRESSURE, COOKING, KEEP_WARM, PREHEATING, RELEASE_PRESSURE, STANDBY, STOP } = OPERATING_STATE;
const { PRESSURE, SEAR_SAUTE, SLOW_COOK } = COOKING_METHOD;

interface StatusLook {
  icon: IconName;
  iconColor: ColorName;
  /** Empty if the icon says enough. */
  statusText: string;
  /**
   * Also true for a busy or disconnected appliance, though nothing is known there about the
   * recipe's own cook.
   */
  isCooking: boolean;
  /** Whether nothing is cooking: the food is done, or the user has to put it in or check it. */
  isWaiting: boolean;
  /**
   * Only a stopped searing pan sets this. A paused oven sets `isWaiting` instead.
   */
  isPaused: boolean;
  canPauseResume: boolean;
  shouldShowSwitch: boolean;
}

const resting = {
  iconColor: 'textPrimary',
  statusText: '',
  isCooking: false,
  isWaiting: false,
  isPaused: false,
  canPauseResume: false,
  shouldShowSwitch: false,
} as const;

/** Status of a hub. It has no text, since the probe has a separate card. */
export const thermometerStatus: StatusLook = { ...resting, icon: 'thermometer' };

/** Status of an appliance that is cooking something other than the recipe. */
export const busyStatus = { ...resting, isCooking: true };

/** Status of a disconnected appliance, whose real state is unknown. */
export const disconnectedStatus = { ...busyStatus, icon: 'wifiOff' } as const;

type Texts = Translate<'portal', 'guidedCooking'>;

/**
 * A stopped cooker still counts as cooking, as do releasing pressure and keeping warm. Standby and
 * done don't. The type includes undefined so that a missing state can be looked up, which gives
 * false.
 */
const cookerCookingStates: readonly (number | undefined)[] = [
  COOKING,
  PREHEATING,
  BUILD_PRESSURE,
  RELEASE_PRESSURE,
  KEEP_WARM,
  STOP,
];
export const isCookerCooking = (operatingState: number | undefined): boolean =>
  cookerCookingStates.includes(operatingState);

interface Oven {
  deviceState: string | undefined;
  /** State of the oven's cook. */
  state: string | undefined;
}

/**
 * The states that need the user (preheated, paused, done) are left out and have prompts below, so
 * an oven is never both cooking and waiting.
 */
const ovenCookingStates: readonly (string | undefined)[] = [
  ApplianceSessionState.COOKING,
  ApplianceSessionState.PREHEAT,
];
/**
 * The cook's state counts only while the session runs. An oven may still report `COOKING` after
 * its session is over.
 */
const isRunning = ({ deviceState }: Oven): boolean => deviceState === DeviceState.COOKING_SESSION_RUNNING;
export const isOvenCooking = (oven: Oven): boolean =>
  isRunning(oven) && ovenCookingStates.includes(oven.state);

/** Texts for the states in which an oven waits for the user. */
const ovenPromptKeys = {
  [ApplianceSessionState.PREHEAT_DONE]: 'components:cookSteps.insertFoodTitle',
  [ApplianceSessionState.PAUSE]: 'cookerStatus.paused',
  [ApplianceSessionState.DONE]: 'ovenStatus.done',
} as const;
/**
 * A missing state becomes an empty string, which has no prompt. `Object.hasOwn` also keeps
 * inherited property names from matching.
 */
function getOvenPromptKey({ state }: Oven) {
  return Object.hasOwn(ovenPromptKeys, state ?? '')
    ? ovenPromptKeys[state as keyof typeof ovenPromptKeys]
    : undefined;
}

/**
 * Prompts come first, then preheating. Any other state, even a missing one, reads as cooking. The
 * device's state plays no part in the text.
 */
function getOvenText(oven: Oven, t: Texts): string {
  const isHeating = oven.state === ApplianceSessionState.PREHEAT;
  return t(getOvenPromptKey(oven) ?? (isHeating ? 'ovenStatus.preheat' : 'ovenStatus.cooking'));
}

export const getOvenLook = (oven: Oven, t: Texts): StatusLook => ({
  ...resting,
  icon: 'oven',
  statusText: getOvenText(oven, t),
  isCooking: isOvenCooking(oven),
  isWaiting: isRunning(oven) && !!getOvenPromptKey(oven),
});

interface Cooker {
  operatingState?: number;
  cookingMethod?: number;
  operatingWarning?: number;
  operatingError?: number;
}

/**
 * For searing, the icon shows what the switch will do, so a stopped pan gets `play`. Keeping warm
 * is checked before the method, so a slow cook that is kept warm shows `keepWarm` rather than
 * `slowCook`.
 */
function getCookerIcon(state: number, method: number): IconName {
  if (method === SEAR_SAUTE && state === STOP) return 'play';
  if (method === SEAR_SAUTE && state === COOKING) return 'pause';
  if (state === KEEP_WARM) return 'keepWarm';
  return method === SLOW_COOK ? 'slowCook' : 'cooker';
}

function getCookerText(state: number, method: number, t: Texts): string {
  // No text: the switch already shows whether the pan is being heated.
  if (method === SEAR_SAUTE && (state === COOKING || state === STOP)) return '';
  // The method's name is used only while cooking: a slow cook reads "Slow Cook" at first and "Keep
  // Warm" later. A method without a name falls back to the state's text, and an unknown state
  // gives an empty text.
  const key = (state === COOKING && cookerMethodKeys[method]) || cookerStateKeys[state];
  return key ? t(key) : '';
}

export function getCookerLook(cooker: Cooker, t: Texts): StatusLook {
  // A cooker that reports neither value is treated as idle: the plain cooker icon, the normal
  // colour and `isCooking` false. The defaults replace undefined, not null.
  const { operatingState = STANDBY, cookingMethod = PRESSURE } = cooker;
  const { operatingWarning = 0, operatingError = 0 } = cooker;
  // Preheating and building pressure aren't marked as hot, nor is slow cooking until it switches
  // to keeping warm.
  const isHot =
    operatingState === KEEP_WARM ||
    (operatingState === COOKING && (cookingMethod === PRESSURE || cookingMethod === SEAR_SAUTE));
  // Warnings and errors count here but not in `isPaused`, which looks only at the state and the
  // method.
  const canSwitch =
    cookingMethod === SEAR_SAUTE && deviceIsRunning({ operatingState, operatingWarning, operatingError });
  return {
    icon: getCookerIcon(operatingState, cookingMethod),
    iconColor: isHot ? 'textDestructiveSecondary' : 'textPrimary',
    statusText: getCookerText(operatingState, cookingMethod, t),
    isCooking: isCookerCooking(operatingState),
    isWaiting: operatingState === OPERATING_STATE.DONE,
    isPaused: operatingState === STOP && cookingMethod === SEAR_SAUTE,
    canPauseResume: canSwitch,
    shouldShowSwitch: canSwitch,
  };
}
