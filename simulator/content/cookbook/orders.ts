/** What a recipe tells an appliance to do. */
export interface Order {
  command: string;
  properties: Record<string, unknown>;
}

export interface Condition {
  code: string;
  is_optional: boolean;
  properties: Record<string, string>;
}

const MINUTE = 60;

/*
 * For the cooker. It knows its methods, levels and ways to let the steam out by number.
 */

export const sear = (minutes: number): Order => ({
  command: 'mc_sear_saute',
  properties: { cooking_method: 1, cooking_time: minutes * MINUTE, temp_level: 3, preheat_enabled: 0 },
});

const releases = { quick: 0, pulse: 1, natural: 2 };

export const pressureCook = (
  minutes: number,
  release: keyof typeof releases,
  { isKeptWarm = false } = {},
): Order => ({
  command: 'mc_pc',
  properties: {
    cooking_method: 0,
    cooking_time: minutes * MINUTE,
    pres_level: 1,
    pres_release: releases[release],
    estimated_build_pressure_time: 11 * MINUTE,
    ...(isKeptWarm && { keep_warm: 1 }),
  },
});

export const steam = (minutes: number): Order => ({
  command: 'mc_steam',
  properties: { cooking_method: 2, cooking_time: minutes * MINUTE },
});

export const stopCooker: Order = { command: 'stop_device', properties: {} };

/** A timer on the phone, for people who want it. */
export const time = (minutes: number): Order => ({
  command: 'execute_timer',
  properties: { timer_nr: minutes * MINUTE, inTextTimerIndex: 0 },
});

/** Some recipes don't say which of the text's times it stands for. */
export const timeAtAll = (minutes: number): Order => ({
  command: 'execute_timer',
  properties: { timer_nr: minutes * MINUTE },
});

/*
 * For a probe: its first reading, the doneness, and the start of its cook, in this order. Temperatures are in
 * Fahrenheit; a formula becomes a number when the cook starts.
 */

export const readProbe: Order = {
  command: 'record_probe_data',
  properties: { probe_data: ['internal_temp', 'ambient_temp'] },
};

interface Doneness {
  target_temp?: number;
  /** Some recipes don't say it. */
  remove_temp?: number;
  /** How long an oven takes for it, in seconds. */
  total_time?: number;
  image?: string;
  is_chef_pick?: true;
  is_usda_approved?: true;
}

export const chooseDoneness = (options: Record<string, Doneness>): Order => ({
  command: 'set_doneness',
  properties: {
    doneness_list: Object.entries(options).map(([doneness, { image, ...option }]) => ({
      doneness,
      ...(image && { image: `media/${image}.jpg` }),
      ...option,
    })),
  },
});

export const startProbe: Order = { command: 'th_start_session', properties: {} };

/** The numbers of what a hub can say. */
const sayings = { remove: 0, flip: 1, move: 4, wrap: 5, rested: 11, cold: 13 };

interface Alert {
  /** What is to be done then, and its picture. */
  says: string;
  picture: string;
  /** The food's temperature, as a formula. */
  at: string;
  /** How far the cook is by then. */
  percent?: number;
  minutes: number;
}

export const call = (
  saying: keyof typeof sayings,
  { says, picture, at, percent, minutes }: Alert,
): Order => ({
  command: 'set_cooking_state_notification',
  properties: {
    notification_category: sayings[saying],
    description: says,
    image: `media/${picture}.jpg`,
    condition: { internal_temp: { gte: `expr(${at})` } },
    estimated_time: minutes * MINUTE,
    percent,
  },
});

/** The fire has gone out, or somebody has left the lid open. */
export const watchHeat = (min: number, max: number): Order => ({
  command: 'set_session_notification_ambient',
  properties: {
    notification_category: sayings.cold,
    min_ambient_temp: min,
    max_ambient_temp: max,
    condition: { ambient_temp: { lt: min } },
  },
});

/** The hub says when the food has rested, and the phone counts down. */
export const rest = (minutes: number): Order[] => [
  {
    command: 'set_session_notification_resting_time',
    properties: { notification_category: sayings.rested, timer: minutes * MINUTE },
  },
  time(minutes),
];

/*
 * For the oven. A cook has an id, by which the parts and steps of a recipe speak of it.
 */

export const startOven = (id: string, method: string, settings: Record<string, unknown>): Order => ({
  command: 'start_cooking_func',
  properties: { cooking_func_id: id, cooking_method: `METHOD_${method}`, ...settings },
});

export const endOven: Order = { command: 'end_cooking_func', properties: {} };

export const whenHot = (id: string): Condition => ({
  code: 'start_condition',
  is_optional: false,
  properties: { condition: 'preheat_done', cooking_func_id: id },
});

/** The numbers of what an oven says after a time. */
const ovenSayings = { remove: 18, rotate: 26, shake: 27 };

/**
 * A part of the oven's time, at whose end it speaks up. The phone counts along from the step before; where the oven may
 * still wait for somebody to press Start by then, `auto_start` is false.
 */
export const bakeFor = (
  minutes: number,
  id: string,
  saying: keyof typeof ovenSayings,
  auto_start = true,
): Order => ({
  command: 'start_cooking_timer',
  properties: {
    timer_id: `${id}-${saying}`,
    duration: minutes * MINUTE,
    cooking_func_id: id,
    adjustable_time: 30,
    timer_properties: { auto_start, adjustable: true },
    notification_category: ovenSayings[saying],
  },
});

/** A timer on the phone while the oven has nothing to do. */
export const coolFor = (minutes: number, id: string): Order => ({
  command: 'start_timer',
  properties: {
    timer_id: `${id}-cool`,
    duration: minutes * MINUTE,
    adjustable_time: 60,
    timer_properties: { auto_start: false, adjustable: true },
  },
});
