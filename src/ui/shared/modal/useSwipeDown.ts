import { useRef } from 'react';
import { Animated, type GestureResponderEvent, Platform, type ViewProps } from 'react-native';
import { isMotionReduced } from '@/ui/design/controls/useReduceMotion';

/** A movement that is longer than this is a swipe and not a press, in points. */
const START = 8;
/** A swipe down that is at least this long closes the view, in points. */
const FAR_ENOUGH = 100;

/**
 * Whether the touch began in a list that is scrolled down. The view must not move then. Needed in browsers, where the
 * list and the view both receive the gesture. On phones, only the list receives it.
 */
function isInScrolled(target: unknown): boolean {
  if (Platform.OS !== 'web') return false;
  let element = target as Element | null;
  while (element && !element.scrollTop) element = element.parentElement;
  return element !== null;
}

/** Lets the user close a view by swiping it down. Without `onSwipe` the view doesn't move. */
export function useSwipeDown(onSwipe?: () => void) {
  const offset = useRef(new Animated.Value(0)).current;
  const start = useRef({ x: 0, y: 0, isScrolling: false });
  if (!onSwipe) return { handlers: undefined, style: undefined };

  const getDistance = ({ nativeEvent }: GestureResponderEvent) => ({
    x: Math.abs(nativeEvent.pageX - start.current.x),
    y: nativeEvent.pageY - start.current.y,
  });
  function returnToStart() {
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
      const { x, y } = getDistance(event);
      return !start.current.isScrolling && y > START && y > x;
    },
    onResponderMove: (event) => offset.setValue(Math.max(0, getDistance(event).y)),
    onResponderRelease(event) {
      if (getDistance(event).y > FAR_ENOUGH) onSwipe();
      else returnToStart();
    },
    onResponderTerminate: returnToStart,
  };
  return { handlers, style: { transform: [{ translateY: offset }] } };
}
