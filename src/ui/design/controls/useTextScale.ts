import { useWindowDimensions } from 'react-native';

/**
 * Returns how far the user has enlarged texts, as a factor of at least 1. `useLineLimit` adapts a maximum number of
 * lines to this factor.
 */
export const useTextScale = (): number => Math.max(1, useWindowDimensions().fontScale);

/** Whether texts are so large that side-by-side content must be stacked. */
export const useHasLargeTexts = (): boolean => useTextScale() > 1.3;
