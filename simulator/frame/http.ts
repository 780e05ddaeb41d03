import type { IncomingMessage } from 'node:http';

/** An answer to an HTTP request. The server adds the Date header and the headers that browsers need. */
export interface HttpResponse {
  status: number;
  headers: Record<string, string>;
  body: string | Uint8Array;
  /** Chunks of a streamed answer. They replace `body`. */
  pieces?: AsyncIterable<string | Uint8Array>;
  /** Closes the connection after this number of chunks. */
  breakAfter?: number;
}

export interface HttpRequest {
  method: string;
  url: URL;
  headers: IncomingMessage['headers'];
  body: Buffer;
}

/** An error answer. Each service sends it in its own format. */
export class HttpError extends Error {
  readonly status: number;
  readonly code: string;

  constructor(status: number, code: string, message = code) {
    super(message);
    this.status = status;
    this.code = code;
  }
}

export const json = (body: unknown, status = 200): HttpResponse => ({
  status,
  headers: { 'Content-Type': 'application/json; charset=utf-8' },
  body: JSON.stringify(body),
});

export const html = (body: string, status = 200): HttpResponse => ({
  status,
  headers: { 'Content-Type': 'text/html; charset=utf-8' },
  body,
});

export const redirect = (address: string): HttpResponse => ({
  status: 302,
  headers: { Location: address },
  body: '',
});

export async function readHttpRequest(message: IncomingMessage): Promise<HttpRequest> {
  const chunks: Buffer[] = [];
  for await (const chunk of message) chunks.push(chunk);
  return {
    method: message.method ?? 'GET',
    url: new URL(message.url ?? '/', `http://${message.headers.host ?? 'localhost'}`),
    headers: message.headers,
    body: Buffer.concat(chunks),
  };
}

/** The body as JSON. Undefined if it is empty. */
export function readJsonBody(request: HttpRequest): unknown {
  if (request.body.length === 0) return undefined;
  if (!/^application\/json\b/.test(request.headers['content-type'] ?? '')) {
    throw new HttpError(415, 'UnsupportedMediaType', 'The body must be application/json');
  }
  try {
    return JSON.parse(request.body.toString());
  } catch {
    throw new HttpError(400, 'BadRequest', 'The body is not JSON');
  }
}

export const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
