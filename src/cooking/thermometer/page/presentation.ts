import { isWithinLimit } from '@/base/catalogue/probeDisplay';
import type { DerivedCookState } from '@/cooking/thermometer/state/cookState';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ProbeErrorState } from './useProbeErrorState';
import type { WifiWarningState } from './useWifiDisconnectionWarning';

/** Everything on which the page's texts depend. */
export type CookPageState = DerivedCookState &
  Pick<ProbeErrorState, 'showInsertionWarning' | 'hasError'> &
  Pick<
    WifiWarningState,
    'showWarningScreen' | 'isNoInternetWarning' | 'isTimeDriftWarning' | 'isCloudDisconnectedWarning'
  > & { canControlCook: boolean };

/** Flags that the rules below use. */
function getPageFlags(state: CookPageState) {
  const { hasError, isTapToContinue, stateNotificationCategory } = state;
  // Ignore a charging probe while the food rests: it is no longer needed.
  const isCharging = state.isCharging && !state.isResting;
  // Hide the warning about the Wi-Fi while the user must do something with the food.
  const showWarningScreen = state.showWarningScreen && !isTapToContinue;
  const hasNextStep = stateNotificationCategory !== undefined;
  return {
    ...state,
    isCharging,
    showWarningScreen,
    isWithoutInternet: showWarningScreen && state.isNoInternetWarning,
    isOutOfTime: state.isCloudLost ? state.hasTimeDrift : showWarningScreen && state.isTimeDriftWarning,
    isWithoutCloud: state.isCloudLost
      ? !state.hasTimeDrift
      : showWarningScreen && state.isCloudDisconnectedWarning,
    isChargingWell: isCharging && !hasError,
    isTimed: hasNextStep && state.timerInSeconds !== undefined,
    isBoundToTemperature: hasNextStep && !!state.internalTempGte,
    isUnderControl: state.canControlCook,
  };
}

type PageFlags = ReturnType<typeof getPageFlags>;
type PageFlag = {
  [Name in keyof PageFlags]: PageFlags[Name] extends boolean ? Name : never;
}[keyof PageFlags];

/** Rules by priority. The first rule with a flag that is set determines the result. */
type Order<Result> = readonly (readonly [signs: PageFlag | readonly PageFlag[], result: Result])[];

function findFirstMatch<Result, Else>(
  order: Order<Result>,
  flags: PageFlags,
  otherwise: Else,
): Result | Else {
  const isSet = (flag: PageFlag) => flags[flag];
  const rule = order.find(([wanted]) => (typeof wanted === 'string' ? isSet(wanted) : wanted.some(isSet)));
  return rule ? rule[1] : otherwise;
}

/** Keys of the titles. If no rule applies, the title is the temperature. */
const titleOrder = [
  ['isCookInterrupted', 'cookInterruptedTitle'],
  ['isCookUnclear', 'cookUnclearTitle'],
  ['isCookEndedUnexpectedly', 'cookSessionEndedTitle'],
  ['isFinished', 'cookingComplete'],
  ['isSensorFail', 'sensorFail'],
  ['isOverheat', 'overheat'],
  ['showInsertionWarning', 'insertionWarning'],
  ['isWithoutInternet', 'noInternetTitle'],
  ['isOutOfTime', 'timeDriftTitle'],
  ['isWithoutCloud', 'cloudDisconnectedTitle'],
  ['isAppDisconnected', 'deviceDisconnected'],
  ['isHubDisconnected', 'hubDisconnected'],
  ['isProbeDisconnected', 'probeDisconnected'],
  ['isCharging', 'charging'],
  ['isStart', 'placeFood'],
  ['isResting', 'resting'],
  ['isTapToContinue', 'notificationCategory'],
] as const satisfies Order<string>;

const titleColorOrder: Order<ColorName> = [
  ['isCookEndedUnexpectedly', 'textSecondary'],
  ['isFinished', 'textAccent'],
  [
    ['isSensorFail', 'showInsertionWarning', 'isDisconnected', 'showWarningScreen'],
    'textDestructiveSecondary',
  ],
  ['isOverheat', 'textDestructionPrimary'],
  ['isCharging', 'textSecondary'],
];

/**
 * Keys of the subtitles. Here a lost connection comes before problems of the probe, because information about the probe
 * may be outdated.
 */
const subtitleOrder = [
  ['isCookInterrupted', 'cookInterruptedDescription'],
  ['isCookUnclear', 'cookUnclearDescription'],
  ['isCookEndedUnexpectedly', 'cookSessionEndedDescription'],
  ['isFinished', undefined],
  ['isAppDisconnected', 'deviceDisconnectedDescription'],
  ['isHubDisconnected', 'hubDisconnectedDescription'],
  ['isProbeDisconnected', 'probeDisconnectedDescription'],
  ['isSensorFail', 'sensorFailDescription'],
  ['isOverheat', 'overheatDescription'],
  ['showInsertionWarning', 'insertionWarningDescription'],
  ['isWithoutInternet', 'noInternetDescription'],
  ['isOutOfTime', 'timeDriftDescription'],
  ['isWithoutCloud', 'cloudDisconnectedDescription'],
  ['isCharging', 'chargingDescription'],
  ['isStart', 'placeFoodDescription'],
  ['isResting', 'remainingTime'],
  ['isTapToContinue', undefined],
  ['isCalculating', 'calculating'],
  ['isTimed', 'notificationCategory'],
  ['isBoundToTemperature', 'notificationCategoryAndTemperature'],
] as const satisfies Order<string | undefined>;

const subtitleColorOrder: Order<ColorName> = [
  [['isChargingWell', 'isCookEndedUnexpectedly'], 'textSecondary'],
  [['isStart', 'isResting', 'hasError', 'isDisconnected', 'showWarningScreen'], 'textPrimary'],
  ['isCalculating', 'textSecondary'],
];

const subtitleVariantOrder: Order<'title2' | 'body'> = [
  ['isCookEndedUnexpectedly', 'title2'],
  [['hasError', 'isDisconnected', 'showWarningScreen'], 'body'],
];

export type ButtonSet =
  | 'gotIt'
  | 'fixConnection'
  | 'contactSupport'
  | 'fixInsertion'
  | 'fixWifi'
  | 'fixOverheat'
  | 'continue'
  | 'tapToContinue';

const buttonOrder: Order<ButtonSet | undefined> = [
  ['isCookEndedUnexpectedly', 'gotIt'],
  ['isDisconnected', 'fixConnection'],
  ['isSensorFail', 'contactSupport'],
  ['showInsertionWarning', 'fixInsertion'],
  ['showWarningScreen', 'fixWifi'],
  ['isOverheat', 'fixOverheat'],
  [['isCharging', 'isResting', 'isFinished'], undefined],
  ['isStart', 'continue'],
  ['isTapToContinue', 'tapToContinue'],
];

const backgroundOrder: Order<ColorName> = [
  ['isFinished', 'surfaceAccent'],
  ['isResting', 'surfaceAccent5'],
  ['isDisconnected', 'surfaceDestructiveSecondary'],
  ['isOverheat', 'surfaceDestructionPrimary'],
];

/** Colours of six digits, to which the opacity is appended. */
interface Shades {
  light: string;
  dark: string;
}

const neutralShades: Shades = { light: '#fdf8f5', dark: '#241e17' };

/** Colour into which the sensors' picture fades. It matches the page's background at that place. */
const gradientOrder: Order<Shades> = [
  ['isFinished', { light: '#ffffff', dark: '#000000' }],
  ['isResting', { light: '#f3fafc', dark: '#151e1f' }],
  ['isDisconnected', neutralShades],
  ['isOverheat', { light: '#feedef', dark: '#221a19' }],
];

const headlineTemperatureOrder: Order<true> = [
  [['isStart', 'isFinished', 'isResting', 'isTapToContinue'], true],
];

/** Seconds until the next step, from a timer or an estimate. */
function getRemainingTime(flags: PageFlags): number | undefined {
  const { timerInSeconds, remainingTime, stateNotificationIsRunning } = flags;
  const isHidden =
    flags.isCharging ||
    flags.isStart ||
    flags.isCalculating ||
    flags.isResting ||
    flags.isFinished ||
    flags.hasError ||
    // Hide the time if there are no reports. It would stop, although the food continues to cook.
    flags.isDisconnected ||
    flags.showWarningScreen;
  if (isHidden) return undefined;
  if (timerInSeconds !== undefined) return Math.max(0, timerInSeconds);
  const isKnown =
    flags.isBoundToTemperature && stateNotificationIsRunning && isWithinLimit({ remainingTime });
  return isKnown ? remainingTime : undefined;
}

/** What a cook's page shows, as keys of texts, colours and buttons. */
export function getCookPresentation(state: CookPageState) {
  const flags = getPageFlags(state);
  const titleKey = findFirstMatch(titleOrder, flags, undefined);
  const isTemperatureInHeadline = findFirstMatch(headlineTemperatureOrder, flags, false);
  const buttons = findFirstMatch(buttonOrder, flags, undefined);
  const isForCook = buttons === 'continue' || buttons === 'tapToContinue';
  return {
    title: {
      key: titleKey,
      color: findFirstMatch(titleColorOrder, flags, 'textPrimary'),
      variant: titleKey ? 'largeNumber' : 'xLargeNumber',
    },
    subtitle: {
      key: findFirstMatch(subtitleOrder, flags, undefined),
      color: findFirstMatch(subtitleColorOrder, flags, 'textPrimary'),
      variant: findFirstMatch(subtitleVariantOrder, flags, 'title2'),
      remainingTime: {
        value: getRemainingTime(flags),
        isTimer: flags.timerInSeconds !== undefined && !flags.isResting,
      },
    },
    headline: {
      hasTemperature: isTemperatureInHeadline && !flags.isCharging && !flags.isDisconnected,
      color: isTemperatureInHeadline ? 'textSecondary' : 'textPrimary',
    },
    isProbeHot:
      !flags.isCookEndedUnexpectedly &&
      (flags.showInsertionWarning || flags.isOverheat || flags.isProbeDisconnected),
    // Show no buttons that confirm something to a user who may only watch the cook.
    buttons: isForCook && !flags.isUnderControl ? undefined : buttons,
    backgroundColor: findFirstMatch(backgroundOrder, flags, 'surfaceDestructiveSecondary'),
    gradient: findFirstMatch(gradientOrder, flags, neutralShades),
  } as const;
}
