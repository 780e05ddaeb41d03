import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { toSvg } from '../../scripts/pictures/kit/drawing.ts';
import { drawings } from '../content/pictures/drawings.ts';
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
const found = { status: 200, headers: { 'Cache-Control': 'max-age=3600' } };

/** The host converts pictures to what the extension says; a drawing is always SVG, which every phone shows. */
function findDrawing(path: string): Answer | undefined {
  const [, name = ''] = /([^/]+)\.(jpg|png|webp|svg)$/.exec(path) ?? [];
  const drawing = Object.hasOwn(drawings, name) ? drawings[name] : undefined;
  return (
    drawing && {
      ...found,
      headers: { ...found.headers, 'Content-Type': 'image/svg+xml' },
      body: toSvg(drawing),
    }
  );
}

/** What stands in `content/`, with the addresses of this cloud: there they begin with "media/" or "website/". */
export const withAddresses = <Content>(url: string, content: Content): Content =>
  JSON.parse(
    JSON.stringify(content).replaceAll('"media/', `"${url}/media/`).replaceAll('"website/', `"${url}/`),
  );

/** Pictures, videos and files as the maker's media host serves them; each size is the same file here. */
export async function answerMedia(call: Call, path: string): Promise<Answer> {
  const drawing = call.method === 'GET' && findDrawing(path);
  if (drawing) return drawing;
  // One film stands for all that show what an appliance does or how a dish is made.
  const name = path.replace(/^\/(device-content|films)\/.+\.mp4$/, '/placeholder.mp4');
  const file = new URL(`.${name.replace(/\/\d+(\/[^/]+)$/, '$1')}`, folder);
  const type = types[extname(file.pathname).toLowerCase()];
  if (!type || call.method !== 'GET' || !file.href.startsWith(folder.href))
    throw new Refusal(404, 'NotFound');
  try {
    const body = await readFile(fileURLToPath(file));
    return { ...found, headers: { ...found.headers, 'Content-Type': type }, body };
  } catch {
    throw new Refusal(404, 'NotFound');
  }
}
