import type { Shaped } from '../../frame/shape.ts';
import { Appliance, type Command, CommandFailure, type Fields, type Setup } from '../appliance.ts';
import { approach, ROOM } from '../heat.ts';
import type { Probe } from '../hub/probe.ts';
import { Recording } from '../recording.ts';
import { OvenCook } from './cook.ts';
import { checkEnds, checkSettings } from './methodRun.ts';
import { newSettings } from './settings.ts';
import { breakdowns, deviceStates, endingNames } from './tables.ts';

const HEATER = 575;
const HEATING_INERTIA_SEC = 420;
const COOLING_INERTIA_SEC = 1800;
const DOOR_INERTIA_SEC = 240;

/**
 * `ending` ends the cook badly, `error` the oven as well, until that is 0 again; `adaptedSec` is how long the oven finds that the food
 * still takes.
 */
const knobs = {
  door: ['open', 'closed', undefined],
  press: ['start', 'cancel', undefined],
  ending: [...endingNames, undefined],
  error: 'number?',
  adaptedSec: 'number?',
} as const;

/** The mini oven: it takes whole cooks, and begins when somebody presses Start on it. */
export class Oven extends Appliance {
  readonly kind = 'oven';
  protected readonly commands: Record<string, Command<Oven>>;
  protected readonly knobs = knobs;
  readonly #findProbes: () => Probe[];
  cook?: OvenCook;
  cavity = ROOM;
  isDoorOpen = false;
  error = 0;
  savedProbes: string[] = [];
  #scanLeftSec = 0;
  #heard = '';
  /** Groups of settings as the oven reports them, by name. */
  groups: Record<string, Fields> = { ...newSettings, oven_io: { racks: {} } };

  constructor(setup: Setup, commands: Record<string, Command<Oven>>, findProbes: () => Probe[]) {
    super(setup);
    this.commands = commands;
    this.#findProbes = findProbes;
  }

  start(id: string, settings: Fields) {
    this.checkTakesCooks();
    if (this.isBusy) throw new CommandFailure('It is cooking already');
    if (this.error) throw new CommandFailure('It is broken');
    const checked = checkSettings(settings);
    checkEnds(checked);
    const address = checked.probe?.probe_address;
    const probe = address
      ? this.#findProbes().find((known) => known.address === address.toLowerCase())
      : undefined;
    if (address && !probe?.isActive) throw new CommandFailure('It doesn’t hear the probe');
    this.cook = new OvenCook(id, checked, this.isDoorOpen, probe);
    if (probe) {
      probe.oven = this.id;
      this.recordings.set(id, new Recording(probe, this.now));
    }
    this.changed();
  }

  end(id: string) {
    this.findCook(id);
    this.cook = undefined;
    this.changed();
  }

  /** Commands may leave the session out, as there is only one. */
  findCook(id?: string): OvenCook {
    if (!this.cook || (id !== undefined && id !== this.cook.id)) {
      throw new CommandFailure('There is no such session');
    }
    return this.cook;
  }

  /** For this long it tells by itself which probes it hears, whenever others come or go. */
  scan(seconds: number) {
    this.#scanLeftSec = seconds;
    this.#heard = this.#nameProbes();
  }

  reportProbes = (): Fields[] =>
    this.#findProbes()
      .filter(({ isActive }) => isActive)
      .map((probe) => ({
        ...probe.report(this.now()),
        is_saved: Number(this.savedProbes.includes(probe.address)),
      }));

  #getDeviceState() {
    if (this.isUpdating) return deviceStates.updating;
    if (this.error) return deviceStates.error;
    return this.cook ? deviceStates.running : deviceStates.standby;
  }

  /** The oven's whole state: its groups stand beside what it does. */
  reportState = (isWhole: boolean): Fields => ({
    device_state: this.#getDeviceState(),
    device_error: this.error,
    appliance_session: this.cook?.reportAppliance(this.cavity) ?? {
      state: 'APPL_STATE_IDLE',
      cavity_temp: Math.round(this.cavity),
    },
    cooking_sessions: this.cook ? [this.cook.report(this.cavity)] : [],
    oven_io: { ...this.groups.oven_io, door_status: this.isDoorOpen ? 'open' : 'closed' },
    ...(isWhole && {
      ...this.groups,
      system: { ...this.groups.system, has_new_update: this.hasNewUpdate },
      oven_io: { ...this.groups.oven_io, door_status: this.isDoorOpen ? 'open' : 'closed' },
      device: { ...this.make, device_name: this.name },
      user: this.owner,
      network: { ...this.reception, ip: '192.168.1.22', connected: Number(this.isConnected) },
    }),
  });

  show = (): Fields => ({
    door: this.isDoorOpen ? 'open' : 'closed',
    /** The racks whose lights blink. They do so for a person who looks in. */
    lights: Object.entries((this.groups.oven_io?.racks ?? {}) as Record<string, Fields>)
      .filter(([, { led }]) => this.isDoorOpen && led === 'blink')
      .map(([rack]) => rack),
    stage: this.cook?.stage ?? null,
    cavity: Math.round(this.cavity),
    cook: this.cook?.report(this.cavity) ?? null,
  });

  protected turn(changes: Fields) {
    const { door, press, ending, error, adaptedSec } = changes as Shaped<typeof knobs>;
    if (door !== undefined) {
      this.isDoorOpen = door === 'open';
      this.cook?.turnDoor(this.isDoorOpen);
      this.happen('oven-io/door-status_change', { ...this.groups.oven_io, door_status: door });
    }
    if (error !== undefined) {
      this.error = error;
      const breakdown = breakdowns[error];
      if (breakdown && this.isBusy) this.cook?.terminate(breakdown);
    }
    if (press === 'start') this.cook?.pressStart();
    else if (press === 'cancel') this.cook = undefined;
    if (ending !== undefined) this.findCook().terminate(ending);
    if (adaptedSec !== undefined) this.#adapt(adaptedSec);
  }

  protected get isBusy() {
    return this.cook !== undefined && !this.cook.isClosed;
  }

  protected live(seconds: number) {
    this.#heat(seconds);
    this.#lookForProbes(seconds);
    if (!this.cook) return;
    const before = this.cook.stage;
    this.cook.pass(seconds, this.cavity);
    if (this.isBusy) this.record(this.cook.id, seconds);
    if (this.cook.stage !== before) this.changed();
    if (!this.cook.isGone) return;
    this.cook = undefined;
    this.changed();
  }

  protected loseRun() {
    this.cook = undefined;
  }

  #nameProbes = () =>
    this.reportProbes()
      .map(({ address }) => address)
      .join();

  #lookForProbes(seconds: number) {
    if (this.#scanLeftSec <= 0) return;
    this.#scanLeftSec -= seconds;
    const heard = this.#nameProbes();
    if (heard === this.#heard) return;
    this.#heard = heard;
    this.happen('probe/scan-list-changed', { probes: this.reportProbes() });
  }

  #heat(seconds: number) {
    const aim = this.cook?.aim ?? ROOM;
    if (this.isDoorOpen) this.cavity = approach(this.cavity, ROOM, seconds, DOOR_INERTIA_SEC);
    else if (this.cavity > aim) {
      this.cavity = Math.max(aim, approach(this.cavity, ROOM, seconds, COOLING_INERTIA_SEC));
    } else this.cavity = Math.min(aim, approach(this.cavity, HEATER, seconds, HEATING_INERTIA_SEC));
    for (const probe of this.#findProbes()) {
      // Food is in the oven that cooks it, or else in one that is hot, and not in another one that stands there cold.
      const isHere = probe.oven ? probe.oven === this.id : this.cavity > ROOM;
      if (probe.place === 'mini oven' && isHere) probe.surroundings = this.cavity;
    }
  }

  /** The oven has seen that the food takes longer or shorter than was planned. */
  #adapt(cookingSec: number) {
    const { run } = this.findCook();
    this.happen('cooking-session/adaptive-cook-time-change', {
      settings: run.settings,
      remaining_cooking_time: cookingSec,
    });
    run.adapt(cookingSec);
  }
}
