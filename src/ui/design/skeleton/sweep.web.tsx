import type { CSSProperties } from 'react';
import { Animated } from 'react-native';
import type * as OnPhones from './sweep';

const standing = new Animated.Value(0);

/** The browser moves the band by itself, also while the app is busy. */
export const useSweep: typeof OnPhones.useSweep = () => standing;

// A page opens with many of them, and goes at once. Plain elements come in a third of the time that the library's views take.

export const Frame: typeof OnPhones.Frame = ({ style, children }) => (
  <div style={style as CSSProperties}>{children}</div>
);

export const Band: typeof OnPhones.Band = ({ x, width, image }) => (
  <div
    ref={sweep}
    style={{ position: 'absolute', top: 0, bottom: 0, left: -x, width, backgroundImage: image }}
  />
);

/** Without an end, a browser would keep the band and all around it after they have gone. */
function sweep(band: HTMLElement | null) {
  const sweeping = band?.animate(
    { transform: ['translateX(-100%)', 'translateX(100%)'] },
    { duration: 3000, easing: 'ease-in-out', iterations: Number.POSITIVE_INFINITY },
  );
  return () => sweeping?.cancel();
}
