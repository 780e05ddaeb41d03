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
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { useStable } from '@/ui/shared/useStable';

interface CollapsibleViewProps {
  isOpen: boolean;
  children?: ReactNode;
  /** Of the outer view. */
  style?: StyleProp<ViewStyle>;
  /** In ms. */
  duration?: number;
  /** The same function at each drawing. */
  easing?: EasingFunction;
}

const gently = Easing.inOut(Easing.quad);

/** A view that opens to the height of its content and closes to nothing. What is closed isn't drawn. */
export const CollapsibleView = memo(function CollapsibleView({
  isOpen,
  children,
  style,
  duration = 300,
  easing = gently,
}: CollapsibleViewProps) {
  // Unknown until the content has been laid out once, unseen.
  const [height, setHeight] = useState<number>();
  const [hasContent, setContent] = useState(true);
  // What is open from the start has its room at once.
  const [isFirstOpen] = useState(isOpen);
  const isFree = isFirstOpen && isOpen && height === undefined;
  const shownHeight = useSharedValue(0);
  const opacity = useSharedValue(0);

  const measure = (measured: number) => {
    if (!measured || measured === height) return;
    if (height === undefined) opacity.value = Number(isFree);
    if (isFree || (isOpen && height !== undefined)) shownHeight.value = measured;
    setHeight(measured);
  };

  // A press may have opened it again meanwhile.
  const rest = useStable(() => setContent(isOpen));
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
      {...outOfSight(!isOpen)}
      style={[
        styles.frame,
        style,
        height === undefined ? [styles.unseen, !isFree && styles.closed] : visible,
      ]}
    >
      <View
        onLayout={({ nativeEvent }) => measure(nativeEvent.layout.height)}
        style={!isFree && styles.content}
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
  // Out of the flow, so that the frame cuts it off instead of squeezing it.
  content: { position: 'absolute', top: 0, width: '100%' },
});
