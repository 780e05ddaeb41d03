import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import type { Oven } from '../../../simulator/appliances/oven/oven';

export type Machine = Hub | Oven | Cooker;

export const models = { hub: 'TV12-4D-HUB', oven: 'TV11', cooker: 'TP21-6-WIFI' } as const;
export type Kind = keyof typeof models;

/** Where something cooks. In an oven it may have a probe, too. */
export interface Place {
  machine: Machine;
  probe?: Probe;
}

/** Something that is cooked, as it really is. */
export interface RealCook {
  id: string;
  /** One thing can cook there at a time. */
  place: string;
  /** It waits for somebody to press Start, cooks, has failed, or is over. */
  stage: 'waiting' | 'cooking' | 'failed' | 'over';
  /** In seconds; nothing where the food decides. */
  left?: number;
  /** What a hub takes for that. It is a calculation, so that nobody asks without need. */
  guessLeft?: () => number | undefined;
}

const LEEWAY = 5;

/** Of a condition over the food's temperature. */
export const readLimit = (condition: object | null | undefined) =>
  Math.round(Number((condition as { internal_temp?: { gte?: unknown } } | undefined)?.internal_temp?.gte));

const ovenStages: Readonly<Record<string, RealCook['stage'] | undefined>> = {
  start: 'waiting',
  terminated: 'failed',
  ...{ removal: 'over', resting: 'over', keepWarm: 'over', complete: 'over', keepWarmDone: 'over' },
};
const cookerStages: Readonly<Record<string, RealCook['stage'] | undefined>> = {
  pending: 'waiting',
  ...{ releasePressure: 'over', keepWarm: 'over', done: 'over' },
};

/** How hot food gets at the hub before it counts as done for a phone that only sees each minute's average. */
const findAim = (rules: readonly { condition?: object | null }[]) =>
  Math.max(...rules.map(({ condition }) => readLimit(condition) || 0)) - LEEWAY;

/** What an appliance has. */
export function listCooks(machine: Machine): RealCook[] {
  const { id: place } = machine;
  if (machine.kind === 'hub') {
    return machine.sessions.map(({ id, probe, rules, settings }) => ({
      id,
      // Hubs count to the target, which another phone may have lowered.
      guessLeft: () =>
        probe.secondsUntil(Math.min(findAim(rules.rules), Number(settings.target_temp ?? Infinity))),
      place: `${place} ${probe.address}`,
      stage: rules.hasEnded ? 'over' : 'cooking',
      left: rules.hasReachedRemoval || probe.internal > findAim(rules.rules) ? 0 : undefined,
    }));
  }
  if (machine.kind === 'oven') {
    const { cook, cavity } = machine;
    if (!cook) return [];
    const { remaining_cooking_time, state_remaining_time } = cook.report(cavity);
    const heatingSec = cook.stage === 'preheat' ? Number(state_remaining_time) : 0;
    const left = heatingSec + Number(remaining_cooking_time);
    return [{ id: cook.id, place, stage: ovenStages[cook.stage] ?? 'cooking', left }];
  }
  const { state, cook } = machine;
  if (['standby', 'sleep', 'error'].includes(state)) return [];
  // The person who stops what sears says that it is done.
  const isSearing = cook.cooking_method === COOKING_METHOD.SEAR_SAUTE;
  const left = isSearing ? 0 : Number(machine.reportState().state_remaining_time);
  return [{ id: String(cook.session_id), place, stage: cookerStages[state] ?? 'cooking', left }];
}

/** Does at the appliance what it waits for. */
export function help({ machine }: Pick<Place, 'machine'>) {
  if (machine.kind === 'hub') return;
  if (machine.kind !== 'oven') {
    if (['pending', 'preheatDone'].includes(machine.state)) machine.pressStart();
    return;
  }
  const stage = machine.cook?.stage ?? '';
  if (['start', 'secondMethod'].includes(stage)) machine.handle({ press: 'start' });
  if (!['insertion', 'alert'].includes(stage)) return;
  machine.handle({ door: 'open' });
  machine.handle({ door: 'closed' });
}
