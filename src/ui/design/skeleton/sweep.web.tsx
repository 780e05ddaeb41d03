import type { CSSProperties } from 'react';
import { Animated } from 'react-native';
import type * as OnPhones from './sweep';

const fixedValue = new Animated.Value(0);

/** Returns a value that doesn't change. The browser itself moves the light band, even while the app is busy. */
export const useLightBandProgress: typeof OnPhones.useLightBandProgress = () => fixedValue;

// A plain element, which is created three times as fast as the library's views. Pages open with many placeholders and
// soon remove them.

export const ShapeFrame: typeof OnPhones.ShapeFrame = ({ style, children }) => (
  <div style={style as CSSProperties}>{children}</div>
);

export const LightBand: typeof OnPhones.LightBand = ({ x, width, image }) => (
  <div
    ref={sweep}
    style={{ position: 'absolute', top: 0, bottom: 0, left: -x, width, backgroundImage: image }}
  />
);

/**
 * Moves the light band endlessly. The animation is cancelled when the band is removed, because browsers would otherwise
 * keep the band and the elements around it in memory.
 */
function sweep(band: HTMLElement | null) {
  const sweeping = band?.animate(
    { transform: ['translateX(-100%)', 'translateX(100%)'] },
    { duration: 3000, easing: 'ease-in-out', iterations: Number.POSITIVE_INFINITY },
  );
  return () => sweeping?.cancel();
}
