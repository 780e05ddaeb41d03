import type { CookingMethod } from '../../../src/base/catalogue/ovenCodes.ts';
import type { Fields } from '../appliance.ts';

/** How a stage of a cook is reported, and how long it waits for the user. */
interface Stage {
  appliance: string;
  session: string;
  reason: number;
  /** After this time the oven asks whether the user is still there. If nobody answers, the cook ends. */
  patienceSec?: number;
  /** Code that is reported instead of `reason` while the oven asks whether the user is still there. */
  lastCall?: number;
}

const stage = (
  appliance: string,
  session: string,
  reason = 0,
  patienceSec?: number,
  lastCall?: number,
): Stage => ({
  appliance: `APPL_STATE_${appliance}`,
  session: `SESSION_STATE_${session}`,
  reason,
  patienceSec,
  lastCall,
});

export const stages = {
  /** A cook from a phone waits until the user presses Start on the oven. */
  start: stage('ATTENDED_BLOCK', 'PENDING', 1),
  preheat: stage('PREHEAT', 'PENDING', 3),
  insertion: stage('PREHEAT_DONE', 'PENDING', 4, 600, 5),
  cooking: stage('COOKING', 'COOKING'),
  /** An alert waits to be confirmed. */
  alert: stage('COOKING', 'COOKING', 7, 300, 8),
  secondMethod: stage('PAUSE', 'PAUSE', 1, 1800, 1),
  paused: stage('PAUSE', 'PAUSE', 9, 1800, 9),
  removal: stage('DONE', 'COOKING_DONE', 6),
  resting: stage('DONE', 'RESTING'),
  keepWarm: stage('KEEP_WARM', 'KEEP_WARM'),
  complete: stage('DONE', 'COMPLETE'),
  keepWarmDone: stage('DONE', 'COMPLETE', 14),
  terminated: stage('ERROR', 'TERMINATED'),
};
export type StageName = keyof typeof stages;

export const deviceStates = {
  standby: 'DEV_STATE_STANDBY',
  running: 'DEV_STATE_COOKING_SESSION_RUNNING',
  updating: 'DEV_STATE_OTA_IN_PROGRESS',
  error: 'DEV_STATE_ERROR',
};

/** Codes of the oven's warnings. A probe's state is reported in more detail beside its warning. */
export const ovenWarnings = { none: 0, doorOpen: 1, probe: 16, idle: 17 };

/** For each way in which a cook can fail, the codes of the error and of the reason. */
export const cookFailures = {
  nobodyThere: { error: 10, reason: 10 },
  alertIgnored: { error: 10, reason: 24 },
  nobodyConfirmed: { error: 10, reason: 23 },
  doorOpen: { error: 11, reason: 11 },
  probeLost: { error: 12, reason: 16 },
  probeBroken: { error: 13, reason: 17 },
  probeTooHot: { error: 14, reason: 20 },
  overheat: { error: 1, reason: 22 },
  heater: { error: 8, reason: 21 },
  sensor: { error: 4, reason: 12 },
};
export type CookFailure = keyof typeof cookFailures;
export const cookFailureNames = Object.keys(cookFailures) as CookFailure[];

/** For each error code of the oven, the way in which its cook fails. */
export const cookFailureByError: Record<number, CookFailure | undefined> = {
  1: 'sensor',
  2: 'heater',
  3: 'overheat',
};

export const probeStates = { ok: 0, lost: 1, error: 2, overheat: 3, insertion: 5 };

interface Method {
  /** Oven temperature if the cook has none, in °F. */
  temperature: number;
  preheats?: boolean;
}

export const methods: Record<string, Method> = {
  METHOD_AIR_FRY: { temperature: 400, preheats: true },
  METHOD_BAKE: { temperature: 350, preheats: true },
  METHOD_ROAST: { temperature: 350, preheats: true },
  METHOD_BROIL: { temperature: 450 },
  METHOD_AIR_BROIL: { temperature: 450 },
  METHOD_TOAST: { temperature: 450 },
  METHOD_DEHYDRATE: { temperature: 130 },
  METHOD_PROOF: { temperature: 90 },
  METHOD_REHEAT: { temperature: 350 },
  METHOD_KEEP_WARM: { temperature: 155 },
  METHOD_SLOW_COOK: { temperature: 200 },
} satisfies Record<CookingMethod, Method>;

interface StepAlert extends Fields {
  notification_id: string;
  timer?: number;
  condition?: { internal_temp?: { gte: number } };
}

export interface MethodSettings extends Fields {
  method_id: string;
  cooking_method: string;
  cooking_time?: number;
  target_cavity_temp?: number;
  transition_temp?: number;
  shade_level?: number;
  auto_start?: boolean;
  cooking_state_notifications?: StepAlert[];
}

export interface CookSettings extends Fields {
  cooking_methods: MethodSettings[];
  keep_warm?: boolean;
  rest_time?: number;
  probe?: Fields & { probe_address?: string; target_temp?: number; remove_temp?: number };
}

const TOAST_SEC = 90;
const SHADE_SEC = 40;

/** Returns the duration of a method, in seconds. If toast has no cooking time, its duration depends on the shade. */
export const durationOf = ({ cooking_method, cooking_time, shade_level = 2 }: MethodSettings): number =>
  cooking_time ?? (cooking_method === 'METHOD_TOAST' ? TOAST_SEC + shade_level * SHADE_SEC : 0);
