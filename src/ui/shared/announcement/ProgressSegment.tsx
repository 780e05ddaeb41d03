/*
 * Draws a rounded track and, if a shared value is given, a bar inside it whose width follows that
 * value.
 */
import { View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  /** How much of the segment is full, from 0 to 100. */
  animatedSegmentWidth?: SharedValue<number>;
  viewed: boolean;
}

/** One slide's part of the progress bar. */
export function ProgressSegment({ animatedSegmentWidth, viewed }: Props) {
  const styles = useStyles({ viewed });
  // Without a shared value, the track's own colour shows the state: a viewed slide has the same
  // colour as a full bar.
  return <View style={styles.track}>{animatedSegmentWidth && <Bar width={animatedSegmentWidth} />}</View>;
}

function Bar({ width }: { width: SharedValue<number> }) {
  const styles = useStyles({ viewed: true });
  // Reanimated updates this style without rendering the component again. A value of 40 gives a
  // width of 40%.
  const fill = useAnimatedStyle(() => ({ width: `${width.value}%` }));
  return <Animated.View style={[styles.bar, fill]} />;
}

const HEIGHT = 5;

export const useStyles = makeStyles(({ colors }, { viewed }: { viewed: boolean }) => ({
  track: {
    flex: 1,
    height: HEIGHT,
    marginRight: 4,
    overflow: 'hidden',
    borderRadius: HEIGHT,
    backgroundColor: viewed ? colors.text : colors.lowEmphasis,
  },
  bar: { height: HEIGHT, borderRadius: HEIGHT, backgroundColor: colors.text },
}));
