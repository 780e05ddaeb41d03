import { useRef, useState } from 'react';
import { Animated } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const FOLD_MS = 200;

/** A block that starts open and folds to nothing. `measure` takes the height of what is in it. */
export function useFold() {
  const [isExpanded, setExpanded] = useState(true);
  const [height, setHeight] = useState(0);
  const [fraction] = useState(() => new Animated.Value(1));
  const isStill = useReduceMotion();

  /** False from the first moment of folding: a press on the way opens the block again. */
  const isWhollyOpen = useRef(true);
  const toggle = () => {
    const willOpen = !isWhollyOpen.current;
    isWhollyOpen.current = false;
    setExpanded(willOpen);
    Animated.timing(fraction, {
      toValue: Number(willOpen),
      duration: isStill ? 0 : FOLD_MS,
      useNativeDriver: false,
    }).start(({ finished }) => {
      if (finished) isWhollyOpen.current = willOpen;
    });
  };

  const foldStyle = { height: Animated.multiply(fraction, height), opacity: fraction };
  return { isExpanded, toggle, foldStyle, measure: setHeight };
}
