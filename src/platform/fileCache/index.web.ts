import type { FileCache } from './types';

const FOLDER = 'torvel-files';

/**
 * Opens the browser's cache. It only exists on pages with a secure connection. On other pages, files are kept in memory
 * until the page closes.
 */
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
