/*
 * Shows how much of a target weight is in the bowl. The ratio of weight to target decides both the
 * colours and the height of the fill, which slides up behind a mask. Without a connection the
 * ratio has no influence on the colours, and a gradient takes the place of the fill.
 */
import { memo } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { imageAssets } from '@/assets/imageAssets';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { AnimatedGradient } from './AnimatedGradient';
import { OVERFILLED_RATIO, TARGET_REACHED_RATIO, useBowlStyles } from './scaleLook';

interface Props {
  /** Weight and target are in the displayed unit. */
  weight?: number;
  target?: number;
  connected?: boolean;
}

/** Drawing of a bowl that fills up to the target weight. */
export const FillScale = memo(function FillScale({ weight = 0, target = 1, connected = false }: Props) {
  const { colors } = useTheme();
  const ratio = weight / target;
  const isOverfilled = connected && ratio >= OVERFILLED_RATIO;
  const isEnough = connected && ratio >= TARGET_REACHED_RATIO;
  const styles = useBowlStyles(isOverfilled ? 'danger' : isEnough ? 'primary' : 'text');
  // The fill is as tall as the area and is pushed down by the part that is still missing. At 50 of
  // 200 the ratio is 0.25, so it moves down by 75% of the height. The clamp keeps negative weights
  // at the bottom and overfilled bowls at the top.
  const empty = styles.area.height * (1 - Math.min(1, Math.max(0, ratio)));
  const level = useAnimatedStyle(() => ({
    transform: [{ translateY: withTiming(empty, { duration: 250 }) }],
  }));
  return (
    <View style={styles.container}>
      {connected ? (
        <>
          <View style={styles.area}>
            <Animated.View
              style={[styles.fill, { backgroundColor: isOverfilled ? colors.danger : colors.primary }, level]}
            />
          </View>
          <StyledImage source={imageAssets.mask} resizeMode="stretch" color="bgContent" style={styles.mask} />
        </>
      ) : (
        <AnimatedGradient
          colors={[`${colors.lowEmphasis}00`, `${colors.lowEmphasis}cc`]}
          style={styles.gradient}
        />
      )}
    </View>
  );
});
