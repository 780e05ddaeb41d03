import { useState } from 'react';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { TemperaturePicker } from './TemperaturePicker';
import { getTemperatureWheel } from './temperatureWheel';

/** All temperatures are in °F. */
interface TemperatureWheelPickerProps {
  minTemperature: number;
  maxTemperature: number;
  increment: number;
  /** In which the wheel shows them. */
  tempUnit?: TempUnit;
  selectedTemperature: number;
  onValueChange: (fahrenheit: number) => void;
}

/** A wheel of stored temperatures, which are Fahrenheit, in the unit that the user reads. */
export function TemperatureWheelPicker({
  minTemperature: min,
  maxTemperature: max,
  increment,
  tempUnit: unit = TEMP_UNIT.FAHRENHEIT,
  selectedTemperature,
  onValueChange,
}: TemperatureWheelPickerProps) {
  // Turned away and back, the wheel stands for what was set before.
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
