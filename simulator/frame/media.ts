import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { type Picture, toSvg } from '../../scripts/pictures/kit/drawing.ts';
import { drawings } from '../content/pictures/drawings.ts';
import { userGuideTexts } from '../content/userGuideTexts.ts';
import { HttpError, type HttpRequest, type HttpResponse } from './http.ts';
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

/**
 * Highest number of pixels per point, for sharp screens. Wide pictures get fewer pixels, so that they don't exceed
 * `MAX_WIDTH`.
 */
const MAX_SHARPNESS = 2;
const MAX_WIDTH = 800;
const converted = new Map<string, Promise<Buffer>>();

/**
 * Converts a drawing to a bitmap, so that phones have as much work with it as with the real host's pictures. JPEG has
 * no transparency, so its background becomes white.
 */
function convert(drawing: Picture, extension: string): Promise<Buffer> {
  const density = 72 * Math.min(MAX_SHARPNESS, MAX_WIDTH / drawing.width);
  const picture = sharp(Buffer.from(toSvg(drawing)), { density });
  if (extension === 'png') return picture.png().toBuffer();
  if (extension === 'webp') return picture.webp().toBuffer();
  return picture.flatten({ background: 'white' }).jpeg().toBuffer();
}

/** Returns a drawing in the format of the path's extension. */
async function renderDrawing(path: string): Promise<HttpResponse | undefined> {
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

/** Creates the PDF of a user guide, with a page for each chapter. */
function createGuide(path: string): HttpResponse | undefined {
  const [, name = ''] = /^\/guides\/([^/]+)\.pdf$/.exec(path) ?? [];
  const guide = Object.hasOwn(userGuideTexts, name) ? userGuideTexts[name] : undefined;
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

/** Replaces paths in `content/` by addresses of this simulator. Such paths start with "media/" or "website/". */
export const expandMediaPaths = <Content>(url: string, content: Content): Content =>
  JSON.parse(
    JSON.stringify(content).replaceAll('"media/', `"${url}/media/`).replaceAll('"website/', `"${url}/`),
  );

/**
 * Finds the file for a path. Recipe videos have a file for each of their two sizes. Pictures have one for all sizes.
 */
function findFile(path: string): URL {
  const [, size = 720, video] = /^\/films\/(?:(\d+)\/)?([^/]+)$/.exec(path) ?? [];
  if (video) return new URL(`./films/${size}/${video}`, folder);
  // Use the same video for everything that shows an appliance or a grill.
  const name = path.replace(/^\/(device-content|videos)\/.+\.mp4$/, '/placeholder.mp4');
  return new URL(`.${name.replace(/\/\d+(\/[^/]+)$/, '$1')}`, folder);
}

/** Returns the requested range. iPhones only play videos that are served in ranges. */
function cutOut(body: Buffer, range = ''): Pick<HttpResponse, 'status' | 'headers' | 'body'> {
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

/** Serves pictures, videos and files like the maker's media host. */
export async function answerMedia(request: HttpRequest, path: string): Promise<HttpResponse> {
  const generated = request.method === 'GET' && ((await renderDrawing(path)) ?? createGuide(path));
  if (generated) return generated;
  const file = findFile(path);
  const type = types[extname(file.pathname).toLowerCase()];
  if (!type || request.method !== 'GET' || !file.href.startsWith(folder.href))
    throw new HttpError(404, 'NotFound');
  try {
    const { headers, ...answer } = cutOut(await readFile(fileURLToPath(file)), request.headers.range);
    return { ...answer, headers: { ...found.headers, ...headers, 'Content-Type': type } };
  } catch {
    throw new HttpError(404, 'NotFound');
  }
}
