/*
 * Turns the state that a cooker or an oven reports into short translated texts for display. Cooker
 * codes go through lookup tables to translation keys, and a code without an entry leaves its text
 * out or falls back to a general one. Ovens report names and levels that become part of the key
 * itself, and their remaining time is checked before it is shown. Both main functions return the
 * same shape, so a caller can display either appliance in the same way.
 */
import { COOKING_METHOD, OPERATING_STATE, PRESSURE_RELEASE, TWO_LEVEL } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import { formatCookTime } from '@/i18n/formatCookTime';
import { formatTemperature } from '@/i18n/formatTemperature';
import type { Translate } from '@/i18n/i18n';
import type { OvenActivity } from '@/state/device/cookReports';
import type { CookerState } from '@/state/device/types';

/** Texts about what an appliance is doing. Undefined texts aren't shown. */
export interface ApplianceTexts {
  /**
   * For ovens this stays undefined while a preheating time is shown, and once the oven is done.
   */
  method?: string;
  setting?: string;
  /**
   * Set for cookers only; `getOvenTexts` leaves it out.
   */
  state?: string;
  time?: string;
  /** Explains `time`, for example as the remaining time. */
  timeLabel?: string;
  /** Whether to emphasize the time, because there are no other texts. */
  isOnlyTime?: boolean;
}

/** Translation keys by the code that a cooker reports. */
type Keys = Readonly<Record<number | string, string>>;

/**
 * A method without an entry here is shown with the general "cooking" text by `getCookerTexts`.
 */
export const cookerMethodKeys: Keys = {
  [COOKING_METHOD.PRESSURE]: 'cookerStatus.methods.pressure',
  [COOKING_METHOD.SEAR_SAUTE]: 'cookerStatus.methods.sear_saute',
  [COOKING_METHOD.STEAM]: 'cookerStatus.methods.steam',
  [COOKING_METHOD.SLOW_COOK]: 'cookerStatus.methods.slow_cook',
  [COOKING_METHOD.SOUS_VIDE]: 'cookerStatus.methods.sous_vide',
  [COOKING_METHOD.FERMENT]: 'cookerStatus.methods.ferment',
  [COOKING_METHOD.STERILIZE]: 'cookerStatus.methods.sterilize',
  [COOKING_METHOD.KEEP_WARM]: 'cookerStatus.methods.keep_warm',
};

/**
 * States without an entry, such as standby, show no state text.
 */
export const cookerStateKeys: Keys = {
  [OPERATING_STATE.PREHEATING]: 'cookerStatus.preheating',
  [OPERATING_STATE.BUILD_PRESSURE]: 'cookerStatus.buildingPressure',
  [OPERATING_STATE.RELEASE_PRESSURE]: 'cookerStatus.releasingPressure',
  [OPERATING_STATE.KEEP_WARM]: 'cookerStatus.keepWarm',
  [OPERATING_STATE.COOKING]: 'cookerStatus.cooking',
  [OPERATING_STATE.STOP]: 'cookerStatus.paused',
  [OPERATING_STATE.DONE]: 'cookerStatus.done',
};

/**
 * More precise texts for the release state. `cookerStateKeys` supplies the general one if the
 * release method is missing or unknown.
 */
const releaseKeys: Keys = {
  [PRESSURE_RELEASE.QUICK]: 'applianceDrawer.releaseQuick',
  [PRESSURE_RELEASE.NATURAL]: 'applianceDrawer.releaseNatural',
  [PRESSURE_RELEASE.PULSE]: 'applianceDrawer.releasePulse',
};

const pressureKeys: Keys = {
  [TWO_LEVEL.HIGH]: 'applianceDrawer.pressureHigh',
  [TWO_LEVEL.LOW]: 'applianceDrawer.pressureLow',
};

interface TextOptions {
  t: Translate<'portal', 'guidedCooking'>;
  tempUnit: TempUnit | undefined;
}

/**
 * Which field holds the setting depends on the method, so the switch comes first and fields of
 * other methods are ignored. Steam with a level and a target temperature, for example, gives
 * undefined.
 */
function getCookerSetting(cook: CookerState, { t, tempUnit }: TextOptions): string | undefined {
  const { cooking_method, pres_level, temp_level, target_temp } = cook;
  switch (cooking_method) {
    case COOKING_METHOD.PRESSURE: {
      const key = pressureKeys[pres_level ?? ''];
      // A level without an entry gives an undefined key, which is returned as it is instead of
      // being translated.
      return key && t(key);
    }
    case COOKING_METHOD.SEAR_SAUTE:
      // Compared with undefined because 0 is a real level: a slow cooker at level 0 reads "Low". A
      // test for truthiness would drop it.
      return temp_level === undefined
        ? undefined
        : t(`common:cookerProgress.searSauteHeatLevel_${temp_level}`);
    case COOKING_METHOD.SLOW_COOK:
      return temp_level === undefined ? undefined : t(`common:cookerProgress.heatLevel_${temp_level}`);
    case COOKING_METHOD.SOUS_VIDE:
      // Here 0 does count as missing, so no "0°" is shown for a target that isn't set.
      return target_temp ? formatTemperature({ temp: target_temp, tempUnit }) : undefined;
    default:
      return undefined;
  }
}

export function getCookerTexts(cook: CookerState, options: TextOptions): ApplianceTexts {
  const { t } = options;
  const { cooking_method, operating_state, pres_release, cooking_time } = cook;
  const isReleasing = operating_state === OPERATING_STATE.RELEASE_PRESSURE;
  // The release method is considered only while pressure is being released, so a `pres_release`
  // reported in another state has no effect. Quick release gives its own text; code 9 finds none,
  // and the state's general text follows.
  const stateKey = (isReleasing && releaseKeys[pres_release ?? '']) || cookerStateKeys[operating_state ?? ''];
  // The time and its label are added together or not at all: spreading a `cooking_time` of 0 or
  // undefined adds nothing. For a cooker it is the total time, not the remaining one.
  return {
    method: t(cookerMethodKeys[cooking_method ?? ''] ?? 'cookerStatus.cooking'),
    setting: getCookerSetting(cook, options),
    state: stateKey && t(stateKey),
    ...(cooking_time && {
      time: formatCookTime(cooking_time),
      timeLabel: t('applianceDrawer.totalCookTime'),
    }),
  };
}

/**
 * The order matters, because settings can hold several of these at once. A shade wins over a
 * level, and a level over the cavity temperature: shade 0 with level 1 and 350 °F reads "Shade 1".
 */
function getOvenSetting({ settings = {} }: OvenActivity, { t, tempUnit }: TextOptions): string | undefined {
  const { shade_level, temp_level } = settings;
  // Shades count from 0 in the report and from 1 on screen. The comparison with undefined keeps
  // shade 0.
  if (shade_level !== undefined) return t('common:ovenProgress.shade', { shadeLevel: shade_level + 1 });
  if (temp_level !== undefined) return t(`common:tempLevel.${temp_level}`);
  return formatCavityTemp(settings, tempUnit);
}

/** In these states the oven reports how long it waits for the user, not a cooking time. */
const waitingStates: readonly (string | undefined)[] = [
  ApplianceSessionState.PREHEAT_DONE,
  ApplianceSessionState.PAUSE,
];

/**
 * Checks the cases in order: done, then preheating with a known time, then everything else. An
 * empty report passes through to the end and gives undefined texts.
 */
export function getOvenTexts(session: OvenActivity, options: TextOptions): ApplianceTexts {
  const { t } = options;
  // A missing time becomes 0, which the check below treats as no time.
  const { state, state_remaining_time: seconds = 0, settings } = session;
  if (state === ApplianceSessionState.DONE) return {};
  // Whether the oven reports a cooking time. A very long time means that it doesn't know the right one yet.
  const hasTime = seconds > 0 && seconds < VALID_COOK_TIME_LIMIT_SEC && !waitingStates.includes(state);
  const time = hasTime ? formatCookTime(seconds) : undefined;
  // During preheating the time is about reaching the temperature, so it stands alone: 240 s gives
  // "4 min" with the preheat label. Without a usable time this is skipped, and the method and
  // setting are shown instead.
  if (time && state === ApplianceSessionState.PREHEAT) {
    return { time, timeLabel: t('applianceDrawer.preheat'), isOnlyTime: true };
  }
  return {
    method: settings?.cooking_method ? t(`common:ovenCookingMethod.${settings.cooking_method}`) : undefined,
    setting: getOvenSetting(session, options),
    ...(time && { time, timeLabel: t('applianceDrawer.remaining') }),
  };
}
