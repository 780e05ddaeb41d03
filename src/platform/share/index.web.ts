import type { ShareSheet } from './types';

/** Other failures go on. */
function wasCancelled(error: unknown): true {
  if ((error as Error).name !== 'AbortError') throw error;
  return true;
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

const PHOTO_NAME = 'photo.jpg';

async function readPhoto(url: string): Promise<File> {
  const photo = await (await fetch(url)).blob();
  return new File([photo], PHOTO_NAME, { type: photo.type });
}

export const { openShareSheet, sharePhoto, shareTextFile }: ShareSheet = {
  async openShareSheet({ title, message }) {
    // Many browsers of desktop computers have no sheet; there the clipboard passes it on.
    if (!navigator.share) return navigator.clipboard.writeText(message);
    await navigator.share({ title, text: message }).catch(wasCancelled);
  },
  async sharePhoto({ title, message, url }) {
    const files = url ? [await readPhoto(url)] : [];
    const shared = { title, text: message, ...(url && { files }) };
    if (!navigator.canShare?.(shared)) {
      for (const file of files) download(file);
      return { success: files.length > 0 };
    }
    const isCancelled = await navigator.share(shared).then(() => false, wasCancelled);
    return { success: !isCancelled };
  },
  async shareTextFile({ name, type, text }) {
    const file = new File([text], name, { type });
    const shared = { files: [file], title: name };
    if (!navigator.canShare?.(shared)) return download(file);
    await navigator.share(shared).catch(wasCancelled);
  },
};
