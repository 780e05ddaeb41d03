import { randomUUID } from 'node:crypto';
import { CommandFailure, type Fields } from '../appliance.ts';
import { ROOM_TEMPERATURE } from '../heat.ts';
import type { Probe } from '../hub/probe.ts';
import { MethodRun } from './methodRun.ts';
import {
  type CookFailure,
  type CookSettings,
  cookFailures,
  methods,
  ovenWarnings,
  probeStates,
  type StageName,
  stages,
} from './tables.ts';

const FINAL_WARNING_SEC = 60;
const DOOR_PATIENCE_SEC = 300;
const LOCAL_CONFIRMATION_SEC = 600;
const PROBE_PATIENCE_SEC = 300;
/** After this cooking time, the oven can estimate when the food is done, even if it loses the probe. */
const ESTIMATE_SEC = 120;
const KEEP_WARM_SEC = 7200;
/** How long a finished cook is shown. */
const OVER_SEC = 300;
const KEEP_WARM_TEMPERATURE = 155;

/** Stages that end when the user has done what they ask for. */
const stagesAwaitingUser: readonly StageName[] = ['insertion', 'alert', 'removal'];
const stagesPausedByDoor: readonly StageName[] = ['preheat', 'cooking'];
const hotStages: readonly StageName[] = ['preheat', 'insertion', 'cooking', 'alert'];
const closedStages: readonly StageName[] = ['complete', 'keepWarmDone', 'terminated'];
const finishedStages: readonly StageName[] = ['removal', 'resting', 'keepWarm', ...closedStages];

/** A cook that was sent to the oven, even if it hasn't started yet. */
export class OvenCook {
  readonly id: string;
  readonly run: MethodRun;
  readonly #applianceSessionId = randomUUID();
  readonly #probe?: Probe;
  #isDoorOpen: boolean;
  #stage: StageName = 'start';
  #stageSec = 0;
  #extraWaitSec = 0;
  #doorOpenSec = 0;
  #withoutProbeSec = 0;
  #confirmationLeftSec = 0;
  #totalSec = 0;
  readonly #initialTemp?: number;
  #stageBeforePause: StageName = 'cooking';
  #failure?: CookFailure;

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

  /** Whether the cook has ended. */
  get isClosed() {
    return closedStages.includes(this.#stage);
  }

  /** Whether the cook has ended long enough ago to be removed. */
  get isRemovable() {
    return this.isClosed && this.#stageSec >= OVER_SEC;
  }

  get targetTemperature() {
    if (this.#stage === 'keepWarm') return KEEP_WARM_TEMPERATURE;
    if (this.#isDoorOpen || this.#probePauseReason || !hotStages.includes(this.#stage))
      return ROOM_TEMPERATURE;
    // Turn the heat off, because the cooking time is over and the alert only asks the user to take out the food.
    if (this.#stage === 'alert' && this.run.totalLeftSec() === 0) return ROOM_TEMPERATURE;
    const { target_cavity_temp, cooking_method } = this.run.current;
    return target_cavity_temp ?? methods[cooking_method]?.temperature ?? ROOM_TEMPERATURE;
  }

  /** The oven's Start button. A press also shows that the user is at the oven. */
  pressStart() {
    this.#confirmationLeftSec = 0;
    this.#extraWaitSec = 0;
    if (this.#isDoorOpen) return;
    if (this.#stage === 'start') {
      this.#enterStage(methods[this.run.current.cooking_method]?.preheats ? 'preheat' : 'cooking');
    } else if (this.#stage === 'secondMethod' || this.#stage === 'paused') this.resume(false);
    else if (stagesAwaitingUser.includes(this.#stage)) this.acknowledge();
  }

  pause() {
    if (!['preheat', 'cooking'].includes(this.#stage)) throw new CommandFailure('Nothing is running');
    this.#stageBeforePause = this.#stage;
    this.#enterStage('paused');
  }

  resume(isRemote = true) {
    if (this.#stage === 'paused') this.#enterStage(this.#stageBeforePause);
    else if (this.#stage === 'secondMethod') {
      this.#enterStage('cooking');
      // If a phone has continued the cook, the user has to confirm that at the oven within `LOCAL_CONFIRMATION_SEC`.
      // Otherwise the cook ends.
      if (isRemote) this.#confirmationLeftSec = LOCAL_CONFIRMATION_SEC;
    } else throw new CommandFailure('There is nothing to continue');
  }

  skipPreheat() {
    if (!['preheat', 'insertion'].includes(this.#stage))
      throw new CommandFailure('The oven is not preheating');
    this.#enterStage('cooking');
  }

  /** Continues the cook after the user has put food in, taken it out or confirmed an alert. */
  acknowledge() {
    if (!stagesAwaitingUser.includes(this.#stage)) throw new CommandFailure('There is nothing to confirm');
    if (this.#stage === 'alert') this.run.confirmAlert();
    if (this.#stage !== 'removal') this.#enterStage('cooking');
    else this.#enterStage(this.run.settings.rest_time ? 'resting' : 'complete');
  }

  /** Confirms an alert by its id. Without an id, confirms that food was put in or taken out. */
  acknowledgeAlert(id?: string) {
    const waiting = this.#stage === 'alert' ? this.run.alertId : undefined;
    if (id !== waiting) throw new CommandFailure('This alert is not waiting for a confirmation');
    this.acknowledge();
  }

  wait(seconds: number) {
    this.#extraWaitSec += seconds;
  }

  keepWarm() {
    this.#enterStage('keepWarm');
  }

  addTime(seconds: number) {
    if (finishedStages.includes(this.#stage)) {
      this.run.continueCooking();
      this.#enterStage('cooking');
    }
    this.run.addTime(seconds);
  }

  startMethod(id: string) {
    this.run.start(id);
    this.#enterStage('cooking');
  }

  /**
   * Opens or closes the door. Closing it counts as a sign that the user has put food in, checked it or taken it out.
   */
  setDoorOpen(isOpen: boolean) {
    const isClosing = this.#isDoorOpen && !isOpen;
    this.#isDoorOpen = isOpen;
    this.#doorOpenSec = 0;
    if (!isClosing) return;
    if (stagesAwaitingUser.includes(this.#stage)) this.acknowledge();
    else if (this.#stage === 'keepWarm') this.#enterStage('complete');
  }

  terminate(ending: CookFailure) {
    this.#failure = ending;
    this.#enterStage('terminated');
  }

  pass(seconds: number, cavity: number) {
    this.#totalSec += seconds;
    if (this.isClosed) {
      this.#stageSec += seconds;
      return;
    }
    if (this.#isPausedByDoor) this.#doorOpenSec += seconds;
    else this.#stageSec += seconds;
    const isConfirmed = this.#confirmationLeftSec === 0;
    this.#confirmationLeftSec = Math.max(0, this.#confirmationLeftSec - seconds);

    if (this.#doorOpenSec >= DOOR_PATIENCE_SEC) this.terminate('doorOpen');
    else if (!isConfirmed && this.#confirmationLeftSec === 0) this.terminate('nobodyConfirmed');
    else if (this.#waitLeftSec <= -FINAL_WARNING_SEC) {
      this.terminate(this.#stage === 'alert' ? 'alertIgnored' : 'nobodyThere');
    } else if (!this.#isPausedByDoor) this.#advanceStage(seconds, cavity);
  }

  reportAppliance(cavity: number): Fields {
    const { appliance } = stages[this.#isPausedByDoor || this.#probePauseReason ? 'paused' : this.#stage];
    const { cooking_state_notifications: _, ...settings } = this.run.current;
    return {
      appliance_session_id: this.#applianceSessionId,
      state: appliance,
      ...this.#reportTime(cavity),
      state_elapsed_time: Math.floor(this.#stageElapsedSec),
      cavity_temp: Math.round(cavity),
      settings,
    };
  }

  report(cavity: number): Fields {
    const ending = this.#failure && cookFailures[this.#failure];
    const isOver = finishedStages.includes(this.#stage);
    return {
      session_id: this.id,
      appliance_session_id: this.#applianceSessionId,
      ...this.#reportState(),
      ...this.#reportTime(cavity),
      method_id: this.run.current.method_id,
      settings: this.run.settings,
      remaining_cooking_time: isOver ? 0 : this.run.totalLeftSec(),
      cooking_progress: this.run.reportProgress(isOver, this.#restPercent),
      cavity_temp: Math.round(cavity),
      show_target_cavity_temp: Number(
        this.#stage !== 'cooking' || Math.abs(this.targetTemperature - cavity) < 10,
      ),
      state_elapsed_time: Math.floor(this.#stageElapsedSec),
      total_elapsed_time: Math.floor(this.#totalSec),
      initial_temp: this.#initialTemp && Math.round(this.#initialTemp),
      temp_based: Number(this.#probe !== undefined),
      operating_error: ending?.error ?? 0,
      operating_warning: this.#warning,
      probe_status: this.#probeStatus,
      state_notification: this.run.reportAlert(
        this.#stage === 'cooking',
        this.#stage === 'alert' ? this.#reportedWaitSec : undefined,
      ),
      local_ack_timer: Math.ceil(this.#confirmationLeftSec),
    };
  }

  #advanceStage(seconds: number, cavity: number) {
    if (this.#stage === 'cooking') this.#advanceCooking(seconds);
    else if (this.#stage === 'preheat' && cavity >= this.targetTemperature - 1) this.#enterStage('insertion');
    else if (this.#getStageLeftSec(cavity) > 0) return;
    else if (this.#stage === 'resting') this.#enterStage('complete');
    else if (this.#stage === 'keepWarm') this.#enterStage('keepWarmDone');
  }

  #advanceCooking(seconds: number) {
    // Count how long the probe has had no valid readings. The cook continues for a while, and is then ended for safety.
    this.#withoutProbeSec =
      this.#probe && this.#probeStatus !== probeStates.ok ? this.#withoutProbeSec + seconds : 0;
    if (this.#withoutProbeSec >= PROBE_PATIENCE_SEC) {
      const { error, overheat } = probeStates;
      const ends: Record<number, CookFailure> = { [error]: 'probeBroken', [overheat]: 'probeTooHot' };
      return this.terminate(ends[this.#probeStatus ?? 0] ?? 'probeLost');
    }
    if (this.#probePauseReason) return;
    const event = this.run.pass(seconds);
    if (event === 'alert') this.#enterStage('alert');
    else if (event === 'over') this.#endMethod();
  }

  #endMethod() {
    const { rest_time, keep_warm } = this.run.settings;
    if (!this.run.isLast) {
      this.run.next();
      this.#enterStage(this.run.current.auto_start ? 'cooking' : 'secondMethod');
    } else if (rest_time) this.#enterStage('removal');
    else this.#enterStage(keep_warm ? 'keepWarm' : 'complete');
  }

  #enterStage(name: StageName) {
    this.#stage = name;
    this.#stageSec = 0;
    this.#extraWaitSec = 0;
  }

  get #isPausedByDoor() {
    return this.#isDoorOpen && stagesPausedByDoor.includes(this.#stage);
  }

  /**
   * How long the oven still waits for the user, in seconds. If it is negative, the oven asks for the last time before
   * it ends the cook.
   */
  get #waitLeftSec() {
    const { patienceSec = Number.POSITIVE_INFINITY } = stages[this.#stage];
    return patienceSec + this.#extraWaitSec - this.#stageSec;
  }

  get #reportedWaitSec() {
    return Math.ceil(this.#waitLeftSec < 0 ? this.#waitLeftSec + FINAL_WARNING_SEC : this.#waitLeftSec);
  }

  get #warning() {
    if (this.#isPausedByDoor) return ovenWarnings.doorOpen;
    const isAwaitingUser =
      this.#waitLeftSec < 0 ||
      (this.#confirmationLeftSec > 0 && this.#confirmationLeftSec <= 2 * FINAL_WARNING_SEC);
    if (isAwaitingUser) return ovenWarnings.idle;
    return this.#stage === 'cooking' && this.#probeStatus ? ovenWarnings.probe : ovenWarnings.none;
  }

  get #probeStatus() {
    if (!this.#probe) return undefined;
    if (!this.#probe.isActive) return probeStates.lost;
    if (this.#probe.fault === 'sensor') return probeStates.error;
    if (this.#probe.fault === 'overheat') return probeStates.overheat;
    return this.#probe.food ? probeStates.ok : probeStates.insertion;
  }

  /**
   * Code for why the cook waits for its probe: the probe is too hot, or was lost before the oven could estimate the
   * cooking time. Undefined if the cook isn't waiting.
   */
  get #probePauseReason() {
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
    if (this.#failure) return { state: session, state_reason: cookFailures[this.#failure].reason };
    if (this.#isPausedByDoor) return { state: stages.paused.session, state_reason: 25 };
    if (this.#probePauseReason) return { state: stages.paused.session, state_reason: this.#probePauseReason };
    // Report the open door as the reason why the cook can't start.
    if (this.#stage === 'start' && this.#isDoorOpen) return { state: session, state_reason: 2 };
    return { state: session, state_reason: this.#waitLeftSec < 0 ? lastCall : reason };
  }

  #reportTime(cavity: number) {
    const left = this.#getStageLeftSec(cavity);
    const spent = this.#stageElapsedSec;
    const heated = Math.min(
      0.99,
      Math.max(0, (cavity - ROOM_TEMPERATURE) / (this.targetTemperature - ROOM_TEMPERATURE || 1)),
    );
    const done = this.#stage === 'preheat' ? heated : spent / (left + spent || 1);
    return { state_remaining_time: left, state_progress_percent: Math.round(done * 100) };
  }

  get #stageElapsedSec() {
    return this.#stage === 'cooking' ? this.run.spentSec : this.#stageSec;
  }

  #getStageLeftSec(cavity: number): number {
    if (this.#isPausedByDoor) return DOOR_PATIENCE_SEC - Math.floor(this.#doorOpenSec);
    if (this.#probePauseReason) return PROBE_PATIENCE_SEC - Math.floor(this.#withoutProbeSec);
    if (this.#waitLeftSec < 0) return this.#reportedWaitSec;
    const left: Partial<Record<StageName, () => number>> = {
      preheat: () => Math.max(0, this.targetTemperature - cavity) * 1.2,
      insertion: () => this.#waitLeftSec,
      resting: () => (this.run.settings.rest_time ?? 0) - this.#stageSec,
      keepWarm: () => KEEP_WARM_SEC - this.#stageSec,
      keepWarmDone: () => OVER_SEC - this.#stageSec,
    };
    return Math.ceil(
      left[this.#stage]?.() ?? (finishedStages.includes(this.#stage) ? 0 : this.run.leftSec()),
    );
  }
}
