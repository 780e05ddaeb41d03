import type { Shaped } from '../../frame/shape.ts';
import {
  Appliance,
  answerCodes,
  type Command,
  CommandFailure,
  type Fields,
  type Setup,
} from '../appliance.ts';
import { approach, ROOM } from '../heat.ts';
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
  releaseSec,
  type Stage,
} from './programs.ts';
import { Scale } from './scale.ts';

/** The heater could make the pot this much hotter than it shall be, so that it gets there. */
const SURPLUS = 60;
const POT_INERTIA_SEC = 500;
const MAX_KEEP_WARM_SEC = 10 * 3600;
/** After a cook it says so for a while. */
const DONE_SEC = 600;
const BOILING = 212;
const SEAR = 1;
const lidWarnings: readonly number[] = [cookerWarnings.lidOff, cookerWarnings.lidNotLocked];

/**
 * `leaveRecipe` ends on the pot's display what ties it to a recipe on a phone; what cooks goes on. `reports` says whether it
 * tells all settings of a cook, only those that it was sent, or nothing that is 0.
 */
const knobs = {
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

/** Nothing goes on before somebody does something. */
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

/** A pot that takes a whole cook, waits until somebody presses Start on it, and works through the method's stages. */
export class Cooker extends Appliance {
  readonly kind: 'cooker' | 'dehydrator';
  protected readonly commands: Record<string, Command<Cooker>>;
  protected readonly knobs = knobs;
  readonly #programs: Record<number, Program>;
  cook = noCook;
  settings: Fields = { brightness: 80, temp_unit: 0, weight_unit: 0, sound_on: 1 };
  favorites: Fields[] = [];
  lid: LidState = 'locked';
  temperature = ROOM;
  readonly scale = new Scale();
  error = 0;
  warning: number = cookerWarnings.none;
  /** It belongs to a recipe that somebody follows on a phone, also while it has nothing to cook. */
  isLinked = false;
  #reports: 'all' | 'sent' | 'withoutZeros' = 'sent';
  #state: keyof typeof operatingStates = 'standby';
  /** Where a stopped cook goes on. */
  #stoppedAt?: Stage;
  #elapsedSec = 0;
  /** What had passed when somebody changed the cooking time: the new one counts from there. */
  #changedAtSec = 0;
  /** How far the last cook had come with what it did when it ended. */
  #endedAt = 0;
  #startTemperature = ROOM;

  constructor(setup: Setup, commands: Record<string, Command<Cooker>>, kind: 'cooker' | 'dehydrator') {
    super(setup);
    this.commands = commands;
    this.kind = kind;
    this.#programs = kind === 'cooker' ? cookerPrograms : dehydratorPrograms;
  }

  get state() {
    return this.#state;
  }

  /** Takes a cook. For safety it doesn't begin before somebody stands at the pot. */
  takeCook(fields: Fields) {
    if (this.isBusy) throw new CommandFailure('It is cooking already');
    this.#accept(fields);
  }

  /** A running cook makes way for one among the settings, which begins at once: somebody has started the pot. */
  replaceCook(fields: Fields) {
    const wasRunning = this.isBusy && this.#state !== 'stop';
    this.#accept(fields);
    if (wasRunning) this.#next();
  }

  changeCook(fields: Fields) {
    const wrong = findWrongField(fields);
    if (wrong) throw new CommandFailure(`"${wrong}" does not belong to a cook`, answerCodes.invalidFormat);
    const { session_id = this.cook.session_id } = fields;
    if (session_id !== this.cook.session_id) throw new CommandFailure('There is no such session');
    this.cook = { ...this.cook, ...fields };
    if (fields.cooking_time !== undefined && this.#stage === 'cooking')
      this.#changedAtSec = Math.floor(this.#elapsedSec);
    this.changed();
  }

  /** Somebody presses the button on the pot: it starts what waits, stops what runs and goes on with what stands. */
  pressStart() {
    if (this.#state === 'pending') this.#next();
    else if (this.#state === 'stop' || this.#state === 'preheatDone') this.resume();
    else if (this.isBusy) this.stop();
  }

  stop() {
    if (!this.isBusy || this.#state === 'stop') throw new CommandFailure('Nothing runs');
    this.#stoppedAt = this.#state as Stage;
    this.#state = 'stop';
    this.changed();
  }

  resume() {
    if (this.#state === 'preheatDone') return this.#next();
    if (this.#state !== 'stop' || !this.#stoppedAt) throw new CommandFailure('Nothing was stopped');
    this.#state = this.#stoppedAt;
    this.changed();
    this.#checkLid();
  }

  cancel() {
    this.#endedAt = this.#state === 'done' ? 1 : this.#progress();
    this.cook = noCook;
    this.#enter('standby');
    this.#checkLid();
  }

  /** The groups of the cooker's report. */
  reportGroups = (): Record<string, unknown> => ({
    device_info: {
      model_number: this.make.model_number,
      serial_number: this.make.serial_number,
      manifest_rev: this.make.manifest_version,
      hw_rev: this.make.hw_version,
      sw_rev: this.make.esp_rev,
      esp_rev: this.make.esp_rev,
      generation: this.make.generation,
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
    status: this.#leaveOut({
      operating_error: this.error,
      operating_warning: this.warning,
      lid_status: lidStates[this.lid],
      has_new_update: this.hasNewUpdate,
    }),
    favorites: this.favorites,
  });

  reportState(): Fields {
    const durationSec = this.#durationSec();
    const elapsed = Math.floor(this.#elapsedSec);
    const { session_id } = this.cook;
    return this.#leaveOut({
      // Without a cook it has no settings to tell, and the phones keep those that somebody is about to send.
      ...(this.#state === 'standby'
        ? { session_id }
        : { ...(this.#reports === 'all' && noSettings), ...this.cook }),
      operating_state: operatingStates[this.#state],
      gc_link: Number(this.isLinked),
      state_elapsed_time: elapsed,
      state_remaining_time: Math.max(0, durationSec - elapsed),
      state_progress_percent: Math.round(this.#progress() * 100),
    });
  }

  #leaveOut(group: Fields): Fields {
    if (this.#reports !== 'withoutZeros') return group;
    return Object.fromEntries(Object.entries(group).filter(([, value]) => value !== 0));
  }

  show = (): Fields => ({
    state: this.#state,
    lid: this.lid,
    isLinked: this.isLinked,
    temperature: Math.round(this.temperature),
    weight: this.scale.load,
    isWeighing: this.scale.isQuick,
    cook: this.reportState(),
    warning: this.warning,
    error: this.error,
  });

  protected turn(changes: Fields) {
    const { press, reports, lid, error, warning, weight } = changes as Shaped<typeof knobs>;
    if (weight !== undefined) this.scale.load = weight;
    if (press === 'start') this.pressStart();
    else if (press === 'cancel') this.cancel();
    else if (press === 'leaveRecipe') this.isLinked = false;
    if (reports !== undefined) this.#reports = reports;
    if (lid !== undefined) this.#turnLid(lid);
    if (warning !== undefined) this.warning = warning;
    if (error !== undefined) {
      this.error = error;
      if (error !== 0) this.cancel();
    }
  }

  protected get isBusy() {
    return !['standby', 'pending', 'done', 'sleep', 'error'].includes(this.#state);
  }

  protected live(seconds: number) {
    this.scale.live(seconds);
    this.#heat(seconds);
    if (waiting.includes(this.#state)) return;
    this.#elapsedSec += seconds;
    if (this.#progress() >= 1) this.#next();
  }

  protected loseRun() {
    this.cancel();
    this.#endedAt = 0;
    this.isLinked = false;
  }

  #accept(fields: Fields) {
    this.checkTakesCooks();
    const wrong = findWrongField(fields);
    if (wrong) throw new CommandFailure(`"${wrong}" does not belong to a cook`, answerCodes.invalidFormat);
    if (!Object.hasOwn(this.#programs, Number(fields.cooking_method))) {
      throw new CommandFailure('There is no such cooking method', answerCodes.invalidFormat);
    }
    this.cook = fields as Cook;
    if (fields.gc_link !== undefined) this.isLinked = fields.gc_link === 1;
    this.#enter('pending');
  }

  get #program(): Program | undefined {
    return this.#programs[this.cook.cooking_method];
  }

  /** Also of a cook that stands. */
  get #stage() {
    return this.#state === 'stop' ? this.#stoppedAt : this.#state;
  }

  get #needsLid() {
    return this.#program?.temperature === PRESSURE_TEMPERATURE && pressureStages.includes(this.#stage);
  }

  #turnLid(lid: LidState) {
    if (this.temperature > BOILING && this.#needsLid && lid !== 'locked') {
      throw new CommandFailure('The pot is under pressure');
    }
    this.lid = lid;
    this.#checkLid();
  }

  /** Pressure needs a lid that is locked. Without one the pot stops, says why, and waits for Start again. */
  #checkLid() {
    const isMissing = this.#needsLid && this.lid !== 'locked';
    if (isMissing) this.warning = this.lid === 'off' ? cookerWarnings.lidOff : cookerWarnings.lidNotLocked;
    else if (lidWarnings.includes(this.warning)) this.warning = cookerWarnings.none;
    if (isMissing && this.#state !== 'stop') this.stop();
  }

  get #aim() {
    return this.cook.target_temp || this.#program?.temperature || ROOM;
  }

  /** The stages that this cook needs, and what comes after them. */
  get #stages(): (Stage | 'done')[] {
    const { delay_time, preheat_enabled, keep_warm } = this.cook;
    const isNeeded = (stage: Stage) =>
      (stage !== 'delay' || Boolean(delay_time)) &&
      // Water must boil; a dry pot is heated first for people who want that.
      (stage !== 'preheating' || this.cook.cooking_method !== SEAR || Boolean(preheat_enabled));
    const stages = (this.#program?.stages ?? []).filter(isNeeded);
    return [...stages, ...(keep_warm && !stages.includes('keepWarm') ? ['keepWarm' as const] : []), 'done'];
  }

  #next() {
    if (this.#state === 'done') return this.cancel();
    const stages = this.#stages;
    this.#enter(stages[stages.indexOf(this.#state as Stage) + 1] ?? 'done');
    this.#checkLid();
  }

  #enter(state: keyof typeof operatingStates) {
    this.#state = state;
    this.#elapsedSec = 0;
    this.#changedAtSec = 0;
    this.#startTemperature = this.temperature;
    this.changed();
  }

  #heat(seconds: number) {
    const isHeating = ['preheating', 'preheatDone', 'buildPressure', 'cooking', 'keepWarm'].includes(
      this.#state,
    );
    const aim = this.#state === 'keepWarm' ? 150 : this.#aim;
    if (!isHeating) this.temperature = approach(this.temperature, ROOM, seconds, POT_INERTIA_SEC * 6);
    else if (this.temperature > aim)
      this.temperature = approach(this.temperature, aim, seconds, POT_INERTIA_SEC);
    else {
      this.temperature = Math.min(aim, approach(this.temperature, aim + SURPLUS, seconds, POT_INERTIA_SEC));
    }
  }

  /** How long the present state takes in all. */
  #durationSec(): number {
    const heatingSec = () => {
      const far = this.#aim + SURPLUS - this.#startTemperature;
      return Math.ceil(POT_INERTIA_SEC * Math.log(Math.max(1, far / SURPLUS)));
    };
    const durations: Partial<Record<keyof typeof operatingStates, () => number>> = {
      delay: () => this.cook.delay_time ?? 0,
      preheating: heatingSec,
      buildPressure: heatingSec,
      cooking: () => this.#changedAtSec + (this.cook.cooking_time ?? 0),
      releasePressure: () => releaseSec[this.cook.pres_release ?? 0] ?? 0,
      keepWarm: () =>
        (this.#program?.stages[0] === 'keepWarm' && this.cook.cooking_time) || MAX_KEEP_WARM_SEC,
      done: () => DONE_SEC,
      pending: () => this.cook.cooking_time ?? 0,
    };
    return (this.#stage && durations[this.#stage]?.()) ?? 0;
  }

  #progress() {
    if (this.#state === 'standby') return this.#endedAt;
    const durationSec = this.#durationSec();
    return durationSec === 0 ? Number(this.isBusy) : Math.min(1, this.#elapsedSec / durationSec);
  }
}
