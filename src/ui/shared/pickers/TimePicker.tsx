import { memo, useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { useStable } from '@/ui/shared/useStable';
import { PICKER_WIDTH, Picker } from './Picker';
import { generatePickerHoursArray, generatePickerMinutesArray, includeValue } from './pickerLists';
import { useStyles } from './pickerStyles';

/** All times are in whole minutes. */
export interface TimePickerProps {
  min?: number;
  max?: number;
  /** Of the minute wheel. */
  increment?: number;
  selectedTime?: number;
  /** Told the duration at once and after every change. What the wheels show is not held to `min` and `max`. */
  onChange?: (minutes: number) => void;
}

const split = (time: number) => ({ hours: Math.floor(time / 60), minutes: time % 60 });

/** Chooses a duration with a wheel of hours and one of minutes, or with the latter alone. */
export const TimePicker = memo(function TimePicker({
  min = 1,
  max = 99 * 60 + 59,
  increment = 1,
  selectedTime = 0,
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
  const { hours, minutes } = shown;
  // Once for each time: told again with each new function, an owner that just chose another time would lose it.
  const tell = useStable((time: number) => onChange?.(time));
  useEffect(() => tell(hours * 60 + minutes), [hours, minutes, tell]);

  const hourItems = useMemo(() => generatePickerHoursArray(min, max), [min, max]);
  const minuteSteps = useMemo(() => {
    const items = generatePickerMinutesArray(max, increment);
    return max < 60 ? items.slice(1) : items;
  }, [max, increment]);
  const minuteItems = useMemo(() => includeValue(minuteSteps, minutes), [minuteSteps, minutes]);
  const hasMinutesOnly = hourItems.length < 2 && hourItems[0] === '0';

  const minuteWheel = {
    items: minuteItems,
    selectedIndex: useMemo(() => minuteItems.indexOf(String(minutes)), [minuteItems, minutes]),
    onValueChange: (index: number) =>
      setShown((last) => ({ ...last, minutes: Number(minuteItems[index] ?? 0) })),
    accessibilityLabel: t('longMinute', { count: 2 }),
  };
  const hourIndex = useMemo(() => hourItems.indexOf(String(hours)), [hourItems, hours]);

  // The same words in every language.
  const minuteLabel = (
    <Typography variant="title3" color="textPrimary">
      Min
    </Typography>
  );
  if (hasMinutesOnly) {
    return (
      <View style={styles.root}>
        <View>
          <Picker {...minuteWheel} />
          <View style={styles.label}>{minuteLabel}</View>
        </View>
      </View>
    );
  }
  return (
    <View style={styles.root}>
      <Typography variant="title3" color="textPrimary">
        Hr
      </Typography>
      <View style={styles.pair}>
        <Picker
          items={hourItems}
          selectedIndex={hourIndex}
          onValueChange={(index) => setShown((last) => ({ ...last, hours: Number(hourItems[index] ?? 0) }))}
          pickerWidth={PICKER_WIDTH}
          accessibilityLabel={t('longHour', { count: 2 })}
        />
        <Picker {...minuteWheel} pickerWidth={PICKER_WIDTH} />
      </View>
      {minuteLabel}
    </View>
  );
});
