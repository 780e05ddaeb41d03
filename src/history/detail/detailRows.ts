/*
 * Turns a cook record and the results of its graph into rows of a description and a formatted
 * value. The kind of cook selects one builder function, first by category and then by model. A
 * builder lists its rows in display order and leaves the value undefined where a setting is
 * missing or doesn't apply. The filter at the end removes those rows, so builders rarely need
 * conditions around a whole row.
 */
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { FanSpeed } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { formatCookingSettingsValues } from '@/cooking/oven/settings/displayValues';
import type { ChosenMethod } from '@/cooking/oven/settings/types';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { parseCookingStateNotifications, parseSessionNotifications } from '@/state/process/readAlertRules';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/**
 * The variants are told apart by the presence of header. A header has no value, so the final
 * filter has to let it through explicitly.
 */
export type DetailRow =
  | { header: string }
  | {
      description: string;
      /**
       * Undefined means that the row is not shown.
       */
      actionTitle: string | undefined;
      /** Icon of a button that explains the setting. */
      iconName?: AnyIconName;
    };

/** Results from the cook's graph, if it is available. */
export interface CookGraphResults {
  /**
   * It does more than announce the other two fields: guided cooks show their temperatures only if
   * it is true, and thermometer cooks show the rest time only if it is false.
   */
  showGraph: boolean;
  /** In °F. */
  peakTemperature?: number;
  /** In seconds. */
  totalCookTime?: number;
}

interface DetailData {
  record: CookRecord;
  measured: CookGraphResults;
  /**
   * Can be undefined. The oven rows then fall back to Fahrenheit, while the other builders pass it
   * on to formatTemperature as it is.
   */
  tempUnit: TempUnit | undefined;
}

interface AmbientAlerts {
  /** In °F. 0 means that there is no alert. */
  aboveTemp?: number;
  /**
   * Formatted like aboveTemp, and 0 likewise counts as no alert.
   */
  belowTemp?: number;
  tempUnit: TempUnit | undefined;
  roundBy?: number;
}

/** Returns a text such as "Above 300°F", or "200°F - 300°F" for a range. */
export function getAlertsTitle({
  aboveTemp,
  belowTemp,
  tempUnit,
  roundBy,
}: AmbientAlerts): string | undefined {
  const t = i18n.bind('components', 'ambientAlerts');
  const format = (temp: number) => formatTemperature({ temp, tempUnit, roundBy });
  // The checks are for truthiness, so 0 and a missing value act alike. With aboveTemp 0 and
  // belowTemp 200, the first two checks fail and the text for "below" is returned. With both at 0
  // the result is undefined, and the row of a past cook disappears.
  if (aboveTemp && belowTemp) return `${format(belowTemp)} - ${format(aboveTemp)}`;
  if (aboveTemp) return t('above', { temp: format(aboveTemp) });
  return belowTemp ? t('below', { temp: format(belowTemp) }) : undefined;
}

/**
 * A function and not a constant, so the texts are bound when rows are built and not when the
 * module is loaded.
 */
const getTexts = () => i18n.bind('screens', 'cookingHistory');

/**
 * Only undefined counts as missing: a duration of 0 still gets a text. The temperature helpers
 * below differ, since they drop 0.
 */
const toDuration = (time: number | undefined) =>
  time === undefined ? undefined : getTexts()('duration', { time });

function getGuidedRows({ record: { data }, measured, tempUnit }: DetailData): DetailRow[] {
  const t = getTexts();
  const format = (temp: number | undefined) => (temp ? formatTemperature({ temp, tempUnit }) : undefined);
  // The target is stored in the record, yet it is shown only beside the measured peak, so both
  // rows depend on the graph.
  const graphRows = [
    { description: t('targetTemp'), actionTitle: format(data.target_temp) },
    { description: t('peakTemp'), actionTitle: format(measured.peakTemperature) },
  ];
  // A yield of 4 and "servings" reads "4 servings". The trim removes the separating space if it
  // ends up at an edge.
  return [
    ...(measured.showGraph ? graphRows : []),
    { description: t('skillLevel'), actionTitle: data.difficulty_level },
    { description: t('activeTime'), actionTitle: toDuration(data.active_time) },
    { description: t('totalTime'), actionTitle: toDuration(data.total_time) },
    { description: t('yield'), actionTitle: `${data.yield_number ?? ''} ${data.yield_type ?? ''}`.trim() },
  ];
}

function getCookerRows({ record: { data }, tempUnit }: DetailData): DetailRow[] {
  const t = getTexts();
  const { cooking_method: cookingMethod, temp_level: tempLevel, pres_level: presLevel, target_temp } = data;
  // The same temp_level is read as a temperature level when searing and as a heat level in the
  // other methods. The flag must choose both the description and the value text, or the two would
  // contradict each other.
  const isSear = cookingMethod === COOKING_METHOD.SEAR_SAUTE;
  // Levels are compared with undefined, so level 0 is shown. A target temperature of 0 is treated
  // as not set.
  return [
    {
      description: t('cookingMode'),
      actionTitle: cookingMethod === undefined ? undefined : t('cookingMethodValue', { cookingMethod }),
    },
    {
      description: t(isSear ? 'temperatureLevel' : 'heatLevel'),
      actionTitle:
        tempLevel === undefined
          ? undefined
          : t(isSear ? 'temperatureLevelValue' : 'heatLevelValue', { tempLevel }),
    },
    {
      description: t('pressureLevel'),
      actionTitle: presLevel === undefined ? undefined : t('pressureLevelValue', { presLevel }),
    },
    {
      description: t('targetTemp'),
      actionTitle: target_temp ? formatTemperature({ temp: target_temp, tempUnit }) : undefined,
    },
    { description: t('cookingTime'), actionTitle: toDuration(data.cooking_time) },
  ];
}

function getThermometerRows({ record: { data }, measured, tempUnit }: DetailData): DetailRow[] {
  const t = getTexts();
  const format = (temp: number | undefined) => (temp ? formatTemperature({ temp, tempUnit }) : undefined);
  const { removeTemp, restTime } = parseCookingStateNotifications(data.cooking_state_notifications);
  const { ambientRise, ambientDrop } = parseSessionNotifications(data.session_notifications);
  const target = data.target_temp;
  // Removal is worth a row only if it comes before the target. With a target of 135, a removal at
  // 130 is shown, while one at 135 is left out. If either value is missing or 0, the result is
  // false.
  const isRemovedEarlier = !!removeTemp && !!target && removeTemp < target;
  // The info icon belongs to the removal row and vanishes with it when there is no earlier
  // removal. The rest time appears only when no graph is available; the peak and the total time
  // come from the graph's results.
  return [
    { description: t('probeNickname'), actionTitle: data.probe_nickname },
    {
      description: t('removeFromHeat'),
      actionTitle: isRemovedEarlier ? format(removeTemp) : undefined,
      iconName: 'infoSquare',
    },
    { description: t('targetTemp'), actionTitle: format(target) },
    { description: t('restTime'), actionTitle: measured.showGraph ? undefined : toDuration(restTime) },
    { description: t('peakTemperature'), actionTitle: format(measured.peakTemperature) },
    { description: t('totalCookTime'), actionTitle: toDuration(measured.totalCookTime) },
    {
      description: t('ambientAlerts'),
      actionTitle: getAlertsTitle({ aboveTemp: ambientRise, belowTemp: ambientDrop, tempUnit }),
    },
  ];
}

function getOvenRows({ record: { data }, tempUnit = TEMP_UNIT.FAHRENHEIT }: DetailData): DetailRow[] {
  const t = getTexts();
  const toOnOff = (value: unknown) => i18n.t(value ? 'button.on' : 'button.off');
  // Unlike toDuration, this drops a time of 0.
  const toCookTime = (val: number | undefined) => (val ? i18n.t('cookTime', { val }) : undefined);
  // Entries without a method are removed before formatting. The rows below pair the formatted
  // methods with this list by index, so both must come from the same filtered array. A record
  // without methods gives an empty list.
  const methods = (data.cooking_methods ?? []).filter(
    (method): method is ChosenMethod => !!method.cooking_method,
  );
  const { probe } = data;
  const values = formatCookingSettingsValues({ cookSettings: { cooking_methods: methods, probe }, tempUnit });
  // Whether a probe was used. A record may have settings for a probe even if there was none.
  const isByProbe = !!probe?.probe_address;

  // A header is added only if there are several methods to tell apart. With a probe, the time is
  // left out and a temperature ends the method: if the first of two methods has a transition
  // temperature and the second has none, the first shows that temperature and the second shows the
  // probe's target. A missing fan speed is shown as off, so the fan row stays.
  const rows = values.cookingMethods.flatMap((method, index): DetailRow[] => {
    const { tempLevel, transitionTemp, fanSpeed } = method;
    return [
      ...(methods.length > 1 ? [{ header: method.name }] : []),
      {
        description: t(isByProbe ? 'ovenTemp' : 'temp'),
        actionTitle: tempLevel === undefined ? method.targetCavityTemp : i18n.t(`tempLevel.${tempLevel}`),
      },
      {
        description: t('time'),
        actionTitle: isByProbe ? undefined : toCookTime(methods[index]?.cooking_time),
      },
      { description: t('transitionTempShort'), actionTitle: transitionTemp },
      {
        description: t('targetTempShort'),
        actionTitle: isByProbe && !transitionTemp ? values.probe?.targetTemp : undefined,
      },
      { description: t('fan'), actionTitle: i18n.t(`fanSpeed.${fanSpeed?.key ?? FanSpeed.Off}`) },
    ];
  });
  // Auto start is read from the last method only. toOnOff turns a missing value into "off", so
  // these two rows appear for every oven cook, even one without methods.
  return [
    ...rows,
    ...(isByProbe
      ? [
          { description: t('removeTemp'), actionTitle: values.probe?.removeTemp },
          { description: t('restTime'), actionTitle: toCookTime(data.rest_time) },
        ]
      : []),
    { description: t('autoStart'), actionTitle: toOnOff(methods.at(-1)?.auto_start) },
    { description: t('keepWarm'), actionTitle: toOnOff(data.keep_warm) },
  ];
}

function getRowsOf(record: CookRecord) {
  // The category goes first because a guided cook may also carry the model number of an appliance,
  // and would otherwise get that appliance's rows.
  if (record.type === COOKING_CATEGORY.GUIDED_COOKING) return getGuidedRows;
  const modelNumber = getModelNumber(record);
  if (smartCookerTypes.includes(modelNumber)) return getCookerRows;
  if (thermometerTypes.includes(modelNumber)) return getThermometerRows;
  // Returns the builder itself, not its rows. For an unknown model there is none, and
  // getDetailRows then returns an empty list.
  return smartToafTypes.includes(modelNumber) ? getOvenRows : undefined;
}

/** Returns rows with the settings and results of a past cook. Rows without a value are left out. */
export const getDetailRows = (detail: DetailData): DetailRow[] =>
  (getRowsOf(detail.record)?.(detail) ?? []).filter((row) => 'header' in row || !!row.actionTitle);
