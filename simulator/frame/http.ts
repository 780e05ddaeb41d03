import type { IncomingMessage } from 'node:http';

/** What a place of the simulator answers; the server adds the Date header and the browser's permissions. */
export interface Answer {
  status: number;
  headers: Record<string, string>;
  body: string | Uint8Array;
  /** Of a body that comes bit by bit: it takes the place of `body`. */
  pieces?: AsyncIterable<string | Uint8Array>;
  /** The connection breaks after so many pieces. */
  breakAfter?: number;
}

export interface Call {
  method: string;
  url: URL;
  headers: IncomingMessage['headers'];
  body: Buffer;
}

/** An answer that says no. Each place writes it in its own form. */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string;

  constructor(status: number, code: string, message = code) {
    super(message);
    this.status = status;
    this.code = code;
  }
}

export const json = (body: unknown, status = 200): Answer => ({
  status,
  headers: { 'Content-Type': 'application/json; charset=utf-8' },
  body: JSON.stringify(body),
});

export const html = (body: string, status = 200): Answer => ({
  status,
  headers: { 'Content-Type': 'text/html; charset=utf-8' },
  body,
});

export const redirect = (address: string): Answer => ({
  status: 302,
  headers: { Location: address },
  body: '',
});

export async function readCall(message: IncomingMessage): Promise<Call> {
  const chunks: Buffer[] = [];
  for await (const chunk of message) chunks.push(chunk);
  return {
    method: message.method ?? 'GET',
    url: new URL(message.url ?? '/', `http://${message.headers.host ?? 'localhost'}`),
    headers: message.headers,
    body: Buffer.concat(chunks),
  };
}

/** The body as JSON; nothing when there is none. */
export function readJson(call: Call): unknown {
  if (call.body.length === 0) return undefined;
  if (!/^application\/json\b/.test(call.headers['content-type'] ?? '')) {
    throw new Refusal(415, 'UnsupportedMediaType', 'The body must be application/json');
  }
  try {
    return JSON.parse(call.body.toString());
  } catch {
    throw new Refusal(400, 'BadRequest', 'The body is not JSON');
  }
}

export const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
