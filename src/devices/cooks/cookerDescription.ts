/*
 * Turns the settings of a manual cook into one line of text. The cooking method selects a layout
 * in SBDeviceData, and the order of the controls in that layout is the order of the parts in the
 * text. Each control is described on its own, the temperature by describeTarget and the others by
 * describeControl, and parts without text are dropped before the rest is joined. Nothing is
 * stored: the result depends on the arguments and on the translations.
 */
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import {
  type ApplianceControlName,
  SBDeviceData,
  SMARTBAR_CONTROLLER,
  type SmartBarControlName,
} from '@/base/catalogue/smartBar';
import type { TempUnit } from '@/base/temperatureUnit';
import { toTitleCase } from '@/base/text';
import { formatCookTime } from '@/i18n/formatCookTime';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';

/**
 * Any field may be missing. Without `cooking_method` the whole description is empty, while a
 * missing `cooking_time` is described as 0.
 */
interface CookerSettings {
  cooking_method?: number;
  /** Cooking time in seconds. `delay_time` is in seconds, too. */
  cooking_time?: number;
  delay_time?: number;
  keep_warm?: number;
  pres_level?: number;
  pres_release?: number;
  temp_level?: number;
  preheat_enabled?: number;
  target_temp?: number;
}

/** Describes the setting of one control. Undefined if the control is off or has no value. */
function describeControl(
  control: Exclude<SmartBarControlName, typeof SMARTBAR_CONTROLLER.TEMPERATURE>,
  settings: CookerSettings,
): string | undefined {
  const t = i18n.bind('portal', 'saveFavoriteDrawer');
  const name = i18n.t(`components:smartCooker.${control}`);
  const { cooking_method: cookingMethod, delay_time, pres_level, pres_release, temp_level } = settings;
  // 0 counts as set, so a level of 0 is still described. A plain truthiness test would drop it.
  const isSet = (value: number | null | undefined) => value !== undefined && value !== null;
  const formatIfSet = (value: number | undefined, text: () => string) => (isSet(value) ? text() : undefined);
  switch (control) {
    case SMARTBAR_CONTROLLER.MODE:
      return t('cookingMethod', { name, cookingMethod });
    case SMARTBAR_CONTROLLER.PROGRESS:
      return t('time', { name, time: formatCookTime(settings.cooking_time ?? 0) });
    case SMARTBAR_CONTROLLER.DELAY:
      // Here 0 means that there is no delay, so it is left out, unlike a level of 0.
      return delay_time ? t('time', { name, time: formatCookTime(delay_time) }) : undefined;
    case SMARTBAR_CONTROLLER.PRESSURE_LEVEL:
      return formatIfSet(pres_level, () => t('pressureLevel', { name, pressureLevel: pres_level }));
    case SMARTBAR_CONTROLLER.AUTO_RELEASE:
      return formatIfSet(pres_release, () => t('pressureRelease', { name, pressureRelease: pres_release }));
    case SMARTBAR_CONTROLLER.KEEP_WARM:
      return settings.keep_warm ? name : undefined;
    case SMARTBAR_CONTROLLER.PREHEAT:
      return settings.preheat_enabled ? name : undefined;
    case SMARTBAR_CONTROLLER.HEAT_LEVEL:
      // The same number means different levels: cookerCook.ts takes it from FOUR_LEVEL for searing
      // but from TWO_LEVEL for slow cooking. The method must therefore choose the text.
      return formatIfSet(temp_level, () =>
        cookingMethod === COOKING_METHOD.SEAR_SAUTE
          ? t('searSauteHeatLevel', { name, searSauteLevel: temp_level })
          : t('tempLevel', { name, tempLevel: temp_level }),
      );
    default:
      // Has no effect at run time. It stops compiling if a control that is neither handled above
      // nor an ApplianceControlName reaches this point.
      control satisfies ApplianceControlName;
      return undefined;
  }
}

/** Describes the target temperature. Without `tempUnit`, the temperature is a plain number in °F. */
function describeTarget({ target_temp: temp }: CookerSettings, tempUnit: TempUnit | undefined): string {
  // The caller filters out the empty string. A target of 0 passes this check and is described.
  if (temp === undefined || temp === null) return '';
  const name = toTitleCase(i18n.t(`components:smartCooker.${SMARTBAR_CONTROLLER.TEMPERATURE}`));
  return `${name}: ${tempUnit ? formatTemperature({ temp, tempUnit }) : temp}`;
}

/** Describes a manual cook in one line, for example "Mode: Steam • Progress: 10 Min". */
export function getCookerManualDescription(settings: CookerSettings, tempUnit?: TempUnit): string {
  const { cooking_method } = settings;
  // A method that the layouts don't contain gives undefined, and then an empty description instead
  // of an error.
  const layout = cooking_method === undefined ? undefined : SBDeviceData['TP21-6-WIFI']?.[cooking_method];
  return (layout ?? [])
    .map(({ name }) =>
      name === SMARTBAR_CONTROLLER.TEMPERATURE
        ? describeTarget(settings, tempUnit)
        : toTitleCase(describeControl(name, settings)),
    )
    .filter(Boolean)
    .join(' • ');
}
