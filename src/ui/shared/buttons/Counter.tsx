/*
 * Shows a number between a minus and a plus button, and reports presses to the parent through two
 * callbacks. It holds no value itself, so the number changes only when the parent passes a new
 * one.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenChange } from '../SpokenChange';

interface CounterProps {
  value: number;
  minValue?: number;
  maxValue?: number;
  onIncrement?: () => void;
  onDecrement?: () => void;
}

/** A number with buttons to lower and raise it. The parent keeps the value. */
export const Counter = memo(function Counter({
  value,
  minValue = 0,
  maxValue = 100,
  onIncrement,
  onDecrement,
}: CounterProps) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();

  // The sign is the visible caption, and it also picks the accessibility name and the side on
  // which the corners are rounded.
  const renderButton = (sign: '-' | '+', isDisabled: boolean, onPress?: () => void) => (
    <PressableOpacity
      onPress={onPress}
      disabled={isDisabled}
      aria-label={sign === '-' ? getAccessibleName('less') : getAccessibleName('more')}
      style={[styles.cell, sign === '-' ? styles.first : styles.last]}
    >
      <Typography variant="title1" mode="medium" color={isDisabled ? 'textSecondary' : 'textPrimary'}>
        {sign}
      </Typography>
    </PressableOpacity>
  );

  // The limits are inclusive: with the defaults, 0 disables minus and 100 disables plus. The
  // comparisons also cover a value outside the range, so 120 can be lowered but not raised. The
  // limits act only on the buttons; the value itself is shown unclamped.
  return (
    <View style={styles.counter}>
      {renderButton('-', value <= minValue, onDecrement)}
      <View style={styles.cell}>
        <Typography variant="title1" mode="medium" color="textPrimary">
          {value}
        </Typography>
        <SpokenChange text={String(value)} />
      </View>
      {renderButton('+', value >= maxValue, onIncrement)}
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  counter: { flexDirection: 'row', alignSelf: 'flex-start', gap: 2 },
  cell: {
    minWidth: 60,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfaceTertiaryCard,
  },
  first: { borderTopLeftRadius: spacing.s, borderBottomLeftRadius: spacing.s },
  last: { borderTopRightRadius: spacing.s, borderBottomRightRadius: spacing.s },
}));
