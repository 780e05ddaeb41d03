import type { Sound } from './types';

export const { mayPlaySound }: Sound = {
  /** Browsers hold a video with sound until somebody has touched the page, as people who come by a link haven't. */
  mayPlaySound: () => navigator.userActivation?.hasBeenActive ?? true,
};
