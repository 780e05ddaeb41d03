import type { ShareSheet } from './types';

function ignoreCancelling(error: unknown): void {
  if ((error as Error).name !== 'AbortError') throw error;
}

function download(file: File): void {
  const url = URL.createObjectURL(file);
  const link = document.createElement('a');
  link.href = url;
  link.download = file.name;
  link.click();
  // The browser has opened the file by then.
  setTimeout(() => URL.revokeObjectURL(url), 1000);
}

export const { openShareSheet, shareTextFile }: ShareSheet = {
  async openShareSheet({ title, message }) {
    // Many browsers of desktop computers have no sheet; there the clipboard passes it on.
    if (!navigator.share) return navigator.clipboard.writeText(message);
    await navigator.share({ title, text: message }).catch(ignoreCancelling);
  },
  async shareTextFile({ name, type, text }) {
    const file = new File([text], name, { type });
    const shared = { files: [file], title: name };
    if (!navigator.canShare?.(shared)) return download(file);
    await navigator.share(shared).catch(ignoreCancelling);
  },
};
