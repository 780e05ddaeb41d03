/*
 * Places a tooltip's bubble beside its target in two passes. The first layout happens at the
 * preferred side with position 0, 0, because `measurements` is still undefined. `measure` then
 * supplies the size, from which the free side and the final coordinates follow. Only now does
 * `Tip` get `canMeasure`, and its `onMeasured` call starts the fade.
 */
import { useCallback } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { type Measurements, useMeasure } from '@/ui/design/controls/useMeasure';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { getFreeSide, getTipContainerCoordinates } from './placement';
import { Tip, type TipProps } from './Tip';

const FADE_IN_MS = 500;

interface Props extends TipProps {
  /** Current size and position of the target. They determine on which side the bubble fits. */
  wrapperMeasurements: Measurements;
}

/** Places the invisible bubble at its target, and then fades it in. */
export default function TipContainer({
  wrapperMeasurements,
  placement: preferred = 'outside-top',
  ...rest
}: Props) {
  const { ref, measure, measurements } = useMeasure();
  // Starts at 0 so that the first pass, at the provisional position, isn't seen.
  const opacity = useSharedValue(0);
  const { safeAreaInsets, spacing } = useTheme();
  // With a top limit of 55, a bubble 60 high above a target at 100 would start at 40, so it goes
  // below.
  const screen = { top: safeAreaInsets.top + spacing.s, bottom: useDimensions().deviceHeight };
  const placement = getFreeSide(preferred, wrapperMeasurements, measurements, screen);
  const position = getTipContainerCoordinates({
    placement,
    wrapperMeasurements,
    tipContainerMeasurements: measurements,
  });
  const styles = useTipContainerStyles(position);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.value }));
  const fadeIn = useCallback(() => {
    opacity.value = withTiming(1, { duration: FADE_IN_MS });
  }, [opacity]);

  return (
    <Animated.View style={[styles.root, fade]}>
      <View ref={ref} collapsable={false} onLayout={measure} style={styles.container}>
        <Tip {...rest} placement={placement} canMeasure={measurements !== undefined} onMeasured={fadeIn} />
      </View>
    </Animated.View>
  );
}

/**
 * The container is as wide as the screen and centres its content. For a target 100 wide on a
 * screen of 400, `left` is 50 - 200 = -150. `box-none` lets touches beside the bubble through.
 */
export const useTipContainerStyles = makeStyles(
  ({ dimensions }, { top, left }: { top: number; left: number }) => ({
    root: { zIndex: 999, pointerEvents: 'box-none' },
    container: {
      position: 'absolute',
      top,
      left,
      width: dimensions.deviceWidth,
      alignItems: 'center',
      pointerEvents: 'box-none',
    },
  }),
);
