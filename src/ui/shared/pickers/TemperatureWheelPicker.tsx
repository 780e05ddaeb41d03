import { CtoF, FtoC } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { TemperaturePicker } from './TemperaturePicker';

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
  tempUnit = TEMP_UNIT.FAHRENHEIT,
  selectedTemperature,
  onValueChange,
}: TemperatureWheelPickerProps) {
  if (tempUnit !== TEMP_UNIT.CELSIUS) {
    return (
      <TemperaturePicker
        {...{ min, max, increment, tempUnit }}
        selectedTemp={selectedTemperature}
        onChange={onValueChange}
      />
    );
  }
  return (
    <TemperaturePicker
      min={FtoC(min)}
      max={FtoC(max)}
      increment={Math.max(1, Math.round((increment * 5) / 9))}
      tempUnit={tempUnit}
      selectedTemp={FtoC(selectedTemperature)}
      // A whole degree Celsius may lie a little beyond the bound that it stands for.
      onChange={(celsius) => onValueChange(Math.max(min, Math.min(CtoF(celsius), max)))}
    />
  );
}
