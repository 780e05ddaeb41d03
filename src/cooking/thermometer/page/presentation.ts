import { isWithinLimit } from '@/base/catalogue/probeDisplay';
import type { CookJudgement } from '@/cooking/thermometer/state/cookState';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ProbeErrorState } from './useProbeErrorState';
import type { WifiWarningState } from './useWifiDisconnectionWarning';

/** All that the page's words depend on. */
export type PageFacts = CookJudgement &
  Pick<ProbeErrorState, 'showInsertionWarning' | 'hasError'> &
  Pick<
    WifiWarningState,
    'showWarningScreen' | 'isNoInternetWarning' | 'isTimeDriftWarning' | 'isCloudDisconnectedWarning'
  > & { canControlCook: boolean };

/** What the orders below look at. */
function getSigns(facts: PageFacts) {
  const { hasError, isTapToContinue, stateNotificationCategory } = facts;
  // Food that rests needs no probe any more.
  const isCharging = facts.isCharging && !facts.isResting;
  // The food can't wait until somebody has read about the Wi-Fi.
  const showWarningScreen = facts.showWarningScreen && !isTapToContinue;
  const hasNextStep = stateNotificationCategory !== undefined;
  return {
    ...facts,
    isCharging,
    showWarningScreen,
    isWithoutInternet: showWarningScreen && facts.isNoInternetWarning,
    // Nobody should set up the Wi-Fi of a hub that has it.
    isHubDisconnected: facts.isHubDisconnected && !facts.isHubUnheard,
    isOutOfTime: facts.isHubUnheard ? facts.hasTimeDrift : showWarningScreen && facts.isTimeDriftWarning,
    isWithoutCloud: facts.isHubUnheard
      ? !facts.hasTimeDrift
      : showWarningScreen && facts.isCloudDisconnectedWarning,
    isChargingWell: isCharging && !hasError,
    isTimed: hasNextStep && facts.timerInSeconds !== undefined,
    isBoundToTemperature: hasNextStep && !!facts.internalTempGte,
    isUnderControl: facts.canControlCook,
  };
}

type Signs = ReturnType<typeof getSigns>;
type Sign = { [Name in keyof Signs]: Signs[Name] extends boolean ? Name : never }[keyof Signs];

/** The signs, of which one is enough, and what they lead to. The first rule that holds counts. */
type Order<Result> = readonly (readonly [signs: Sign | readonly Sign[], result: Result])[];

function findFirst<Result, Else>(order: Order<Result>, signs: Signs, otherwise: Else): Result | Else {
  const isGiven = (sign: Sign) => signs[sign];
  const rule = order.find(([wanted]) =>
    typeof wanted === 'string' ? isGiven(wanted) : wanted.some(isGiven),
  );
  return rule ? rule[1] : otherwise;
}

/** Each names a text. Without any the page's title is the temperature. */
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

/** A lost link comes first here: what is said of the probe may be old. */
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

/** Six digits each, behind which the alpha is written. */
interface Shades {
  light: string;
  dark: string;
}

const calm: Shades = { light: '#fdf8f5', dark: '#241e17' };

/** What the sensors' picture fades into: the page's background as it looks there. */
const gradientOrder: Order<Shades> = [
  ['isFinished', { light: '#ffffff', dark: '#000000' }],
  ['isResting', { light: '#f3fafc', dark: '#151e1f' }],
  ['isDisconnected', calm],
  ['isOverheat', { light: '#feedef', dark: '#221a19' }],
];

const isShownWithTemperature: Order<true> = [
  [['isStart', 'isFinished', 'isResting', 'isTapToContinue'], true],
];

/** The seconds until the next step, by a timer or as an estimate. */
function getRemainingTime(signs: Signs): number | undefined {
  const { timerInSeconds, remainingTime, stateNotificationIsRunning } = signs;
  const isHidden =
    signs.isCharging ||
    signs.isStart ||
    signs.isCalculating ||
    signs.isResting ||
    signs.isFinished ||
    signs.hasError ||
    // The time would stand still while the food cooks on.
    signs.isDisconnected ||
    signs.showWarningScreen;
  if (isHidden) return undefined;
  if (timerInSeconds !== undefined) return Math.max(0, timerInSeconds);
  const isKnown =
    signs.isBoundToTemperature && stateNotificationIsRunning && isWithinLimit({ remainingTime });
  return isKnown ? remainingTime : undefined;
}

/** What a cook's page says, as names of texts, colours and buttons. */
export function presentCook(facts: PageFacts) {
  const signs = getSigns(facts);
  const titleKey = findFirst(titleOrder, signs, undefined);
  const isWaitingForUser = findFirst(isShownWithTemperature, signs, false);
  const buttons = findFirst(buttonOrder, signs, undefined);
  const isForCook = buttons === 'continue' || buttons === 'tapToContinue';
  return {
    title: {
      key: titleKey,
      color: findFirst(titleColorOrder, signs, 'textPrimary'),
      variant: titleKey ? 'largeNumber' : 'xLargeNumber',
    },
    subtitle: {
      key: findFirst(subtitleOrder, signs, undefined),
      color: findFirst(subtitleColorOrder, signs, 'textPrimary'),
      variant: findFirst(subtitleVariantOrder, signs, 'title2'),
      remainingTime: {
        value: getRemainingTime(signs),
        isTimer: signs.timerInSeconds !== undefined && !signs.isResting,
      },
    },
    headline: {
      hasTemperature: isWaitingForUser && !signs.isCharging && !signs.isDisconnected,
      color: isWaitingForUser ? 'textSecondary' : 'textPrimary',
    },
    isProbeHot:
      !signs.isCookEndedUnexpectedly &&
      (signs.showInsertionWarning || signs.isOverheat || signs.isProbeDisconnected),
    // A guest who only looks on has nothing to confirm.
    buttons: isForCook && !signs.isUnderControl ? undefined : buttons,
    backgroundColor: findFirst(backgroundOrder, signs, 'surfaceDestructiveSecondary'),
    gradient: findFirst(gradientOrder, signs, calm),
  } as const;
}
