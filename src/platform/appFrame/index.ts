import type { AppFrame } from './types';

/** Phones and tablets are all the app's. */
export const appFrame: AppFrame = { getLeft: () => 0 };
