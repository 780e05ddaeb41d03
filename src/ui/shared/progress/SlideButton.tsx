import { memo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { adjustable } from '@/ui/shared/adjustable';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Props {
  /** Colour of the fill. */
  color?: ColorName;
  disabled?: boolean;
  children: string;
  onSwipeStart?: () => void;
  /** Called when the finger is lifted at the other end. */
  onSwipeSuccess?: () => void;
  onSwipeFail?: () => void;
}

const REST_WIDTH = 64;
const MOVE_MS = 200;
const HOLD_MS = 250;

/** Button that can't be pressed by accident: the user must drag it from one end to the other. */
export const SlideButton = memo(function SlideButton({
  color = 'neutral',
  disabled = false,
  children,
  onSwipeStart,
  onSwipeSuccess,
  onSwipeFail,
}: Props) {
  const styles = useStyles({ color, isEnlarged: useHasLargeTexts() });
  const [fullWidth, setFullWidth] = useState(0);
  const filled = useSharedValue(REST_WIDTH);
  const width = useRef(REST_WIDTH);
  const fillStyle = useAnimatedStyle(() => ({ width: filled.value }));

  const succeed = useStableCallback(() => {
    if (!disabled) onSwipeSuccess?.();
  });
  const fail = useStableCallback(() => onSwipeFail?.());
  const slideBack = (callback: () => void) => {
    filled.value = withTiming(REST_WIDTH, { duration: MOVE_MS });
    callback();
  };
  const { gesture } = useFingerPan({
    enabled: !disabled,
    holdDuration: 0,
    onGestureStart: () => onSwipeStart?.(),
    onGestureChange: ({ translationX }) => {
      width.current = REST_WIDTH + translationX;
      filled.value = Math.min(Math.max(width.current, REST_WIDTH), fullWidth);
    },
    onGestureEnd: (isCancelled) => {
      const isOver = !isCancelled && width.current >= fullWidth;
      width.current = REST_WIDTH;
      if (!isOver) return slideBack(fail);
      filled.value = withSequence(
        withTiming(fullWidth, { duration: MOVE_MS }),
        withDelay(HOLD_MS, withTiming(REST_WIDTH, { duration: MOVE_MS })),
      );
      succeed();
    },
  });
  return (
    <GestureDetector gesture={gesture}>
      <View
        {...adjustable({ label: children, now: 0, max: 1, text: undefined, onChange: succeed, disabled })}
        style={styles.track}
        onLayout={({ nativeEvent }) => setFullWidth(nativeEvent.layout.width)}
      >
        <View style={styles.shade} />
        <Animated.View style={[styles.fill, fillStyle]} />
        <Typography variant="buttonPrimary" color="text" textAlign="center">
          {children}
        </Typography>
      </View>
    </GestureDetector>
  );
});

const TABLET_WIDTH = 364;

interface Look {
  color: ColorName;
  isEnlarged: boolean;
}

const useStyles = makeStyles(({ colors, deviceInfo, spacing }, { color, isEnlarged }: Look) => ({
  track: {
    width: deviceInfo.isTablet ? TABLET_WIDTH : '100%',
    minHeight: spacing.xl,
    alignSelf: 'center',
    justifyContent: 'center',
    paddingVertical: spacing.s,
    // Leave room for the fill, which would otherwise cover the start of a large label.
    paddingLeft: isEnlarged ? REST_WIDTH : 0,
    overflow: 'hidden',
    borderRadius: 100,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  shade: { ...StyleSheet.absoluteFill, backgroundColor: colors.neutral, opacity: 0.4 },
  fill: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    borderTopRightRadius: 4,
    borderBottomRightRadius: 4,
    backgroundColor: colors[color],
  },
}));
