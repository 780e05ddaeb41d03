/*
 * Answers the control requests with which tests and pages steer a running simulation. One table
 * maps a method and path to an operation, and takes in the operations for the kitchen and for
 * comments. answerControl picks the entry, runs it on the shared Simulation and sends the result
 * as JSON. Operations check their body first and then change the simulation directly, so later
 * requests of the app meet the new state.
 */
import type { PhoneEvents } from '../../src/platform/phoneWorld/types.ts';
import { HttpError, type HttpRequest, type HttpResponse, json, readJsonBody } from '../frame/http.ts';
import { checkShape, type ShapedData } from '../frame/shape.ts';
import { readMail } from '../identity/mail.ts';
import type { Simulation } from '../simulation.ts';
import { commentOperations } from './commentOperations.ts';
import { kitchenOperations } from './kitchenOperations.ts';
import type { Switch } from './switches.ts';

/**
 * `body` is missing here because a switch may carry any value in it; the handler takes it out
 * before the check.
 */
const switchShape = {
  path: 'text',
  method: 'text?',
  times: 'number?',
  status: 'number?',
  code: 'text?',
  message: 'text?',
  delayMs: 'number?',
  silence: ['hang', 'drop', 'lose', undefined],
  clockOffsetMs: 'number?',
  breakAfter: 'number?',
} as const;

const brokerShape = { mode: ['working', 'refusing', 'silent', undefined], disconnect: 'text?' } as const;

const lineShape = { fromMs: 'number', toMs: 'number' } as const;

/** Requests to the control page, by method and path. */
const operations: Record<string, (request: HttpRequest, simulation: Simulation) => unknown> = {
  ...kitchenOperations,
  ...commentOperations,
  'GET /switches': (_request, simulation) => simulation.switches.list(),
  'POST /switches': (request, simulation) => {
    // A request without a body counts as an empty object, so that checkShape reports what is
    // missing rather than the destructuring failing.
    const { body, ...rest } = (readJsonBody(request) ?? {}) as Switch;
    const added = checkShape(rest, switchShape, 'switch') as unknown as Switch;
    // These three only say which requests are meant and how often. Whatever remains is an effect:
    // { path: '/x', times: 2 } is refused, while the same with delayMs: 500 is accepted. A `body`
    // of null counts as an effect too, since only undefined means that there is none.
    const { path, method, times, ...effects } = rest;
    if (Object.keys(effects).length === 0 && body === undefined) {
      throw new HttpError(400, 'BadRequest', 'The switch has no effect');
    }
    simulation.switches.add(body === undefined ? added : { ...added, body });
  },
  'DELETE /switches': (_request, simulation) => simulation.switches.clear(),
  'GET /line': (_request, simulation) => simulation.networkDelay.range,
  'POST /line': (request, simulation) => {
    // The range is replaced as a whole and is read anew for each message, so timers that already
    // run keep their delay. From 100 to 300 gives random delays between them; if toMs isn't above
    // fromMs, every delay is fromMs.
    simulation.networkDelay.range = checkShape(readJsonBody(request), lineShape, 'change') as ShapedData<
      typeof lineShape
    >;
  },
  'GET /phone': (_request, simulation) => ({
    state: simulation.phones.state(),
    events: simulation.phones.getEvents(),
  }),
  'POST /phone': (request, simulation) => {
    const change = checkShape(readJsonBody(request), { type: 'text', data: 'record' }, 'change');
    simulation.phones.change(change.type as keyof PhoneEvents, change.data as never);
  },
  'GET /broker': ({ url }, simulation) => ({
    mode: simulation.broker.mode,
    clients: simulation.broker.clientIds(),
    messages: simulation.broker
      .getMessages(url.searchParams.get('topic') ?? undefined)
      .slice(-Number(url.searchParams.get('last') ?? 1000)),
  }),
  'POST /broker': (request, simulation) => {
    const { mode, disconnect } = checkShape(readJsonBody(request), brokerShape, 'change') as ShapedData<
      typeof brokerShape
    >;
    // One request can do both. The client that is disconnected then meets the new mode when it
    // connects again.
    if (mode) simulation.broker.mode = mode;
    if (disconnect !== undefined) simulation.broker.disconnect(disconnect);
  },
  'POST /presets': (request, simulation) => {
    // The check has already made sure of a number; Number() gives the value its type for the
    // compiler.
    simulation.presetNodes = Number(checkShape(readJsonBody(request), { nodes: 'number' }, 'change').nodes);
  },
  'POST /feed': (request, simulation) => {
    simulation.feedComponents = Number(
      checkShape(readJsonBody(request), { components: 'number' }, 'change').components,
    );
  },
  'POST /recipes': (request, simulation) => {
    simulation.recipeCount = Number(checkShape(readJsonBody(request), { count: 'number' }, 'change').count);
  },
  'GET /mail': (request, simulation) => readMail(simulation, request.url.searchParams.get('to') ?? undefined),
  'GET /requests': (request, simulation) =>
    simulation.getRequests(request.url.searchParams.get('path') ?? undefined),
  'DELETE /state': (_request, simulation) => simulation.clear(),
};

export async function answerControl(
  request: HttpRequest,
  path: string,
  simulation: Simulation,
): Promise<HttpResponse> {
  // The key has one space between its parts, as in 'POST /line', and the method in capitals.
  const operation = operations[`${request.method} ${path}`];
  if (!operation) throw new HttpError(404, 'NotFound', `There is no ${request.method} ${path}`);
  // Operations without a result answer with an empty object, so that callers can always parse
  // JSON. The result isn't awaited, so operations have to be synchronous.
  return json(operation(request, simulation) ?? {});
}
