import type { FileCache } from './types';

const FOLDER = 'torvel-files';

/** Browsers have it only on pages that come over a secure connection. Elsewhere files last until the page is closed. */
const openFolder = () => globalThis.caches?.open(FOLDER);
const memory = new Map<string, string>();
const addressOf = (name: string) => `/${encodeURIComponent(name)}`;

export const fileCache: FileCache = {
  async read(name) {
    const folder = await openFolder();
    return folder ? (await folder.match(addressOf(name)))?.text() : memory.get(name);
  },
  async write(name, text) {
    const folder = await openFolder();
    if (folder) await folder.put(addressOf(name), new Response(text));
    else memory.set(name, text);
  },
  async remove(name) {
    const folder = await openFolder();
    if (folder) await folder.delete(addressOf(name));
    else memory.delete(name);
  },
};
