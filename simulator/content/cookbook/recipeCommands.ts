export interface RecipeCommand {
  command: string;
  properties: Record<string, unknown>;
}

export interface Condition {
  code: string;
  is_optional: boolean;
  properties: Record<string, string>;
}

const MINUTE = 60;

/* Commands for the cooker. Numbers stand for its methods, its levels and its ways to release the pressure. */

export const sear = (minutes: number): RecipeCommand => ({
  command: 'mc_sear_saute',
  properties: { cooking_method: 1, cooking_time: minutes * MINUTE, temp_level: 3, preheat_enabled: 0 },
});

const releases = { quick: 0, pulse: 1, natural: 2 };

export const pressureCook = (
  minutes: number,
  release: keyof typeof releases,
  { isKeptWarm = false } = {},
): RecipeCommand => ({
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

export const steam = (minutes: number): RecipeCommand => ({
  command: 'mc_steam',
  properties: { cooking_method: 2, cooking_time: minutes * MINUTE },
});

export const stopCooker: RecipeCommand = { command: 'stop_device', properties: {} };

/** A timer on the phone, which the user can start. */
export const time = (minutes: number): RecipeCommand => ({
  command: 'execute_timer',
  properties: { timer_nr: minutes * MINUTE, inTextTimerIndex: 0 },
});

/** A timer that isn't linked to a time in the step's text, as in some recipes. */
export const startUnlinkedTimer = (minutes: number): RecipeCommand => ({
  command: 'execute_timer',
  properties: { timer_nr: minutes * MINUTE },
});

/*
 * Commands for a probe, in this order: read its temperatures, choose the doneness, start its cook. Temperatures are in
 * °F. Formulas are replaced by numbers when the cook starts.
 */

export const readProbe: RecipeCommand = {
  command: 'record_probe_data',
  properties: { probe_data: ['internal_temp', 'ambient_temp'] },
};

interface Doneness {
  target_temp?: number;
  /** Food temperature at which to take the food off the heat. Missing in some recipes. */
  remove_temp?: number;
  /** Time that an oven needs to reach the doneness, in seconds. */
  total_time?: number;
  image?: string;
  is_chef_pick?: true;
  is_usda_approved?: true;
}

export const chooseDoneness = (options: Record<string, Doneness>): RecipeCommand => ({
  command: 'set_doneness',
  properties: {
    doneness_list: Object.entries(options).map(([doneness, { image, ...option }]) => ({
      doneness,
      ...(image && { image: `media/${image}.jpg` }),
      ...option,
    })),
  },
});

export const startProbe: RecipeCommand = { command: 'th_start_session', properties: {} };

/** Codes of a hub's alerts. */
const alertCodes = { remove: 0, flip: 1, move: 4, wrap: 5, rested: 11, cold: 13 };

interface Alert {
  /** What the user has to do when the hub sends the alert. */
  instruction: string;
  picture: string;
  /** Food temperature at which the hub sends the alert, as a formula. */
  at: string;
  /** Progress of the cook when the hub sends the alert. */
  percent?: number;
  minutes: number;
}

export const cookAlert = (
  alertName: keyof typeof alertCodes,
  { instruction, picture, at, percent, minutes }: Alert,
): RecipeCommand => ({
  command: 'set_cooking_state_notification',
  properties: {
    notification_category: alertCodes[alertName],
    description: instruction,
    image: `media/${picture}.jpg`,
    condition: { internal_temp: { gte: `expr(${at})` } },
    estimated_time: minutes * MINUTE,
    percent,
  },
});

/**
 * Alert that is sent when the air around the food gets colder than `min`, because the fire has gone out or a lid was
 * left open.
 */
export const ambientAlert = (min: number, max: number): RecipeCommand => ({
  command: 'set_session_notification_ambient',
  properties: {
    notification_category: alertCodes.cold,
    min_ambient_temp: min,
    max_ambient_temp: max,
    condition: { ambient_temp: { lt: min } },
  },
});

/** Returns the commands for a rest. The phone shows a countdown, and the hub alerts the user when the rest is over. */
export const rest = (minutes: number): RecipeCommand[] => [
  {
    command: 'set_session_notification_resting_time',
    properties: { notification_category: alertCodes.rested, timer: minutes * MINUTE },
  },
  time(minutes),
];

/* Commands for the oven. Parts and steps of a recipe refer to a cook by its id. */

export const startOven = (id: string, method: string, settings: Record<string, unknown>): RecipeCommand => ({
  command: 'start_cooking_func',
  properties: { cooking_func_id: id, cooking_method: `METHOD_${method}`, ...settings },
});

export const endOven: RecipeCommand = { command: 'end_cooking_func', properties: {} };

export const whenPreheated = (id: string): Condition => ({
  code: 'start_condition',
  is_optional: false,
  properties: { condition: 'preheat_done', cooking_func_id: id },
});

/** Codes of the alerts that an oven sends when its timer has run out. */
const ovenAlertCodes = { remove: 18, rotate: 26, shake: 27 };

/**
 * A timer of the oven. When it has run out, the oven alerts the user. The phone shows the same countdown, and starts it
 * when the user completes the previous step. Set `auto_start` to false if the user may not have pressed the oven's
 * Start button by then.
 */
export const bakeFor = (
  minutes: number,
  id: string,
  alertName: keyof typeof ovenAlertCodes,
  auto_start = true,
): RecipeCommand => ({
  command: 'start_cooking_timer',
  properties: {
    timer_id: `${id}-${alertName}`,
    duration: minutes * MINUTE,
    cooking_func_id: id,
    adjustable_time: 30,
    timer_properties: { auto_start, adjustable: true },
    notification_category: ovenAlertCodes[alertName],
  },
});

/** A timer on the phone while the oven isn't used. */
export const coolFor = (minutes: number, id: string): RecipeCommand => ({
  command: 'start_timer',
  properties: {
    timer_id: `${id}-cool`,
    duration: minutes * MINUTE,
    adjustable_time: 60,
    timer_properties: { auto_start: false, adjustable: true },
  },
});
