/*
 * Connects the shared digit entry to the thermometer's target temperature, with its allowed range,
 * its default and the user's unit. The caller seeds the entry with start and calls save at the
 * end, which either returns the value or makes the error visible.
 */
import { useRef } from 'react';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import { useTranslation } from '@/i18n/useTranslation';
import { impactMedium, notificationError } from '@/platform/haptics';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { getDigitsStringFromNumber, getNumberFromDigitsString } from '@/ui/shared/selectors/digits';
import type { ShakeHandle } from '@/ui/shared/selectors/Shake';
import { useSelectorModalDigits } from '@/ui/shared/selectors/useSelectorModalDigits';
import { createTargetTempValidator } from '@/ui/shared/selectors/validators';

export function useTargetKeypad() {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Has to be attached to the rendered digits for the shake to work. While it is null, save skips
  // the shake.
  const display = useRef<ShakeHandle>(null);
  const entry = useSelectorModalDigits({
    validator: createTargetTempValidator({ t, min: range.min, max: range.max, tempUnit }),
    suggestedValue: range.default,
    numberToString: getDigitsStringFromNumber,
    stringToNumber: getNumberFromDigitsString,
    valueConverter: useTemperatureConverter(range),
  });
  return {
    ...entry,
    display,
    shownError: entry.showError ? entry.errorMessage : undefined,
    start: (suggestedValue: number) => entry.reinitialize({ suggestedValue }),
    /** Returns the target, or undefined if it is invalid. */
    save(): number | undefined {
      if (!entry.errorMessage) {
        impactMedium();
        return entry.value;
      }
      // The entry can hold an error message before it is shown. Only with this flag does
      // shownError pass the message on.
      entry.setShowError(true);
      display.current?.shake();
      notificationError();
      return undefined;
    },
  };
}
