import type { PhoneEvents } from '../../src/platform/phoneWorld/types.ts';
import { type Answer, type Call, json, Refusal, readJson } from '../frame/http.ts';
import { checkShape, type Shaped } from '../frame/shape.ts';
import { readMail } from '../identity/mail.ts';
import type { Simulation } from '../simulation.ts';
import { commentOperations } from './commentTable.ts';
import { kitchenOperations } from './kitchenTable.ts';
import type { Switch } from './switches.ts';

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

const brokerShape = { mood: ['working', 'refusing', 'silent', undefined], disconnect: 'text?' } as const;

const lineShape = { fromMs: 'number', toMs: 'number' } as const;

/** What a person's page or a journey may ask of the simulator, by method and path. */
const operations: Record<string, (call: Call, simulation: Simulation) => unknown> = {
  ...kitchenOperations,
  ...commentOperations,
  'GET /switches': (_call, simulation) => simulation.switches.list(),
  'POST /switches': (call, simulation) => {
    const { body, ...rest } = (readJson(call) ?? {}) as Switch;
    const added = checkShape(rest, switchShape, 'switch') as unknown as Switch;
    const { path, method, times, ...effects } = rest;
    if (Object.keys(effects).length === 0 && body === undefined) {
      throw new Refusal(400, 'BadRequest', 'The switch would do nothing');
    }
    simulation.switches.add(body === undefined ? added : { ...added, body });
  },
  'DELETE /switches': (_call, simulation) => simulation.switches.clear(),
  'GET /line': (_call, simulation) => simulation.line.pace,
  'POST /line': (call, simulation) => {
    simulation.line.pace = checkShape(readJson(call), lineShape, 'change') as Shaped<typeof lineShape>;
  },
  'GET /phone': (_call, simulation) => ({ state: simulation.phones.state(), told: simulation.phones.told() }),
  'POST /phone': (call, simulation) => {
    const change = checkShape(readJson(call), { type: 'text', data: 'record' }, 'change');
    simulation.phones.change(change.type as keyof PhoneEvents, change.data as never);
  },
  'GET /broker': ({ url }, simulation) => ({
    mood: simulation.broker.mood,
    clients: simulation.broker.clientIds(),
    messages: simulation.broker
      .heard(url.searchParams.get('topic') ?? undefined)
      .slice(-Number(url.searchParams.get('last') ?? 1000)),
  }),
  'POST /broker': (call, simulation) => {
    const { mood, disconnect } = checkShape(readJson(call), brokerShape, 'change') as Shaped<
      typeof brokerShape
    >;
    if (mood) simulation.broker.mood = mood;
    if (disconnect !== undefined) simulation.broker.disconnect(disconnect);
  },
  'POST /presets': (call, simulation) => {
    simulation.presetNodes = Number(checkShape(readJson(call), { nodes: 'number' }, 'change').nodes);
  },
  'POST /feed': (call, simulation) => {
    simulation.feedComponents = Number(
      checkShape(readJson(call), { components: 'number' }, 'change').components,
    );
  },
  'POST /recipes': (call, simulation) => {
    simulation.recipeCount = Number(checkShape(readJson(call), { count: 'number' }, 'change').count);
  },
  'GET /mail': (call, simulation) => readMail(simulation, call.url.searchParams.get('to') ?? undefined),
  'GET /requests': (call, simulation) => simulation.seen(call.url.searchParams.get('path') ?? undefined),
  'DELETE /state': (_call, simulation) => simulation.clear(),
};

export async function answerControl(call: Call, path: string, simulation: Simulation): Promise<Answer> {
  const operation = operations[`${call.method} ${path}`];
  if (!operation) throw new Refusal(404, 'NotFound', `There is no ${call.method} ${path}`);
  return json(operation(call, simulation) ?? {});
}
