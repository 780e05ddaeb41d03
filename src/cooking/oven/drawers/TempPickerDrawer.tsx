/*
 * Lets the user pick a temperature within limits; the choice stays in local state until Set passes
 * it to onSet.
 */
import { useState } from 'react';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { TemperaturePicker } from '@/ui/shared/pickers/TemperaturePicker';
import { OvenSettingDrawer } from './OvenSettingDrawer';

export function TempPickerDrawer({
  title,
  min = 1,
  max = 500,
  increment = 1,
  selectedTemp,
  tempUnit = TEMP_UNIT.FAHRENHEIT,
  onSet,
}: DialogProps['TempPickerDrawer']) {
  // The start value isn't clamped. With 195 and a minimum of 200, Set stays disabled until the
  // wheel is turned to a valid value.
  const [temperature, setTemperature] = useState(selectedTemp);
  return (
    <OvenSettingDrawer
      title={title}
      disabledButton={temperature < min || temperature > max}
      onSet={() => onSet?.(temperature)}
    >
      <TemperaturePicker
        {...{ min, max, increment, tempUnit }}
        selectedTemp={temperature}
        onChange={setTemperature}
      />
    </OvenSettingDrawer>
  );
}
