import { Refusal } from '../frame/http.ts';
import { checkShape, type Shape, type Shaped } from '../frame/shape.ts';
import type { joinEndings } from './joinEndings.ts';
import { findNetwork } from './networks.ts';
import type { Recording } from './recording.ts';

export type Fields = Record<string, unknown>;

/** What appliances answer to commands. */
export const answerCodes = {
  ok: 0,
  incompatible: -1,
  wrongEnvironment: -2,
  notSupported: -3,
  invalidFormat: -4,
  failed: -5,
} as const;
type AnswerCode = (typeof answerCodes)[keyof typeof answerCodes];

export interface Answer {
  code: AnswerCode;
  /** Why not, for a developer who looks at the wire. */
  message?: string;
  data?: Fields;
}

/** A command that the appliance can't or won't carry out. */
export class CommandFailure extends Error {
  readonly code: AnswerCode;
  constructor(message: string, code: AnswerCode = answerCodes.failed) {
    super(message);
    this.code = code;
  }
}

/** One command: what it must carry, and what it does. Nothing else is accepted, so misspelt fields come to light. */
export interface Command<Machine> {
  /** Without one the command checks for itself. */
  shape?: Shape;
  run(machine: Machine, data: Fields): Fields | undefined;
}

export function command<Machine, S extends Shape>(
  shape: S,
  run: (machine: Machine, data: Shaped<S>) => Fields | undefined,
): Command<Machine> {
  return { shape, run: (machine, data) => run(machine, data as Shaped<S>) };
}

export function checkFields(value: unknown, shape: Shape, where: string): Fields {
  try {
    return checkShape(value, shape, where);
  } catch (error) {
    if (error instanceof Refusal) throw new CommandFailure(error.message, answerCodes.invalidFormat);
    throw error;
  }
}

/** What happens to the next command that isn't a mere question: phones ask all the time. */
export const mishaps = ['refused', 'late', 'twice', 'ignored'] as const;
export type Mishap = (typeof mishaps)[number];

/** By which appliances are asked how they are. */
const questions = ['get-state', 'state/get', 'get_object'];

const UPDATE_SEC = 60;
const RESTART_SEC = 5;

/** Later than anybody waits for most commands. */
const LATE_SEC = 7;

/** An appliance and the cloud find out after so long that they don't hear each other any more. */
const KEEP_ALIVE_SEC = 90;

/** What an appliance tells of itself, whichever way it is connected. */
export type Voice =
  /** How things are: the whole of it after a change, and what keeps changing when it is time to say it again. */
  | { type: 'state'; isWhole: boolean }
  /** Something has happened, such as an alert: a name and what belongs to it. */
  | { type: 'event'; name: string; data: Fields }
  /** The cloud or a phone reaches it now, or no longer. */
  | { type: 'reach' }
  /** A firmware update goes on, or has ended with a `status`: 0 when all went well. */
  | { type: 'firmware'; percent: number; status?: number };

/** Whose the appliance is, as the app writes it when the appliance is registered. */
export interface Owner {
  user_id?: string;
  user_name?: string;
  /** The topics of hubs and ovens lie under it. */
  cognito_id?: string;
  notification_key?: string;
}

/** How the appliance was built, and its firmware. */
interface Make {
  device_id: string;
  model_number: string;
  serial_number: string;
  hw_version: string;
  manifest_version: string;
  esp_rev: string;
  generation: number;
}

export interface Situation {
  isPluggedIn: boolean;
  isOnWifi: boolean;
  /** Its Wi-Fi leads to the cloud. Nobody notices at once when it no longer does. */
  hasInternet: boolean;
  /** Within reach of the phone's radio. */
  isInRange: boolean;
  /** It lets no other phone pair with it. */
  refusesPairing: boolean;
}

/** What an appliance is given when it is set up. */
export interface Setup {
  make: Make;
  name: string;
  owner: Owner;
  isPluggedIn: boolean;
  /** Seconds since the epoch. */
  now(): number;
  newestFirmware: string;
}

/** An appliance of the kitchen. It knows nothing of topics and radio: links carry its commands and what it tells. */
export abstract class Appliance {
  abstract readonly kind: 'hub' | 'cooker' | 'oven' | 'dehydrator';
  protected abstract readonly commands: Record<string, Command<never>>;
  make: Make;
  name: string;
  owner: Owner;
  situation: Situation;
  /** The network that it joined last. */
  ssid = 'Kitchen';
  nextCommand?: Mishap;
  nextJoin?: keyof typeof joinEndings;
  readonly now: () => number;
  /** How often the state is told without a reason. */
  reportIntervalSec = 5;
  /** How firmware updates end: 0, or the code of what goes wrong. */
  firmwareStatus = 0;
  /** How often it has forgotten everything. */
  resetCount = 0;
  /** How many files have arrived whole over the radio. */
  fileCount = 0;
  #update?: { version: string; leftSec: number };
  #offSec = 0;
  #unheardSec = 0;
  /** The temperatures of its cooks, by session id, also of those that have ended. */
  readonly recordings = new Map<string, Recording>();
  readonly #newestFirmware: string;
  readonly #listeners = new Set<(voice: Voice) => void>();
  #late: { inSec: number; answer: () => void }[] = [];
  #sinceReportSec = 0;
  #hasChanged = false;

  constructor({ make, name, owner, isPluggedIn, now, newestFirmware }: Setup) {
    this.#newestFirmware = newestFirmware;
    this.make = make;
    this.name = name;
    this.owner = owner;
    this.now = now;
    // Out of the box an appliance knows no network.
    this.situation = {
      isPluggedIn,
      isOnWifi: isPluggedIn,
      hasInternet: true,
      isInRange: true,
      refusesPairing: false,
    };
  }

  get id() {
    return this.make.device_id;
  }

  get hasNewUpdate() {
    return Number(this.make.manifest_version !== this.#newestFirmware);
  }

  get hasPower() {
    return this.situation.isPluggedIn;
  }

  get isOn() {
    return this.hasPower && this.#offSec === 0;
  }

  get isUpdating() {
    return this.#update !== undefined;
  }

  /** Reached by the cloud. */
  get isOnline() {
    return this.isOn && this.situation.isOnWifi && this.situation.hasInternet;
  }

  /** As far as it and the cloud know. */
  get isConnected() {
    return this.isOn && this.situation.isOnWifi && this.#unheardSec < KEEP_ALIVE_SEC;
  }

  /** Which network it hears, and how well. */
  get reception() {
    const { rssi, auth } = findNetwork(this.ssid) ?? {};
    return { ssid: this.ssid, rssi, auth };
  }

  listen(listener: (voice: Voice) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Plugs the appliance in or out, or takes it away from a network or a phone. */
  place(situation: Partial<Situation>) {
    const wasOn = this.isOn;
    this.situation = { ...this.situation, ...situation };
    if (wasOn && !this.isOn) this.#forget();
    if (this.situation.hasInternet) this.#unheardSec = 0;
    this.tell({ type: 'reach' });
    if (!wasOn && this.isOn) this.happen('system/startup', {});
    this.changed();
  }

  /**
   * Takes its power away for so long, also a hub's battery. Nobody is told: it is gone, and comes back without a cook, without its
   * recipe, and as cold as it got meanwhile.
   */
  cutPower(seconds: number) {
    this.#forget();
    this.#offSec = seconds;
    this.tell({ type: 'reach' });
  }

  /** Somebody sends a command over one of the links. `answer` is called once, or never. */
  take(name: string, data: Fields, answer: (answer: Answer) => void) {
    const run = () => this.#carryOut(name, data);
    if (!questions.includes(name)) this.attend(run, answer);
    else if (this.isOn) answer(attempt(run));
  }

  /** The same for a command that only one link knows. */
  attend(run: () => Fields | undefined, answer: (answer: Answer) => void) {
    const mishap = this.nextCommand;
    this.nextCommand = undefined;
    if (!this.isOn || mishap === 'ignored') return;
    const refused: Answer = { code: answerCodes.failed, message: 'Refused on purpose' };
    const given = mishap === 'refused' ? refused : attempt(run);
    if (mishap === 'late') this.#late.push({ inSec: LATE_SEC, answer: () => answer(given) });
    else answer(given);
    if (mishap === 'twice') answer(given);
  }

  /** Time passes for people, and faster for the kitchen when somebody has sped it up. */
  pass(seconds: number, speed: number) {
    for (const late of this.#late) late.inSec -= seconds;
    for (const { inSec, answer } of this.#late) if (inSec <= 0) answer();
    this.#late = this.#late.filter(({ inSec }) => inSec > 0);

    if (this.#offSec > 0) {
      this.#offSec = Math.max(0, this.#offSec - seconds);
      if (this.isOn) {
        this.tell({ type: 'reach' });
        this.happen('system/startup', {});
      }
    }
    if (!this.situation.hasInternet) {
      // An appliance that has left the cloud can't come back.
      this.#unheardSec = this.isConnected ? this.#unheardSec + seconds : KEEP_ALIVE_SEC;
      this.tell({ type: 'reach' });
    }
    this.#passUpdate(seconds);
    for (let left = seconds * speed; left > 0; left -= 1) this.live(Math.min(left, 1));
    this.#sinceReportSec += seconds;
    const isDue = this.#sinceReportSec >= (this.isBusy ? this.reportIntervalSec : 60);
    if (this.isOn && (this.#hasChanged || isDue)) this.#report();
  }

  /** Begins to install a firmware, which ends in a restart. */
  updateFirmware(version: string) {
    if (this.isBusy || this.#update) throw new CommandFailure('The appliance is busy');
    this.#update = { version, leftSec: UPDATE_SEC };
    this.tell({ type: 'firmware', percent: 0 });
    this.changed();
  }

  /** One that installs a firmware takes no cook: it would forget that as it restarts. */
  checkTakesCooks() {
    if (this.isUpdating) throw new CommandFailure('It is being updated');
  }

  restart() {
    this.happen('system/reboot', {});
    this.cutPower(RESTART_SEC);
  }

  /** As it left the factory: nobody's, without a cook or a network. It still says that it has understood. */
  reset() {
    const forget = () => {
      this.owner = {};
      this.resetCount += 1;
      this.loseRun();
      this.place({ isOnWifi: false });
    };
    this.#late.push({ inSec: 1, answer: forget });
  }

  /** The cloud keeps a cook's temperatures, as far as it hears them. */
  protected record(sessionId: string, seconds: number) {
    this.recordings.get(sessionId)?.pass(seconds, this.isOnline);
  }

  /** The state will be told when the present second is over. */
  changed() {
    this.#hasChanged = true;
  }

  happen(name: string, data: Fields) {
    this.tell({ type: 'event', name, data });
  }

  /** What the kitchen's page shows beyond what all appliances have. */
  abstract show(): Fields;

  /** Somebody in the kitchen does something to the appliance: `knobs` says what can be done. */
  handle(changes: Fields) {
    checkFields(changes, this.knobs, `change of the ${this.kind}`);
    this.turn(changes);
    this.changed();
  }

  protected abstract readonly knobs: Shape;
  protected abstract turn(changes: Fields): void;

  /** Something is going on that people follow. */
  protected abstract get isBusy(): boolean;
  protected abstract live(seconds: number): void;
  /** The power is gone, and with it what was running. */
  protected abstract loseRun(): void;

  protected tell(voice: Voice) {
    for (const listener of this.#listeners) listener(voice);
  }

  /** What it was about to answer is lost, too. */
  #forget() {
    this.#late = [];
    this.loseRun();
  }

  #report() {
    const isWhole = this.#hasChanged;
    this.#sinceReportSec = 0;
    this.#hasChanged = false;
    this.tell({ type: 'state', isWhole });
  }

  #passUpdate(seconds: number) {
    if (!this.#update || !this.isOn) return;
    this.#update.leftSec -= seconds;
    const { version, leftSec } = this.#update;
    if (leftSec > 0) {
      this.tell({ type: 'firmware', percent: Math.round((1 - leftSec / UPDATE_SEC) * 100) });
      return;
    }
    this.#update = undefined;
    if (this.firmwareStatus === 0) this.make = { ...this.make, manifest_version: version };
    this.tell({ type: 'firmware', percent: 100, status: this.firmwareStatus });
    this.changed();
    if (this.firmwareStatus === 0) this.restart();
  }

  #carryOut(name: string, data: Fields): Fields | undefined {
    const known = Object.hasOwn(this.commands, name) ? this.commands[name] : undefined;
    if (!known) throw new CommandFailure(`There is no "${name}"`, answerCodes.notSupported);
    if (known.shape) checkFields(data, known.shape, `data of "${name}"`);
    return known.run(this as never, data);
  }
}

function attempt(run: () => Fields | undefined): Answer {
  try {
    return { code: answerCodes.ok, data: run() };
  } catch (error) {
    if (error instanceof CommandFailure) return { code: error.code, message: error.message };
    throw error;
  }
}
