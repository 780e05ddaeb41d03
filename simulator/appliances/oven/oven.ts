import type { ShapedData } from '../../frame/shape.ts';
import { Appliance, type ApplianceOptions, type Command, CommandFailure, type Fields } from '../appliance.ts';
import { approachTemperature, ROOM_TEMPERATURE } from '../heat.ts';
import type { Probe } from '../hub/probe.ts';
import { TemperatureRecording } from '../temperatureRecording.ts';
import { OvenCook } from './cook.ts';
import { checkCookSettings, checkMethodEnds } from './methodRun.ts';
import { initialSettings } from './settings.ts';
import { cookFailureByError, cookFailureNames, deviceStates } from './tables.ts';

const HEATER = 575;
const HEATING_INERTIA_SEC = 420;
const COOLING_INERTIA_SEC = 1800;
const DOOR_INERTIA_SEC = 240;

/**
 * Changes that the kitchen page and tests can make to the oven:
 * - `ending` ends the cook with an error.
 * - `error` breaks the oven until it is 0 again.
 * - `adaptedSec` is the oven's new estimate of the remaining time.
 */
const controlsShape = {
  door: ['open', 'closed', undefined],
  press: ['start', 'cancel', undefined],
  ending: [...cookFailureNames, undefined],
  error: 'number?',
  adaptedSec: 'number?',
} as const;

/** The mini oven. It receives whole cooks, and starts them when the user presses Start on it. */
export class Oven extends Appliance {
  readonly kind = 'oven';
  protected readonly commands: Record<string, Command<Oven>>;
  protected readonly controls = controlsShape;
  readonly #listKitchenProbes: () => Probe[];
  cook?: OvenCook;
  cavity = ROOM_TEMPERATURE;
  isDoorOpen = false;
  error = 0;
  savedProbes: string[] = [];
  #scanLeftSec = 0;
  #lastScannedAddresses = '';
  /** Settings by group, as the oven reports them. */
  groups: Record<string, Fields> = { ...initialSettings, oven_io: { racks: {} } };

  constructor(
    setup: ApplianceOptions,
    commands: Record<string, Command<Oven>>,
    listKitchenProbes: () => Probe[],
  ) {
    super(setup);
    this.commands = commands;
    this.#listKitchenProbes = listKitchenProbes;
  }

  start(id: string, settings: Fields) {
    this.checkTakesCooks();
    if (this.isBusy) throw new CommandFailure('The oven is already cooking');
    if (this.error) throw new CommandFailure('The oven is broken');
    const checked = checkCookSettings(settings);
    checkMethodEnds(checked);
    const address = checked.probe?.probe_address;
    const probe = address
      ? this.#listKitchenProbes().find((known) => known.address === address.toLowerCase())
      : undefined;
    if (address && !probe?.isActive) throw new CommandFailure('The probe is not connected');
    this.cook = new OvenCook(id, checked, this.isDoorOpen, probe);
    if (probe) {
      probe.oven = this.id;
      this.recordings.set(id, new TemperatureRecording(probe, this.now));
    }
    this.requestReport();
  }

  end(id: string) {
    this.findCook(id);
    this.cook = undefined;
    this.requestReport();
  }

  /** Returns the cook. Commands may omit the session id, because there is only one cook. */
  findCook(id?: string): OvenCook {
    if (!this.cook || (id !== undefined && id !== this.cook.id)) {
      throw new CommandFailure('There is no such session');
    }
    return this.cook;
  }

  /** Reports the connected probes whenever they change, until the given time has passed. */
  scan(seconds: number) {
    this.#scanLeftSec = seconds;
    this.#lastScannedAddresses = this.#getProbeAddresses();
  }

  reportProbes = (): Fields[] =>
    this.#listKitchenProbes()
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

  /** The oven's report. The groups of settings are only included in a whole report. */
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
      device: { ...this.hardware, device_name: this.name },
      user: this.owner,
      network: { ...this.reception, ip: '192.168.1.22', connected: Number(this.isConnected) },
    }),
  });

  show = (): Fields => ({
    door: this.isDoorOpen ? 'open' : 'closed',
    lights: Object.entries((this.groups.oven_io?.racks ?? {}) as Record<string, Fields>)
      .filter(([, { led }]) => this.isDoorOpen && led === 'blink')
      .map(([rack]) => rack),
    stage: this.cook?.stage ?? null,
    cavity: Math.round(this.cavity),
    cook: this.cook?.report(this.cavity) ?? null,
  });

  protected applyControls(changes: Fields) {
    const { door, press, ending, error, adaptedSec } = changes as ShapedData<typeof controlsShape>;
    if (door !== undefined) {
      this.isDoorOpen = door === 'open';
      this.cook?.setDoorOpen(this.isDoorOpen);
      this.sendEvent('oven-io/door-status_change', { ...this.groups.oven_io, door_status: door });
    }
    if (error !== undefined) {
      this.error = error;
      const breakdown = cookFailureByError[error];
      if (breakdown && this.isBusy) this.cook?.terminate(breakdown);
    }
    if (press === 'start') this.cook?.pressStart();
    else if (press === 'cancel') this.cook = undefined;
    if (ending !== undefined) this.findCook().terminate(ending);
    if (adaptedSec !== undefined) this.#applyTimeEstimate(adaptedSec);
  }

  protected get isBusy() {
    return this.cook !== undefined && !this.cook.isClosed;
  }

  protected simulate(seconds: number) {
    this.#simulateHeat(seconds);
    this.#scanForProbes(seconds);
    if (!this.cook) return;
    const before = this.cook.stage;
    this.cook.pass(seconds, this.cavity);
    if (this.isBusy) this.record(this.cook.id, seconds);
    if (this.cook.stage !== before) this.requestReport();
    if (!this.cook.isRemovable) return;
    this.cook = undefined;
    this.requestReport();
  }

  protected abortCooks() {
    this.cook = undefined;
  }

  #getProbeAddresses = () =>
    this.reportProbes()
      .map(({ address }) => address)
      .join();

  #scanForProbes(seconds: number) {
    if (this.#scanLeftSec <= 0) return;
    this.#scanLeftSec -= seconds;
    const addresses = this.#getProbeAddresses();
    if (addresses === this.#lastScannedAddresses) return;
    this.#lastScannedAddresses = addresses;
    this.sendEvent('probe/scan-list-changed', { probes: this.reportProbes() });
  }

  #simulateHeat(seconds: number) {
    const aim = this.cook?.targetTemperature ?? ROOM_TEMPERATURE;
    if (this.isDoorOpen)
      this.cavity = approachTemperature(this.cavity, ROOM_TEMPERATURE, seconds, DOOR_INERTIA_SEC);
    else if (this.cavity > aim) {
      this.cavity = Math.max(
        aim,
        approachTemperature(this.cavity, ROOM_TEMPERATURE, seconds, COOLING_INERTIA_SEC),
      );
    } else
      this.cavity = Math.min(aim, approachTemperature(this.cavity, HEATER, seconds, HEATING_INERTIA_SEC));
    for (const probe of this.#listKitchenProbes()) {
      // Heat the probe if it is in this oven. A probe counts as being in the mini oven that last cooked with it. If no
      // oven has cooked with it yet, it counts as being in every hot mini oven.
      const isHere = probe.oven ? probe.oven === this.id : this.cavity > ROOM_TEMPERATURE;
      if (probe.place === 'mini oven' && isHere) probe.surroundings = this.cavity;
    }
  }

  /** Changes the remaining time to the oven's new estimate, and reports that to the phones. */
  #applyTimeEstimate(cookingSec: number) {
    const { run } = this.findCook();
    this.sendEvent('cooking-session/adaptive-cook-time-change', {
      settings: run.settings,
      remaining_cooking_time: cookingSec,
    });
    run.setRemainingTime(cookingSec);
  }
}
