import { answerCodes, CommandFailure, checkFields, type Fields } from '../appliance.ts';

/** Fields of an alert rule, as sent over the cloud. Over Bluetooth, the same fields come in a frame. */
export const ruleShape = {
  notification_id: 'text',
  notification_category: 'number?',
  description: 'text?',
  step_index: 'number?',
  reminder: 'number?',
  audio_clips: 'list?',
  condition: 'record?',
  trigger_start: 'number?',
  trigger_cancel: 'number?',
  ignore_on_start: 'boolean?',
  timer: 'number?',
  estimated_time: 'number?',
} as const;

export interface Rule {
  notification_id: string;
  notification_category?: number;
  reminder?: number;
  condition?: Condition;
  trigger_start?: number;
  trigger_cancel?: number;
  ignore_on_start?: boolean;
  timer?: number;
  [field: string]: unknown;
}

type Measure = 'internal_temp' | 'ambient_temp';
const comparisons = {
  gte: (value: number, limit: number) => value >= limit,
  gt: (value: number, limit: number) => value > limit,
  lt: (value: number, limit: number) => value < limit,
};
type Condition = Partial<Record<Measure, Partial<Record<keyof typeof comparisons, number>>>>;

/** Bits of `trigger_start`. They say what a rule waits for: a command, food off the heat or food on the heat. */
const START_ON_COMMAND = 2;
const START_OFF_HEAT = 4;
const START_ON_HEAT = 8;
const WAITS_FOR_START = START_ON_COMMAND | START_OFF_HEAT | START_ON_HEAT;
/** Bit of `trigger_cancel`: the rule ends when the food has to be taken off the heat. */
const CANCEL_ON_REMOVAL = 16;

const REMOVE_FROM_HEAT = 0;
/** Air of at least this temperature counts as heat, in °F. No room and no fridge is so hot. */
const HEAT = 122;

/** Remaining time that is reported while the hub can't estimate it. */
export const UNKNOWN_REMAINING_SEC = 360_000;

export function checkRule(value: unknown): Rule {
  const rule = checkFields(value, ruleShape, 'alert rule') as Rule;
  const limits = Object.entries(rule.condition ?? {}).flatMap(([measure, comparison]) =>
    Object.entries(comparison ?? {}).map(([name, limit]) => ({ measure, name, limit })),
  );
  const isValid = limits.every(
    ({ measure, name, limit }) =>
      ['internal_temp', 'ambient_temp'].includes(measure) &&
      Object.hasOwn(comparisons, name) &&
      typeof limit === 'number',
  );
  if (!isValid || (rule.condition && limits.length !== 1)) {
    throw new CommandFailure(
      'A condition must compare one temperature with one limit',
      answerCodes.invalidFormat,
    );
  }
  return rule;
}

export interface Readings {
  internal: number;
  ambient: number;
  secondsUntil(temperature: number): number | undefined;
}

function isMet({ condition }: Rule, { internal, ambient }: Readings): boolean {
  const [measure, comparison] = Object.entries(condition ?? {})[0] ?? [];
  const [name, limit] = Object.entries(comparison ?? {})[0] ?? [];
  if (!name || limit === undefined) return false;
  return comparisons[name as keyof typeof comparisons](
    measure === 'internal_temp' ? internal : ambient,
    limit,
  );
}

export interface TriggeredAlert {
  notification_id: string;
  is_reminder: number;
}

/**
 * The alert rules of a cook, which follow each other. Each rule waits for what `trigger_start` names. Then it runs
 * until its condition is met or its timer has run out, and sends its alert.
 */
export class RuleSequence {
  rules: Rule[] = [];
  #currentIndex = 0;
  #isRunning = false;
  #remainingSec = 0;
  #sinceTriggerSec = 0;
  #lastAmbient = 0;
  triggered?: TriggeredAlert;
  /** Whether the last rule is over. */
  hasEnded = false;

  get current(): Rule | undefined {
    return this.rules[this.#currentIndex];
  }

  add(rule: Rule) {
    const isNext = this.#currentIndex === this.rules.length || this.hasEnded;
    this.rules.push(rule);
    if (isNext) this.#enterRule(this.rules.length - 1);
  }

  change(id: string, update: Fields) {
    const index = this.#findRuleIndex(id);
    const rule = checkRule({ ...this.rules[index], ...update });
    this.rules[index] = rule;
    if (index === this.#currentIndex && update.timer !== undefined && this.#isRunning) {
      this.#remainingSec = rule.timer ?? 0;
    }
  }

  remove(id: string) {
    const index = this.#findRuleIndex(id);
    this.rules.splice(index, 1);
    if (index < this.#currentIndex) this.#currentIndex -= 1;
    else if (index === this.#currentIndex) this.#enterRule(index);
  }

  /** Starts a rule by command: the user has confirmed the alert before it. */
  start(id: string) {
    const index = this.#findRuleIndex(id);
    if (index < this.#currentIndex) throw new CommandFailure('The rule is over');
    if (index > this.#currentIndex) this.#enterRule(index);
    if (!this.hasEnded) this.#startRule();
  }

  /** Advances the time. Returns the triggered alert, if any. */
  pass(seconds: number, readings: Readings): TriggeredAlert | undefined {
    const trigger = this.#advanceRule(seconds, readings);
    this.#lastAmbient = readings.ambient;
    return trigger;
  }

  #advanceRule(seconds: number, readings: Readings): TriggeredAlert | undefined {
    const rule = this.current;
    if (!rule || this.hasEnded) return undefined;
    if (!this.#isRunning) {
      const { trigger_start: start = 0 } = rule;
      const isOnHeat = start & START_ON_HEAT && readings.ambient >= HEAT;
      // Food counts as off the heat only if the air around it is cool and isn't getting warmer. Food that was just put
      // back on the heat also has cool air around it, but that air gets warmer.
      const isCooling = readings.ambient <= this.#lastAmbient;
      const isOffHeat = start & START_OFF_HEAT && readings.ambient < HEAT && isCooling;
      if (!isOnHeat && !isOffHeat) return this.#repeatAlert(seconds);
      // Start the rule without a reminder: the user has just done what the reminder would ask for.
      this.#startRule();
      return undefined;
    }
    if (rule.condition ? !isMet(rule, readings) : !this.#hasTimerRunOut(seconds)) return undefined;
    // Send no alert for a rule without a category: that is the timer that ends a cook.
    const isSilent = rule.notification_category === undefined;
    if (!isSilent) this.triggered = { notification_id: rule.notification_id, is_reminder: 0 };
    this.#sinceTriggerSec = 0;
    if (this.#currentIndex + 1 < this.rules.length) this.#enterRule(this.#currentIndex + 1);
    else {
      this.hasEnded = true;
      this.#isRunning = false;
    }
    return isSilent ? undefined : this.triggered;
  }

  get hasReachedRemoval() {
    return this.rules
      .slice(0, this.hasEnded ? undefined : this.#currentIndex)
      .some(({ notification_category }) => notification_category === REMOVE_FROM_HEAT);
  }

  report(readings: Readings): Fields {
    const rule = this.current;
    return {
      cooking_state_notifications: this.rules,
      cooking_state_notification_id: rule?.notification_id,
      cooking_state_is_running: Number(this.#isRunning),
      remaining_time: this.#isRunning && rule ? this.#getRemainingSec(rule, readings) : 0,
      triggered_notification: this.triggered,
    };
  }

  #getRemainingSec(rule: Rule, readings: Readings) {
    if (!rule.condition) return Math.ceil(this.#remainingSec);
    return (
      readings.secondsUntil(rule.condition.internal_temp?.gte ?? Number.POSITIVE_INFINITY) ??
      UNKNOWN_REMAINING_SEC
    );
  }

  #findRuleIndex(id: string) {
    const index = this.rules.findIndex(({ notification_id }) => notification_id === id);
    if (index < 0) throw new CommandFailure('There is no such alert rule');
    return index;
  }

  #enterRule(index: number) {
    this.#currentIndex = index;
    this.hasEnded = false;
    this.#isRunning = false;
    const rule = this.current;
    if (rule && !((rule.trigger_start ?? 0) & WAITS_FOR_START)) this.#startRule();
  }

  #startRule() {
    if (this.#isRunning) return;
    this.#isRunning = true;
    this.#remainingSec = this.current?.timer ?? 0;
  }

  #hasTimerRunOut(seconds: number) {
    // A rule without a condition or timer runs until the next rule is started.
    if (!this.current?.timer) return false;
    this.#remainingSec = Math.max(0, this.#remainingSec - seconds);
    return this.#remainingSec === 0;
  }

  /** Repeats the last alert at its interval, while the user hasn't confirmed it. */
  #repeatAlert(seconds: number): TriggeredAlert | undefined {
    const last = this.rules.find(
      ({ notification_id }) => notification_id === this.triggered?.notification_id,
    );
    if (!last?.reminder) return undefined;
    this.#sinceTriggerSec += seconds;
    if (this.#sinceTriggerSec < last.reminder) return undefined;
    this.#sinceTriggerSec = 0;
    this.triggered = { notification_id: last.notification_id, is_reminder: 1 };
    return this.triggered;
  }
}

interface AmbientRule {
  rule: Rule;
  isMet: boolean;
  metCount: number;
  /**
   * Whether the rule still ignores the air temperature. Rules with `ignore_on_start` do so until the air no longer
   * meets their condition.
   */
  isIgnored: boolean;
}

/** The rules for the temperature of the air around the food. All of them run at the same time. */
export class AmbientRules {
  #ruleStates: AmbientRule[] = [];

  get rules() {
    return this.#ruleStates.map(({ rule }) => rule);
  }

  add(rule: Rule) {
    this.#ruleStates.push({ rule, isMet: false, metCount: 0, isIgnored: rule.ignore_on_start === true });
  }

  change(id: string, update: Fields) {
    const state = this.#findRuleState(id);
    state.rule = checkRule({ ...state.rule, ...update });
  }

  remove(id: string) {
    const found = this.#findRuleState(id);
    this.#ruleStates = this.#ruleStates.filter((state) => state !== found);
  }

  pass(readings: Readings, hasReachedRemoval: boolean): TriggeredAlert[] {
    return this.#ruleStates.flatMap((state) => {
      const isOver = hasReachedRemoval && ((state.rule.trigger_cancel ?? 0) & CANCEL_ON_REMOVAL) !== 0;
      const isMetNow = !isOver && isMet(state.rule, readings);
      if (!isMetNow) state.isIgnored = false;
      const isNew = isMetNow && !state.isMet && !state.isIgnored;
      state.isMet = isMetNow && !state.isIgnored;
      if (!isNew) return [];
      state.metCount += 1;
      return [{ notification_id: state.rule.notification_id, is_reminder: 0 }];
    });
  }

  report = (): Fields => ({
    session_notifications: this.rules,
    session_notification_status: this.#ruleStates.map((state) => ({
      notification_id: state.rule.notification_id,
      condition_status: Number(state.isMet),
      condition_met_count: state.metCount,
      is_running: Number(state.isMet),
    })),
  });

  #findRuleState(id: string) {
    const state = this.#ruleStates.find(({ rule }) => rule.notification_id === id);
    if (!state) throw new CommandFailure('There is no such alert rule');
    return state;
  }
}
