import { memo, useMemo } from 'react';
import { View } from 'react-native';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { Typography } from '@/ui/design/theme/Typography';
import { PICKER_WIDTH, Picker } from './Picker';
import { createArrayNumber, includeValue } from './pickerLists';
import { useStyles } from './pickerStyles';

export const TEMP_UNIT_NAME_MAP = { [TEMP_UNIT.FAHRENHEIT]: 'F', [TEMP_UNIT.CELSIUS]: 'C' } as const;

/** All temperatures are in `tempUnit`. */
export interface TemperaturePickerProps {
  min?: number;
  max?: number;
  increment?: number;
  selectedTemp?: number;
  tempUnit?: TempUnit;
  onChange: (temperature: number) => void;
}

/** A wheel of whole temperatures. The parent must pass the chosen temperature back as `selectedTemp`. */
export const TemperaturePicker = memo(function TemperaturePicker({
  min = 1,
  max = 500,
  increment = 1,
  selectedTemp,
  tempUnit,
  onChange,
}: TemperaturePickerProps) {
  const styles = useStyles();
  const steps = useMemo(() => createArrayNumber(min, max, increment), [min, max, increment]);
  const items = useMemo(() => includeValue(steps, selectedTemp), [steps, selectedTemp]);
  const selectedIndex = useMemo(() => items.indexOf(String(selectedTemp)), [items, selectedTemp]);
  const label = `°${tempUnit === undefined ? '' : TEMP_UNIT_NAME_MAP[tempUnit]}`;
  return (
    <View style={styles.root}>
      <View>
        <Picker
          items={items}
          selectedIndex={selectedIndex}
          onValueChange={(index) => onChange(Number(items[index] ?? 0))}
          pickerWidth={PICKER_WIDTH}
          accessibilityLabel={label}
        />
        <View style={styles.label}>
          <Typography variant="title3" color="textPrimary">
            {label}
          </Typography>
        </View>
      </View>
    </View>
  );
});
