import { memo, useLayoutEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { useStable } from '@/ui/shared/useStable';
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
  /** Of the minute wheel. */
  increment?: number;
  selectedTime?: number;
  /** The wheels are one of minutes and one of seconds. */
  hasSeconds?: boolean;
  /** Told the duration at once and after every change. What the wheels show is not held to `min` and `max`. */
  onChange?: (time: number) => void;
}

const split = (time: number) => ({ large: Math.floor(time / 60), small: time % 60 });

/** Chooses a duration with a wheel of hours and one of minutes, or with the latter alone. */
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
  // Before anything is drawn or told: otherwise the owner would hear the old time and set it again.
  const [given, setGiven] = useState({ selectedTime, increment });
  if (given.selectedTime !== selectedTime || given.increment !== increment) {
    setGiven({ selectedTime, increment });
    setShown(split(selectedTime));
  }
  const { large, small } = shown;
  // Once for each time: told again with each new function, an owner that just chose another time would lose it.
  const tell = useStable((time: number) => onChange?.(time));
  // With the drawing that shows it: a busy phone runs other effects late, when the owner may have chosen another time.
  useLayoutEffect(() => tell(large * 60 + small), [large, small, tell]);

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
  const drawUnit = (unit: string) => (
    <Typography variant="title3" color="textPrimary">
      {unit}
    </Typography>
  );

  if (isAlone) {
    return (
      <View style={styles.root}>
        <View>
          <Picker {...smallWheel} accessibilityLabel={smallNames.accessibilityLabel} />
          <View style={styles.label}>{drawUnit(smallNames.unit)}</View>
        </View>
      </View>
    );
  }
  return (
    <View style={styles.root}>
      {drawUnit(largeNames.unit)}
      <View style={styles.pair}>
        <Picker {...largeWheel} accessibilityLabel={largeNames.accessibilityLabel} />
        <Picker {...smallWheel} accessibilityLabel={smallNames.accessibilityLabel} />
      </View>
      {drawUnit(smallNames.unit)}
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
