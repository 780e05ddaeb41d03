import { useState } from 'react';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { TemperaturePicker } from './TemperaturePicker';
import { getTemperatureWheel } from './temperatureWheel';

/** All temperatures are in °F. */
interface TemperatureWheelPickerProps {
  minTemperature: number;
  maxTemperature: number;
  increment: number;
  /** Unit in which the wheel shows the temperatures. */
  tempUnit?: TempUnit;
  selectedTemperature: number;
  onValueChange: (fahrenheit: number) => void;
}

/** A wheel to select a temperature that the app stores in °F. Shows it in the user's unit. */
export function TemperatureWheelPicker({
  minTemperature: min,
  maxTemperature: max,
  increment,
  tempUnit: unit = TEMP_UNIT.FAHRENHEIT,
  selectedTemperature,
  onValueChange,
}: TemperatureWheelPickerProps) {
  // The temperature that was set at first. If the user turns the wheel away from it and back, exactly this value is
  // reported, without a rounding error.
  const [stored] = useState(selectedTemperature);
  const { items, show, read } = getTemperatureWheel({ min, max, increment, unit });
  return (
    <TemperaturePicker
      {...items}
      selectedTemp={show(selectedTemperature)}
      onChange={(shown) => onValueChange(read(shown, stored))}
    />
  );
}
