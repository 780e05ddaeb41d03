import type { CookJudgement } from '@/cooking/thermometer/state/cookState';
import type { ColorName } from '@/ui/design/tokens/colors';

export const MinimizedCardAppearance = {
  Default: 'default',
  Error: 'error',
  Warning: 'warning',
  Disconnected: 'disconnected',
  Action: 'action',
} as const;
export type MinimizedCardAppearance = (typeof MinimizedCardAppearance)[keyof typeof MinimizedCardAppearance];

interface Look {
  background: ColorName;
  border: ColorName;
  borderWidth: number;
}

export const cardLooks: Record<MinimizedCardAppearance, Look> = {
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

type Flag = {
  [Name in keyof CookJudgement]-?: CookJudgement[Name] extends boolean ? Name : never;
}[keyof CookJudgement];
type Order<Result> = readonly (readonly [flag: Flag, result: Result])[];

/** The first that holds takes the place of the temperature. */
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

/** Has an order of its own: a probe that fails and is too hot says the one and looks like the other. */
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

type Flags = Partial<Pick<CookJudgement, Flag>>;

export const getCardStatus = (cook: Flags) => statusOrder.find(([flag]) => cook[flag])?.[1];
export const getCardAppearance = (cook: Flags): MinimizedCardAppearance =>
  appearanceOrder.find(([flag]) => cook[flag])?.[1] ?? 'default';
