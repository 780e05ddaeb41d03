import { answerCodes, CommandFailure, checkFields, type Fields } from '../appliance.ts';

/** An alert rule as the hub takes it over the cloud; over the radio the same fields come in a frame. */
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

/** What a rule with these bits in `trigger_start` waits for, before it begins to work. */
const START_ON_COMMAND = 2;
const START_OFF_HEAT = 4;
const START_ON_HEAT = 8;
const START_ON_SIGN = START_ON_COMMAND | START_OFF_HEAT | START_ON_HEAT;
/** With this bit in `trigger_cancel` the rule is over when the food is to be taken off the heat. */
const CANCEL_ON_REMOVAL = 16;

const REMOVE_FROM_HEAT = 0;
/** No room and no fridge is this hot. */
const HEAT = 122;

/** Reported as a remaining time while the hub can't tell. */
export const UNKNOWN_SEC = 360_000;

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
    throw new CommandFailure('A condition is one comparison of one temperature', answerCodes.invalidFormat);
  }
  return rule;
}

/** What the rules look at. */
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

export interface Trigger {
  notification_id: string;
  is_reminder: number;
}

/**
 * The rules of a cook, one after the other. A rule stands still until what `trigger_start` names, works until its
 * condition is met or its timer has run out, speaks up, and gives way to the next.
 */
export class RuleSequence {
  rules: Rule[] = [];
  #index = 0;
  #isRunning = false;
  #remainingSec = 0;
  #sinceTriggerSec = 0;
  #lastAmbient = 0;
  triggered?: Trigger;
  /** The last rule is over. */
  hasEnded = false;

  get current(): Rule | undefined {
    return this.rules[this.#index];
  }

  add(rule: Rule) {
    const isNext = this.#index === this.rules.length || this.hasEnded;
    this.rules.push(rule);
    if (isNext) this.#enter(this.rules.length - 1);
  }

  change(id: string, update: Fields) {
    const index = this.#indexOf(id);
    const rule = checkRule({ ...this.rules[index], ...update });
    this.rules[index] = rule;
    if (index === this.#index && update.timer !== undefined && this.#isRunning) {
      this.#remainingSec = rule.timer ?? 0;
    }
  }

  remove(id: string) {
    const index = this.#indexOf(id);
    this.rules.splice(index, 1);
    if (index < this.#index) this.#index -= 1;
    else if (index === this.#index) this.#enter(index);
  }

  /** Somebody has acknowledged what a rule waits for. */
  start(id: string) {
    const index = this.#indexOf(id);
    if (index < this.#index) throw new CommandFailure('The rule is over');
    if (index > this.#index) this.#enter(index);
    if (!this.hasEnded) this.#run();
  }

  /** Gives what has been triggered, if anything. */
  pass(seconds: number, readings: Readings): Trigger | undefined {
    const trigger = this.#goOn(seconds, readings);
    this.#lastAmbient = readings.ambient;
    return trigger;
  }

  #goOn(seconds: number, readings: Readings): Trigger | undefined {
    const rule = this.current;
    if (!rule || this.hasEnded) return undefined;
    if (!this.#isRunning) {
      const { trigger_start: start = 0 } = rule;
      const isOnHeat = start & START_ON_HEAT && readings.ambient >= HEAT;
      // Food that is just back on the heat has cold air around it, too.
      const isCooling = readings.ambient <= this.#lastAmbient;
      const isOffHeat = start & START_OFF_HEAT && readings.ambient < HEAT && isCooling;
      if (!isOnHeat && !isOffHeat) return this.#remind(seconds);
      // Somebody has done what it would remind of.
      this.#run();
      return undefined;
    }
    if (rule.condition ? !isMet(rule, readings) : !this.#hasRunOut(seconds)) return undefined;
    // The timer that closes a cook has no category and says nothing.
    const isSilent = rule.notification_category === undefined;
    if (!isSilent) this.triggered = { notification_id: rule.notification_id, is_reminder: 0 };
    this.#sinceTriggerSec = 0;
    if (this.#index + 1 < this.rules.length) this.#enter(this.#index + 1);
    else {
      this.hasEnded = true;
      this.#isRunning = false;
    }
    return isSilent ? undefined : this.triggered;
  }

  get hasReachedRemoval() {
    return this.rules
      .slice(0, this.hasEnded ? undefined : this.#index)
      .some(({ notification_category }) => notification_category === REMOVE_FROM_HEAT);
  }

  report(readings: Readings): Fields {
    const rule = this.current;
    return {
      cooking_state_notifications: this.rules,
      cooking_state_notification_id: rule?.notification_id,
      cooking_state_is_running: Number(this.#isRunning),
      remaining_time: this.#isRunning && rule ? this.#remaining(rule, readings) : 0,
      triggered_notification: this.triggered,
    };
  }

  #remaining(rule: Rule, readings: Readings) {
    if (!rule.condition) return Math.ceil(this.#remainingSec);
    return (
      readings.secondsUntil(rule.condition.internal_temp?.gte ?? Number.POSITIVE_INFINITY) ?? UNKNOWN_SEC
    );
  }

  #indexOf(id: string) {
    const index = this.rules.findIndex(({ notification_id }) => notification_id === id);
    if (index < 0) throw new CommandFailure('There is no such alert rule');
    return index;
  }

  #enter(index: number) {
    this.#index = index;
    this.hasEnded = false;
    this.#isRunning = false;
    const rule = this.current;
    if (rule && !((rule.trigger_start ?? 0) & START_ON_SIGN)) this.#run();
  }

  #run() {
    if (this.#isRunning) return;
    this.#isRunning = true;
    this.#remainingSec = this.current?.timer ?? 0;
  }

  #hasRunOut(seconds: number) {
    // A rule with neither condition nor timer goes on until somebody starts the next one.
    if (!this.current?.timer) return false;
    this.#remainingSec = Math.max(0, this.#remainingSec - seconds);
    return this.#remainingSec === 0;
  }

  /** Speaks up again while nobody has acknowledged the last alert. */
  #remind(seconds: number): Trigger | undefined {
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

interface Watch {
  rule: Rule;
  isMet: boolean;
  metCount: number;
  /** It was cold when the cook began, which is nothing to warn of. */
  isIgnored: boolean;
}

/** The rules about the air around the food, which all work at the same time. */
export class RuleWatch {
  #watches: Watch[] = [];

  get rules() {
    return this.#watches.map(({ rule }) => rule);
  }

  add(rule: Rule) {
    this.#watches.push({ rule, isMet: false, metCount: 0, isIgnored: rule.ignore_on_start === true });
  }

  change(id: string, update: Fields) {
    const watch = this.#find(id);
    watch.rule = checkRule({ ...watch.rule, ...update });
  }

  remove(id: string) {
    const found = this.#find(id);
    this.#watches = this.#watches.filter((watch) => watch !== found);
  }

  pass(readings: Readings, hasReachedRemoval: boolean): Trigger[] {
    return this.#watches.flatMap((watch) => {
      const isOver = hasReachedRemoval && ((watch.rule.trigger_cancel ?? 0) & CANCEL_ON_REMOVAL) !== 0;
      const holds = !isOver && isMet(watch.rule, readings);
      if (!holds) watch.isIgnored = false;
      const isNew = holds && !watch.isMet && !watch.isIgnored;
      watch.isMet = holds && !watch.isIgnored;
      if (!isNew) return [];
      watch.metCount += 1;
      return [{ notification_id: watch.rule.notification_id, is_reminder: 0 }];
    });
  }

  report = (): Fields => ({
    session_notifications: this.rules,
    session_notification_status: this.#watches.map((watch) => ({
      notification_id: watch.rule.notification_id,
      condition_status: Number(watch.isMet),
      condition_met_count: watch.metCount,
      is_running: Number(watch.isMet),
    })),
  });

  #find(id: string) {
    const watch = this.#watches.find(({ rule }) => rule.notification_id === id);
    if (!watch) throw new CommandFailure('There is no such alert rule');
    return watch;
  }
}
