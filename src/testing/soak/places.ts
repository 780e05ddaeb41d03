import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import type { Oven } from '../../../simulator/appliances/oven/oven';

export type Appliance = Hub | Oven | Cooker;

export const models = { hub: 'TV12-4D-HUB', oven: 'TV11', cooker: 'TP21-6-WIFI' } as const;
export type ApplianceKind = keyof typeof models;

/** A place where something cooks: an appliance, with the probe that is used. Food in an oven may have a probe, too. */
export interface CookingSpot {
  appliance: Appliance;
  probe?: Probe;
}

/** A cook as it really is on the appliance, whatever the app shows. */
export interface RealCook {
  id: string;
  /** Id of the place, which can cook one thing at a time. */
  place: string;
  /** Waiting for somebody to press Start, cooking, failed, or over. */
  stage: 'waiting' | 'cooking' | 'failed' | 'over';
  /** Remaining time in seconds. Undefined if it depends on the food. */
  left?: number;
  /** Returns the hub's estimate of the remaining time, in seconds. A function, because the calculation is slow. */
  estimateRemainingSec?: () => number | undefined;
}

const LEEWAY = 5;

/** Returns the food's temperature at which a rule's condition is met. */
export const getRuleTemperature = (condition: object | null | undefined) =>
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

/**
 * Returns the temperature at which food counts as done, in °F. It is a little lower than the rules say, because the
 * phone may only get each minute's average.
 */
const getDoneTemperature = (rules: readonly { condition?: object | null }[]) =>
  Math.max(...rules.map(({ condition }) => getRuleTemperature(condition) || 0)) - LEEWAY;

export function listCooks(appliance: Appliance): RealCook[] {
  const { id: place } = appliance;
  if (appliance.kind === 'hub') {
    return appliance.sessions.map(({ id, probe, rules, settings }) => ({
      id,
      // Hubs estimate the time until the target temperature, which another phone may have lowered.
      estimateRemainingSec: () =>
        probe.secondsUntil(
          Math.min(getDoneTemperature(rules.rules), Number(settings.target_temp ?? Infinity)),
        ),
      place: `${place} ${probe.address}`,
      stage: rules.hasEnded ? 'over' : 'cooking',
      left: rules.hasReachedRemoval || probe.internal > getDoneTemperature(rules.rules) ? 0 : undefined,
    }));
  }
  if (appliance.kind === 'oven') {
    const { cook, cavity } = appliance;
    if (!cook) return [];
    const { remaining_cooking_time, state_remaining_time } = cook.report(cavity);
    const heatingSec = cook.stage === 'preheat' ? Number(state_remaining_time) : 0;
    const remainingSec = heatingSec + Number(remaining_cooking_time);
    return [{ id: cook.id, place, stage: ovenStages[cook.stage] ?? 'cooking', left: remainingSec }];
  }
  const { state, cook } = appliance;
  if (['standby', 'sleep', 'error'].includes(state)) return [];
  // Searing has no fixed end. It is done whenever the user stops it.
  const isSearing = cook.cooking_method === COOKING_METHOD.SEAR_SAUTE;
  const remainingSec = isSearing ? 0 : Number(appliance.reportState().state_remaining_time);
  return [
    { id: String(cook.session_id), place, stage: cookerStages[state] ?? 'cooking', left: remainingSec },
  ];
}

/** Does what the appliance is waiting for, such as pressing Start. */
export function help({ appliance }: Pick<CookingSpot, 'appliance'>) {
  if (appliance.kind === 'hub') return;
  if (appliance.kind !== 'oven') {
    if (['pending', 'preheatDone'].includes(appliance.state)) appliance.pressStart();
    return;
  }
  const stage = appliance.cook?.stage ?? '';
  if (['start', 'secondMethod'].includes(stage)) appliance.handle({ press: 'start' });
  if (!['insertion', 'alert'].includes(stage)) return;
  appliance.handle({ door: 'open' });
  appliance.handle({ door: 'closed' });
}
