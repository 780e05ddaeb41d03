import { STATUS_CODES } from 'node:http';
import { setTimeout as waitForReal } from 'node:timers/promises';
import type { Effects } from './control/switches.ts';
import { type Answer, type Call, json, Refusal } from './frame/http.ts';
import { restFailure } from './frame/rest.ts';
import { type Place, places } from './places.ts';
import type { Simulation } from './simulation.ts';

const findPlace = ({ url: { pathname } }: Call) =>
  places.find(({ path }) => path === '/' || `${pathname}/`.startsWith(`${path}/`));

export const isBackstage = (call: Call): boolean => findPlace(call)?.isBackstage ?? false;

/** What the cloud answers to one request, with the faults that are switched on. */
export async function respond(
  call: Call,
  simulation: Simulation,
  wait: (ms: number) => Promise<unknown> = waitForReal,
): Promise<Answer | 'hang' | 'drop'> {
  const { pathname } = call.url;
  const place = findPlace(call);
  if (!place) return { status: 404, headers: {}, body: '' };
  const path = place.path === '/' ? pathname : pathname.slice(place.path.length) || '/';

  const name = place.nameCall?.(call);
  const named = name ? `${pathname}/${name}` : pathname;
  const effects = place.isBackstage ? {} : simulation.switches.take(call.method, named);
  if (!place.isBackstage) {
    simulation.see({
      method: call.method,
      path: named,
      query: call.url.search,
      headers: call.headers,
      body: place.hasSecrets ? '' : call.body.toString(),
    });
  }
  if (effects.delayMs) await wait(effects.delayMs);
  await effects.until;
  if (effects.silence && effects.silence !== 'lose') return effects.silence;

  if (effects.silence === 'lose') {
    await ask(place, call, path, simulation, {});
    if (effects.status === undefined) return 'drop';
  }
  const { headers, ...answer } = await ask(place, call, path, simulation, effects);
  // Browsers ask one address for six things at a time: late pictures would keep the rest from being asked.
  const lateMs = place.isBackstage || place.path.startsWith('/media') ? 0 : simulation.line.draw();
  if (lateMs) await wait(lateMs);
  const date = new Date(simulation.now() + (effects.clockOffsetMs ?? 0)).toUTCString();
  const { breakAfter } = effects;
  return { ...answer, headers: { ...headers, Date: date }, ...(breakAfter !== undefined && { breakAfter }) };
}

async function ask(
  place: Place,
  call: Call,
  path: string,
  simulation: Simulation,
  { status, code, message, body }: Effects,
): Promise<Answer> {
  if (body !== undefined) return json(body, status);
  const fail = place.failure ?? restFailure;
  if (status !== undefined) {
    const usualCode = STATUS_CODES[status]?.replaceAll(' ', '') ?? 'ServerError';
    return fail(new Refusal(status, code ?? usualCode, message));
  }
  try {
    return await place.answer(call, path, simulation);
  } catch (error) {
    if (error instanceof Refusal) return fail(error);
    console.error(error);
    return fail(new Refusal(500, 'ServerError', 'The simulator failed; its output says why'));
  }
}
