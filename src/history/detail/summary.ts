/*
 * Turns a stored cook into the title and the subtitle of its detail page. The subtitle depends on
 * the record's category. The title depends on the category only for guided recipes, and otherwise
 * on the model number, which decides whether the data is read as a thermometer's or a cooker's.
 * Either text can be undefined, so callers must handle its absence.
 */
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { TempUnit } from '@/base/temperatureUnit';
import { describeMethods } from '@/devices/cooks/describeMethods';
import { getThermometerManualDescription } from '@/devices/cooks/thermometerCook';
import { getCookName, getModelNumber, withDescription } from '@/history/records/cardTexts';
import type { CookRecord, HistoryData } from '@/history/records/historyData';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';

/** Returns what was cooked, for example the preset's name. */
export function getRecordSubtitle({ type: category, data }: CookRecord): string | undefined {
  const t = i18n.bind('screens', 'cookingHistory');
  const name = getCookName(data);
  const { cooking_methods: methods } = data;
  switch (category) {
    case COOKING_CATEGORY.GUIDED_COOKING:
      return t('guidedCookingSubtitle');
    case COOKING_CATEGORY.PRESET:
      // An empty name also falls back to the general word, because of `||`.
      return name || t('preset');
    case COOKING_CATEGORY.CALCULATOR:
    case COOKING_CATEGORY.FAVORITE:
      return name;
    case COOKING_CATEGORY.MANUAL:
      if (name) return withDescription(name, data);
      // Only records with a list of methods get this text. A cooker's record has a single
      // cooking_method instead, which the title describes.
      return methods && describeMethods(methods);
    default:
      // Adding a category without a case above makes this line a type error. At run time, an
      // unknown category has no subtitle.
      category satisfies undefined;
      return undefined;
  }
}

function describeThermometerCook(data: HistoryData, tempUnit: TempUnit | undefined): string {
  const rules = parseCookingStateNotifications(data.cooking_state_notifications);
  // The rule's rest time is in seconds and is passed on in minutes: 600 becomes 10. A missing rest
  // time stays undefined.
  return getThermometerManualDescription({
    setTempParams: {
      targetTemp: data.target_temp,
      removeTemp: rules.removeTemp,
      restTime: rules.restTime && rules.restTime / 60,
      hasFlipNotification: !!rules.flipNotification,
    },
    tempUnit,
  });
}

/** Returns the settings of a cooker's cook. The delay is left out, because a repeated cook starts at once. */
function describeCookerCook(data: HistoryData, tempUnit: TempUnit | undefined): string {
  const t = i18n.bind('screens', 'cookingHistory');
  const { cooking_method: cookingMethod, cooking_time = 0, target_temp } = data;
  const { pres_level: presLevel, pres_release: presRelease, temp_level: tempLevel } = data;
  // Compare with undefined, not for truthiness: 0 is a valid method.
  if (cookingMethod === undefined) return '';
  const heat = cookingMethod === COOKING_METHOD.SEAR_SAUTE ? 'searSauteHeatLevelString' : 'heatLevelString';
  // The parts are joined without a separator, so the translated strings must bring their own.
  // Levels are compared with undefined so that a level of 0 is still shown, while a target
  // temperature of 0 is left out.
  return [
    t('modeString', { cookingMethod }),
    t('progressString', { time: cooking_time }),
    presLevel !== undefined && t('pressureLevelString', { presLevel }),
    presRelease !== undefined && t('autoReleaseString', { presRelease }),
    data.keep_warm && t('keepWarmString'),
    data.preheat_enabled && t('preheatString'),
    tempLevel !== undefined && t(heat, { tempLevel }),
    target_temp && t('temperatureString', { targetTemp: formatTemperature({ temp: target_temp, tempUnit }) }),
  ]
    .filter(Boolean)
    .join('');
}

/** Returns the settings of a cook in one line, or the name of a recipe. */
export function getRecordTitle(record: CookRecord, tempUnit: TempUnit | undefined): string | undefined {
  const { type, data } = record;
  // This comes before the model number is read, so a recipe needs no known model to have a title.
  if (type === COOKING_CATEGORY.GUIDED_COOKING) return data.name;
  const modelNumber = getModelNumber(record);
  if (thermometerTypes.includes(modelNumber)) return describeThermometerCook(data, tempUnit);
  return smartCookerTypes.includes(modelNumber) ? describeCookerCook(data, tempUnit) : undefined;
}
