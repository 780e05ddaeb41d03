import { HttpError } from '../frame/http.ts';
import { checkShape, type DataShape, type ShapedData } from '../frame/shape.ts';
import { findNetwork } from './networks.ts';
import type { TemperatureRecording } from './temperatureRecording.ts';
import type { wifiJoinOutcomes } from './wifiJoinOutcomes.ts';

export type Fields = Record<string, unknown>;

/** Codes with which appliances answer commands. */
export const answerCodes = {
  ok: 0,
  incompatible: -1,
  wrongEnvironment: -2,
  notSupported: -3,
  invalidFormat: -4,
  failed: -5,
} as const;
type AnswerCode = (typeof answerCodes)[keyof typeof answerCodes];

export interface CommandAnswer {
  code: AnswerCode;
  /** Why the command failed. For developers who read the messages. */
  message?: string;
  data?: Fields;
}

export class CommandFailure extends Error {
  readonly code: AnswerCode;
  constructor(message: string, code: AnswerCode = answerCodes.failed) {
    super(message);
    this.code = code;
  }
}

/** A command and the data that it accepts. Other fields are refused, so that misspelt ones are noticed. */
export interface Command<Machine> {
  /** Fields of the data. Without a shape, `run` checks the data itself. */
  shape?: DataShape;
  run(appliance: Machine, data: Fields): Fields | undefined;
}

export function command<Machine, S extends DataShape>(
  shape: S,
  run: (appliance: Machine, data: ShapedData<S>) => Fields | undefined,
): Command<Machine> {
  return { shape, run: (appliance, data) => run(appliance, data as ShapedData<S>) };
}

export function checkFields(value: unknown, shape: DataShape, subject: string): Fields {
  try {
    return checkShape(value, shape, subject);
  } catch (error) {
    if (error instanceof HttpError) throw new CommandFailure(error.message, answerCodes.invalidFormat);
    throw error;
  }
}

/**
 * Faults that can be planned for the next command. Queries of the state don't use them up, because phones send queries
 * all the time.
 */
export const commandFaults = ['refused', 'late', 'twice', 'ignored'] as const;
export type CommandFault = (typeof commandFaults)[number];

const stateQueries = ['get-state', 'state/get', 'get_object'];

const UPDATE_SEC = 60;
const RESTART_SEC = 5;

/** Delay of an answer with the fault "late". Most commands have timed out by then. */
const LATE_RESPONSE_SEC = 7;

/** Time until an appliance and the cloud notice that their connection is dead. */
const KEEP_ALIVE_SEC = 90;

/** Something that an appliance reports, both over the cloud and over Bluetooth. */
export type ApplianceReport =
  /**
   * The appliance's state. It is complete after a change. Regular reports only contain the values that keep changing.
   */
  | { type: 'state'; isWhole: boolean }
  /** An event, such as an alert. */
  | { type: 'event'; name: string; data: Fields }
  /** The cloud or phones can reach the appliance now, or no longer can. */
  | { type: 'reach' }
  /** Progress of a firmware update. `status` is only set at the end: 0 means success. */
  | { type: 'firmware'; percent: number; status?: number };

/** The appliance's owner, as written by the app during registration. */
export interface Owner {
  user_id?: string;
  user_name?: string;
  /** The owner's identity in the cloud. Hubs and ovens use it in their topics. */
  cognito_id?: string;
  notification_key?: string;
}

interface Hardware {
  device_id: string;
  model_number: string;
  serial_number: string;
  hw_version: string;
  manifest_version: string;
  esp_rev: string;
  generation: number;
}

export interface Connectivity {
  isPluggedIn: boolean;
  isOnWifi: boolean;
  /** Whether the Wi-Fi has internet access. The appliance and the cloud notice a loss only after `KEEP_ALIVE_SEC`. */
  hasInternet: boolean;
  /** Whether phones can reach the appliance by Bluetooth. */
  isInRange: boolean;
  refusesPairing: boolean;
}

/** Data for creating an appliance. */
export interface ApplianceOptions {
  hardware: Hardware;
  name: string;
  owner: Owner;
  isPluggedIn: boolean;
  /** Current time in seconds since the epoch. */
  now(): number;
  newestFirmware: string;
}

/**
 * A simulated appliance, whichever way its messages travel. `CloudLink` and `Peripheral` pass commands to it and send
 * its reports, over the cloud and over Bluetooth.
 */
export abstract class Appliance {
  abstract readonly kind: 'hub' | 'cooker' | 'oven' | 'dehydrator';
  protected abstract readonly commands: Record<string, Command<never>>;
  hardware: Hardware;
  name: string;
  owner: Owner;
  connectivity: Connectivity;
  /** Name of the network that the appliance joined last. */
  ssid = 'Kitchen';
  nextCommand?: CommandFault;
  nextJoin?: keyof typeof wifiJoinOutcomes;
  readonly now: () => number;
  /** Interval of the regular reports while the appliance is busy. */
  reportIntervalSec = 5;
  /** Result of the next firmware updates: 0, or an error code. */
  firmwareStatus = 0;
  resetCount = 0;
  /** Number of files that were received completely over Bluetooth. */
  fileCount = 0;
  #firmwareUpdate?: { version: string; leftSec: number };
  #powerCutLeftSec = 0;
  #withoutInternetSec = 0;
  /** Temperatures of current and past cooks, by session id. */
  readonly recordings = new Map<string, TemperatureRecording>();
  readonly #newestFirmware: string;
  readonly #listeners = new Set<(report: ApplianceReport) => void>();
  #delayedActions: { inSec: number; run: () => void }[] = [];
  #sinceReportSec = 0;
  #isReportRequested = false;

  constructor({ hardware, name, owner, isPluggedIn, now, newestFirmware }: ApplianceOptions) {
    this.#newestFirmware = newestFirmware;
    this.hardware = hardware;
    this.name = name;
    this.owner = owner;
    this.now = now;
    // An appliance that is plugged in from the start is also on the Wi-Fi. A new appliance is neither.
    this.connectivity = {
      isPluggedIn,
      isOnWifi: isPluggedIn,
      hasInternet: true,
      isInRange: true,
      refusesPairing: false,
    };
  }

  get id() {
    return this.hardware.device_id;
  }

  get hasNewUpdate() {
    return Number(this.hardware.manifest_version !== this.#newestFirmware);
  }

  get hasPower() {
    return this.connectivity.isPluggedIn;
  }

  get isOn() {
    return this.hasPower && this.#powerCutLeftSec === 0;
  }

  get isUpdating() {
    return this.#firmwareUpdate !== undefined;
  }

  /** Whether the cloud can reach the appliance. */
  get isOnline() {
    return this.isOn && this.connectivity.isOnWifi && this.connectivity.hasInternet;
  }

  /**
   * Whether the appliance and the cloud still believe that they are connected. If the internet is lost, both notice
   * that only after `KEEP_ALIVE_SEC`.
   */
  get isConnected() {
    return this.isOn && this.connectivity.isOnWifi && this.#withoutInternetSec < KEEP_ALIVE_SEC;
  }

  /** Name, signal strength and security type of the Wi-Fi network. */
  get reception() {
    const { rssi, auth } = findNetwork(this.ssid) ?? {};
    return { ssid: this.ssid, rssi, auth };
  }

  listen(listener: (report: ApplianceReport) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Plugs the appliance in or unplugs it, or moves it into or out of the range of a network or phone. */
  setConnectivity(situation: Partial<Connectivity>) {
    const wasOn = this.isOn;
    this.connectivity = { ...this.connectivity, ...situation };
    if (wasOn && !this.isOn) this.#handlePowerLoss();
    if (this.connectivity.hasInternet) this.#withoutInternetSec = 0;
    this.notifyListeners({ type: 'reach' });
    if (!wasOn && this.isOn) this.sendEvent('system/startup', {});
    this.requestReport();
  }

  /**
   * Cuts the power for some seconds, even that of a hub's battery. The appliance can't report the power cut. When the
   * power is back, the appliance has lost its cook and recipe, and has cooled down.
   */
  cutPower(seconds: number) {
    this.#handlePowerLoss();
    this.#powerCutLeftSec = seconds;
    this.notifyListeners({ type: 'reach' });
  }

  /**
   * Runs a command that was received from the cloud or over Bluetooth. `nextCommand` can make the appliance answer
   * late, twice or never.
   */
  take(name: string, data: Fields, answer: (answer: CommandAnswer) => void) {
    const run = () => this.#runCommand(name, data);
    if (!stateQueries.includes(name)) this.runAndRespond(run, answer);
    else if (this.isOn) answer(attempt(run));
  }

  /**
   * Runs a command, with the planned fault if there is one. Bluetooth also uses this for commands that don't exist over
   * the cloud.
   */
  runAndRespond(run: () => Fields | undefined, answer: (answer: CommandAnswer) => void) {
    const fault = this.nextCommand;
    this.nextCommand = undefined;
    if (!this.isOn || fault === 'ignored') return;
    const refusal: CommandAnswer = { code: answerCodes.failed, message: 'Refused on purpose' };
    const response = fault === 'refused' ? refusal : attempt(run);
    if (fault === 'late')
      this.#delayedActions.push({ inSec: LATE_RESPONSE_SEC, run: () => answer(response) });
    else answer(response);
    if (fault === 'twice') answer(response);
  }

  /** Advances the time by some seconds. Cooking runs `speed` times as fast. */
  pass(seconds: number, speed: number) {
    for (const delayed of this.#delayedActions) delayed.inSec -= seconds;
    for (const { inSec, run } of this.#delayedActions) if (inSec <= 0) run();
    this.#delayedActions = this.#delayedActions.filter(({ inSec }) => inSec > 0);

    if (this.#powerCutLeftSec > 0) {
      this.#powerCutLeftSec = Math.max(0, this.#powerCutLeftSec - seconds);
      if (this.isOn) {
        this.notifyListeners({ type: 'reach' });
        this.sendEvent('system/startup', {});
      }
    }
    if (!this.connectivity.hasInternet) {
      // Count how long the connection has been dead. Once the appliance has noticed the loss, it can't reconnect
      // without internet.
      this.#withoutInternetSec = this.isConnected ? this.#withoutInternetSec + seconds : KEEP_ALIVE_SEC;
      this.notifyListeners({ type: 'reach' });
    }
    this.#advanceUpdate(seconds);
    for (let left = seconds * speed; left > 0; left -= 1) this.simulate(Math.min(left, 1));
    this.#sinceReportSec += seconds;
    const isDue = this.#sinceReportSec >= (this.isBusy ? this.reportIntervalSec : 60);
    if (this.isOn && (this.#isReportRequested || isDue)) this.#sendReport();
  }

  /** Starts a firmware update, which ends with a restart. */
  updateFirmware(version: string) {
    if (this.isBusy || this.#firmwareUpdate) throw new CommandFailure('The appliance is busy');
    this.#firmwareUpdate = { version, leftSec: UPDATE_SEC };
    this.notifyListeners({ type: 'firmware', percent: 0 });
    this.requestReport();
  }

  /** Refuses new cooks during a firmware update, because the restart would end them. */
  checkTakesCooks() {
    if (this.isUpdating) throw new CommandFailure('The appliance is being updated');
  }

  restart() {
    this.sendEvent('system/reboot', {});
    this.cutPower(RESTART_SEC);
  }

  /**
   * Resets the appliance to its factory settings: no owner, no cook, no network. That takes a second, so the appliance
   * can still answer the command.
   */
  reset() {
    const forget = () => {
      this.owner = {};
      this.resetCount += 1;
      this.abortCooks();
      this.setConnectivity({ isOnWifi: false });
    };
    this.#delayedActions.push({ inSec: 1, run: forget });
  }

  /** Records a cook's temperatures for the cloud, except those measured while the appliance is offline. */
  protected record(sessionId: string, seconds: number) {
    this.recordings.get(sessionId)?.pass(seconds, this.isOnline);
  }

  /** Requests a report. It is sent at the end of the current time step. */
  requestReport() {
    this.#isReportRequested = true;
  }

  sendEvent(name: string, data: Fields) {
    this.notifyListeners({ type: 'event', name, data });
  }

  /** Returns what the kitchen page shows about this kind of appliance, in addition to what it shows about all. */
  abstract show(): Fields;

  /** Applies what the user does at the appliance. `controls` lists what is possible. */
  handle(changes: Fields) {
    checkFields(changes, this.controls, `change of the ${this.kind}`);
    this.applyControls(changes);
    this.requestReport();
  }

  protected abstract readonly controls: DataShape;
  protected abstract applyControls(changes: Fields): void;

  /** Whether something is running that phones follow, such as a cook. */
  protected abstract get isBusy(): boolean;
  protected abstract simulate(seconds: number): void;
  /** Ends what was running, because the power is gone or the appliance was reset. */
  protected abstract abortCooks(): void;

  protected notifyListeners(report: ApplianceReport) {
    for (const listener of this.#listeners) listener(report);
  }

  /** Drops pending answers as well as the cook. */
  #handlePowerLoss() {
    this.#delayedActions = [];
    this.abortCooks();
  }

  #sendReport() {
    const isWhole = this.#isReportRequested;
    this.#sinceReportSec = 0;
    this.#isReportRequested = false;
    this.notifyListeners({ type: 'state', isWhole });
  }

  #advanceUpdate(seconds: number) {
    if (!this.#firmwareUpdate || !this.isOn) return;
    this.#firmwareUpdate.leftSec -= seconds;
    const { version, leftSec } = this.#firmwareUpdate;
    if (leftSec > 0) {
      this.notifyListeners({ type: 'firmware', percent: Math.round((1 - leftSec / UPDATE_SEC) * 100) });
      return;
    }
    this.#firmwareUpdate = undefined;
    if (this.firmwareStatus === 0) this.hardware = { ...this.hardware, manifest_version: version };
    this.notifyListeners({ type: 'firmware', percent: 100, status: this.firmwareStatus });
    this.requestReport();
    if (this.firmwareStatus === 0) this.restart();
  }

  #runCommand(name: string, data: Fields): Fields | undefined {
    const known = Object.hasOwn(this.commands, name) ? this.commands[name] : undefined;
    if (!known) throw new CommandFailure(`There is no "${name}"`, answerCodes.notSupported);
    if (known.shape) checkFields(data, known.shape, `data of "${name}"`);
    return known.run(this as never, data);
  }
}

function attempt(run: () => Fields | undefined): CommandAnswer {
  try {
    return { code: answerCodes.ok, data: run() };
  } catch (error) {
    if (error instanceof CommandFailure) return { code: error.code, message: error.message };
    throw error;
  }
}
