import { memo, useLayoutEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { Picker } from './Picker';
import {
  createArrayNumber,
  generatePickerHoursArray,
  generatePickerMinutesArray,
  includeValue,
} from './pickerLists';
import { useStyles } from './pickerStyles';

/** All times are in whole minutes or, with `hasSeconds`, in seconds. */
export interface TimePickerProps {
  min?: number;
  max?: number;
  /** Step of the minute wheel. */
  increment?: number;
  selectedTime?: number;
  /** Shows wheels for minutes and seconds instead of hours and minutes. */
  hasSeconds?: boolean;
  /** Called with the duration at once and after every change. The duration may be outside `min` and `max`. */
  onChange?: (time: number) => void;
}

const split = (time: number) => ({ large: Math.floor(time / 60), small: time % 60 });

/**
 * Wheels to select a duration in hours and minutes. If the maximum is less than an hour, there is only the wheel for
 * minutes.
 */
export const TimePicker = memo(function TimePicker({
  min = 1,
  max = 99 * 60 + 59,
  increment = 1,
  selectedTime = 0,
  hasSeconds = false,
  onChange,
}: TimePickerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'timeUnit' });
  const styles = useStyles();

  const [shown, setShown] = useState(() => split(selectedTime));
  // Update while rendering, not in an effect. Otherwise the parent would receive the old time and set it again.
  const [lastProps, setLastProps] = useState({ selectedTime, increment });
  if (lastProps.selectedTime !== selectedTime || lastProps.increment !== increment) {
    setLastProps({ selectedTime, increment });
    setShown(split(selectedTime));
  }
  const { large, small } = shown;
  // Report each time only once, even if the parent passes a new `onChange`. Otherwise a parent that has just set
  // another time would get the old time back.
  const reportTime = useStableCallback((time: number) => onChange?.(time));
  // Use a layout effect, because a busy phone runs other effects late. By then the parent may have set another time.
  useLayoutEffect(() => reportTime(large * 60 + small), [large, small, reportTime]);

  const largeSteps = useMemo(
    () =>
      hasSeconds ? createArrayNumber(0, Math.floor(max / 60), increment) : generatePickerHoursArray(min, max),
    [hasSeconds, min, max, increment],
  );
  const smallSteps = useMemo(() => {
    if (hasSeconds) return createArrayNumber(0, 59, 1);
    const items = generatePickerMinutesArray(max, increment);
    return max < 60 ? items.slice(1) : items;
  }, [hasSeconds, max, increment]);
  const isAlone = !hasSeconds && largeSteps.length < 2;

  const minutes = { unit: t('minute'), accessibilityLabel: t('longMinute', { count: 2 }) };
  const [largeNames, smallNames] = hasSeconds
    ? [minutes, { unit: t('second'), accessibilityLabel: t('second') }]
    : [{ unit: t('hour'), accessibilityLabel: t('longHour', { count: 2 }) }, minutes];
  const largeWheel = useWheelOf(largeSteps, large, (next) => setShown((last) => ({ ...last, large: next })));
  const smallWheel = useWheelOf(smallSteps, small, (next) => setShown((last) => ({ ...last, small: next })));
  const renderUnit = (unit: string) => (
    <Typography variant="title3" color="textPrimary">
      {unit}
    </Typography>
  );

  if (isAlone) {
    return (
      <View style={styles.root}>
        <View>
          <Picker {...smallWheel} accessibilityLabel={smallNames.accessibilityLabel} />
          <View style={styles.label}>{renderUnit(smallNames.unit)}</View>
        </View>
      </View>
    );
  }
  return (
    <View style={styles.root}>
      {renderUnit(largeNames.unit)}
      <View style={styles.pair}>
        <Picker {...largeWheel} accessibilityLabel={largeNames.accessibilityLabel} />
        <Picker {...smallWheel} accessibilityLabel={smallNames.accessibilityLabel} />
      </View>
      {renderUnit(smallNames.unit)}
    </View>
  );
});

function useWheelOf(steps: readonly string[], value: number, onChange: (value: number) => void) {
  const items = useMemo(() => includeValue(steps, value), [steps, value]);
  return {
    items,
    selectedIndex: useMemo(() => items.indexOf(String(value)), [items, value]),
    onValueChange: (index: number) => onChange(Number(items[index] ?? 0)),
  };
}
