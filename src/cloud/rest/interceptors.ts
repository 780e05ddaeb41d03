import { getBackoffDelay } from '@/base/backoff';
import { wait } from '@/base/wait';
import { getCurrentToken, getNewToken } from '@/cloud/identityToken';
import { HttpError, type HttpRequest, type HttpSender } from './http';

const MAX_REPEATS = 3;
const FIRST_DELAY_MS = 200;
const IDEMPOTENT = ['GET', 'HEAD', 'OPTIONS', 'PUT', 'DELETE'];

/**
 * Returns the server's time when its response arrived. Assumes that the response was sent in the middle of the request.
 */
export function calculateServerEndTime(clientStart: number, clientEnd: number, serverTime: number): number {
  return serverTime + (clientEnd - clientStart) / 2;
}

/** Measures the difference between the phone's clock and the server's. */
export function clockOffsetInterceptor(send: HttpSender): HttpSender {
  return async (request) => {
    const clientStart = Date.now();
    const response = await send(request);
    const clientEnd = Date.now();
    const date = response.headers.get('Date');
    if (!date) return response;
    // A response from a cache has the date of its origin, and the seconds since then in another header.
    const serverStart = Date.parse(date) + 1000 * (Number(response.headers.get('Age')) || 0);
    const serverEnd = calculateServerEndTime(clientStart, clientEnd, serverStart);
    const timeDiff = Math.abs(serverEnd - clientEnd);
    return { ...response, timeData: { clientStart, clientEnd, serverStart, serverEnd, timeDiff } };
  };
}

export function updateAuthorizationHeader(request: HttpRequest, token?: string): HttpRequest {
  if (!token) return request;
  return { ...request, headers: { ...request.headers, Authorization: `Bearer ${token}` } };
}

/** Adds the signed-in user's token. If it has expired, the request is sent without a token. */
export function authHeaderInterceptor(send: HttpSender): HttpSender {
  return (request) => send(updateAuthorizationHeader(request, getCurrentToken()));
}

export function isUnauthorizedError(error: unknown): boolean {
  return error instanceof HttpError && error.response.status === 401;
}

function mayRepeat(error: unknown, { method = 'GET', signal }: HttpRequest): boolean {
  if (signal?.aborted) return false;
  if (!(error instanceof HttpError) || isUnauthorizedError(error)) return true;
  return error.response.status >= 500 && IDEMPOTENT.includes(method);
}

/** Repeats requests that may succeed a little later. After a 401, uses a new token. */
export function retryInterceptor(send: HttpSender): HttpSender {
  return async (request) => {
    let attempt = request;
    for (let repeats = 0; ; repeats += 1) {
      try {
        return await send(attempt);
      } catch (error) {
        if (repeats === MAX_REPEATS || !mayRepeat(error, request)) throw error;
        await wait(getBackoffDelay({ attempt: repeats, baseDelay: FIRST_DELAY_MS }));
        if (isUnauthorizedError(error)) attempt = updateAuthorizationHeader(attempt, await getNewToken());
      }
    }
  };
}
