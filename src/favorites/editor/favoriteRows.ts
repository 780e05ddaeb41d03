import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatCookTime } from '@/i18n/formatCookTime';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { isNotificationExist } from '@/state/process/readAlertRules';
import type { SwitchSegment } from '@/ui/design/legacy/Switch';
import type { FavoriteData } from './editorParams';

/** Settings that can have a row in the editor. The values are also the translation keys of the rows' titles. */
export const FavoriteSelectionKey = {
  FavoriteName: 'favoriteName',
  CookTime: 'cookTime',
  Delay: 'delay',
  Level: 'level',
  AutoRelease: 'autoRelease',
  KeepWarm: 'keepWarm',
  Preheat: 'preheat',
  HeatLevel: 'heatLevel',
  TargetTemperature: 'targetTemperature',
  RemoveFromHeat: 'removeFromHeat',
  TotalEstimatedTime: 'totalEstimatedTime',
  RestTime: 'restTime',
  Flip: 'flip',
} as const;
export type FavoriteSelectionKey = (typeof FavoriteSelectionKey)[keyof typeof FavoriteSelectionKey];

/** Used for thermometers in place of a cooking method. No cooker uses this number. */
export const THERMOMETER_COOKING_METHOD = 1000;

export interface FavoriteRow {
  key: FavoriteSelectionKey;
  /** Positions of the row's switch. The index of a position is the value that is sent to the appliance. */
  switches?: readonly SwitchSegment[];
  /** Whether the setting is shown, but can't be changed. */
  disabled?: boolean;
}

const onOff: readonly SwitchSegment[] = [
  { name: 'off', icon: 'off', color: 'bgMain' },
  { name: 'on', icon: 'on', color: 'bgMain' },
];
const pressure: readonly SwitchSegment[] = [
  { name: 'low', icon: 'levelx1', color: 'bgMain' },
  { name: 'high', icon: 'levelx4', color: 'bgMain' },
];
const slowHeat: readonly SwitchSegment[] = [
  { name: 'low', icon: 'levelx1', color: 'danger' },
  { name: 'high', icon: 'levelx4', color: 'danger' },
];
const searHeat: readonly SwitchSegment[] = [
  { name: 'low', icon: 'levelx1', color: 'danger' },
  { name: 'medium', icon: 'levelx2', color: 'danger' },
  { name: 'high', icon: 'levelx3', color: 'danger' },
  { name: 'sear', icon: 'levelx4', color: 'danger' },
];

const Key = FavoriteSelectionKey;
const name: FavoriteRow = { key: Key.FavoriteName };
const cookTime: FavoriteRow = { key: Key.CookTime };
const delay: FavoriteRow = { key: Key.Delay };
const keepWarm: FavoriteRow = { key: Key.KeepWarm, switches: onOff };
const target: FavoriteRow = { key: Key.TargetTemperature };

/** Rows of a cooker's favourite, keyed by cooking method. */
export const SmartCookerSelectionData: Readonly<Record<number, readonly FavoriteRow[] | undefined>> = {
  [COOKING_METHOD.PRESSURE]: [
    name,
    cookTime,
    delay,
    { key: Key.Level, switches: pressure },
    { key: Key.AutoRelease },
    keepWarm,
  ],
  [COOKING_METHOD.SEAR_SAUTE]: [
    name,
    { key: Key.Preheat, switches: onOff },
    cookTime,
    { key: Key.HeatLevel, switches: searHeat },
    keepWarm,
  ],
  [COOKING_METHOD.STEAM]: [name, cookTime, delay, keepWarm],
  [COOKING_METHOD.SLOW_COOK]: [name, cookTime, delay, { key: Key.HeatLevel, switches: slowHeat }, keepWarm],
  [COOKING_METHOD.SOUS_VIDE]: [name, cookTime, delay, target, keepWarm],
  [COOKING_METHOD.KEEP_WARM]: [name, cookTime],
  [COOKING_METHOD.FERMENT]: [name, cookTime, target],
  [COOKING_METHOD.STERILIZE]: [name, cookTime, delay],
};

export const ThermometerSelectionData: readonly FavoriteRow[] = [
  name,
  { key: Key.RemoveFromHeat },
  target,
  { key: Key.Flip, switches: onOff },
  { key: Key.TotalEstimatedTime, disabled: true },
];

const isSet = (value: unknown): boolean => value !== undefined && value !== null;

export const getFavoriteMethod = (modelNumber: string, data: FavoriteData): number =>
  thermometerTypes.includes(modelNumber) ? THERMOMETER_COOKING_METHOD : Number(data.cooking_method ?? 0);

interface Edited {
  modelNumber: string;
  data: FavoriteData;
  /** Whether the user has changed a temperature. The estimated time is then hidden, because it no longer applies. */
  isTemperatureEdited: boolean;
}

/**
 * Returns the rows of a favourite. If it has a start delay or a probe's target, that row is included, so that the user
 * sees it before cooking. For an oven, only the name can be changed.
 */
export function getFavoriteRows({ modelNumber, data, isTemperatureEdited }: Edited): readonly FavoriteRow[] {
  if (thermometerTypes.includes(modelNumber)) {
    return ThermometerSelectionData.filter(
      ({ key }) => key !== Key.TotalEstimatedTime || !isTemperatureEdited,
    );
  }
  if (!smartCookerTypes.includes(modelNumber)) {
    // Show the target temperature only for a cook with a probe. Probe settings without an address belong to a cook
    // without a probe.
    return data.probe?.probe_address ? [name, { ...target, disabled: true }] : [name];
  }
  const rows = SmartCookerSelectionData[getFavoriteMethod(modelNumber, data)] ?? [];
  const offersDelay = rows.includes(delay) && data.category === COOKING_CATEGORY.MANUAL;
  return rows
    .filter((row) => row !== delay && (row.key !== Key.Preheat || isSet(data.preheat_enabled)))
    .flatMap((row) => (row === cookTime && (offersDelay || data.delay_time) ? [row, delay] : row));
}

const hasFlip = ({ notifications }: FavoriteData): boolean =>
  isNotificationExist({ notificationCategory: NOTIFICATION_CATEGORY_NUM.FLIP_FOOD, notifications });

const NOTHING = '———';

/** Returns the text for a row's value. Rows with an empty text aren't shown. */
export function getFavoriteRowText(
  key: FavoriteSelectionKey,
  data: FavoriteData,
  tempUnit: TempUnit | undefined,
): string {
  const t = i18n.bind('components', 'saveFavorite');
  const onOrOff = (isOn: unknown) => t(isOn ? 'on' : 'off');
  const formatIfSet = (value: unknown, text: () => string) => (isSet(value) ? text() : '');
  const { pres_level: presLevel, temp_level: tempLevel, pres_release: presRelease } = data;
  switch (key) {
    case Key.FavoriteName:
      // A favourite without a name still needs the row, so that the user can enter one.
      return data.name || NOTHING;
    case Key.CookTime:
      return formatIfSet(data.cooking_time, () => t('time', { time: data.cooking_time }));
    case Key.Delay:
      return formatIfSet(data.delay_time, () => t('time', { time: data.delay_time }));
    case Key.Level:
      return formatIfSet(presLevel, () => t('pressureLevelValue', { presLevel }));
    case Key.HeatLevel:
      return formatIfSet(tempLevel, () =>
        data.cooking_method === COOKING_METHOD.SEAR_SAUTE
          ? t('temperatureLevelValue', { tempLevel })
          : t('heatLevelValue', { tempLevel }),
      );
    case Key.AutoRelease:
      return formatIfSet(presRelease, () => t('pressureReleaseValue', { presRelease }));
    case Key.KeepWarm:
      return onOrOff(data.keep_warm);
    case Key.Preheat:
      return onOrOff(data.preheat_enabled);
    case Key.TargetTemperature: {
      const temp = data.target_temp ?? data.probe?.target_temp;
      return formatIfSet(temp, () => formatTemperature({ temp: Number(temp), tempUnit }));
    }
    case Key.RemoveFromHeat:
      return data.remove_temp ? formatTemperature({ temp: data.remove_temp, tempUnit }) : NOTHING;
    case Key.TotalEstimatedTime:
      return isSet(data.total_time) ? formatCookTime(data.total_time) : NOTHING;
    case Key.Flip:
      return onOrOff(hasFlip(data));
    // Return no text, because no favourite shows a row for the rest time.
    case Key.RestTime:
      return '';
  }
}

const pressed: Partial<Record<FavoriteSelectionKey, (data: FavoriteData) => unknown>> = {
  [Key.KeepWarm]: ({ keep_warm }) => keep_warm,
  [Key.Preheat]: ({ preheat_enabled }) => preheat_enabled,
  [Key.HeatLevel]: ({ temp_level }) => temp_level,
  [Key.Level]: ({ pres_level }) => pres_level,
  [Key.Flip]: hasFlip,
};
export const getSwitchPosition = (key: FavoriteSelectionKey, data: FavoriteData): number =>
  Number(pressed[key]?.(data) ?? 0);
