/*
 * Decides what a minimized card says and how it looks, given the flags of a cook. Text and style
 * have separate lists, ordered by priority, and in both the first entry whose flag is set wins.
 * The results are keys of texts and names of colours, which the card translates and looks up in
 * the theme.
 */
import type { DerivedCookState } from '@/cooking/thermometer/state/cookState';
import type { ColorName } from '@/ui/design/tokens/colors';

export const MinimizedCardAppearance = {
  Default: 'default',
  Error: 'error',
  Warning: 'warning',
  Disconnected: 'disconnected',
  Action: 'action',
} as const;
export type MinimizedCardAppearance = (typeof MinimizedCardAppearance)[keyof typeof MinimizedCardAppearance];

interface CardStyle {
  background: ColorName;
  border: ColorName;
  borderWidth: number;
}

/**
 * The `Record` makes the compiler demand a style for each appearance. The default style has a
 * border of width 0, so its border colour doesn't show.
 */
export const cardStyles: Record<MinimizedCardAppearance, CardStyle> = {
  disconnected: {
    background: 'surfaceOvenFullContrastBg',
    border: 'borderDestructiveSecondary',
    borderWidth: 1,
  },
  warning: {
    background: 'surfaceDestructiveSecondaryOpacity10',
    border: 'borderDestructiveSecondary',
    borderWidth: 1,
  },
  error: { background: 'surfaceDestructionOpacity10', border: 'borderDestructivePrimary', borderWidth: 1 },
  action: { background: 'surfaceAccentSecondary', border: 'borderAccent', borderWidth: 1 },
  default: { background: 'surfaceSecondaryCard', border: 'borderSecondary', borderWidth: 0 },
};

/**
 * Names of the boolean fields. Other fields become `never` and drop out of the union; without
 * `-?`, optional fields would add undefined to it.
 */
type Flag = {
  [Name in keyof DerivedCookState]-?: DerivedCookState[Name] extends boolean ? Name : never;
}[keyof DerivedCookState];
/**
 * The position in the list is the priority, so moving an entry changes what a card shows.
 */
type Order<Result> = readonly (readonly [flag: Flag, result: Result])[];

/** The first status that applies replaces the temperature. */
const statusOrder = [
  ['isDisconnected', { text: 'disconnected', color: 'textDestructiveSecondary' }],
  ['isOverheat', { text: 'overheatShort', color: 'textDestructionPrimary' }],
  ['isSensorFail', { text: 'sensorFail', color: 'textDestructiveSecondary' }],
  ['isInsertionWarning', { text: 'insertionWarningShort', color: 'textDestructiveSecondary' }],
  ['isStart', { text: 'placeFood', color: 'textAccent' }],
  ['isFinished', { text: 'cookComplete', color: 'textAccent' }],
  ['isResting', { text: 'resting', color: 'textAccent' }],
  ['isTapToContinue', { text: 'notificationCategoryShortDisplayText', color: 'textAccent' }],
] as const satisfies Order<{ text: string; color: ColorName }>;

/**
 * This order differs from the one above: a probe that is too hot and has a broken sensor says "overheat", but looks
 * like a warning.
 */
const appearanceOrder: Order<MinimizedCardAppearance> = [
  ['isDisconnected', 'disconnected'],
  ['isSensorFail', 'warning'],
  ['isInsertionWarning', 'warning'],
  ['isOverheat', 'error'],
  ['isStart', 'action'],
  ['isFinished', 'action'],
  ['isResting', 'action'],
  ['isTapToContinue', 'action'],
];

/**
 * Partial, so that callers may pass just some flags. A missing flag counts as not set.
 */
type Flags = Partial<Pick<DerivedCookState, Flag>>;

/**
 * Undefined if no flag is set. For a cook that rests and also waits for a tap, the result is
 * 'resting', because that entry comes earlier.
 */
export const getCardStatus = (cook: Flags) => statusOrder.find(([flag]) => cook[flag])?.[1];
export const getCardAppearance = (cook: Flags): MinimizedCardAppearance =>
  appearanceOrder.find(([flag]) => cook[flag])?.[1] ?? 'default';
