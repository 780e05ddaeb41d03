/*
 * Draws one area of a loading placeholder. The canvas picks colours and offers them to `Shimmer`,
 * which drops them if an outer one exists, and each shape then reads the colours that won. Shapes
 * are keyed by `x` and `y`, so two shapes of an area must not start at the same point.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { getContentPrimaryColor, getThemeColor } from './colors';
import type { SkeletonArea } from './layouts';
import { Shimmer, useShimmer } from './Shimmer';
import type { Shape } from './shapes';
import { LightBand, ShapeFrame } from './sweep';

/** Width of a row that continues beyond the right edge of the screen, in points. */
const FULL_WIDTH = deprecatedVars.deviceWidth + 15;

/** An area with placeholder shapes. Without a `Shimmer` around it, it shimmers in its own colours. */
export const SkeletonCanvas = memo(function SkeletonCanvas({
  tone,
  height,
  isFullWidth = false,
  marginTop,
  marginBottom,
  isDark,
  isCalculator,
  shapes,
}: SkeletonArea) {
  const { isLight } = useThemeType();
  const look = { theme: useDeprecatedTheme(), isLight, isDark, isCalculator };
  const { secondary, tertiary } = getThemeColor(look);
  return (
    <Shimmer base={tone === 'text' ? secondary : getContentPrimaryColor(look)} highlight={tertiary}>
      <View
        style={{
          width: isFullWidth ? FULL_WIDTH : '100%',
          height,
          marginTop,
          marginBottom,
          overflow: 'hidden',
        }}
      >
        {shapes.map((shape) => (
          <ShapeView key={`${shape.x} ${shape.y}`} {...shape} />
        ))}
      </View>
    </Shimmer>
  );
});

/**
 * Must stay a component of its own: `useShimmer` reads the provider above it, and `SkeletonCanvas`
 * itself is outside the `Shimmer` that it renders. A half disc keeps its lower corners square, so
 * a shape of 40 by 20 with radius 20 is the upper half of a circle. With reduced motion there is
 * no `image`, and the plain base colour remains.
 */
function ShapeView({ x, y, width, height, radius, isHalfDisc }: Shape) {
  const shimmer = useShimmer();
  return (
    <ShapeFrame
      style={{
        position: 'absolute',
        left: x,
        top: y,
        width,
        height,
        borderTopLeftRadius: radius,
        borderTopRightRadius: radius,
        borderBottomLeftRadius: isHalfDisc ? 0 : radius,
        borderBottomRightRadius: isHalfDisc ? 0 : radius,
        overflow: 'hidden',
        backgroundColor: shimmer?.base,
      }}
    >
      {shimmer?.image && (
        <LightBand x={x} width={shimmer.screenWidth} image={shimmer.image} progress={shimmer.progress} />
      )}
    </ShapeFrame>
  );
}
