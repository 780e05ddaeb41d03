import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { createGzip } from 'node:zlib';

const TYPES: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.mp4': 'video/mp4',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};
const ALREADY_SMALL = new Set(['.jpg', '.mp4', '.png', '.webp', '.woff2']);

/**
 * Serves a browser build like a web host: compresses files, and returns the app for unknown paths. Browsers cache the
 * code, because the files' names change with their content. `texts` replaces each key in the code with its value. Such
 * code is sent uncompressed, because compressing it for each phone takes longer than sending it.
 */
export async function serveFolder(folder: string, texts: Readonly<Record<string, string>> = {}) {
  const replaced = Object.entries(texts);
  const codes = new Map<string, Buffer>();
  function readCode(file: string): Buffer {
    const known = codes.get(file);
    if (known) return known;
    const text = replaced.reduce((code, [from, to]) => code.replaceAll(from, to), readFileSync(file, 'utf8'));
    const code = Buffer.from(text);
    codes.set(file, code);
    return code;
  }
  const server = createServer((request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://host').pathname));
    const requestedFile = join(folder, path);
    const file =
      existsSync(requestedFile) && statSync(requestedFile).isFile()
        ? requestedFile
        : join(folder, 'index.html');
    const ending = extname(file);
    response.setHeader('Content-Type', TYPES[ending] ?? 'application/octet-stream');
    if (file.includes('/_expo/static/')) response.setHeader('Cache-Control', 'max-age=31536000, immutable');
    if (replaced.length && ending === '.js') {
      response.end(readCode(file));
    } else if (ALREADY_SMALL.has(ending)) {
      createReadStream(file).pipe(response);
    } else {
      response.setHeader('Content-Encoding', 'gzip');
      createReadStream(file).pipe(createGzip()).pipe(response);
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port: taken } = server.address() as AddressInfo;
  return {
    url: `http://localhost:${taken}`,
    stop: () => {
      server.closeAllConnections();
      return new Promise<void>((resolve) => server.close(() => resolve()));
    },
  };
}
