/*
 * Works out the answer to a parsed request. The endpoint is found by its path, and the switches
 * set for that path may delay, silence, replace or break off the answer. Requests are recorded
 * before a switch takes effect, so those that never get an answer are recorded too. Endpoints for
 * developers skip the switches, the record and the network delay. 'hang' and 'drop' are returned
 * as words for the caller to act on.
 */
import { STATUS_CODES } from 'node:http';
import { setTimeout as waitForReal } from 'node:timers/promises';
import type { SwitchEffects } from './control/switches.ts';
import { type Endpoint, endpoints } from './endpoints.ts';
import { HttpError, type HttpRequest, type HttpResponse, json } from './frame/http.ts';
import { formatRestError } from './frame/rest.ts';
import type { Simulation } from './simulation.ts';

/**
 * The first match wins, so longer paths must come before shorter ones that contain them. The added
 * slashes let "/media" match "/media" and "/media/a", but not "/mediator".
 */
const findEndpoint = ({ url: { pathname } }: HttpRequest) =>
  endpoints.find(({ path }) => path === '/' || `${pathname}/`.startsWith(`${path}/`));

export const isForDevelopers = (request: HttpRequest): boolean =>
  findEndpoint(request)?.isForDevelopers ?? false;

/** Returns the answer to a request, changed by the switches that are set. */
export async function respond(
  request: HttpRequest,
  simulation: Simulation,
  wait: (ms: number) => Promise<unknown> = waitForReal,
): Promise<HttpResponse | 'hang' | 'drop'> {
  const { pathname } = request.url;
  const place = findEndpoint(request);
  if (!place) return { status: 404, headers: {}, body: '' };
  // The rest below the endpoint: "/auth/token" at "/auth" becomes "/token", and "/auth" itself
  // becomes "/".
  const path = place.path === '/' ? pathname : pathname.slice(place.path.length) || '/';

  const name = place.getOperationName?.(request);
  const named = name ? `${pathname}/${name}` : pathname;
  const effects = place.isForDevelopers ? {} : simulation.switches.take(request.method, named);
  if (!place.isForDevelopers) {
    simulation.recordRequest({
      method: request.method,
      path: named,
      query: request.url.search,
      headers: request.headers,
      body: place.hasSecrets ? '' : request.body.toString(),
    });
  }
  if (effects.delayMs) await wait(effects.delayMs);
  await effects.until;
  if (effects.silence && effects.silence !== 'lose') return effects.silence;

  // The endpoint does its work, but the client doesn't learn of it. If a status is set as well,
  // the call below only builds that failure and doesn't run the endpoint again.
  if (effects.silence === 'lose') {
    await callEndpoint(place, request, path, simulation, {});
    if (effects.status === undefined) return 'drop';
  }
  const { headers, ...answer } = await callEndpoint(place, request, path, simulation, effects);
  // Don't delay pictures. Browsers only send six requests to a host at a time, so slow pictures would block the others.
  const delayMs =
    place.isForDevelopers || place.path.startsWith('/media') ? 0 : simulation.networkDelay.getRandomMs();
  if (delayMs) await wait(delayMs);
  // Set after the endpoint's own headers, so the simulated clock decides the date.
  const date = new Date(simulation.now() + (effects.clockOffsetMs ?? 0)).toUTCString();
  const { breakAfter } = effects;
  return { ...answer, headers: { ...headers, Date: date }, ...(breakAfter !== undefined && { breakAfter }) };
}

async function callEndpoint(
  place: Endpoint,
  request: HttpRequest,
  path: string,
  simulation: Simulation,
  { status, code, message, body }: SwitchEffects,
): Promise<HttpResponse> {
  // A body set by a switch comes first: the endpoint isn't run, and the code and message aren't
  // used.
  if (body !== undefined) return json(body, status);
  const fail = place.formatError ?? formatRestError;
  if (status !== undefined) {
    // The code defaults to the standard phrase without spaces: 404 gives "NotFound".
    const usualCode = STATUS_CODES[status]?.replaceAll(' ', '') ?? 'ServerError';
    return fail(new HttpError(status, code ?? usualCode, message));
  }
  try {
    // The await is needed here. Without it, a rejected promise would get past the catch.
    return await place.answer(request, path, simulation);
  } catch (error) {
    if (error instanceof HttpError) return fail(error);
    console.error(error);
    return fail(new HttpError(500, 'ServerError', 'The simulator has failed. Its output shows the error.'));
  }
}
