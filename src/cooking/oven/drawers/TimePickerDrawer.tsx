/*
 * Lets the user pick a time, which is held in seconds while the wheels count in minutes or
 * seconds.
 */
import { useState } from 'react';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { TimePicker } from '@/ui/shared/pickers/TimePicker';
import { OvenSettingDrawer } from './OvenSettingDrawer';

/** Returns the step of the minutes wheel. With a step below 1, the wheel wouldn't move. */
const toMinuteStep = (seconds: number) => Math.max(1, Math.floor(seconds / 60));

/**
 * All times are in seconds. The default maximum is 359940, which is 99 hours and 59 minutes.
 */
export function TimePickerDrawer({
  title,
  min = 60,
  max = (99 * 60 + 59) * 60,
  increment = 60,
  selectedTime = 0,
  adjustInSeconds = false,
  hasClearButton,
  onLeftButtonPress,
  onSet,
}: DialogProps['TimePickerDrawer']) {
  // Seconds per step of the wheels' values; props are divided by it and results multiplied.
  const unit = adjustInSeconds ? 1 : 60;
  // Rounds down to what the wheels can show: without seconds, 5430 becomes 90 minutes, or 5400.
  const [time, setTime] = useState(Math.floor(selectedTime / unit) * unit);
  return (
    <OvenSettingDrawer
      {...{ title, hasClearButton, onLeftButtonPress }}
      disabledButton={time < min || time > max}
      onSet={() => onSet?.(time)}
    >
      <TimePicker
        min={Math.ceil(min / unit)}
        max={Math.floor(max / unit)}
        increment={toMinuteStep(increment)}
        selectedTime={time / unit}
        hasSeconds={adjustInSeconds}
        onChange={(next) => setTime(next * unit)}
      />
    </OvenSettingDrawer>
  );
}
