import { View } from 'react-native';
import type { Gestures } from './types';

/** Browsers need no special root, and the gesture library comes with the first screen that uses it. */
export const GestureRoot: Gestures['GestureRoot'] = View;

/** Browsers make a click of every drag of a mouse that ends on the control where it began. */
export const ignoreClick: Gestures['ignoreClick'] = () => {
  const isOver = new AbortController();
  const options = { capture: true, signal: isOver.signal };
  window.addEventListener('pointerdown', () => isOver.abort(), options);
  window.addEventListener(
    'click',
    (event) => {
      // Keys and screen readers click without a pointer.
      if (event.detail > 0) event.stopPropagation();
    },
    options,
  );
};

export const watchTouches: Gestures['watchTouches'] = (onTouch) => {
  const isOver = new AbortController();
  const options = { capture: true, passive: true, signal: isOver.signal };
  window.addEventListener('pointerdown', onTouch, options);
  window.addEventListener('wheel', onTouch, options);
  const onKey = ({ key }: KeyboardEvent) => key === 'Escape' && onTouch({ pageX: -1, pageY: -1 });
  window.addEventListener('keydown', onKey, options);
  return () => isOver.abort();
};
