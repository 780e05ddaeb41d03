import type { AppFrame } from './types';

/** On phones and tablets, the app fills the whole window. So there is no space to its left. */
export const appFrame: AppFrame = { getLeft: () => 0 };
