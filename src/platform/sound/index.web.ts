import type { Sound } from './types';

export const { mayPlaySound }: Sound = {
  /**
   * Returns whether the user has touched the page, because browsers block videos with sound until then. After following
   * a link, for example, the user hasn't touched it yet.
   */
  mayPlaySound: () => navigator.userActivation?.hasBeenActive ?? true,
};
