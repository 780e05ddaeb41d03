import type { ShapedData } from '../../frame/shape.ts';
import {
  Appliance,
  type ApplianceOptions,
  type Command,
  CommandFailure,
  type Connectivity,
  type Fields,
} from '../appliance.ts';
import { foodKinds } from '../heat.ts';
import { foodWarningDelayNames, type Probe, placeNames, probeFaults } from './probe.ts';
import type { HubSession } from './session.ts';

const LOW_BATTERY = 5;
const RUN_SEC = 20 * 3600;
const CHARGE_SEC = 3 * 3600;

const BATTERY = 1;
const BATTERY_LOW = 1;
const PROBE = 2;
/**
 * Alert codes for faults of a probe that no cook uses. A lost probe causes no alert. During a cook, the cook's report
 * contains a warning instead.
 */
const probeAlerts = { overheat: 1, sensor: 2, lost: undefined };

/**
 * Changes that the kitchen page and tests can make to the hub and its probes, for example `{"probe": "c0:ff:…", "food":
 * "steak", "place": "grill"}`:
 * - `food: ''` takes the probe out of the food, `'same'` puts it back into the same piece.
 * - `fault: ''` repairs the probe.
 * - `lacks` also registers a probe of another hub with this one. That probe stays out of reach.
 */
const controlsShape = {
  probe: 'text?',
  place: [...placeNames, undefined],
  food: [...foodKinds, 'same', '', undefined],
  fault: [...probeFaults, '', undefined],
  battery: 'number?',
  warns: [...foodWarningDelayNames, undefined],
  lacks: 'text?',
} as const;

/** The thermometer's hub. It receives the readings of its probes, and sends the alerts of their cooks. */
export class Hub extends Appliance {
  readonly kind = 'hub';
  protected readonly commands: Record<string, Command<Hub>>;
  protected readonly controls = controlsShape;
  readonly probes: Probe[];
  sessions: HubSession[] = [];
  config: Fields;
  audio: Fields = { mute: 0, volume: 60 };
  ota: Fields = {};
  battery = 100;
  readonly #listKitchenProbes: () => Probe[];
  /** Last reports of registered probes that are out of reach. */
  readonly #unreachableProbes: Fields[] = [];
  /** Whether the hub has ever been plugged in. Until then, its battery is off. */
  #hasBeenPluggedIn: boolean;

  constructor(
    setup: ApplianceOptions,
    commands: Record<string, Command<Hub>>,
    probes: Probe[],
    findProbes: () => Probe[],
  ) {
    super(setup);
    this.#listKitchenProbes = findProbes;
    this.commands = commands;
    this.probes = probes;
    this.#hasBeenPluggedIn = setup.isPluggedIn;
    this.config = { temp_unit: 0, weight_unit: 0, shutdown_time: 600, language: 'en', dt_update_interval: 5 };
  }

  /** Without external power, the hub runs on its battery for a while. */
  override get hasPower() {
    return super.hasPower || (this.#hasBeenPluggedIn && this.battery > 0);
  }

  override setConnectivity(situation: Partial<Connectivity>) {
    this.#hasBeenPluggedIn ||= situation.isPluggedIn === true;
    super.setConnectivity(situation);
  }

  findProbe(address: string | undefined): Probe {
    const probe = this.probes.find((known) => known.address === address?.toLowerCase());
    if (!probe) throw new CommandFailure('There is no such probe');
    return probe;
  }

  findSession(id: string): HubSession {
    const session = this.sessions.find((running) => running.id === id);
    if (!session) throw new CommandFailure('There is no such session');
    return session;
  }

  endSession(id: string) {
    const isAll = id === '*';
    if (!isAll) this.findSession(id);
    this.sessions = isAll ? [] : this.sessions.filter((session) => session.id !== id);
    this.requestReport();
  }

  /** The hub's settings and battery level, as reported to the cloud. */
  reportSystem = (): Fields => ({
    config: { ...this.config, device_name: this.name },
    audio: this.audio,
    ota: { ...this.ota, has_new_update: this.hasNewUpdate },
    battery: this.reportBattery(),
  });

  reportBattery = () => ({
    battery_level: Math.round(this.battery),
    battery_status: Number(this.connectivity.isPluggedIn),
  });

  /** The registered probes, and the unregistered ones in the dock, which the user can register. */
  reportProbes = (): Fields[] => [
    ...this.probes
      .filter(({ isRegistered, place }) => isRegistered || place === 'dock')
      .map((probe) => probe.report(this.now())),
    ...this.#unreachableProbes.map((probe) => ({ ...probe, time_stamp: this.now() })),
  ];

  reportSessions = (): Fields[] => this.sessions.map((session) => session.report());

  show = (): Fields => ({
    battery: Math.round(this.battery),
    warns: this.probes[0]?.warns,
    probes: this.probes.map((probe) => ({
      ...probe.report(this.now()),
      place: probe.place,
      food: probe.food?.kind ?? null,
      fault: probe.fault ?? null,
    })),
    sessions: this.reportSessions(),
  });

  protected applyControls(changes: Fields) {
    const {
      probe: address,
      battery,
      place,
      food,
      fault,
      warns,
      lacks,
    } = changes as ShapedData<typeof controlsShape>;
    const lacked = lacks && this.#listKitchenProbes().find((probe) => probe.address === lacks);
    if (lacked) this.#unreachableProbes.push({ ...lacked.report(this.now()), is_active: 0, dock_number: 0 });
    if (warns !== undefined) for (const one of this.probes) one.warns = warns;
    if (address === undefined) {
      if (battery !== undefined) this.battery = battery;
      return;
    }
    const probe = this.findProbe(address);
    if (battery !== undefined) probe.battery = battery;
    if (fault !== undefined) {
      probe.fault = fault || undefined;
      this.#sendProbeAlert(probe);
    }
    probe.move({ place, food });
  }

  protected get isBusy() {
    return this.sessions.length > 0 || this.probes.some(({ isActive }) => isActive);
  }

  protected simulate(seconds: number) {
    this.#simulateBattery(seconds);
    for (const probe of this.probes) probe.pass(seconds);
    if (!this.isOn) return;
    for (const session of this.sessions) {
      this.record(session.id, seconds);
      for (const { name, data } of session.pass(seconds)) {
        this.sendEvent(name, data);
        this.requestReport();
      }
    }
    const running = this.sessions.filter(({ hasEnded }) => !hasEnded);
    if (running.length < this.sessions.length) this.requestReport();
    this.sessions = running;
  }

  protected abortCooks() {
    this.sessions = [];
  }

  #sendProbeAlert(probe: Probe) {
    const system_alert = probe.fault && probeAlerts[probe.fault];
    if (!system_alert || this.sessions.some((session) => session.probe === probe)) return;
    this.sendEvent('system', { system_component: PROBE, system_alert, probe: { address: probe.address } });
  }

  #simulateBattery(seconds: number) {
    const before = this.battery;
    const change = this.connectivity.isPluggedIn ? seconds / CHARGE_SEC : -seconds / RUN_SEC;
    this.battery = Math.min(100, Math.max(0, before + 100 * change));
    if (before > LOW_BATTERY && this.battery <= LOW_BATTERY) {
      const battery = this.reportBattery();
      this.sendEvent('system', { system_component: BATTERY, system_alert: BATTERY_LOW, battery });
    }
    if (before > 0 && this.battery === 0) {
      this.abortCooks();
      this.notifyListeners({ type: 'reach' });
    }
  }
}
