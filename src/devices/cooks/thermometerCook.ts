/*
 * Helps set up and describe cooks that use a thermometer probe. One function turns alert settings
 * into a single translated text, the other sorts a copy of the probes and takes the first.
 */
import { hasEnoughBattery } from '@/base/catalogue/battery';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import type { ProbeRecord } from '@/state/device/types';
import type { SetTempParams } from './alertRules';

/**
 * Settings that are missing or 0 are falsy and drop out. The target temperature is formatted
 * first, so it stays in even as 0.
 */
export function getThermometerManualDescription({
  setTempParams: { targetTemp = 0, removeTemp, restTime, hasFlipNotification },
  tempUnit,
}: {
  setTempParams: SetTempParams;
  tempUnit: TempUnit | undefined;
}): string {
  const t = i18n.bind('screens', 'cookingHistory');
  const format = (temp: number) => formatTemperature({ temp, tempUnit });
  return [
    t('targetTempString', { temp: format(targetTemp) }),
    removeTemp && t('removeTempString', { temp: format(removeTemp) }),
    restTime && t('restTimeString', { time: restTime * 60, minutes: 'short', smallestUnit: 'minute' }),
    hasFlipNotification && t('flipString'),
  ]
    .filter(Boolean)
    .join('');
}

/**
 * Returns the probe for a cook if the user doesn't choose one. Probes with enough battery come first, then active ones,
 * then the lowest number.
 */
export function getProbeForAutoAssign(
  probes: readonly ProbeRecord[],
  cookingTime?: number,
): ProbeRecord | undefined {
  const hasPower = ({ battery_level: batteryLevel }: ProbeRecord) =>
    hasEnoughBattery({ batteryLevel, cookingTime, type: 'probe' });
  // Sorting works in place, so a copy protects the caller's list. Each comparison counts only if
  // the earlier ones give 0. An empty list gives undefined.
  return [...probes].sort(
    (first, second) =>
      Number(hasPower(second)) - Number(hasPower(first)) ||
      Number(!!second.is_active) - Number(!!first.is_active) ||
      (first.number ?? 0) - (second.number ?? 0),
  )[0];
}
