import type { Fields } from '../appliance.ts';
import { ROOM } from '../heat.ts';
import { type Readings, RuleSequence, RuleWatch, type Trigger, UNKNOWN_SEC } from './alertRules.ts';
import type { Probe } from './probe.ts';

/** A warning is said again as long as it holds. */
const REPEAT_SEC = 60;

/** One cook: a probe in a piece of food. */
export class HubSession {
  readonly id: string;
  readonly probe: Probe;
  readonly rules = new RuleSequence();
  readonly watch = new RuleWatch();
  /** What the app has said of the cook, to be told to every app. */
  settings: Fields;
  #elapsedSec = 0;
  #warning = 0;
  #sinceWarningSec = 0;

  constructor(id: string, probe: Probe, settings: Fields) {
    this.id = id;
    this.probe = probe;
    this.settings = settings;
  }

  get hasEnded() {
    return this.rules.hasEnded && Boolean(this.settings.auto_cancel);
  }

  /** A probe that isn't heard or is broken can't trigger anything, nor say how long it takes; only the rest goes on by the clock. */
  get #readings(): Readings {
    const isReadable = this.probe.isActive && this.probe.fault === undefined;
    if (!isReadable) return { internal: Number.NaN, ambient: Number.NaN, secondsUntil: () => undefined };
    const { internal, ambient, secondsUntil } = this.probe;
    return { internal, ambient, secondsUntil };
  }

  /** What has happened in this time, by the names of the hub's events. */
  pass(seconds: number): { name: string; data: Fields }[] {
    this.#elapsedSec += seconds;
    const events = [];
    this.#sinceWarningSec += seconds;
    const isRepeated = this.#warning !== 0 && this.#sinceWarningSec >= REPEAT_SEC;
    if (this.probe.warning !== this.#warning || isRepeated) {
      this.#warning = this.probe.warning;
      this.#sinceWarningSec = 0;
      events.push({ name: 'warning', data: { ...this.#identity, operating_warning: this.#warning } });
    }
    const readings = this.#readings;
    // The hub knows that a probe in its dock is in no hot food.
    const isDocked = this.probe.place === 'dock';
    const trigger = this.rules.pass(seconds, isDocked ? { ...readings, ambient: ROOM } : readings);
    if (trigger) events.push({ name: 'cooking-state', data: this.#speak(trigger) });
    for (const ambientTrigger of this.watch.pass(readings, this.rules.hasReachedRemoval)) {
      events.push({
        name: 'session',
        data: { ...this.#identity, triggered_notification: ambientTrigger, ...this.watch.report() },
      });
    }
    return events;
  }

  report(): Fields {
    const { internal_temp, ambient_temp } = this.probe.readings();
    return {
      ...this.settings,
      ...this.#identity,
      ...this.rules.report(this.#readings),
      ...this.watch.report(),
      internal_temp,
      ambient_temp,
      total_elapsed_time: Math.floor(this.#elapsedSec),
      remaining_cooking_time: this.#remainingCookingSec(),
      operating_warning: this.#warning,
    };
  }

  get #identity() {
    return { session_id: this.id, probe_address: this.probe.address };
  }

  #speak(trigger: Trigger): Fields {
    const { cooking_state_notifications: _, ...state } = this.rules.report(this.#readings);
    const { cooking_category } = this.settings;
    return { ...this.#identity, cooking_category, ...state, triggered_notification: trigger };
  }

  #remainingCookingSec() {
    if (this.rules.hasReachedRemoval) return 0;
    const target = this.settings.target_temp;
    return (typeof target === 'number' && this.#readings.secondsUntil(target)) || UNKNOWN_SEC;
  }
}
