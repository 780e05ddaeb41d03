import { memo, useEffect, useState } from 'react';
import { Animated, Platform, View } from 'react-native';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

interface ProgressBarSegmentProps {
  segmentWidth: number;
  filledWidth: number;
  /** Shows a dot after the segment. */
  withDot?: boolean;
  isProbeActive?: boolean;
  segmentColor?: ColorName;
}

export const ProgressBarSegment = memo(function ProgressBarSegment({
  segmentWidth,
  filledWidth,
  withDot = false,
  isProbeActive = false,
  segmentColor = 'surfaceLoading',
}: ProgressBarSegmentProps) {
  const isComplete = filledWidth === segmentWidth;
  const styles = useStyles({ isProbeActive, segmentColor, isComplete });

  // The fill is always as wide as the segment, and slides into view. Phones can animate a movement natively, but not a
  // width.
  const hiddenWidth = filledWidth - segmentWidth;
  const [translateX] = useState(() => new Animated.Value(hiddenWidth));
  useEffect(() => {
    const slide = timing(translateX, {
      toValue: hiddenWidth,
      duration: 300,
      useNativeDriver: Platform.OS !== 'web',
    });
    slide.start();
    return () => slide.stop();
  }, [hiddenWidth, translateX]);

  return (
    <>
      <View style={[styles.track, { width: segmentWidth }]}>
        <Animated.View style={[styles.fill, { transform: [{ translateX }] }]} />
      </View>
      {withDot && <View style={styles.dot} />}
    </>
  );
});

interface Look {
  isProbeActive: boolean;
  segmentColor: ColorName;
  isComplete: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { isProbeActive, segmentColor, isComplete }: Look) => {
  const trackColor = colors[segmentColor];
  const fillColor = isProbeActive ? colors.surfaceDestructiveSecondary : colors.surfaceAccent;
  return {
    track: { height: 2, overflow: 'hidden', borderRadius: spacing.s, backgroundColor: trackColor },
    fill: { width: '100%', height: 2, backgroundColor: fillColor },
    dot: {
      width: spacing.xs,
      height: spacing.xs,
      marginHorizontal: spacing.xs,
      borderRadius: spacing.xs / 2,
      backgroundColor: isComplete ? fillColor : trackColor,
    },
  };
});
