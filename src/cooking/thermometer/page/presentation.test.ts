/*
 * Checks what a cook's page shows when flags are combined: texts, colours, buttons, background and
 * the state of the probe's picture. Most cases start from the calm cook, add flags and compare one
 * part of the result. Since the rules work by priority, a case typically sets a flag together with
 * others of lower priority, so that a changed order makes it fail.
 */
import { expect, test } from 'vitest';
import { type CookPageState, getCookPresentation } from './presentation';

/** A running cook without any special state. */
const calm = {
  internalTemp: 120,
  internalTempGte: 135,
  stateNotificationCategory: 0,
  stateNotificationIsRunning: 1,
  remainingTime: 900,
  canControlCook: true,
} as CookPageState;

/**
 * Limits the cases to boolean fields, so that a misspelt flag doesn't compile.
 */
type Sign = keyof {
  [Name in keyof CookPageState as CookPageState[Name] extends boolean ? Name : never]: true;
};

/** Returns the page's texts, colours and buttons for the calm cook with these flags set. */
function present(...signs: Sign[]) {
  // Flags that are neither in `calm` nor in `signs` are missing, which the rules treat as not set.
  const state = { ...calm, ...Object.fromEntries(signs.map((sign) => [sign, true])) };
  // A resting cook gets a timer, so `isTimed` is set as well. The subtitle must still be
  // 'remainingTime', because the rule for resting comes earlier.
  return getCookPresentation({ ...state, timerInSeconds: state.isResting ? 570 : undefined });
}

/**
 * A lost connection needs two flags, as neither is derived from the other: `isDisconnected`
 * decides colours and buttons, the second flag decides the text.
 */
const app: Sign[] = ['isDisconnected', 'isAppDisconnected'];
const hub: Sign[] = ['isDisconnected', 'isHubDisconnected'];
/**
 * Becomes "time drift" if `hasTimeDrift` is set too, and "cloud disconnected" otherwise.
 */
const cloudLost: Sign[] = ['isDisconnected', 'isCloudLost'];
const probe: Sign[] = ['isDisconnected', 'isProbeDisconnected'];
/**
 * The kind of warning has no effect without `showWarningScreen`, which is why the titles include a
 * case with `isNoInternetWarning` alone.
 */
const noInternet: Sign[] = ['showWarningScreen', 'isNoInternetWarning'];
const timeDrift: Sign[] = ['showWarningScreen', 'isTimeDriftWarning'];
const noCloud: Sign[] = ['showWarningScreen', 'isCloudDisconnectedWarning'];
/**
 * `hasError` belongs to each problem of the probe. It selects the smaller subtitle and hides the
 * remaining time.
 */
const broken: Sign[] = ['isSensorFail', 'hasError'];
const tooHot: Sign[] = ['isOverheat', 'hasError'];
const badlyIn: Sign[] = ['showInsertionWarning', 'hasError'];
/**
 * Leaves out the flags of a cook that ended unexpectedly, so that `isFinished` has the highest
 * priority here. Adding `isCookEndedUnexpectedly` must change the result.
 */
const all: Sign[] = [
  'isFinished',
  ...broken,
  'isOverheat',
  'showInsertionWarning',
  ...noInternet,
  ...app,
  'isCharging',
  'isStart',
  'isResting',
  'isTapToContinue',
  'isCalculating',
];

// Title and colour have separate orders. Overheating with a badly inserted probe keeps the title
// 'overheat', but takes the colour of the insertion warning. `isTapToContinue` switches the Wi-Fi
// warning off, and `isResting` does the same to charging, so those cases expect the title of the
// remaining flag.
test.each<[Sign[], string | undefined, string]>([
  [['isCookInterrupted', 'isCookEndedUnexpectedly'], 'cookInterruptedTitle', 'textSecondary'],
  [['isCookUnclear', 'isCookEndedUnexpectedly'], 'cookUnclearTitle', 'textSecondary'],
  [['isCookEndedUnexpectedly', ...all], 'cookSessionEndedTitle', 'textSecondary'],
  [all, 'cookingComplete', 'textAccent'],
  [[...broken, 'isOverheat', ...app], 'sensorFail', 'textDestructiveSecondary'],
  [[...tooHot, 'showInsertionWarning'], 'overheat', 'textDestructiveSecondary'],
  [tooHot, 'overheat', 'textDestructionPrimary'],
  [[...badlyIn, ...noInternet], 'insertionWarning', 'textDestructiveSecondary'],
  [[...noInternet, 'isStart'], 'noInternetTitle', 'textDestructiveSecondary'],
  [[...noInternet, 'isTapToContinue'], 'notificationCategory', 'textPrimary'],
  [timeDrift, 'timeDriftTitle', 'textDestructiveSecondary'],
  [noCloud, 'cloudDisconnectedTitle', 'textDestructiveSecondary'],
  [[...app, 'isCharging'], 'deviceDisconnected', 'textDestructiveSecondary'],
  [hub, 'hubDisconnected', 'textDestructiveSecondary'],
  [cloudLost, 'cloudDisconnectedTitle', 'textDestructiveSecondary'],
  [[...cloudLost, 'hasTimeDrift'], 'timeDriftTitle', 'textDestructiveSecondary'],
  [probe, 'probeDisconnected', 'textDestructiveSecondary'],
  [['isCharging', 'isStart'], 'charging', 'textSecondary'],
  [['isCharging', 'isResting'], 'resting', 'textPrimary'],
  [['isStart'], 'placeFood', 'textPrimary'],
  [['isResting', 'isTapToContinue'], 'resting', 'textPrimary'],
  [['isTapToContinue'], 'notificationCategory', 'textPrimary'],
  [['isNoInternetWarning'], undefined, 'textPrimary'],
  [[], undefined, 'textPrimary'],
])('with %j the title is %s in %s', (signs, key, color) => {
  const { title } = present(...signs);
  // Without a key the title is the temperature itself, which is shown larger.
  expect(title).toEqual({ key, color, variant: key ? 'largeNumber' : 'xLargeNumber' });
});

// A connection lost by the app, hub or probe comes before a broken sensor here, although the title
// prefers the sensor. A lost cloud comes after it. Charging during a Wi-Fi warning shows that key,
// colour and variant are found independently: the colour follows charging, the size follows the
// warning.
test.each<[Sign[], string | undefined, string, string]>([
  [['isCookEndedUnexpectedly', ...all], 'cookSessionEndedDescription', 'textSecondary', 'title2'],
  [['isFinished', 'isDisconnected'], undefined, 'textPrimary', 'body'],
  [[...app, ...broken], 'deviceDisconnectedDescription', 'textPrimary', 'body'],
  [[...hub, ...broken], 'hubDisconnectedDescription', 'textPrimary', 'body'],
  [[...cloudLost, ...broken], 'sensorFailDescription', 'textPrimary', 'body'],
  [cloudLost, 'cloudDisconnectedDescription', 'textPrimary', 'body'],
  [[...cloudLost, 'hasTimeDrift'], 'timeDriftDescription', 'textPrimary', 'body'],
  [[...probe, ...broken], 'probeDisconnectedDescription', 'textPrimary', 'body'],
  [[...broken, 'isOverheat'], 'sensorFailDescription', 'textPrimary', 'body'],
  [[...tooHot, 'showInsertionWarning'], 'overheatDescription', 'textPrimary', 'body'],
  [[...badlyIn, ...noInternet], 'insertionWarningDescription', 'textPrimary', 'body'],
  [[...noInternet, 'isCharging'], 'noInternetDescription', 'textSecondary', 'body'],
  [timeDrift, 'timeDriftDescription', 'textPrimary', 'body'],
  [noCloud, 'cloudDisconnectedDescription', 'textPrimary', 'body'],
  [['isCharging', 'isStart'], 'chargingDescription', 'textSecondary', 'title2'],
  [['isCharging', 'isResting'], 'remainingTime', 'textPrimary', 'title2'],
  [['isStart', 'isCalculating'], 'placeFoodDescription', 'textPrimary', 'title2'],
  [['isResting', 'isCalculating'], 'remainingTime', 'textPrimary', 'title2'],
  [['isTapToContinue', 'isCalculating'], undefined, 'textSecondary', 'title2'],
  [['isCalculating'], 'calculating', 'textSecondary', 'title2'],
  [[], 'notificationCategoryAndTemperature', 'textPrimary', 'title2'],
])('with %j the subtitle is %s in %s, %s', (signs, key, color, variant) => {
  // Leaves `remainingTime` unchecked; the next test covers it.
  expect(present(...signs).subtitle).toMatchObject({ key, color, variant });
});

test('the subtitle prefers a timer to an estimate, and is empty without a known next step', () => {
  // Sets values as well as flags, and adds no timer to a resting cook as `present` does.
  const at = (changes: Partial<CookPageState>) => getCookPresentation({ ...calm, ...changes }).subtitle;
  // An expired timer is held at 0 instead of counting below it. With a timer, the key is the one
  // without a temperature, because `isTimed` precedes `isBoundToTemperature`.
  expect(at({ timerInSeconds: -5 })).toMatchObject({
    key: 'notificationCategory',
    remainingTime: { value: 0, isTimer: true },
  });
  // Without a timer the estimate is used, since the calm cook has a target temperature, a running
  // notification and a time within the limit.
  expect(at({}).remainingTime).toEqual({ value: 900, isTimer: false });
  // The hub has no valid estimate.
  expect(at({ remainingTime: 360_000 }).remainingTime.value).toBeUndefined();
  // An estimate counts only while the notification is running.
  expect(at({ stateNotificationIsRunning: 0 }).remainingTime.value).toBeUndefined();
  // Calculating hides even a timer that is known.
  expect(at({ isCalculating: true, timerInSeconds: 60 }).remainingTime.value).toBeUndefined();
  expect(at({ isDisconnected: true, isHubDisconnected: true }).remainingTime.value).toBeUndefined();
  // While the food rests, this value is empty and `isTimer` is false, even though a timer is set.
  expect(at({ isResting: true, timerInSeconds: 60 }).remainingTime).toEqual({
    value: undefined,
    isTimer: false,
  });
  // Without a category neither `isTimed` nor `isBoundToTemperature` can be set, so no rule is
  // left.
  expect(at({ stateNotificationCategory: undefined }).key).toBeUndefined();
});

// Buttons have an order of their own: a finished cook still offers to fix the connection, and
// without internet the Wi-Fi comes before overheating. Charging and resting have a rule whose
// result is undefined, which ends the search before `isStart` or `isTapToContinue` could add a
// button.
test.each<[Sign[], string | undefined]>([
  [['isCookEndedUnexpectedly', ...all], 'gotIt'],
  [['isFinished', ...app], 'fixConnection'],
  [[...broken, 'showInsertionWarning'], 'contactSupport'],
  [[...badlyIn, ...noInternet, 'isOverheat'], 'fixInsertion'],
  [[...noInternet, ...tooHot], 'fixWifi'],
  [[...tooHot, 'isCharging'], 'fixOverheat'],
  [['isCharging', 'isStart'], undefined],
  [['isResting', 'isTapToContinue'], undefined],
  [['isStart'], 'continue'],
  [['isTapToContinue'], 'tapToContinue'],
  [[], undefined],
])('with %j the buttons are %s', (signs, buttons) => {
  expect(present(...signs).buttons).toBe(buttons);
});

// These flags lead to the two sets of buttons that confirm something, 'continue' and
// 'tapToContinue'. The other sets don't depend on `canControlCook`.
test.each(['isStart', 'isTapToContinue'] as const)(
  'a user who may only watch the cook gets no buttons: %s',
  (sign) => {
    expect(getCookPresentation({ ...calm, [sign]: true, canControlCook: false }).buttons).toBeUndefined();
  },
);

// Background and gradient come from two lists that must keep the same order, or the picture would
// fade into a colour that differs from the page. The calm cook matches no rule and gets the same
// neutral colours as a disconnected one.
test.each<[Sign[], string, string]>([
  [['isFinished', ...app], 'surfaceAccent', '#000000'],
  [['isResting', ...app], 'surfaceAccent5', '#151e1f'],
  [[...app, ...tooHot], 'surfaceDestructiveSecondary', '#241e17'],
  [tooHot, 'surfaceDestructionPrimary', '#221a19'],
  [[], 'surfaceDestructiveSecondary', '#241e17'],
])('with %j the page’s colour is %s, and the picture fades into %s', (signs, backgroundColor, dark) => {
  expect(present(...signs)).toMatchObject({ backgroundColor, gradient: { dark } });
});

// Charging or a lost connection removes the temperature that starting or resting would place above
// the title. A disconnected probe counts as hot, whereas an unexpected end of the cook overrules
// overheating.
test.each<[Sign[], boolean, boolean]>([
  [['isStart'], true, false],
  [['isStart', 'isCharging'], false, false],
  [['isResting', ...probe], false, true],
  [['isFinished'], true, false],
  [badlyIn, false, true],
  [['isCookEndedUnexpectedly', ...tooHot], false, false],
  [[], false, false],
])(
  'with %j the temperature is above the title: %s, and the probe is hot: %s',
  (signs, hasTemperature, isProbeHot) => {
    const { headline, isProbeHot: isHot } = present(...signs);
    // `isProbeHot` is undefined rather than false if its flags are missing, hence the conversion.
    expect([headline.hasTemperature, Boolean(isHot)]).toEqual([hasTemperature, isProbeHot]);
  },
);
