import { randomUUID } from 'node:crypto';
import { answerCodes, CommandFailure, type Fields } from '../appliance.ts';
import type { Probe } from '../hub/probe.ts';
import {
  type CookSettings,
  durationOf,
  type Ending,
  endings,
  type MethodSettings,
  methods,
  ovenWarnings,
  probeStates,
  type StageName,
  type StepAlert,
  stages,
} from './tables.ts';

const LAST_CALL_SEC = 60;
const DOOR_PATIENCE_SEC = 300;
const LOCAL_CONFIRMATION_SEC = 600;
const PROBE_PATIENCE_SEC = 300;
const KEEP_WARM_SEC = 7200;
const UNKNOWN_SEC = 360_000;
const ROOM = 72;

/** Stages that end when somebody has done what they ask for. */
const needAnswer: readonly StageName[] = ['insertion', 'alert', 'removal'];

/** The settings of a cook as the oven keeps them: every method has an id. */
export function checkSettings(settings: Fields): CookSettings {
  const list = settings.cooking_methods;
  if (!Array.isArray(list) || list.length === 0 || list.length > 2) {
    throw new CommandFailure('A cook has one or two methods', answerCodes.invalidFormat);
  }
  return { ...settings, cooking_methods: list.map(checkMethod) };
}

export function checkMethod(method: Fields): MethodSettings {
  if (!Object.hasOwn(methods, String(method?.cooking_method))) {
    throw new CommandFailure('There is no such cooking method', answerCodes.invalidFormat);
  }
  for (const name of ['cooking_time', 'target_cavity_temp', 'transition_temp', 'shade_level']) {
    if (!['number', 'undefined'].includes(typeof method[name])) {
      throw new CommandFailure(`"${name}" must be a number`, answerCodes.invalidFormat);
    }
  }
  return { ...method, method_id: method.method_id || randomUUID() } as MethodSettings;
}

/** One cook in the oven, from the moment it arrives until somebody has taken the food out. */
export class OvenCook {
  readonly id: string;
  readonly #applianceSessionId = randomUUID();
  readonly #probe?: Probe;
  settings: CookSettings;
  isDoorOpen: boolean;
  #stage: StageName = 'start';
  #methodIndex = 0;
  /** In the present stage, and in the present method. */
  #stageSec = 0;
  #methodSec = 0;
  #alertIndex = 0;
  #alertSec = 0;
  #extraPatienceSec = 0;
  #doorSec = 0;
  #probeSec = 0;
  #localSec = 0;
  #beforePause: StageName = 'cooking';
  #goesByTime = false;
  #ending?: Ending;

  constructor(id: string, settings: CookSettings, isDoorOpen: boolean, probe?: Probe) {
    this.id = id;
    this.settings = settings;
    this.isDoorOpen = isDoorOpen;
    this.#probe = probe;
  }

  get stage() {
    return this.#stage;
  }

  get method(): MethodSettings {
    return this.settings.cooking_methods[this.#methodIndex] as MethodSettings;
  }

  /** How hot the oven shall be now. */
  get aim() {
    if (['preheat', 'insertion', 'cooking', 'alert'].includes(this.#stage) && !this.isDoorOpen) {
      return this.method.target_cavity_temp ?? methods[this.method.cooking_method]?.temperature ?? ROOM;
    }
    return this.#stage === 'keepWarm' ? 155 : ROOM;
  }

  /** Somebody presses Start on the oven, which also tells it that somebody is there. */
  pressStart() {
    this.#localSec = 0;
    this.#extraPatienceSec = 0;
    if (this.isDoorOpen) return;
    if (this.#stage === 'start')
      this.#enter(methods[this.method.cooking_method]?.preheats ? 'preheat' : 'cooking');
    else if (this.#stage === 'secondMethod' || this.#stage === 'paused') this.resume(false);
    else if (needAnswer.includes(this.#stage)) this.acknowledge();
  }

  pause() {
    if (!['preheat', 'cooking'].includes(this.#stage)) throw new CommandFailure('Nothing runs');
    this.#beforePause = this.#stage;
    this.#enter('paused');
  }

  resume(isRemote = true) {
    if (this.#stage === 'paused') this.#enter(this.#beforePause);
    else if (this.#stage === 'secondMethod') {
      this.#enter('cooking');
      // From afar the oven only runs on when somebody near it says so in time.
      if (isRemote) this.#localSec = LOCAL_CONFIRMATION_SEC;
    } else throw new CommandFailure('Nothing waits to go on');
  }

  skipPreheat() {
    if (this.#stage !== 'preheat' && this.#stage !== 'insertion')
      throw new CommandFailure('It does not preheat');
    this.#enter('cooking');
  }

  /** The food is in, or the alert has been heard. */
  acknowledge() {
    if (this.#stage === 'insertion') this.#enter('cooking');
    else if (this.#stage === 'alert') {
      this.#alertIndex += 1;
      this.#alertSec = 0;
      this.#enter('cooking');
    } else if (this.#stage === 'removal') this.#enter(this.settings.rest_time ? 'resting' : 'complete');
    else throw new CommandFailure('Nothing waits to be acknowledged');
  }

  wait(seconds: number) {
    this.#extraPatienceSec += seconds;
  }

  keepWarm() {
    this.#enter('keepWarm');
  }

  addTime(seconds: number) {
    if (['removal', 'complete', 'keepWarm'].includes(this.#stage)) {
      // Whoever adds time to food that is done wants it cooked on, whatever the probe says.
      this.#goesByTime = true;
      this.method.cooking_time = this.#methodSec;
      this.#enter('cooking');
    }
    this.method.cooking_time = Math.max(this.#methodSec, durationOf(this.method) + seconds);
  }

  /** The oven has seen how long the food still takes. */
  adapt(seconds: number) {
    this.method.cooking_time = Math.round(this.#methodSec) + seconds;
  }

  startMethod(id: string) {
    this.#methodIndex = this.#indexOf(id);
    this.#beginMethod();
    this.#enter('cooking');
  }

  addMethod(method: Fields, before?: string) {
    const list = [...this.settings.cooking_methods];
    if (list.length > 1) throw new CommandFailure('A cook has one or two methods');
    const index = before ? this.#indexOf(before) : list.length;
    list.splice(index, 0, checkMethod(method));
    if (index <= this.#methodIndex) this.#methodIndex += 1;
    this.settings = { ...this.settings, cooking_methods: list };
  }

  changeMethod(id: string, changes: Fields) {
    const index = this.#indexOf(id);
    const list = this.settings.cooking_methods.with(
      index,
      checkMethod({ ...this.settings.cooking_methods[index], ...changes, method_id: id }),
    );
    this.settings = { ...this.settings, cooking_methods: list };
  }

  removeMethod(id: string) {
    const index = this.#indexOf(id);
    const list = this.settings.cooking_methods.toSpliced(index, 1);
    if (list.length === 0) throw new CommandFailure('A cook has one or two methods');
    this.settings = { ...this.settings, cooking_methods: list };
    if (index < this.#methodIndex) this.#methodIndex -= 1;
    else if (index === this.#methodIndex) {
      this.#methodIndex = Math.min(index, list.length - 1);
      this.#beginMethod();
    }
  }

  /** Whoever has opened the door and closes it again has put food in, looked at it or taken it out. */
  turnDoor(isOpen: boolean) {
    const wasOpen = this.isDoorOpen;
    this.isDoorOpen = isOpen;
    this.#doorSec = 0;
    if (!wasOpen || isOpen) return;
    if (needAnswer.includes(this.#stage)) this.acknowledge();
    else if (this.#stage === 'keepWarm') this.#enter('complete');
  }

  terminate(ending: Ending) {
    this.#ending = ending;
    this.#enter('terminated');
  }

  pass(seconds: number, cavity: number) {
    if (this.#stage === 'complete' || this.#stage === 'terminated') return;
    if (this.#isHeldByDoor) {
      this.#doorSec += seconds;
      if (this.#doorSec >= DOOR_PATIENCE_SEC) this.terminate('doorOpen');
      return;
    }
    this.#stageSec += seconds;
    if (this.#localSec > 0) {
      this.#localSec = Math.max(0, this.#localSec - seconds);
      if (this.#localSec === 0) return this.terminate('nobodyConfirmed');
    }
    if (this.#patienceSec <= -LAST_CALL_SEC) {
      return this.terminate(this.#stage === 'alert' ? 'alertIgnored' : 'nobodyThere');
    }
    if (this.#stage === 'preheat' && cavity >= this.aim - 1) this.#enter('insertion');
    else if (this.#stage === 'cooking') this.#cook(seconds);
    else if (this.#stage === 'resting' && this.#stageSec >= (this.settings.rest_time ?? 0))
      this.#enter('complete');
    else if (this.#stage === 'keepWarm' && this.#stageSec >= KEEP_WARM_SEC) this.#enter('complete');
  }

  reportAppliance(cavity: number): Fields {
    const { appliance } = stages[this.#isHeldByDoor ? 'paused' : this.#stage];
    const { cooking_state_notifications: _, ...settings } = this.method;
    return {
      appliance_session_id: this.#applianceSessionId,
      state: appliance,
      state_remaining_time: this.#stageLeftSec(cavity),
      state_progress_percent: this.#percent(cavity),
      cavity_temp: Math.round(cavity),
      settings,
    };
  }

  report(cavity: number): Fields {
    const { session, reason, lastCall } = stages[this.#stage];
    const isLastCall = this.#patienceSec < 0;
    const ending = this.#ending && endings[this.#ending];
    const doorReason = this.#stage === 'start' ? 2 : 25;
    return {
      session_id: this.id,
      appliance_session_id: this.#applianceSessionId,
      state: this.#isHeldByDoor && this.#stage !== 'start' ? stages.paused.session : session,
      state_reason: ending?.reason ?? (this.#isHeldByDoor ? doorReason : isLastCall ? lastCall : reason),
      state_remaining_time: this.#stageLeftSec(cavity),
      state_progress_percent: this.#percent(cavity),
      method_id: this.method.method_id,
      settings: this.settings,
      remaining_cooking_time: this.#cookingLeftSec(),
      cooking_progress: this.#reportProgress(),
      cavity_temp: Math.round(cavity),
      temp_based: Number(this.#probe !== undefined),
      operating_error: ending?.error ?? 0,
      operating_warning: this.#warning,
      probe_status: this.#probeStatus,
      state_notification: this.#reportAlert(),
      local_ack_timer: Math.ceil(this.#localSec),
    };
  }

  get #isHeldByDoor() {
    return this.isDoorOpen && ['start', 'preheat', 'cooking'].includes(this.#stage);
  }

  get #warning() {
    if (this.#isHeldByDoor) return ovenWarnings.doorOpen;
    const isAsking = this.#patienceSec < 0 || (this.#localSec > 0 && this.#localSec <= 2 * LAST_CALL_SEC);
    return isAsking ? ovenWarnings.idle : ovenWarnings.none;
  }

  /** How long the oven still waits; below 0 it asks for the last time. */
  get #patienceSec() {
    const { patienceSec } = stages[this.#stage];
    return patienceSec === undefined
      ? Number.POSITIVE_INFINITY
      : patienceSec + this.#extraPatienceSec - this.#stageSec;
  }

  get #probeStatus() {
    if (!this.#probe) return undefined;
    if (!this.#probe.isActive) return probeStates.lost;
    if (this.#probe.fault === 'sensor') return probeStates.error;
    if (this.#probe.fault === 'overheat') return probeStates.overheat;
    return this.#probe.food ? probeStates.ok : probeStates.insertion;
  }

  get #alert(): StepAlert | undefined {
    return this.method.cooking_state_notifications?.[this.#alertIndex];
  }

  #indexOf(id: string) {
    const index = this.settings.cooking_methods.findIndex(({ method_id }) => method_id === id);
    if (index < 0) throw new CommandFailure('There is no such method');
    return index;
  }

  #enter(name: StageName) {
    this.#stage = name;
    this.#stageSec = 0;
    this.#extraPatienceSec = 0;
  }

  #beginMethod() {
    this.#methodSec = 0;
    this.#alertIndex = 0;
    this.#alertSec = 0;
  }

  #cook(seconds: number) {
    this.#methodSec += seconds;
    this.#alertSec += seconds;
    if (this.#probe && this.#probeStatus !== probeStates.ok) return this.#missProbe(seconds);
    this.#probeSec = 0;
    const alert = this.#alert;
    const limit = alert?.condition?.internal_temp?.gte;
    const isDue = alert?.timer
      ? this.#alertSec >= alert.timer
      : (this.#probe?.internal ?? 0) >= (limit ?? Infinity);
    if (alert && isDue) this.#enter('alert');
    else if (this.#isMethodOver) this.#endMethod();
  }

  /** Without readings the cook goes on for a while, and then isn't safe any more. */
  #missProbe(seconds: number) {
    this.#probeSec += seconds;
    if (this.#probeSec < PROBE_PATIENCE_SEC) return;
    const ends: Record<number, Ending> = {
      [probeStates.error]: 'probeBroken',
      [probeStates.overheat]: 'probeTooHot',
    };
    this.terminate(ends[this.#probeStatus ?? 0] ?? 'probeLost');
  }

  get #isLastMethod() {
    return this.#methodIndex === this.settings.cooking_methods.length - 1;
  }

  /** The temperature of the food that ends the method; nothing when time does. */
  get #endTemperature() {
    if (!this.#probe || this.#goesByTime) return undefined;
    const { remove_temp, target_temp } = this.settings.probe ?? {};
    return this.#isLastMethod ? remove_temp || target_temp : this.method.transition_temp;
  }

  get #isMethodOver() {
    const end = this.#endTemperature;
    return end ? (this.#probe?.internal ?? 0) >= end : this.#methodSec >= durationOf(this.method);
  }

  #endMethod() {
    if (!this.#isLastMethod) {
      this.#methodIndex += 1;
      this.#beginMethod();
      this.#enter(this.method.auto_start ? 'cooking' : 'secondMethod');
    } else if (this.settings.rest_time) this.#enter('removal');
    else this.#enter(this.settings.keep_warm ? 'keepWarm' : 'complete');
  }

  #methodLeftSec() {
    const end = this.#endTemperature;
    if (end) return this.#probe?.secondsUntil(end) ?? UNKNOWN_SEC;
    return Math.max(0, Math.ceil(durationOf(this.method) - this.#methodSec));
  }

  #cookingLeftSec() {
    const later = this.settings.cooking_methods.slice(this.#methodIndex + 1);
    const isOver = !['start', 'preheat', 'insertion', 'cooking', 'alert', 'secondMethod', 'paused'].includes(
      this.#stage,
    );
    return isOver ? 0 : later.reduce((sum, method) => sum + durationOf(method), this.#methodLeftSec());
  }

  #stageLeftSec(cavity: number): number {
    if (this.#isHeldByDoor) return DOOR_PATIENCE_SEC - Math.floor(this.#doorSec);
    if (this.#patienceSec < 0) return Math.ceil(this.#patienceSec + LAST_CALL_SEC);
    if (this.#stage === 'preheat') return Math.ceil(Math.max(0, this.aim - cavity) * 1.2);
    if (this.#stage === 'resting') return Math.ceil((this.settings.rest_time ?? 0) - this.#stageSec);
    if (this.#stage === 'keepWarm') return Math.ceil(KEEP_WARM_SEC - this.#stageSec);
    if (this.#stage === 'insertion') return Math.ceil(this.#patienceSec);
    return ['complete', 'terminated', 'removal'].includes(this.#stage) ? 0 : this.#methodLeftSec();
  }

  #percent(cavity: number) {
    if (this.#stage === 'preheat') {
      return Math.max(0, Math.min(99, Math.round(((cavity - ROOM) / (this.aim - ROOM)) * 100)));
    }
    const left = this.#stageLeftSec(cavity);
    const spent = this.#stage === 'cooking' ? this.#methodSec : this.#stageSec;
    return left + spent === 0 ? 100 : Math.round((spent / (left + spent)) * 100);
  }

  /** A pair for each method: its share of the whole cook, and how much of it is done. */
  #reportProgress() {
    const list = this.settings.cooking_methods;
    const whole = list.reduce((sum, method) => sum + durationOf(method), 0) || 1;
    const isOver = this.#cookingLeftSec() === 0;
    const doneOf = (index: number, method: MethodSettings) => {
      if (isOver || index < this.#methodIndex) return 100;
      if (index > this.#methodIndex) return 0;
      const left = this.#methodLeftSec();
      return Math.min(
        99,
        Math.round((this.#methodSec / (this.#methodSec + left || durationOf(method) || 1)) * 100),
      );
    };
    return list.map((method, index) => [
      list.length === 1 ? 100 : Math.round((durationOf(method) / whole) * 100),
      doneOf(index, method),
    ]);
  }

  #reportAlert(): Fields | null | undefined {
    if (!this.method.cooking_state_notifications?.length) return undefined;
    const alert = this.#alert;
    if (!alert) return null;
    if (this.#stage === 'alert') {
      const ack_remaining_time = Math.ceil(
        this.#patienceSec < 0 ? this.#patienceSec + LAST_CALL_SEC : this.#patienceSec,
      );
      return {
        last_notification: alert.notification_id,
        is_running: 0,
        remaining_time: 0,
        ack_remaining_time,
      };
    }
    const limit = alert.condition?.internal_temp?.gte;
    return {
      notification_id: alert.notification_id,
      is_running: Number(this.#stage === 'cooking'),
      remaining_time: alert.timer
        ? Math.max(0, Math.ceil(alert.timer - this.#alertSec))
        : ((limit && this.#probe?.secondsUntil(limit)) ?? UNKNOWN_SEC),
    };
  }
}
