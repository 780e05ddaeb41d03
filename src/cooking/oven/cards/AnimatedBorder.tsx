import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { Spacing } from '@/ui/design/tokens/spacing';

interface Props {
  color: ColorName;
  /** How much of the border is visible, from 0 to `maxValue`. */
  currentValue?: SharedValue<number>;
  /** Value at which the border is complete. */
  maxValue?: number;
  /** Radius of the lower corners. */
  borderRadius?: number | keyof Spacing;
  children: ReactNode;
}

/**
 * Border that grows from the upper left corner around the bottom to the upper right corner. The whole border is always
 * rendered, and a mask that rotates around the middle of the top edge reveals it.
 */
export function AnimatedBorder({ color, currentValue, maxValue = 100, borderRadius = 0, children }: Props) {
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const styles = useStyles({ color, borderRadius, width, height });
  const rotation = useAnimatedStyle(() => {
    const fraction = currentValue ? Math.min(1, Math.max(0, currentValue.value / maxValue)) : 0;
    return { transform: [{ rotate: `${-180 * fraction}deg` }] };
  });
  const counterRotation = useAnimatedStyle(() => {
    const fraction = currentValue ? Math.min(1, Math.max(0, currentValue.value / maxValue)) : 0;
    return { transform: [{ rotate: `${180 * fraction}deg` }] };
  });
  return (
    <View onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      <View style={styles.area}>
        <Animated.View style={[styles.window, rotation]}>
          <Animated.View style={[styles.still, counterRotation]}>
            <View style={styles.frame} />
          </Animated.View>
        </Animated.View>
      </View>
      {children}
    </View>
  );
}

interface StyleOptions {
  color: ColorName;
  borderRadius: number | keyof Spacing;
  width: number;
  height: number;
}

const useStyles = makeStyles(({ colors, spacing }, { color, borderRadius, width, height }: StyleOptions) => {
  const radius = typeof borderRadius === 'number' ? borderRadius : spacing[borderRadius];
  // The mask's radius, which covers the corners that are furthest from the middle of the top edge.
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
