import { useRef } from 'react';
import { Animated, type GestureResponderEvent, Platform, type ViewProps } from 'react-native';
import { isMotionReduced } from '@/ui/design/controls/useReduceMotion';

/** From this way on, in points, a movement is a swipe and not a press. */
const START = 8;
/** A person who lets go after this way closes the view. */
const FAR_ENOUGH = 100;

/** On phones a list that scrolls takes the finger for itself. Browsers leave it to both. */
function isInScrolled(target: unknown): boolean {
  if (Platform.OS !== 'web') return false;
  let element = target as Element | null;
  while (element && !element.scrollTop) element = element.parentElement;
  return element !== null;
}

/** Lets the user push a view down and out. Without a handler the view stays where it is. */
export function useSwipeDown(onSwipe?: () => void) {
  const offset = useRef(new Animated.Value(0)).current;
  const start = useRef({ x: 0, y: 0, isScrolling: false });
  if (!onSwipe) return { handlers: undefined, style: undefined };

  const wayOf = ({ nativeEvent }: GestureResponderEvent) => ({
    x: Math.abs(nativeEvent.pageX - start.current.x),
    y: nativeEvent.pageY - start.current.y,
  });
  function goBack() {
    if (isMotionReduced()) return offset.setValue(0);
    Animated.spring(offset, { toValue: 0, bounciness: 0, useNativeDriver: Platform.OS !== 'web' }).start();
  }

  const handlers: ViewProps = {
    onStartShouldSetResponderCapture({ nativeEvent }) {
      const { pageX: x, pageY: y, target } = nativeEvent;
      start.current = { x, y, isScrolling: isInScrolled(target) };
      return false;
    },
    onMoveShouldSetResponder(event) {
      const { x, y } = wayOf(event);
      return !start.current.isScrolling && y > START && y > x;
    },
    onResponderMove: (event) => offset.setValue(Math.max(0, wayOf(event).y)),
    onResponderRelease(event) {
      if (wayOf(event).y > FAR_ENOUGH) onSwipe();
      else goBack();
    },
    onResponderTerminate: goBack,
  };
  return { handlers, style: { transform: [{ translateY: offset }] } };
}
