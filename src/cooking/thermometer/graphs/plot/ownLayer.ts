import type { ViewStyle } from 'react-native';

/** The browser then moves the view without drawing it, or what lies below it, again. Phones always do so. */
export const ownLayer = { willChange: 'transform' } as ViewStyle;
