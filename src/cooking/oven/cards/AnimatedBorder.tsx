import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { Spacing } from '@/ui/design/tokens/spacing';

interface Props {
  color: ColorName;
  /** How far the line has come. */
  currentValue?: SharedValue<number>;
  /** Where it is complete. */
  maxValue?: number;
  /** Of the lower corners. */
  borderRadius?: number | keyof Spacing;
  children: ReactNode;
}

/**
 * Draws a line under the edge of its content, from the upper left corner around the bottom to the upper right one. The
 * whole line is there from the start: it shows through a window that turns into view around the middle of the top edge.
 */
export function AnimatedBorder({ color, currentValue, maxValue = 100, borderRadius = 0, children }: Props) {
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const styles = useStyles({ color, borderRadius, width, height });
  const turn = useAnimatedStyle(() => {
    const part = currentValue ? Math.min(1, Math.max(0, currentValue.value / maxValue)) : 0;
    return { transform: [{ rotate: `${-180 * part}deg` }] };
  });
  const turnBack = useAnimatedStyle(() => {
    const part = currentValue ? Math.min(1, Math.max(0, currentValue.value / maxValue)) : 0;
    return { transform: [{ rotate: `${180 * part}deg` }] };
  });
  return (
    <View onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      <View style={styles.area}>
        <Animated.View style={[styles.window, turn]}>
          <Animated.View style={[styles.still, turnBack]}>
            <View style={styles.frame} />
          </Animated.View>
        </Animated.View>
      </View>
      {children}
    </View>
  );
}

interface Look {
  color: ColorName;
  borderRadius: number | keyof Spacing;
  width: number;
  height: number;
}

const useStyles = makeStyles(({ colors, spacing }, { color, borderRadius, width, height }: Look) => {
  const radius = typeof borderRadius === 'number' ? borderRadius : spacing[borderRadius];
  // No corner is further away from the middle of the top edge.
  const reach = width + height;
  return {
    area: { position: 'absolute', top: 0, left: 0, width, height, overflow: 'hidden', pointerEvents: 'none' },
    window: {
      position: 'absolute',
      left: width / 2 - reach,
      top: -reach,
      width: 2 * reach,
      height: reach,
      overflow: 'hidden',
      transformOrigin: 'bottom',
    },
    still: { width: 2 * reach, height: reach, transformOrigin: 'bottom' },
    frame: {
      position: 'absolute',
      left: reach - width / 2,
      top: reach,
      width,
      height,
      borderColor: colors[color],
      borderWidth: 1,
      borderTopWidth: 0,
      borderBottomLeftRadius: radius,
      borderBottomRightRadius: radius,
    },
  };
});
