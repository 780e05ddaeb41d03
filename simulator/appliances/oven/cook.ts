import { randomUUID } from 'node:crypto';
import { CommandFailure, type Fields } from '../appliance.ts';
import { ROOM } from '../heat.ts';
import type { Probe } from '../hub/probe.ts';
import { MethodRun } from './methodRun.ts';
import {
  type CookSettings,
  type Ending,
  endings,
  methods,
  ovenWarnings,
  probeStates,
  type StageName,
  stages,
} from './tables.ts';

const LAST_CALL_SEC = 60;
const DOOR_PATIENCE_SEC = 300;
const LOCAL_CONFIRMATION_SEC = 600;
const PROBE_PATIENCE_SEC = 300;
/** After so long the oven knows without the probe how long the food takes. */
const ESTIMATE_SEC = 120;
const KEEP_WARM_SEC = 7200;
/** A finished cook is still shown for a while. */
const OVER_SEC = 300;
const KEEP_WARM_TEMPERATURE = 155;

/** Stages that end when somebody has done what they ask for. */
const needAnswer: readonly StageName[] = ['insertion', 'alert', 'removal'];
/** Stages with a closed door: an open one holds them up. */
const needDoor: readonly StageName[] = ['preheat', 'cooking'];
const areHot: readonly StageName[] = ['preheat', 'insertion', 'cooking', 'alert'];
const areClosed: readonly StageName[] = ['complete', 'keepWarmDone', 'terminated'];
const areOver: readonly StageName[] = ['removal', 'resting', 'keepWarm', ...areClosed];

/** One cook in the oven, from the moment it arrives until somebody has taken the food out. */
export class OvenCook {
  readonly id: string;
  readonly run: MethodRun;
  readonly #applianceSessionId = randomUUID();
  readonly #probe?: Probe;
  #isDoorOpen: boolean;
  #stage: StageName = 'start';
  #stageSec = 0;
  #extraPatienceSec = 0;
  #doorSec = 0;
  #probeSec = 0;
  #localSec = 0;
  #totalSec = 0;
  readonly #initialTemp?: number;
  #beforePause: StageName = 'cooking';
  #ending?: Ending;

  constructor(id: string, settings: CookSettings, isDoorOpen: boolean, probe?: Probe) {
    this.id = id;
    this.run = new MethodRun(settings, probe);
    this.#isDoorOpen = isDoorOpen;
    this.#probe = probe;
    this.#initialTemp = probe?.internal;
  }

  get stage() {
    return this.#stage;
  }

  /** Nothing goes on in it any more. */
  get isClosed() {
    return areClosed.includes(this.#stage);
  }

  /** The oven has shown its end long enough. */
  get isGone() {
    return this.isClosed && this.#stageSec >= OVER_SEC;
  }

  /** How hot the oven shall be now. */
  get aim() {
    if (this.#stage === 'keepWarm') return KEEP_WARM_TEMPERATURE;
    if (this.#isDoorOpen || this.#probeWait || !areHot.includes(this.#stage)) return ROOM;
    // Its time is over, and it only calls somebody to the food.
    if (this.#stage === 'alert' && this.run.wholeLeftSec() === 0) return ROOM;
    const { target_cavity_temp, cooking_method } = this.run.current;
    return target_cavity_temp ?? methods[cooking_method]?.temperature ?? ROOM;
  }

  /** Somebody presses Start on the oven, which also tells it that somebody is there. */
  pressStart() {
    this.#localSec = 0;
    this.#extraPatienceSec = 0;
    if (this.#isDoorOpen) return;
    if (this.#stage === 'start') {
      this.#enter(methods[this.run.current.cooking_method]?.preheats ? 'preheat' : 'cooking');
    } else if (this.#stage === 'secondMethod' || this.#stage === 'paused') this.resume(false);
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
    if (!['preheat', 'insertion'].includes(this.#stage)) throw new CommandFailure('It does not preheat');
    this.#enter('cooking');
  }

  /** The food is in or out, or the alert has been heard. */
  acknowledge() {
    if (!needAnswer.includes(this.#stage)) throw new CommandFailure('Nothing waits to be acknowledged');
    if (this.#stage === 'alert') this.run.passAlert();
    if (this.#stage !== 'removal') this.#enter('cooking');
    else this.#enter(this.run.settings.rest_time ? 'resting' : 'complete');
  }

  /** Food that is put in or taken out has no alert of its own; any other alert must be named. */
  acknowledgeAlert(id?: string) {
    const waiting = this.#stage === 'alert' ? this.run.alertId : undefined;
    if (id !== waiting) throw new CommandFailure('That alert does not wait');
    this.acknowledge();
  }

  wait(seconds: number) {
    this.#extraPatienceSec += seconds;
  }

  keepWarm() {
    this.#enter('keepWarm');
  }

  addTime(seconds: number) {
    if (areOver.includes(this.#stage)) {
      this.run.cookOn();
      this.#enter('cooking');
    }
    this.run.addTime(seconds);
  }

  startMethod(id: string) {
    this.run.start(id);
    this.#enter('cooking');
  }

  /** A person who has opened the door and closes it again has put food in, looked at it or taken it out. */
  turnDoor(isOpen: boolean) {
    const isClosing = this.#isDoorOpen && !isOpen;
    this.#isDoorOpen = isOpen;
    this.#doorSec = 0;
    if (!isClosing) return;
    if (needAnswer.includes(this.#stage)) this.acknowledge();
    else if (this.#stage === 'keepWarm') this.#enter('complete');
  }

  terminate(ending: Ending) {
    this.#ending = ending;
    this.#enter('terminated');
  }

  pass(seconds: number, cavity: number) {
    this.#totalSec += seconds;
    if (this.isClosed) {
      this.#stageSec += seconds;
      return;
    }
    if (this.#isHeldByDoor) this.#doorSec += seconds;
    else this.#stageSec += seconds;
    const isConfirmed = this.#localSec === 0;
    this.#localSec = Math.max(0, this.#localSec - seconds);

    if (this.#doorSec >= DOOR_PATIENCE_SEC) this.terminate('doorOpen');
    else if (!isConfirmed && this.#localSec === 0) this.terminate('nobodyConfirmed');
    else if (this.#patienceSec <= -LAST_CALL_SEC) {
      this.terminate(this.#stage === 'alert' ? 'alertIgnored' : 'nobodyThere');
    } else if (!this.#isHeldByDoor) this.#goOn(seconds, cavity);
  }

  reportAppliance(cavity: number): Fields {
    const { appliance } = stages[this.#isHeldByDoor || this.#probeWait ? 'paused' : this.#stage];
    const { cooking_state_notifications: _, ...settings } = this.run.current;
    return {
      appliance_session_id: this.#applianceSessionId,
      state: appliance,
      ...this.#reportTime(cavity),
      state_elapsed_time: Math.floor(this.#spentSec),
      cavity_temp: Math.round(cavity),
      settings,
    };
  }

  report(cavity: number): Fields {
    const ending = this.#ending && endings[this.#ending];
    const isOver = areOver.includes(this.#stage);
    return {
      session_id: this.id,
      appliance_session_id: this.#applianceSessionId,
      ...this.#reportState(),
      ...this.#reportTime(cavity),
      method_id: this.run.current.method_id,
      settings: this.run.settings,
      remaining_cooking_time: isOver ? 0 : this.run.wholeLeftSec(),
      cooking_progress: this.run.reportProgress(isOver, this.#restPercent),
      cavity_temp: Math.round(cavity),
      show_target_cavity_temp: Number(this.#stage !== 'cooking' || Math.abs(this.aim - cavity) < 10),
      state_elapsed_time: Math.floor(this.#spentSec),
      total_elapsed_time: Math.floor(this.#totalSec),
      initial_temp: this.#initialTemp && Math.round(this.#initialTemp),
      temp_based: Number(this.#probe !== undefined),
      operating_error: ending?.error ?? 0,
      operating_warning: this.#warning,
      probe_status: this.#probeStatus,
      state_notification: this.run.reportAlert(
        this.#stage === 'cooking',
        this.#stage === 'alert' ? this.#waitingSec : undefined,
      ),
      local_ack_timer: Math.ceil(this.#localSec),
    };
  }

  #goOn(seconds: number, cavity: number) {
    if (this.#stage === 'cooking') this.#cook(seconds);
    else if (this.#stage === 'preheat' && cavity >= this.aim - 1) this.#enter('insertion');
    else if (this.#stageLeftSec(cavity) > 0) return;
    else if (this.#stage === 'resting') this.#enter('complete');
    else if (this.#stage === 'keepWarm') this.#enter('keepWarmDone');
  }

  #cook(seconds: number) {
    // Without readings the cook goes on for a while, and then isn't safe any more.
    this.#probeSec = this.#probe && this.#probeStatus !== probeStates.ok ? this.#probeSec + seconds : 0;
    if (this.#probeSec >= PROBE_PATIENCE_SEC) {
      const { error, overheat } = probeStates;
      const ends: Record<number, Ending> = { [error]: 'probeBroken', [overheat]: 'probeTooHot' };
      return this.terminate(ends[this.#probeStatus ?? 0] ?? 'probeLost');
    }
    if (this.#probeWait) return;
    const event = this.run.pass(seconds);
    if (event === 'alert') this.#enter('alert');
    else if (event === 'over') this.#endMethod();
  }

  #endMethod() {
    const { rest_time, keep_warm } = this.run.settings;
    if (!this.run.isLast) {
      this.run.next();
      this.#enter(this.run.current.auto_start ? 'cooking' : 'secondMethod');
    } else if (rest_time) this.#enter('removal');
    else this.#enter(keep_warm ? 'keepWarm' : 'complete');
  }

  #enter(name: StageName) {
    this.#stage = name;
    this.#stageSec = 0;
    this.#extraPatienceSec = 0;
  }

  get #isHeldByDoor() {
    return this.#isDoorOpen && needDoor.includes(this.#stage);
  }

  /** How long the oven still waits; below 0 it asks for the last time. */
  get #patienceSec() {
    const { patienceSec = Number.POSITIVE_INFINITY } = stages[this.#stage];
    return patienceSec + this.#extraPatienceSec - this.#stageSec;
  }

  get #waitingSec() {
    return Math.ceil(this.#patienceSec < 0 ? this.#patienceSec + LAST_CALL_SEC : this.#patienceSec);
  }

  get #warning() {
    if (this.#isHeldByDoor) return ovenWarnings.doorOpen;
    const isAsking = this.#patienceSec < 0 || (this.#localSec > 0 && this.#localSec <= 2 * LAST_CALL_SEC);
    if (isAsking) return ovenWarnings.idle;
    return this.#stage === 'cooking' && this.#probeStatus ? ovenWarnings.probe : ovenWarnings.none;
  }

  get #probeStatus() {
    if (!this.#probe) return undefined;
    if (!this.#probe.isActive) return probeStates.lost;
    if (this.#probe.fault === 'sensor') return probeStates.error;
    if (this.#probe.fault === 'overheat') return probeStates.overheat;
    return this.#probe.food ? probeStates.ok : probeStates.insertion;
  }

  /** Why the cook waits for its probe: it is too hot, or was lost before the oven could do without it. */
  get #probeWait() {
    if (this.#stage !== 'cooking') return undefined;
    if (this.#probeStatus === probeStates.overheat) return 19;
    const isNeeded = this.run.spentSec < ESTIMATE_SEC;
    return this.#probeStatus === probeStates.lost && isNeeded ? 15 : undefined;
  }

  get #restPercent() {
    if (this.#stage !== 'resting') return this.isClosed || this.#stage === 'keepWarm' ? 100 : 0;
    return Math.min(99, Math.round((this.#stageSec / (this.run.settings.rest_time || 1)) * 100));
  }

  #reportState() {
    const { session, reason, lastCall } = stages[this.#stage];
    if (this.#ending) return { state: session, state_reason: endings[this.#ending].reason };
    if (this.#isHeldByDoor) return { state: stages.paused.session, state_reason: 25 };
    if (this.#probeWait) return { state: stages.paused.session, state_reason: this.#probeWait };
    // Nothing has begun that an open door could interrupt.
    if (this.#stage === 'start' && this.#isDoorOpen) return { state: session, state_reason: 2 };
    return { state: session, state_reason: this.#patienceSec < 0 ? lastCall : reason };
  }

  #reportTime(cavity: number) {
    const left = this.#stageLeftSec(cavity);
    const spent = this.#spentSec;
    const heated = Math.min(0.99, Math.max(0, (cavity - ROOM) / (this.aim - ROOM || 1)));
    const done = this.#stage === 'preheat' ? heated : spent / (left + spent || 1);
    return { state_remaining_time: left, state_progress_percent: Math.round(done * 100) };
  }

  get #spentSec() {
    return this.#stage === 'cooking' ? this.run.spentSec : this.#stageSec;
  }

  #stageLeftSec(cavity: number): number {
    if (this.#isHeldByDoor) return DOOR_PATIENCE_SEC - Math.floor(this.#doorSec);
    if (this.#probeWait) return PROBE_PATIENCE_SEC - Math.floor(this.#probeSec);
    if (this.#patienceSec < 0) return this.#waitingSec;
    const left: Partial<Record<StageName, () => number>> = {
      preheat: () => Math.max(0, this.aim - cavity) * 1.2,
      insertion: () => this.#patienceSec,
      resting: () => (this.run.settings.rest_time ?? 0) - this.#stageSec,
      keepWarm: () => KEEP_WARM_SEC - this.#stageSec,
      keepWarmDone: () => OVER_SEC - this.#stageSec,
    };
    return Math.ceil(left[this.#stage]?.() ?? (areOver.includes(this.#stage) ? 0 : this.run.leftSec()));
  }
}
