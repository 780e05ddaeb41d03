import type { ShareSheet } from './types';

/**
 * Opens the browser's share sheet. Returns "refused" if there is none or the page may not open it, for example in a
 * frame or long after the press.
 */
async function openSheet(data: ShareData): Promise<'shared' | 'cancelled' | 'refused'> {
  const hasSheet = data.files ? navigator.canShare?.(data) : navigator.share;
  if (!hasSheet) return 'refused';
  try {
    await navigator.share(data);
    return 'shared';
  } catch (error) {
    const { name } = error as Error;
    if (name === 'AbortError') return 'cancelled';
    if (name === 'NotAllowedError') return 'refused';
    throw error;
  }
}

function download(file: File): void {
  const url = URL.createObjectURL(file);
  const link = document.createElement('a');
  link.href = url;
  link.download = file.name;
  link.click();
  // Free the file's memory later, because the browser still has to open the file.
  setTimeout(() => URL.revokeObjectURL(url), 1000);
}

const PHOTO_NAME = 'photo.jpg';

async function readFile(url: string, name: string): Promise<File> {
  const content = await (await fetch(url)).blob();
  return new File([content], name, { type: content.type });
}

/** Shares a file, or saves it if the browser can't share files. */
async function shareOrDownload(file: File, title: string | undefined): Promise<void> {
  if ((await openSheet({ files: [file], title })) === 'refused') download(file);
}

export const shareSheet: ShareSheet = {
  async shareText({ title, message }) {
    if ((await openSheet({ title, text: message })) !== 'refused') return undefined;
    // Copy the text to the clipboard, because many desktop browsers have no share sheet.
    try {
      await navigator.clipboard.writeText(message);
      return 'copied';
    } catch {
      // Report that copying was refused: the press was too long ago, or the page isn't secure.
      return 'refused';
    }
  },
  async sharePhoto({ title, message, url }) {
    const files = url ? [await readFile(url, PHOTO_NAME)] : [];
    const outcome = await openSheet({ title, text: message, ...(url && { files }) });
    if (outcome !== 'refused') return { success: outcome === 'shared' };
    for (const file of files) download(file);
    return { success: files.length > 0 };
  },
  shareFile: async ({ title, url, name }) => shareOrDownload(await readFile(url, name), title),
  shareTextFile: ({ name, type, text }) => shareOrDownload(new File([text], name, { type }), name),
};
