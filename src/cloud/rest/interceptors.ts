import { getBackoffDelay } from '@/base/backoff';
import { wait } from '@/base/wait';
import { getCurrentToken, getNewToken } from '@/cloud/identityToken';
import { HttpError, type HttpInstance, type HttpRequest } from './http';

const MAX_REPEATS = 3;
const FIRST_DELAY_MS = 200;
const IDEMPOTENT = ['GET', 'HEAD', 'OPTIONS', 'PUT', 'DELETE'];

/** The server's time when its answer arrived: the answer is taken to have been under way for half of the wait. */
export function calculateServerEndTime(clientStart: number, clientEnd: number, serverTime: number): number {
  return serverTime + (clientEnd - clientStart) / 2;
}

/** Measures how far the phone's clock is from the server's. */
export function timeInterceptor(send: HttpInstance): HttpInstance {
  return async (request) => {
    const clientStart = Date.now();
    const response = await send(request);
    const clientEnd = Date.now();
    const date = response.headers.get('Date');
    if (!date) return response;
    const serverStart = Date.parse(date);
    const serverEnd = calculateServerEndTime(clientStart, clientEnd, serverStart);
    const timeDiff = Math.abs(serverEnd - clientEnd);
    return { ...response, timeData: { clientStart, clientEnd, serverStart, serverEnd, timeDiff } };
  };
}

export function updateAuthorizationHeader(request: HttpRequest, token?: string): HttpRequest {
  if (!token) return request;
  return { ...request, headers: { ...request.headers, Authorization: `Bearer ${token}` } };
}

/** Requests go as the signed-in user, or nameless when the stored token has expired. */
export function authHeaderInterceptor(send: HttpInstance): HttpInstance {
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

/** Repeats what may succeed a moment later; after a 401 with a new token. */
export function retryInterceptor(send: HttpInstance): HttpInstance {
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
