/*
 * Draws the line that marks the sample being looked at, fading in from top to bottom. Its position
 * and visibility come from the shared values of `scrub`, so a move needs no React render.
 */
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { separateLayerStyle } from './separateLayerStyle';

interface Props {
  scrub: Scrub;
  verticalPadding: number;
}

/** Vertical line that follows the finger. */
export function IndicatorLine({ scrub: { isActive, indicatorLineX }, verticalPadding }: Props) {
  // The gradient appends 00 as alpha, so this colour must be a six-digit hex value.
  const { textPrimary } = useTheme().colors;
  const place = useAnimatedStyle(() => ({
    opacity: isActive.value ? 1 : 0,
    transform: [{ translateX: indicatorLineX.value }],
  }));
  return (
    <Animated.View
      style={[
        styles.line,
        {
          top: verticalPadding,
          bottom: verticalPadding,
          backgroundImage: `linear-gradient(to bottom, ${textPrimary}00, ${textPrimary})`,
        },
        place,
      ]}
    />
  );
}

/**
 * Half the width to the left, so that the line's centre lies on `indicatorLineX`.
 */
const styles = StyleSheet.create({
  line: { position: 'absolute', left: -0.5, width: 1, pointerEvents: 'none', ...separateLayerStyle },
});
