import { removeNulls } from '@/cloud/removeNulls';

/** Query parameters. Undefined values are left out. A list repeats its key for each item. */
export type Query = Record<string, unknown>;

export interface HttpRequest {
  method?: string;
  url: string;
  query?: Query;
  headers?: Record<string, string>;
  /** Sent as JSON. A text must already be JSON. */
  body?: unknown;
  signal?: AbortSignal;
}

/**
 * Times of the phone and the server at the start and end of a request, and the difference between the two clocks. All
 * in ms.
 */
export interface TimeData {
  clientStart: number;
  clientEnd: number;
  serverStart: number;
  serverEnd: number;
  timeDiff: number;
}

/** A service's response. Leaves out the request, because its token and address must not appear in logs and reports. */
export interface HttpResponse {
  status: number;
  headers: Headers;
  /** Parsed body, or its text if it isn't JSON. */
  data: unknown;
  /** Only set if the response has a date. */
  timeData?: TimeData;
}

/** Thrown if a service responds with a status outside 2xx. */
export class HttpError extends Error {
  readonly response: HttpResponse;

  constructor(response: HttpResponse) {
    super(`The service responded with status ${response.status}`);
    this.response = response;
  }
}

/** Sends a request. Interceptors take such a function and return an extended one. */
export type HttpSender = (request: HttpRequest) => Promise<HttpResponse>;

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
    return removeNulls(JSON.parse(text), { source: 'REST', removesNullMembers: true });
  } catch {
    return text;
  }
}

/** Time limit for requests, so that forms and the splash screen don't wait forever. */
export const TIME_LIMIT_MS = 30_000;

/** Runs a request with a time limit. `signal` can cancel it earlier. */
async function limitTime<Result>(
  run: (signal: AbortSignal) => Promise<Result>,
  limitMs: number,
  signal?: AbortSignal,
): Promise<Result> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  const limit = setTimeout(abort, limitMs);
  signal?.addEventListener('abort', abort);
  // Abort at once if the request was cancelled before it started, for example during the pause before a retry.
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

export const sendHttp: HttpSender = ({ method = 'GET', url, query = {}, headers, body, signal }) =>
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

/** Time limit for files, which may take longer on a slow network. */
const FILE_LIMIT_MS = 120_000;

export const fetchFile = (url: string): Promise<Uint8Array> =>
  limitTime(async (signal) => {
    const response = await fetch(url, { signal });
    if (!response.ok) await readResponse(response);
    return new Uint8Array(await response.arrayBuffer());
  }, FILE_LIMIT_MS);
