import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsRunning } from '@/base/catalogue/cookerStatus';
import {
  type ApplianceControlName,
  SMARTBAR_CONTROLLER,
  type SmartBarControlName,
} from '@/base/catalogue/smartBar';
import type { TempUnit } from '@/base/temperatureUnit';
import { secondsToTime } from '@/base/time/durations';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import type { CookerState, DeviceStatus } from '@/state/device/types';
import type { ColorName } from '@/ui/design/tokens/colors';

const { DELAY, HEAT_LEVEL, KEEP_WARM, MODE, PREHEAT, PRESSURE_LEVEL, PROGRESS, AUTO_RELEASE, TEMPERATURE } =
  SMARTBAR_CONTROLLER;

const toNumber = (value: unknown): number => Number(value ?? 0);

/** For each switch, the field of the cook that it sets. The field's value is the position of the switch. */
export const switchFields = {
  [HEAT_LEVEL]: 'temp_level',
  [PRESSURE_LEVEL]: 'pres_level',
  [KEEP_WARM]: 'keep_warm',
  [PREHEAT]: 'preheat_enabled',
} as const;
export const isSwitch = (name: SmartBarControlName): name is keyof typeof switchFields =>
  name in switchFields;

interface SwitchOptions {
  switchName: SmartBarControlName;
  state: CookerState | undefined;
  status: DeviceStatus | undefined;
  isConnected: boolean;
}

interface SwitchData {
  disabled: boolean;
  backgroundColor: ColorName;
  levelIndex: number;
}

/**
 * Returns a switch's position and whether it is locked. Preheating and keeping warm can't be turned off while they run.
 */
export function getSwitchData({
  switchName,
  state = {},
  status = {},
  isConnected,
}: SwitchOptions): SwitchData {
  const { operating_state: operatingState = 0, preheat_enabled, gc_link } = state;
  const { operating_error: operatingError = 0, operating_warning: operatingWarning = 0 } = status;
  const isPreheated =
    switchName === PREHEAT &&
    !!preheat_enabled &&
    deviceIsRunning({ operatingState, operatingError, operatingWarning });
  const isKeepingWarm = switchName === KEEP_WARM && operatingState === OPERATING_STATE.KEEP_WARM;
  const disabled = isConnected && !gc_link && (isPreheated || isKeepingWarm);
  return {
    disabled,
    backgroundColor: disabled ? 'danger' : 'dropShadow',
    levelIndex: isSwitch(switchName) ? toNumber(state[switchFields[switchName]]) : 0,
  };
}

interface RowOptions {
  controllerName: SmartBarControlName;
  isEditable: boolean;
  status: { isRunning: boolean; isDelay: boolean; isKeepWarm: boolean };
}

/** Whether the setting can't be changed in the cook's current phase. */
export function controllerIsDisabled({ controllerName, isEditable, status }: RowOptions): boolean {
  if (!status.isRunning) return false;
  if (controllerName === DELAY && !status.isDelay) return true;
  if (controllerName === KEEP_WARM && status.isKeepWarm) return false;
  return !isEditable || status.isKeepWarm;
}

export function describeSetting(
  name: SmartBarControlName,
  cook: CookerState,
  tempUnit: TempUnit | undefined,
): string {
  const t = i18n.bind('portal', 'smartCookerModal');
  const common = i18n.bind('common', 'cookerProgress');
  const cookingMethod = toNumber(cook.cooking_method);
  const tempLevel = toNumber(cook.temp_level);
  const onOrOff = (value: unknown) => common(value ? 'on' : 'off');
  switch (name) {
    case MODE:
      return t('cookingMethod', { cookingMethod });
    case PROGRESS:
      return secondsToTime(toNumber(cook.cooking_time));
    case DELAY:
      return secondsToTime(toNumber(cook.delay_time));
    case TEMPERATURE:
      return formatTemperature({ temp: toNumber(cook.target_temp), tempUnit });
    case PRESSURE_LEVEL:
      return common('pressureLevel', { context: toNumber(cook.pres_level) });
    case HEAT_LEVEL:
      return cookingMethod === COOKING_METHOD.SEAR_SAUTE
        ? t('searSauteHeatLevel', { searSauteLevel: tempLevel })
        : t('tempLevel', { tempLevel });
    case AUTO_RELEASE:
      return t('pressureRelease', { pressureRelease: toNumber(cook.pres_release ?? 2) });
    case KEEP_WARM:
      return onOrOff(cook.keep_warm);
    case PREHEAT:
      return onOrOff(cook.preheat_enabled);
    default:
      name satisfies ApplianceControlName;
      return '';
  }
}

/** Returns the text at the end of a row without a switch. `cookingTime` may include time that was added later. */
export function getActionText(
  name: SmartBarControlName,
  cook: CookerState,
  cookingTime = toNumber(cook.cooking_time),
): string {
  const t = i18n.bind('portal', 'smartCookerModal');
  const delay = toNumber(cook.delay_time);
  if (name === PROGRESS && toNumber(cook.cooking_time)) return t('time', { time: cookingTime });
  if (name === DELAY && delay) return t('time', { time: delay });
  return t(name === TEMPERATURE ? 'adjust' : 'set');
}
