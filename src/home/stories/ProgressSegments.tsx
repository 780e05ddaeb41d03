import { memo } from 'react';
import { View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';

export interface ProgressSegmentsProps {
  totalSegments: number;
  currentSegmentIndex: number;
  /** Progress of the current video, from 0 to 1. */
  segmentProgress: SharedValue<number>;
}

/** Progress of a story, with one segment for each video. The segments of finished videos are full. */
export const ProgressSegments = memo(function ProgressSegments({
  totalSegments,
  currentSegmentIndex,
  segmentProgress,
}: ProgressSegmentsProps) {
  const styles = useStyles();
  const filled = useAnimatedStyle(() => ({
    transform: [{ translateX: `${(segmentProgress.value - 1) * 100}%` }],
  }));
  return (
    <View aria-hidden={true} style={styles.row}>
      {Array.from({ length: totalSegments }, (_, index) => (
        <View key={String(index)} style={[styles.bar, index < currentSegmentIndex && styles.full]}>
          {index === currentSegmentIndex && (
            <Animated.View testID="videoProgress" style={[styles.fill, filled]} />
          )}
        </View>
      ))}
    </View>
  );
});

const HEIGHT = 5;

const useStyles = makeStyles(({ colors }) => {
  const shape = { height: HEIGHT, borderRadius: HEIGHT };
  return {
    row: { flexDirection: 'row' },
    bar: { ...shape, flex: 1, marginRight: 4, overflow: 'hidden', backgroundColor: colors.lowEmphasis },
    full: { backgroundColor: colors.text },
    fill: { ...shape, backgroundColor: colors.text },
  };
});
