import type { ShapedData } from '../../frame/shape.ts';
import {
  Appliance,
  type ApplianceOptions,
  answerCodes,
  type Command,
  CommandFailure,
  type Fields,
} from '../appliance.ts';
import { approachTemperature, ROOM_TEMPERATURE } from '../heat.ts';
import {
  cookerPrograms,
  cookerWarnings,
  dehydratorPrograms,
  findWrongField,
  type LidState,
  lidStates,
  operatingStates,
  PRESSURE_TEMPERATURE,
  type Program,
  pressureReleaseSec,
  type Stage,
} from './programs.ts';
import { Scale } from './scale.ts';

/**
 * How far above the target temperature the heater aims, in °F. Otherwise the pot would never quite reach the target.
 */
const SURPLUS = 60;
const POT_INERTIA_SEC = 500;
const MAX_KEEP_WARM_SEC = 10 * 3600;
/** How long a finished cook is shown. */
const DONE_SEC = 600;
const BOILING = 212;
const SEAR = 1;
const lidWarnings: readonly number[] = [cookerWarnings.lidOff, cookerWarnings.lidNotLocked];

/**
 * Changes that the kitchen page and tests can make to the cooker:
 * - `press: 'leaveRecipe'` ends the cooker's link to a recipe on a phone. A running cook continues.
 * - `reports` selects which settings of a cook are reported: all, only those that were sent, or none that are 0.
 */
const controlsShape = {
  press: ['start', 'cancel', 'leaveRecipe', undefined],
  reports: ['all', 'sent', 'withoutZeros', undefined],
  lid: ['off', 'on', 'locked', undefined],
  error: 'number?',
  warning: 'number?',
  weight: 'number?',
} as const;

interface Cook extends Fields {
  session_id?: number | string;
  cooking_method: number;
  cooking_time?: number;
  delay_time?: number;
  keep_warm?: number;
  pres_release?: number;
  target_temp?: number;
  preheat_enabled?: number;
}

/** States in which the cooker waits for the user. */
const waiting: readonly (keyof typeof operatingStates)[] = ['standby', 'pending', 'stop', 'preheatDone'];

const pressureStages: readonly (string | undefined)[] = ['buildPressure', 'cooking', 'releasePressure'];

const noSettings = {
  cooking_time: 0,
  delay_time: 0,
  keep_warm: 0,
  pres_level: 0,
  pres_release: 0,
  temp_level: 0,
  target_temp: 0,
  preheat_enabled: 0,
  preheat_time: 0,
};

const noCook: Cook = { session_id: 0, category: 2, name: '', cooking_method: 0, cooking_time: 0 };

/**
 * A pressure cooker or a dehydrator. It receives a whole cook, waits until the user presses Start on it, and runs the
 * stages of the cooking method.
 */
export class Cooker extends Appliance {
  readonly kind: 'cooker' | 'dehydrator';
  protected readonly commands: Record<string, Command<Cooker>>;
  protected readonly controls = controlsShape;
  readonly #programs: Record<number, Program>;
  cook = noCook;
  settings: Fields = { brightness: 80, temp_unit: 0, weight_unit: 0, sound_on: 1 };
  favorites: Fields[] = [];
  lid: LidState = 'locked';
  temperature = ROOM_TEMPERATURE;
  readonly scale = new Scale();
  error = 0;
  warning: number = cookerWarnings.none;
  /** Whether a recipe on a phone uses the cooker, even if no cook is running. */
  isLinked = false;
  #reportedSettings: 'all' | 'sent' | 'withoutZeros' = 'sent';
  #state: keyof typeof operatingStates = 'standby';
  /** Stage in which a stopped cook resumes. */
  #stoppedStage?: Stage;
  #elapsedSec = 0;
  /** Elapsed time when the cooking time was last changed. The new cooking time counts from there. */
  #timeChangedAtSec = 0;
  /** Progress of the last cook's stage when the cook ended, from 0 to 1. */
  #lastProgress = 0;
  #startTemperature = ROOM_TEMPERATURE;

  constructor(
    setup: ApplianceOptions,
    commands: Record<string, Command<Cooker>>,
    kind: 'cooker' | 'dehydrator',
  ) {
    super(setup);
    this.commands = commands;
    this.kind = kind;
    this.#programs = kind === 'cooker' ? cookerPrograms : dehydratorPrograms;
  }

  get state() {
    return this.#state;
  }

  /** Accepts a cook. For safety, it only starts when the user presses Start on the cooker. */
  takeCook(fields: Fields) {
    if (this.isBusy) throw new CommandFailure('The appliance is already cooking');
    this.#acceptCook(fields);
  }

  /**
   * Replaces the current cook. If that was running, the new one starts at once, because the user has already pressed
   * Start.
   */
  replaceCook(fields: Fields) {
    const wasRunning = this.isBusy && this.#state !== 'stop';
    this.#acceptCook(fields);
    if (wasRunning) this.#startNextStage();
  }

  changeCook(fields: Fields) {
    const wrong = findWrongField(fields);
    if (wrong) throw new CommandFailure(`"${wrong}" does not belong to a cook`, answerCodes.invalidFormat);
    const { session_id = this.cook.session_id } = fields;
    if (session_id !== this.cook.session_id) throw new CommandFailure('There is no such session');
    this.cook = { ...this.cook, ...fields };
    if (fields.cooking_time !== undefined && this.#stage === 'cooking')
      this.#timeChangedAtSec = Math.floor(this.#elapsedSec);
    this.requestReport();
  }

  /** The cooker's Start button. It starts a waiting cook, stops a running one and resumes a stopped one. */
  pressStart() {
    if (this.#state === 'pending') this.#startNextStage();
    else if (this.#state === 'stop' || this.#state === 'preheatDone') this.resume();
    else if (this.isBusy) this.stop();
  }

  stop() {
    if (!this.isBusy || this.#state === 'stop') throw new CommandFailure('Nothing is running');
    this.#stoppedStage = this.#state as Stage;
    this.#state = 'stop';
    this.requestReport();
  }

  resume() {
    if (this.#state === 'preheatDone') return this.#startNextStage();
    if (this.#state !== 'stop' || !this.#stoppedStage) throw new CommandFailure('There is no stopped cook');
    this.#state = this.#stoppedStage;
    this.requestReport();
    this.#checkLid();
  }

  cancel() {
    this.#lastProgress = this.#state === 'done' ? 1 : this.#getProgress();
    this.cook = noCook;
    this.#enterState('standby');
    this.#checkLid();
  }

  reportGroups = (): Record<string, unknown> => ({
    device_info: {
      model_number: this.hardware.model_number,
      serial_number: this.hardware.serial_number,
      manifest_rev: this.hardware.manifest_version,
      hw_rev: this.hardware.hw_version,
      sw_rev: this.hardware.esp_rev,
      esp_rev: this.hardware.esp_rev,
      generation: this.hardware.generation,
      ssid: this.reception.ssid,
      rssi: this.reception.rssi,
      ip: '192.168.1.21',
      bssid: '02:00:00:00:00:01',
    },
    settings: {
      ...this.settings,
      user_id: this.owner.user_id,
      user_name: this.owner.user_name,
      device_name: this.name,
    },
    state: this.reportState(),
    status: this.#omitZeros({
      operating_error: this.error,
      operating_warning: this.warning,
      lid_status: lidStates[this.lid],
      has_new_update: this.hasNewUpdate,
    }),
    favorites: this.favorites,
  });

  reportState(): Fields {
    const durationSec = this.#getDurationSec();
    const elapsed = Math.floor(this.#elapsedSec);
    const { session_id } = this.cook;
    return this.#omitZeros({
      // Don't report settings if there is no cook. Otherwise phones would replace the settings that the user is just
      // choosing.
      ...(this.#state === 'standby'
        ? { session_id }
        : { ...(this.#reportedSettings === 'all' && noSettings), ...this.cook }),
      operating_state: operatingStates[this.#state],
      gc_link: Number(this.isLinked),
      state_elapsed_time: elapsed,
      state_remaining_time: Math.max(0, durationSec - elapsed),
      state_progress_percent: Math.round(this.#getProgress() * 100),
    });
  }

  #omitZeros(group: Fields): Fields {
    if (this.#reportedSettings !== 'withoutZeros') return group;
    return Object.fromEntries(Object.entries(group).filter(([, value]) => value !== 0));
  }

  show = (): Fields => ({
    state: this.#state,
    lid: this.lid,
    isLinked: this.isLinked,
    temperature: Math.round(this.temperature),
    weight: this.scale.load,
    isWeighing: this.scale.isLive,
    cook: this.reportState(),
    warning: this.warning,
    error: this.error,
  });

  protected applyControls(changes: Fields) {
    const { press, reports, lid, error, warning, weight } = changes as ShapedData<typeof controlsShape>;
    if (weight !== undefined) this.scale.load = weight;
    if (press === 'start') this.pressStart();
    else if (press === 'cancel') this.cancel();
    else if (press === 'leaveRecipe') this.isLinked = false;
    if (reports !== undefined) this.#reportedSettings = reports;
    if (lid !== undefined) this.#setLid(lid);
    if (warning !== undefined) this.warning = warning;
    if (error !== undefined) {
      this.error = error;
      if (error !== 0) this.cancel();
    }
  }

  protected get isBusy() {
    return !['standby', 'pending', 'done', 'sleep', 'error'].includes(this.#state);
  }

  protected simulate(seconds: number) {
    this.scale.simulate(seconds);
    this.#simulateHeat(seconds);
    if (waiting.includes(this.#state)) return;
    this.#elapsedSec += seconds;
    if (this.#getProgress() >= 1) this.#startNextStage();
  }

  protected abortCooks() {
    this.cancel();
    this.#lastProgress = 0;
    this.isLinked = false;
  }

  #acceptCook(fields: Fields) {
    this.checkTakesCooks();
    const wrong = findWrongField(fields);
    if (wrong) throw new CommandFailure(`"${wrong}" does not belong to a cook`, answerCodes.invalidFormat);
    if (!Object.hasOwn(this.#programs, Number(fields.cooking_method))) {
      throw new CommandFailure('There is no such cooking method', answerCodes.invalidFormat);
    }
    this.cook = fields as Cook;
    if (fields.gc_link !== undefined) this.isLinked = fields.gc_link === 1;
    this.#enterState('pending');
  }

  get #program(): Program | undefined {
    return this.#programs[this.cook.cooking_method];
  }

  /** The current stage, or that in which a stopped cook resumes. */
  get #stage() {
    return this.#state === 'stop' ? this.#stoppedStage : this.#state;
  }

  get #needsLid() {
    return this.#program?.temperature === PRESSURE_TEMPERATURE && pressureStages.includes(this.#stage);
  }

  #setLid(lid: LidState) {
    if (this.temperature > BOILING && this.#needsLid && lid !== 'locked') {
      throw new CommandFailure('The pot is under pressure');
    }
    this.lid = lid;
    this.#checkLid();
  }

  /**
   * Stops the cook with a warning if it is under pressure and the lid isn't locked. The cook then waits for Start
   * again.
   */
  #checkLid() {
    const isMissing = this.#needsLid && this.lid !== 'locked';
    if (isMissing) this.warning = this.lid === 'off' ? cookerWarnings.lidOff : cookerWarnings.lidNotLocked;
    else if (lidWarnings.includes(this.warning)) this.warning = cookerWarnings.none;
    if (isMissing && this.#state !== 'stop') this.stop();
  }

  get #targetTemperature() {
    return this.cook.target_temp || this.#program?.temperature || ROOM_TEMPERATURE;
  }

  get #neededStages(): (Stage | 'done')[] {
    const { delay_time, preheat_enabled, keep_warm } = this.cook;
    const isNeeded = (stage: Stage) =>
      (stage !== 'delay' || Boolean(delay_time)) &&
      // Searing only preheats on request. The other methods always do, because their water has to boil.
      (stage !== 'preheating' || this.cook.cooking_method !== SEAR || Boolean(preheat_enabled));
    const stages = (this.#program?.stages ?? []).filter(isNeeded);
    return [...stages, ...(keep_warm && !stages.includes('keepWarm') ? ['keepWarm' as const] : []), 'done'];
  }

  #startNextStage() {
    if (this.#state === 'done') return this.cancel();
    const stages = this.#neededStages;
    this.#enterState(stages[stages.indexOf(this.#state as Stage) + 1] ?? 'done');
    this.#checkLid();
  }

  #enterState(state: keyof typeof operatingStates) {
    this.#state = state;
    this.#elapsedSec = 0;
    this.#timeChangedAtSec = 0;
    this.#startTemperature = this.temperature;
    this.requestReport();
  }

  #simulateHeat(seconds: number) {
    const isHeating = ['preheating', 'preheatDone', 'buildPressure', 'cooking', 'keepWarm'].includes(
      this.#state,
    );
    const aim = this.#state === 'keepWarm' ? 150 : this.#targetTemperature;
    if (!isHeating)
      this.temperature = approachTemperature(
        this.temperature,
        ROOM_TEMPERATURE,
        seconds,
        POT_INERTIA_SEC * 6,
      );
    else if (this.temperature > aim)
      this.temperature = approachTemperature(this.temperature, aim, seconds, POT_INERTIA_SEC);
    else {
      this.temperature = Math.min(
        aim,
        approachTemperature(this.temperature, aim + SURPLUS, seconds, POT_INERTIA_SEC),
      );
    }
  }

  /** Total duration of the current state. */
  #getDurationSec(): number {
    const heatingSec = () => {
      const far = this.#targetTemperature + SURPLUS - this.#startTemperature;
      return Math.ceil(POT_INERTIA_SEC * Math.log(Math.max(1, far / SURPLUS)));
    };
    const durations: Partial<Record<keyof typeof operatingStates, () => number>> = {
      delay: () => this.cook.delay_time ?? 0,
      preheating: heatingSec,
      buildPressure: heatingSec,
      cooking: () => this.#timeChangedAtSec + (this.cook.cooking_time ?? 0),
      releasePressure: () => pressureReleaseSec[this.cook.pres_release ?? 0] ?? 0,
      keepWarm: () =>
        (this.#program?.stages[0] === 'keepWarm' && this.cook.cooking_time) || MAX_KEEP_WARM_SEC,
      done: () => DONE_SEC,
      pending: () => this.cook.cooking_time ?? 0,
    };
    return (this.#stage && durations[this.#stage]?.()) ?? 0;
  }

  #getProgress() {
    if (this.#state === 'standby') return this.#lastProgress;
    const durationSec = this.#getDurationSec();
    return durationSec === 0 ? Number(this.isBusy) : Math.min(1, this.#elapsedSec / durationSec);
  }
}
