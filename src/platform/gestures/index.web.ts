import { View } from 'react-native';
import type { Gestures } from './types';

/**
 * A plain view, because browsers need no special root view. So the gesture library only loads with the first screen
 * that uses gestures.
 */
export const GestureRoot: Gestures['GestureRoot'] = View;

/** Suppresses the click that browsers send when a mouse drag ends on the control where it started. */
export const ignoreClick: Gestures['ignoreClick'] = () => {
  const controller = new AbortController();
  const options = { capture: true, signal: controller.signal };
  window.addEventListener('pointerdown', () => controller.abort(), options);
  window.addEventListener(
    'click',
    (event) => {
      // Only suppress clicks of a pointer. Clicks by keyboard or screen reader must still work.
      if (event.detail > 0) event.stopPropagation();
    },
    options,
  );
};

export const watchTouches: Gestures['watchTouches'] = (onTouch) => {
  const controller = new AbortController();
  const options = { capture: true, passive: true, signal: controller.signal };
  window.addEventListener('pointerdown', onTouch, options);
  window.addEventListener('wheel', onTouch, options);
  const onKey = ({ key }: KeyboardEvent) => key === 'Escape' && onTouch({ pageX: -1, pageY: -1 });
  window.addEventListener('keydown', onKey, options);
  return () => controller.abort();
};
