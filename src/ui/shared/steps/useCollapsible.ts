import { useRef, useState } from 'react';
import { Animated } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const COLLAPSE_MS = 200;

/**
 * State of a section that the user can collapse. It is open at first. Call `measure` with the height of its content.
 */
export function useCollapsible() {
  const [isExpanded, setExpanded] = useState(true);
  const [height, setHeight] = useState(0);
  const [fraction] = useState(() => new Animated.Value(1));
  const isMotionReduced = useReduceMotion();

  /**
   * Whether the section is completely open. False as soon as it starts to collapse, so that a press during the
   * animation opens it again.
   */
  const isWhollyOpen = useRef(true);
  const toggle = () => {
    const willOpen = !isWhollyOpen.current;
    isWhollyOpen.current = false;
    setExpanded(willOpen);
    Animated.timing(fraction, {
      toValue: Number(willOpen),
      duration: isMotionReduced ? 0 : COLLAPSE_MS,
      useNativeDriver: false,
    }).start(({ finished }) => {
      if (finished) isWhollyOpen.current = willOpen;
    });
  };

  const detailsStyle = { height: Animated.multiply(fraction, height), opacity: fraction };
  return { isExpanded, toggle, detailsStyle, measure: setHeight };
}
