import { useEffect } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { calculateBarFillDimensions } from './digits';
import type { RangeSelectorModalValue } from './validators';

interface Props extends RangeSelectorModalValue {
  min: number;
  max: number;
}

/** Delay before the bar moves, so that the user can finish typing the number. */
export const TYPING_DELAY_MS = 1000;
const timing = { duration: 300 };

/** Bar between two limits. Its filled part shows the range that the user has typed. */
export function RangeBar({ bottom, top, min, max }: Props) {
  const styles = useStyles();
  const left = useSharedValue(0);
  const width = useSharedValue(0);
  useEffect(() => {
    const timer = setTimeout(() => {
      const fill = calculateBarFillDimensions(bottom || undefined, top || undefined, min, max);
      left.value = withTiming(fill.leftPercent, timing);
      width.value = withTiming(fill.widthPercent, timing);
    }, TYPING_DELAY_MS);
    return () => clearTimeout(timer);
  }, [bottom, top, min, max, left, width]);
  const filled = useAnimatedStyle(() => ({ left: `${left.value}%`, width: `${width.value}%` }));
  return (
    <View style={styles.track}>
      <Animated.View style={[styles.fill, filled]} />
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  track: {
    width: '100%',
    height: spacing.s,
    borderRadius: spacing.s,
    overflow: 'hidden',
    backgroundColor: colors.surfaceLoading,
  },
  fill: {
    position: 'absolute',
    height: '100%',
    borderRadius: spacing.s,
    backgroundColor: colors.surfaceAccent,
  },
}));
