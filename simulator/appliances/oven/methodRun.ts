import { randomUUID } from 'node:crypto';
import { answerCodes, CommandFailure, type Fields } from '../appliance.ts';
import type { Probe } from '../hub/probe.ts';
import { type CookSettings, durationOf, type MethodSettings, methods } from './tables.ts';

/** Reported as a remaining time while the oven can't tell. */
const UNKNOWN_SEC = 360_000;

/** What a method that ends by the probe counts for beside the others. */
const PROBE_METHOD_SEC = 1800;

/** The settings of a cook as the oven keeps them: every method has an id. */
export function checkSettings(settings: Fields): CookSettings {
  const list = settings.cooking_methods;
  if (!Array.isArray(list) || list.length === 0 || list.length > 2) {
    throw new CommandFailure('A cook has one or two methods', answerCodes.invalidFormat);
  }
  return { ...settings, cooking_methods: list.map(checkMethod) };
}

/**
 * Every method of a new cook has an end: its time or shade, or what the probe then shows. A recipe may end a cook itself, when
 * its next section begins.
 */
export function checkEnds({ cooking_methods: methods, probe, type }: CookSettings) {
  const refuse = (message: string) => {
    throw new CommandFailure(message, answerCodes.invalidFormat);
  };
  const target = probe?.target_temp ?? 0;
  if (probe?.probe_address && target <= 0) refuse('A cook by a probe has a target');
  for (const [index, method] of methods.entries()) {
    const { cooking_method, transition_temp = 0 } = method;
    if (!probe?.probe_address) {
      if (durationOf(method) <= 0 && type !== 'GUIDED_COOKING') refuse(`"${cooking_method}" has no time`);
    } else if (index < methods.length - 1 && (transition_temp <= 0 || transition_temp >= target)) {
      refuse('The first method ends below the target');
    }
  }
}

/** From the least to the greatest value; temperatures are in °F. */
const ranges: Record<string, [number, number]> = {
  cooking_time: [0, 259_200],
  target_cavity_temp: [70, 500],
  transition_temp: [0, 210],
  temp_level: [0, 1],
  fan_speed: [0, 3],
  shade_level: [0, 4],
};

function checkMethod(method: Fields): MethodSettings {
  if (!Object.hasOwn(methods, String(method?.cooking_method))) {
    throw new CommandFailure('There is no such cooking method', answerCodes.invalidFormat);
  }
  for (const [name, [least, greatest]] of Object.entries(ranges)) {
    const value = method[name];
    if (value === undefined) continue;
    if (typeof value !== 'number' || !(value >= least && value <= greatest)) {
      throw new CommandFailure(`"${name}" must be from ${least} to ${greatest}`, answerCodes.invalidFormat);
    }
  }
  return { ...method, method_id: method.method_id || randomUUID() } as MethodSettings;
}

/** The one or two methods of a cook, how far the running one has come, and the alerts on its way. */
export class MethodRun {
  readonly #probe?: Probe;
  settings: CookSettings;
  #index = 0;
  /** Spent in the running method. */
  spentSec = 0;
  #alertIndex = 0;
  #alertSec = 0;
  #goesByTime = false;

  constructor(settings: CookSettings, probe?: Probe) {
    this.settings = settings;
    this.#probe = probe;
  }

  get current(): MethodSettings {
    return this.#methods[this.#index] as MethodSettings;
  }

  get alertId() {
    return this.#alert?.notification_id;
  }

  get isLast() {
    return this.#index === this.#methods.length - 1;
  }

  /** Cooks on, and says when an alert is due or the method is over. */
  pass(seconds: number): 'alert' | 'over' | undefined {
    this.spentSec += seconds;
    this.#alertSec += seconds;
    const alert = this.#alert;
    const limit = alert?.condition?.internal_temp?.gte ?? Number.POSITIVE_INFINITY;
    const isDue = alert?.timer ? this.#alertSec >= alert.timer : this.#reaches(limit);
    if (alert && isDue) return 'alert';
    const end = this.#endTemperature;
    const isOver = end ? this.#reaches(end) : this.spentSec >= this.#lengthSec;
    return isOver ? 'over' : undefined;
  }

  /** Somebody has heard the alert: the next one is on its way. */
  passAlert() {
    this.#alertIndex += 1;
    this.#alertSec = 0;
  }

  next() {
    this.#begin(this.#index + 1);
  }

  start(id: string) {
    this.#begin(this.#indexOf(id));
  }

  add(method: Fields, before?: string) {
    if (this.#methods.length > 1) throw new CommandFailure('A cook has one or two methods');
    const index = before ? this.#indexOf(before) : this.#methods.length;
    this.#methods = this.#methods.toSpliced(index, 0, checkMethod(method));
    if (index <= this.#index) this.#index += 1;
  }

  /** A person who changes the time of the method that runs means what is left of it, as the phone shows that. */
  change(id: string, changes: Fields) {
    const index = this.#indexOf(id);
    const changed = checkMethod({ ...this.#methods[index], ...changes, method_id: id });
    this.#methods = this.#methods.with(index, changed);
    if (index === this.#index && changes.cooking_time !== undefined) {
      this.#setDuration(this.spentSec + Number(changes.cooking_time));
    }
  }

  remove(id: string) {
    const index = this.#indexOf(id);
    if (this.#methods.length === 1) throw new CommandFailure('A cook has one or two methods');
    this.#methods = this.#methods.toSpliced(index, 1);
    if (index < this.#index) this.#index -= 1;
    else if (index === this.#index) this.#begin(0);
  }

  /** The next alert comes later by as much, too. */
  addTime(seconds: number) {
    this.#setDuration(durationOf(this.current) + seconds);
    this.#alertSec -= seconds;
  }

  /** Food that was done is cooked on, whatever the probe says. */
  cookOn() {
    this.#goesByTime = true;
    this.#setDuration(this.spentSec);
  }

  /** The oven has seen how long the food still takes. */
  adapt(seconds: number) {
    this.#setDuration(Math.round(this.spentSec) + seconds);
  }

  leftSec(): number {
    const end = this.#endTemperature;
    if (end) return this.#secondsUntil(end);
    return Math.min(UNKNOWN_SEC, Math.max(0, Math.ceil(this.#lengthSec - this.spentSec)));
  }

  /** With the methods that are still to come. */
  wholeLeftSec = () =>
    this.#methods.slice(this.#index + 1).reduce((sum, method) => sum + durationOf(method), this.leftSec());

  /** A pair for each method, and for the rest: its share of the whole cook, and how much of it is done. */
  reportProgress(isOver: boolean, restPercent: number) {
    const { rest_time = 0 } = this.settings;
    const lengthOf = (method: MethodSettings) => durationOf(method) || PROBE_METHOD_SEC;
    const whole = this.#methods.reduce((sum, method) => sum + lengthOf(method), rest_time);
    const all = this.spentSec + this.leftSec() || 1;
    const runningPercent = Math.min(99, Math.round((this.spentSec / all) * 100));
    const toShare = (seconds: number) => Math.round((seconds / whole) * 100);
    const pairs = this.#methods.map((method, index) => {
      const share = toShare(lengthOf(method));
      if (isOver || index < this.#index) return [share, 100];
      return [share, index === this.#index ? runningPercent : 0];
    });
    return rest_time ? [...pairs, [toShare(rest_time), restPercent]] : pairs;
  }

  /** The alert on its way, or the one that waits for somebody; null when all have sounded. */
  reportAlert(isRunning: boolean, waitingSec?: number): Fields | null | undefined {
    if (!this.current.cooking_state_notifications?.length) return undefined;
    const alert = this.#alert;
    if (!alert) return null;
    const { notification_id, timer, condition } = alert;
    if (waitingSec !== undefined) {
      const waiting = { is_running: 0, remaining_time: 0, ack_remaining_time: waitingSec };
      return { last_notification: notification_id, ...waiting };
    }
    const remaining_time = timer
      ? Math.max(0, Math.ceil(timer - this.#alertSec))
      : this.#secondsUntil(condition?.internal_temp?.gte ?? Number.POSITIVE_INFINITY);
    return { notification_id, is_running: Number(isRunning), remaining_time };
  }

  get #lengthSec() {
    const hasNoEnd = this.settings.type === 'GUIDED_COOKING' && !durationOf(this.current);
    return hasNoEnd ? Number.POSITIVE_INFINITY : durationOf(this.current);
  }

  get #methods() {
    return this.settings.cooking_methods;
  }

  set #methods(cooking_methods) {
    this.settings = { ...this.settings, cooking_methods };
  }

  get #alert() {
    return this.current.cooking_state_notifications?.[this.#alertIndex];
  }

  /** The temperature of the food that ends the method; nothing when time does. */
  get #endTemperature() {
    if (!this.#probe || this.#goesByTime) return undefined;
    const { remove_temp, target_temp } = this.settings.probe ?? {};
    return this.isLast ? remove_temp || target_temp : this.current.transition_temp;
  }

  #reaches = (temperature: number) => (this.#probe?.internal ?? 0) >= temperature;

  #secondsUntil = (temperature: number) => this.#probe?.secondsUntil(temperature) ?? UNKNOWN_SEC;

  #setDuration(seconds: number) {
    const cooking_time = Math.round(Math.max(this.spentSec, seconds));
    this.#methods = this.#methods.with(this.#index, { ...this.current, cooking_time });
  }

  #begin(index: number) {
    this.#index = index;
    this.spentSec = 0;
    this.#alertIndex = 0;
    this.#alertSec = 0;
  }

  #indexOf(id: string) {
    const index = this.#methods.findIndex(({ method_id }) => method_id === id);
    if (index < 0) throw new CommandFailure('There is no such method');
    return index;
  }
}
