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

async function readFile(url: string, name: string): Promise<File> {
  const content = await (await fetch(url)).blob();
  return new File([content], name, { type: content.type });
}

/** Where the browser can't pass it on, it saves it. */
async function passOn(file: File, title: string | undefined): Promise<void> {
  const shared = { files: [file], title };
  if (!navigator.canShare?.(shared)) return download(file);
  await navigator.share(shared).catch(wasCancelled);
}

export const shareSheet: ShareSheet = {
  async shareText({ title, message }) {
    // Many browsers of desktop computers have no sheet; there the clipboard passes it on.
    if (!navigator.share) {
      await navigator.clipboard.writeText(message);
      return 'copied';
    }
    await navigator.share({ title, text: message }).catch(wasCancelled);
    return undefined;
  },
  async sharePhoto({ title, message, url }) {
    const files = url ? [await readFile(url, PHOTO_NAME)] : [];
    const shared = { title, text: message, ...(url && { files }) };
    if (!navigator.canShare?.(shared)) {
      for (const file of files) download(file);
      return { success: files.length > 0 };
    }
    const isCancelled = await navigator.share(shared).then(() => false, wasCancelled);
    return { success: !isCancelled };
  },
  shareFile: async ({ title, url, name }) => passOn(await readFile(url, name), title),
  shareTextFile: ({ name, type, text }) => passOn(new File([text], name, { type }), name),
};
