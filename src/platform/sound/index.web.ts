import type { Sound } from './types';

export const { mayPlaySound }: Sound = {
  /** Browsers hold a video with sound until somebody has touched the page, as who comes by a link hasn't. */
  mayPlaySound: () => navigator.userActivation?.hasBeenActive ?? true,
};
