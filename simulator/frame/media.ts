import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Answer, type Call, Refusal } from './http.ts';

const types: Record<string, string> = {
  '.gz': 'application/gzip',
  '.jpg': 'image/jpeg',
  '.json': 'application/json',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.webp': 'image/webp',
};

const folder = new URL('../media/', import.meta.url);

/** Pictures, videos and files as the maker's media host serves them; each size is the same file here. */
export async function answerMedia(call: Call, path: string): Promise<Answer> {
  const file = new URL(`.${path.replace(/\/\d+(\/[^/]+)$/, '$1')}`, folder);
  const type = types[extname(file.pathname).toLowerCase()];
  if (!type || call.method !== 'GET' || !file.href.startsWith(folder.href))
    throw new Refusal(404, 'NotFound');
  try {
    const body = await readFile(fileURLToPath(file));
    return { status: 200, headers: { 'Content-Type': type, 'Cache-Control': 'max-age=3600' }, body };
  } catch {
    throw new Refusal(404, 'NotFound');
  }
}
