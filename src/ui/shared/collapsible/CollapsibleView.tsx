import { memo, type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  type EasingFunction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface CollapsibleViewProps {
  isOpen: boolean;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Duration in ms. */
  duration?: number;
  /** Easing function of the animation. Pass the same function in every render. */
  easing?: EasingFunction;
}

const gently = Easing.inOut(Easing.quad);

/**
 * Opens to the height of its content and closes to no height. Closed content isn't rendered, except once to measure it.
 */
export const CollapsibleView = memo(function CollapsibleView({
  isOpen,
  children,
  style,
  duration = 300,
  easing = gently,
}: CollapsibleViewProps) {
  // Height of the content. Undefined until the content has been laid out once, while it is still invisible.
  const [height, setHeight] = useState<number>();
  const [hasContent, setContent] = useState(true);
  // Whether the view was open from the start. Its content then takes its space at once, without an animation.
  const [isFirstOpen] = useState(isOpen);
  const isUnanimated = isFirstOpen && isOpen && height === undefined;
  const shownHeight = useSharedValue(0);
  const opacity = useSharedValue(0);

  const measure = (measured: number) => {
    if (!measured || measured === height) return;
    if (height === undefined) opacity.value = Number(isUnanimated);
    if (isUnanimated || (isOpen && height !== undefined)) shownHeight.value = measured;
    setHeight(measured);
  };

  // Removes the content after the view has closed. Uses the latest `isOpen`, because a press may have reopened the view
  // meanwhile.
  const rest = useStableCallback(() => setContent(isOpen));
  useEffect(() => {
    if (height === undefined) return;
    if (isOpen) setContent(true);
    shownHeight.value = withTiming(isOpen ? height : 0, { duration, easing });
    opacity.value = withTiming(Number(isOpen), { duration, easing }, (isFinished) => {
      'worklet';
      if (isFinished) scheduleOnRN(rest);
    });
  }, [isOpen, height, duration, easing, shownHeight, opacity, rest]);

  const visible = useAnimatedStyle(() => ({ height: shownHeight.value, opacity: opacity.value }));
  return (
    <Animated.View
      {...getHiddenProps(!isOpen)}
      style={[
        styles.frame,
        style,
        height === undefined ? [styles.unseen, !isUnanimated && styles.closed] : visible,
      ]}
    >
      <View
        onLayout={({ nativeEvent }) => measure(nativeEvent.layout.height)}
        style={!isUnanimated && styles.content}
      >
        {(isOpen || hasContent) && children}
      </View>
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  unseen: { opacity: 0 },
  closed: { height: 0 },
  // Use an absolute position, so that the frame clips the content instead of squeezing it.
  content: { position: 'absolute', top: 0, width: '100%' },
});
