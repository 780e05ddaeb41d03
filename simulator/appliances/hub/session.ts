import type { Fields } from '../appliance.ts';
import { ROOM_TEMPERATURE } from '../heat.ts';
import {
  AmbientRules,
  type Readings,
  RuleSequence,
  type TriggeredAlert,
  UNKNOWN_REMAINING_SEC,
} from './alertRules.ts';
import type { Probe } from './probe.ts';

/** Interval at which a lasting warning is repeated. */
const REPEAT_SEC = 60;

/** A cook with one probe. */
export class HubSession {
  readonly id: string;
  readonly probe: Probe;
  readonly rules = new RuleSequence();
  readonly ambientRules = new AmbientRules();
  /** What the app has sent about the cook. The hub reports it to all apps. */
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

  /**
   * A disconnected or broken probe has no readings. Then only timers can trigger an alert, and no remaining time is
   * known.
   */
  get #readings(): Readings {
    const isReadable = this.probe.isActive && this.probe.fault === undefined;
    if (!isReadable) return { internal: Number.NaN, ambient: Number.NaN, secondsUntil: () => undefined };
    const { internal, ambient, secondsUntil } = this.probe;
    return { internal, ambient, secondsUntil };
  }

  /** Advances the time. Returns the hub's events of that time. */
  pass(seconds: number): { name: string; data: Fields }[] {
    this.#elapsedSec += seconds;
    const events = [];
    this.#sinceWarningSec += seconds;
    const isRepeated = this.#warning !== 0 && this.#sinceWarningSec >= REPEAT_SEC;
    if (this.probe.warning !== this.#warning || isRepeated) {
      this.#warning = this.probe.warning;
      this.#sinceWarningSec = 0;
      events.push({ name: 'warning', data: { ...this.#sessionIds, operating_warning: this.#warning } });
    }
    const readings = this.#readings;
    // Treat the food of a docked probe as off the heat, because the probe can't be in hot food.
    const isDocked = this.probe.place === 'dock';
    const trigger = this.rules.pass(
      seconds,
      isDocked ? { ...readings, ambient: ROOM_TEMPERATURE } : readings,
    );
    if (trigger) events.push({ name: 'cooking-state', data: this.#describeTrigger(trigger) });
    for (const ambientTrigger of this.ambientRules.pass(readings, this.rules.hasReachedRemoval)) {
      events.push({
        name: 'session',
        data: { ...this.#sessionIds, triggered_notification: ambientTrigger, ...this.ambientRules.report() },
      });
    }
    return events;
  }

  report(): Fields {
    const { internal_temp, ambient_temp } = this.probe.readings();
    return {
      ...this.settings,
      ...this.#sessionIds,
      ...this.rules.report(this.#readings),
      ...this.ambientRules.report(),
      internal_temp,
      ambient_temp,
      total_elapsed_time: Math.floor(this.#elapsedSec),
      remaining_cooking_time: this.#getRemainingCookingSec(),
      operating_warning: this.#warning,
    };
  }

  get #sessionIds() {
    return { session_id: this.id, probe_address: this.probe.address };
  }

  #describeTrigger(trigger: TriggeredAlert): Fields {
    const { cooking_state_notifications: _, ...state } = this.rules.report(this.#readings);
    const { cooking_category } = this.settings;
    return { ...this.#sessionIds, cooking_category, ...state, triggered_notification: trigger };
  }

  #getRemainingCookingSec() {
    if (this.rules.hasReachedRemoval) return 0;
    const target = this.settings.target_temp;
    return (typeof target === 'number' && this.#readings.secondsUntil(target)) || UNKNOWN_REMAINING_SEC;
  }
}
