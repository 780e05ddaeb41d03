import { takeOutNulls } from '@/cloud/soundLists';

/** A value that is absent leaves its key out; a list writes the key once per element. */
export type Query = Record<string, unknown>;

export interface HttpRequest {
  method?: string;
  url: string;
  query?: Query;
  headers?: Record<string, string>;
  /** Sent as JSON; a text is taken to be JSON already. */
  body?: unknown;
  signal?: AbortSignal;
}

/** The phone's and the server's time at the start and the end of a request, and how far they were apart; in ms. */
export interface TimeData {
  clientStart: number;
  clientEnd: number;
  serverStart: number;
  serverEnd: number;
  timeDiff: number;
}

/** It leaves out the request, whose token and address must not come into logs and reports. */
export interface HttpResponse {
  status: number;
  headers: Headers;
  /** The parsed body; a text when it is not JSON. */
  data: unknown;
  /** Measured when the answer carries its date. */
  timeData?: TimeData;
}

/** A service answered with a status outside 2xx. */
export class HttpError extends Error {
  readonly response: HttpResponse;

  constructor(response: HttpResponse) {
    super(`The service answered ${response.status}`);
    this.response = response;
  }
}

/** Sends one request. Interceptors take an instance and give one that does more. */
export type HttpInstance = (request: HttpRequest) => Promise<HttpResponse>;

const writeValue = (value: unknown) => (value instanceof Date ? value.toISOString() : String(value));

export function writeQuery(query: Query): string {
  const written = new URLSearchParams();
  for (const [key, value] of Object.entries(query)) {
    if (value === undefined) continue;
    for (const element of Array.isArray(value) ? value : [value]) written.append(key, writeValue(element));
  }
  const text = written.toString();
  return text && `?${text}`;
}

function parse(text: string): unknown {
  try {
    return takeOutNulls(JSON.parse(text), { source: 'REST', hasNoNulls: true });
  } catch {
    return text;
  }
}

/** A service that never answers must not keep a form or the splash screen waiting. */
export const TIME_LIMIT_MS = 30_000;

/** Runs a request that ends when its time is over, or when `signal` cancels it. */
async function limitTime<Result>(
  run: (signal: AbortSignal) => Promise<Result>,
  limitMs: number,
  signal?: AbortSignal,
): Promise<Result> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  const limit = setTimeout(abort, limitMs);
  signal?.addEventListener('abort', abort);
  // It may have been cancelled while it waited for its turn, as before a repeat.
  if (signal?.aborted) abort();
  try {
    return await run(controller.signal);
  } finally {
    clearTimeout(limit);
    signal?.removeEventListener('abort', abort);
  }
}

async function readResponse(response: Response): Promise<HttpResponse> {
  const answer = { status: response.status, headers: response.headers, data: parse(await response.text()) };
  if (!response.ok) throw new HttpError(answer);
  return answer;
}

export const sendHttp: HttpInstance = ({ method = 'GET', url, query = {}, headers, body, signal }) =>
  limitTime(
    async (ownSignal) =>
      readResponse(
        await fetch(url + writeQuery(query), {
          method,
          headers: { ...(body !== undefined && { 'Content-Type': 'application/json' }), ...headers },
          signal: ownSignal,
          body: typeof body === 'string' ? body : JSON.stringify(body),
        }),
      ),
    TIME_LIMIT_MS,
    signal,
  );

/** A file may come over a slow network. */
const FILE_LIMIT_MS = 120_000;

export const fetchFile = (url: string): Promise<Uint8Array> =>
  limitTime(async (signal) => {
    const response = await fetch(url, { signal });
    if (!response.ok) await readResponse(response);
    return new Uint8Array(await response.arrayBuffer());
  }, FILE_LIMIT_MS);
