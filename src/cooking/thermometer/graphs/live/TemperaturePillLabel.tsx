import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { TemperaturePill } from './pills';
import { PILL_HEIGHT } from './useEndLabels';

interface Props {
  pill: TemperaturePill;
  canvasWidth: number;
  scrub: Scrub;
}

interface TargetProps {
  label: TemperaturePill;
  /** Right edge of the lines. */
  plotEnd: number;
}

/** Label of the target. It looks like the target's line, because it isn't a reading. */
export function TargetLabel({ label: { y, temperature, color }, plotEnd }: TargetProps) {
  const styles = useStyles({ color });
  return (
    <View style={[styles.place, styles.target, { left: plotEnd, transform: [{ translateY: y }] }]}>
      <Typography variant="footnote" mode="bold" color="textDestructionPrimary">
        {temperature}
      </Typography>
    </View>
  );
}

/** Current temperature at the end of a line. It is faded while the user looks at earlier samples. */
export function TemperaturePillLabel({ pill, canvasWidth, scrub: { isActive } }: Props) {
  const styles = useStyles({ color: pill.color });
  const width = useSharedValue(0);
  const { x, y } = pill;
  const place = useAnimatedStyle(() => ({
    opacity: width.value ? 1 : 0,
    transform: [{ translateX: Math.min(x, canvasWidth - width.value) }, { translateY: y }],
  }));
  const background = useAnimatedStyle(() => ({ opacity: isActive.value ? 0.15 : 0.3 }));
  const text = useAnimatedStyle(() => ({ opacity: isActive.value ? 0.3 : 1 }));
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        width.value = nativeEvent.layout.width;
      }}
      style={[styles.place, styles.reading, place]}
    >
      <View style={styles.pill}>
        <Animated.View style={[styles.background, background]} />
        <Animated.View style={text}>
          <Typography variant="footnote" mode="bold">
            {pill.temperature}
          </Typography>
        </Animated.View>
      </View>
    </Animated.View>
  );
}

const useStyles = makeStyles(({ spacing }, { color }: { color: string }) => ({
  // Centres the label vertically on its position, whatever the text size.
  place: {
    position: 'absolute',
    top: -50,
    height: 100,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  reading: { left: 0 },
  // Aligns the text with the texts of the other labels.
  target: { paddingLeft: 2 * spacing.s },
  pill: { minHeight: PILL_HEIGHT, justifyContent: 'center', paddingHorizontal: spacing.s },
  background: { position: 'absolute', inset: 0, borderRadius: 10, backgroundColor: color },
}));
