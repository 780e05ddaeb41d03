import { randomUUID } from 'node:crypto';
import { answerCodes, CommandFailure, type Fields } from '../appliance.ts';
import type { Probe } from '../hub/probe.ts';
import { type CookSettings, durationOf, type MethodSettings, methods } from './tables.ts';

/** Remaining time that is reported while the oven can't estimate it. */
const UNKNOWN_SEC = 360_000;

/** Assumed duration of a method that ends at a food temperature. Used to calculate the progress of the whole cook. */
const PROBE_METHOD_SEC = 1800;

/** Checks the settings of a cook, and gives an id to methods without one. */
export function checkCookSettings(settings: Fields): CookSettings {
  const list = settings.cooking_methods;
  if (!Array.isArray(list) || list.length === 0 || list.length > 2) {
    throw new CommandFailure('A cook must have one or two methods', answerCodes.invalidFormat);
  }
  return { ...settings, cooking_methods: list.map(checkMethod) };
}

/**
 * Checks that each method of a new cook has an end: a time, a shade, or a temperature of the food. A recipe's cook may
 * have none, because the recipe can end it.
 */
export function checkMethodEnds({ cooking_methods: methods, probe, type }: CookSettings) {
  const refuse = (message: string) => {
    throw new CommandFailure(message, answerCodes.invalidFormat);
  };
  const target = probe?.target_temp ?? 0;
  if (probe?.probe_address && target <= 0) refuse('A cook with a probe needs a target temperature');
  for (const [index, method] of methods.entries()) {
    const { cooking_method, transition_temp = 0 } = method;
    if (!probe?.probe_address) {
      if (durationOf(method) <= 0 && type !== 'GUIDED_COOKING')
        refuse(`"${cooking_method}" has no cooking time`);
    } else if (index < methods.length - 1 && (transition_temp <= 0 || transition_temp >= target)) {
      refuse('The first method must end below the target temperature');
    }
  }
}

/** Lowest and highest value of each setting. Times are in seconds, temperatures in °F. */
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

/** The one or two methods of a cook, with the progress and the alerts of the current one. */
export class MethodRun {
  readonly #probe?: Probe;
  settings: CookSettings;
  #methodIndex = 0;
  /** Time spent in the current method. */
  spentSec = 0;
  #alertIndex = 0;
  /** The value of `spentSec` when the timer of the next alert started. */
  #alertStartSec = 0;
  #endsByTime = false;

  constructor(settings: CookSettings, probe?: Probe) {
    this.settings = settings;
    this.#probe = probe;
  }

  get current(): MethodSettings {
    return this.#methods[this.#methodIndex] as MethodSettings;
  }

  get alertId() {
    return this.#alert?.notification_id;
  }

  get isLast() {
    return this.#methodIndex === this.#methods.length - 1;
  }

  /** Advances the time. Returns whether an alert is due or the method is over. */
  pass(seconds: number): 'alert' | 'over' | undefined {
    this.spentSec += seconds;
    const alert = this.#alert;
    const limit = alert?.condition?.internal_temp?.gte ?? Number.POSITIVE_INFINITY;
    const isDue = alert?.timer ? this.#alertLeftSec(alert.timer) <= 0 : this.#hasFoodReached(limit);
    if (alert && isDue) return 'alert';
    const end = this.#endTemperature;
    const isOver = end ? this.#hasFoodReached(end) : this.spentSec >= this.#durationSec;
    return isOver ? 'over' : undefined;
  }

  /** Advances to the next alert, because the user has confirmed the current one. */
  confirmAlert() {
    const timer = this.#alert?.timer;
    // Start the next timer when this one was due, not when the oven noticed that. Otherwise the method could end just
    // before its last alert.
    this.#alertStartSec = timer ? this.#alertStartSec + timer : this.spentSec;
    this.#alertIndex += 1;
  }

  next() {
    this.#beginMethod(this.#methodIndex + 1);
  }

  start(id: string) {
    this.#beginMethod(this.#findMethodIndex(id));
  }

  add(method: Fields, before?: string) {
    if (this.#methods.length > 1) throw new CommandFailure('A cook must have one or two methods');
    const index = before ? this.#findMethodIndex(before) : this.#methods.length;
    this.#methods = this.#methods.toSpliced(index, 0, checkMethod(method));
    if (index <= this.#methodIndex) this.#methodIndex += 1;
  }

  /**
   * Changes a method. A new time for the current method is the remaining time, because that is what the phone shows.
   */
  change(id: string, changes: Fields) {
    const index = this.#findMethodIndex(id);
    const changed = checkMethod({ ...this.#methods[index], ...changes, method_id: id });
    this.#methods = this.#methods.with(index, changed);
    if (index === this.#methodIndex && changes.cooking_time !== undefined) {
      this.#setDuration(this.spentSec + Number(changes.cooking_time));
    }
  }

  remove(id: string) {
    const index = this.#findMethodIndex(id);
    if (this.#methods.length === 1) throw new CommandFailure('A cook must have one or two methods');
    this.#methods = this.#methods.toSpliced(index, 1);
    if (index < this.#methodIndex) this.#methodIndex -= 1;
    else if (index === this.#methodIndex) this.#beginMethod(0);
  }

  /** Changes the current method's duration. The next alert moves by the same time. */
  addTime(seconds: number) {
    this.#setDuration(durationOf(this.current) + seconds);
    this.#alertStartSec += seconds;
  }

  /** Continues to cook food that was done. From now on the method ends by time, even if a probe is in the food. */
  continueCooking() {
    this.#endsByTime = true;
    this.#setDuration(this.spentSec);
  }

  /** Sets the remaining time to the oven's own estimate. */
  setRemainingTime(seconds: number) {
    this.#setDuration(Math.round(this.spentSec) + seconds);
  }

  leftSec(): number {
    const end = this.#endTemperature;
    if (end) return this.#secondsUntil(end);
    return Math.min(UNKNOWN_SEC, Math.max(0, Math.ceil(this.#durationSec - this.spentSec)));
  }

  /** Remaining time, including the methods that follow. */
  totalLeftSec = () =>
    this.#methods
      .slice(this.#methodIndex + 1)
      .reduce((sum, method) => sum + durationOf(method), this.leftSec());

  /**
   * Returns two percentages for each method and for the rest time: its part of the whole cook's duration, and how much
   * of it is done.
   */
  reportProgress(isOver: boolean, restPercent: number) {
    const { rest_time = 0 } = this.settings;
    const lengthOf = (method: MethodSettings) => durationOf(method) || PROBE_METHOD_SEC;
    const whole = this.#methods.reduce((sum, method) => sum + lengthOf(method), rest_time);
    const all = this.spentSec + this.leftSec() || 1;
    const runningPercent = Math.min(99, Math.round((this.spentSec / all) * 100));
    const toPercent = (seconds: number) => Math.round((seconds / whole) * 100);
    const pairs = this.#methods.map((method, index) => {
      const lengthPercent = toPercent(lengthOf(method));
      if (isOver || index < this.#methodIndex) return [lengthPercent, 100];
      return [lengthPercent, index === this.#methodIndex ? runningPercent : 0];
    });
    return rest_time ? [...pairs, [toPercent(rest_time), restPercent]] : pairs;
  }

  /** The next alert, or the one that waits for the user. Null after the last one, undefined if the method has none. */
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
      ? Math.max(0, Math.ceil(this.#alertLeftSec(timer)))
      : this.#secondsUntil(condition?.internal_temp?.gte ?? Number.POSITIVE_INFINITY);
    return { notification_id, is_running: Number(isRunning), remaining_time };
  }

  get #durationSec() {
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

  /** The food's temperature at which the method ends. Undefined if it ends by time. */
  get #endTemperature() {
    if (!this.#probe || this.#endsByTime) return undefined;
    const { remove_temp, target_temp } = this.settings.probe ?? {};
    return this.isLast ? remove_temp || target_temp : this.current.transition_temp;
  }

  #alertLeftSec = (timer: number) => this.#alertStartSec + timer - this.spentSec;

  #hasFoodReached = (temperature: number) => (this.#probe?.internal ?? 0) >= temperature;

  #secondsUntil = (temperature: number) => this.#probe?.secondsUntil(temperature) ?? UNKNOWN_SEC;

  #setDuration(seconds: number) {
    const cooking_time = Math.round(Math.max(this.spentSec, seconds));
    this.#methods = this.#methods.with(this.#methodIndex, { ...this.current, cooking_time });
  }

  #beginMethod(index: number) {
    this.#methodIndex = index;
    this.spentSec = 0;
    this.#alertIndex = 0;
    this.#alertStartSec = 0;
  }

  #findMethodIndex(id: string) {
    const index = this.#methods.findIndex(({ method_id }) => method_id === id);
    if (index < 0) throw new CommandFailure('There is no such method');
    return index;
  }
}
