import { Easing } from 'react-native-reanimated';

/** In points, like the other lengths. */
export const DOT_SIZE = 12;
/** How far the finger has to move to change the step. */
export const SWIPE_THRESHOLD = 50;
/** In ms. */
export const ANIMATION_DURATION = 350;
export const COLLAPSED_HEIGHT = 64;
export const MIN_EXPANDED_HEIGHT = 270;
/** Height of the card without its step. */
export const FOOTER_AND_PADDING_HEIGHT = 80;
export const TIMING_CONFIG = { duration: ANIMATION_DURATION, easing: Easing.out(Easing.cubic) } as const;
