import { memo, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { PICKER_WIDTH, Picker, ROW_HEIGHT } from './Picker';
import { createArrayNumber } from './pickerLists';

export interface MinutesTimePickerProps {
  /**
   * Longest time that can be selected. If this is a whole number of hours, the picker stops one minute earlier: 1440
   * allows up to 23 h 59 min. The full 24 h can only be selected if they were set when the picker opened.
   */
  maximumInMinutes?: number;
  minimumInMinutes?: number;
  /** Step of the minute wheel. */
  increment?: number;
  selectedTimeInMinutes?: number;
  onValueChange: (minutes: number) => void;
}

const SMALL_PICKER_WIDTH = 60;
const LARGE_TEXT = 1.3;
const COLUMN_WIDTH = 140;

interface Bounds {
  min: number;
  max: number;
  increment: number;
}

/** Returns the longest time within the limit that both wheels can show. */
function getHighest({ max, increment }: Omit<Bounds, 'min'>): number {
  const highest = Math.max(0, max % 60 === 0 ? max - 1 : max);
  return highest - (increment > 0 ? (highest % 60) % increment : 0);
}

/** Adds the selected minutes to the items of the wheel, even if they are between two steps. */
const withValue = (steps: readonly string[], minutes: number) =>
  [...new Set([...steps, String(minutes)])].sort((one, other) => Number(one) - Number(other));

/** Selects a time in whole minutes, with a wheel for hours and one for minutes. Both stay within the limits. */
export const MinutesTimePicker = memo(function MinutesTimePicker({
  maximumInMinutes: max = 99 * 60 + 59,
  minimumInMinutes: min = 0,
  increment = 1,
  selectedTimeInMinutes = 0,
  onValueChange,
}: MinutesTimePickerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'timeUnit' });
  const { isSmallMobile } = useTheme().deviceInfo;
  const growth = useTextScale();
  // With large texts, the wheels are below each other, because their labels don't fit beside them.
  const isStacked = growth > LARGE_TEXT;
  const styles = useStyles({ isStacked });
  const [first] = useState(selectedTimeInMinutes);
  const highest = Math.max(getHighest({ max, increment }), Math.min(first, max));

  const [chosen, setChosen] = useState({ time: selectedTimeInMinutes });
  const [lastSelectedTime, setLastSelectedTime] = useState(selectedTimeInMinutes);
  if (lastSelectedTime !== selectedTimeInMinutes) {
    setLastSelectedTime(selectedTimeInMinutes);
    if (selectedTimeInMinutes !== chosen.time) setChosen({ time: selectedTimeInMinutes });
  }
  const time = Math.min(chosen.time, Math.max(highest, min));
  const hours = Math.floor(time / 60);
  const minutes = time % 60;

  // Create new lists after each change. They make a wheel return if the user has turned it beyond the limits.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const hourItems = useMemo(() => createArrayNumber(0, Math.floor(highest / 60), 1), [chosen, highest]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const minuteItems = useMemo(
    () => withValue(createArrayNumber(0, 59, increment), minutes),
    [chosen, increment, minutes],
  );

  function changeTime(next: number) {
    const limitedTime = Math.max(min, Math.min(next, highest));
    setChosen({ time: limitedTime });
    onValueChange(limitedTime);
  }

  const rowHeight = ROW_HEIGHT * growth;
  const variant = isSmallMobile ? 'subhead2' : 'subhead1';
  const wheels = [
    {
      items: hourItems,
      value: hours,
      unit: t('longHour', { count: hours }),
      name: t('longHour', { count: 2 }),
      onChange: (value: number) => changeTime(value * 60 + minutes),
    },
    {
      items: minuteItems,
      value: minutes,
      unit: t('longMinute', { count: minutes }),
      name: t('longMinute', { count: 2 }),
      onChange: (value: number) => changeTime(hours * 60 + value),
    },
  ];
  return (
    <View style={styles.root}>
      {!isStacked && <View style={[styles.band, { height: rowHeight, marginTop: -rowHeight / 2 }]} />}
      {wheels.map(({ items, value, unit, name, onChange }) => (
        <View key={name} style={styles.column}>
          <Picker
            items={items}
            selectedIndex={items.indexOf(String(value))}
            onValueChange={(index) => onChange(Number(items[index] ?? 0))}
            pickerWidth={isSmallMobile ? SMALL_PICKER_WIDTH : PICKER_WIDTH}
            accessibilityLabel={name}
          />
          <Typography variant={variant} color="textPrimary" aria-hidden={true} style={styles.unit}>
            {unit}
          </Typography>
        </View>
      ))}
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { isStacked }: { isStacked: boolean }) => ({
  root: { flexDirection: 'row', justifyContent: 'center' },
  band: {
    position: 'absolute',
    top: '50%',
    width: '100%',
    maxWidth: 2 * COLUMN_WIDTH,
    borderRadius: spacing.s,
    backgroundColor: colors.surfaceTertiaryCard,
  },
  column: {
    flex: 1,
    maxWidth: COLUMN_WIDTH,
    flexDirection: isStacked ? 'column-reverse' : 'row',
    alignItems: 'center',
  },
  unit: { flexShrink: 1 },
}));
