import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { type Picture, toSvg } from '../../scripts/pictures/kit/drawing.ts';
import { guides } from '../content/guides.ts';
import { drawings } from '../content/pictures/drawings.ts';
import { type Answer, type Call, Refusal } from './http.ts';
import { writePdf } from './pdf.ts';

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

/** Small pictures are made for sharp screens, too. */
const MAX_SHARPNESS = 2;
const MAX_WIDTH = 800;
const converted = new Map<string, Promise<Buffer>>();

/** As the host's own, so that a phone has no more work with it. JPEG knows nothing transparent. */
function convert(drawing: Picture, extension: string): Promise<Buffer> {
  const density = 72 * Math.min(MAX_SHARPNESS, MAX_WIDTH / drawing.width);
  const picture = sharp(Buffer.from(toSvg(drawing)), { density });
  if (extension === 'png') return picture.png().toBuffer();
  if (extension === 'webp') return picture.webp().toBuffer();
  return picture.flatten({ background: 'white' }).jpeg().toBuffer();
}

/** The host converts pictures to what the extension says. */
async function findDrawing(path: string): Promise<Answer | undefined> {
  const [, name = '', extension = ''] = /([^/]+)\.(jpg|png|webp|svg)$/.exec(path) ?? [];
  const drawing = Object.hasOwn(drawings, name) ? drawings[name] : undefined;
  if (!drawing) return undefined;
  const headers = { ...found.headers, 'Content-Type': types[`.${extension}`] ?? '' };
  if (extension === 'svg') return { ...found, headers, body: toSvg(drawing) };
  const key = `${name}.${extension}`;
  const body = converted.get(key) ?? convert(drawing, extension);
  converted.set(key, body);
  return { ...found, headers, body: await body };
}

/** Each chapter of a user guide has a page of its own. */
function findGuide(path: string): Answer | undefined {
  const [, name = ''] = /^\/guides\/([^/]+)\.pdf$/.exec(path) ?? [];
  const guide = Object.hasOwn(guides, name) ? guides[name] : undefined;
  if (!guide) return undefined;
  const body = writePdf([
    [
      { text: guide.title, size: 32 },
      { text: 'User guide', size: 18 },
    ],
    ...Object.entries(guide.chapters).map(([title, lines]) => [
      { text: title, size: 20 },
      ...lines.map((text) => ({ text, size: 12 })),
    ]),
  ]);
  return { ...found, headers: { ...found.headers, 'Content-Type': 'application/pdf' }, body };
}

/** What stands in `content/`, with the addresses of this cloud: there they begin with "media/" or "website/". */
export const withAddresses = <Content>(url: string, content: Content): Content =>
  JSON.parse(
    JSON.stringify(content).replaceAll('"media/', `"${url}/media/`).replaceAll('"website/', `"${url}/`),
  );

/** Pictures are the same file in each size; recipes' films lie there in two. */
function findFile(path: string): URL {
  const [, size = 720, film] = /^\/films\/(?:(\d+)\/)?([^/]+)$/.exec(path) ?? [];
  if (film) return new URL(`./films/${size}/${film}`, folder);
  // One film stands for all that show what an appliance does, or how to use a grill.
  const name = path.replace(/^\/(device-content|videos)\/.+\.mp4$/, '/placeholder.mp4');
  return new URL(`.${name.replace(/\/\d+(\/[^/]+)$/, '$1')}`, folder);
}

/** iPhones ask for films in pieces, and play none that comes whole. */
function cutOut(body: Buffer, range = ''): Pick<Answer, 'status' | 'headers' | 'body'> {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  const headers = { 'Accept-Ranges': 'bytes' };
  if (from === undefined) return { status: 200, headers, body };
  const start = Number(from);
  const end = Math.min(to ? Number(to) : Number.POSITIVE_INFINITY, body.length - 1);
  const place = start > end ? '*' : `${start}-${end}`;
  return {
    status: start > end ? 416 : 206,
    headers: { ...headers, 'Content-Range': `bytes ${place}/${body.length}` },
    body: body.subarray(start, end + 1),
  };
}

/** Pictures, videos and files as the maker's media host serves them. */
export async function answerMedia(call: Call, path: string): Promise<Answer> {
  const made = call.method === 'GET' && ((await findDrawing(path)) ?? findGuide(path));
  if (made) return made;
  const file = findFile(path);
  const type = types[extname(file.pathname).toLowerCase()];
  if (!type || call.method !== 'GET' || !file.href.startsWith(folder.href))
    throw new Refusal(404, 'NotFound');
  try {
    const { headers, ...answer } = cutOut(await readFile(fileURLToPath(file)), call.headers.range);
    return { ...answer, headers: { ...found.headers, ...headers, 'Content-Type': type } };
  } catch {
    throw new Refusal(404, 'NotFound');
  }
}
