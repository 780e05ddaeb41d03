import type { ShareSheet } from './types';

export const { openShareSheet }: ShareSheet = {
  async openShareSheet({ title, message }) {
    // Many browsers of desktop computers have no sheet; there the clipboard passes it on.
    if (!navigator.share) return navigator.clipboard.writeText(message);
    await navigator.share({ title, text: message }).catch((error) => {
      if (error.name !== 'AbortError') throw error;
    });
  },
};
