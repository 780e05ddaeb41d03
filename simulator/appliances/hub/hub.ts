import type { Shaped } from '../../frame/shape.ts';
import {
  Appliance,
  type Command,
  CommandFailure,
  type Fields,
  type Setup,
  type Situation,
} from '../appliance.ts';
import { foodKinds } from '../heat.ts';
import { hesitationNames, type Probe, placeNames, probeFaults } from './probe.ts';
import type { HubSession } from './session.ts';

const LOW_BATTERY = 5;
const RUN_SEC = 20 * 3600;
const CHARGE_SEC = 3 * 3600;

const BATTERY = 1;
const BATTERY_LOW = 1;
const PROBE = 2;
/** What is wrong with a probe that no cook uses; in a cook it is the cook's warning. */
const probeAlerts = { overheat: 1, sensor: 2, lost: undefined };

/**
 * `{"probe": "c0:ff:…", "food": "steak", "place": "grill"}`; an empty text is no food, or no fault, and "same" what it has slipped out of.
 * `lacks` names another hub's probe that is registered here, too, and isn't heard.
 */
const knobs = {
  probe: 'text?',
  place: [...placeNames, undefined],
  food: [...foodKinds, 'same', '', undefined],
  fault: [...probeFaults, '', undefined],
  battery: 'number?',
  warns: [...hesitationNames, undefined],
  lacks: 'text?',
} as const;

/** The thermometer's hub: it listens to its probes, watches over their cooks and speaks up in time. */
export class Hub extends Appliance {
  readonly kind = 'hub';
  protected readonly commands: Record<string, Command<Hub>>;
  protected readonly knobs = knobs;
  readonly probes: Probe[];
  sessions: HubSession[] = [];
  config: Fields;
  audio: Fields = { mute: 0, volume: 60 };
  ota: Fields = {};
  battery = 100;
  readonly #findProbes: () => Probe[];
  /** What it has last told of those that it lacks. */
  readonly #lacked: Fields[] = [];
  /** A new hub sleeps in its box until it is plugged in for the first time. */
  #isAwake: boolean;

  constructor(
    setup: Setup,
    commands: Record<string, Command<Hub>>,
    probes: Probe[],
    findProbes: () => Probe[],
  ) {
    super(setup);
    this.#findProbes = findProbes;
    this.commands = commands;
    this.probes = probes;
    this.#isAwake = setup.isPluggedIn;
    this.config = { temp_unit: 0, weight_unit: 0, shutdown_time: 600, language: 'en', dt_update_interval: 5 };
  }

  /** It runs on its battery for a while. */
  override get hasPower() {
    return super.hasPower || (this.#isAwake && this.battery > 0);
  }

  override place(situation: Partial<Situation>) {
    this.#isAwake ||= situation.isPluggedIn === true;
    super.place(situation);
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
    this.changed();
  }

  /** How the hub's groups read over the cloud. */
  reportSystem = (): Fields => ({
    config: { ...this.config, device_name: this.name },
    audio: this.audio,
    ota: { ...this.ota, has_new_update: this.hasNewUpdate },
    battery: this.reportBattery(),
  });

  reportBattery = () => ({
    battery_level: Math.round(this.battery),
    battery_status: Number(this.situation.isPluggedIn),
  });

  /** Its own, and strangers in its dock, which people may register. */
  reportProbes = (): Fields[] => [
    ...this.probes
      .filter(({ isRegistered, place }) => isRegistered || place === 'dock')
      .map((probe) => probe.report(this.now())),
    ...this.#lacked.map((probe) => ({ ...probe, time_stamp: this.now() })),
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

  protected turn(changes: Fields) {
    const { probe: address, battery, place, food, fault, warns, lacks } = changes as Shaped<typeof knobs>;
    const lacked = lacks && this.#findProbes().find((probe) => probe.address === lacks);
    if (lacked) this.#lacked.push({ ...lacked.report(this.now()), is_active: 0, dock_number: 0 });
    if (warns !== undefined) for (const one of this.probes) one.warns = warns;
    if (address === undefined) {
      if (battery !== undefined) this.battery = battery;
      return;
    }
    const probe = this.findProbe(address);
    if (battery !== undefined) probe.battery = battery;
    if (fault !== undefined) {
      probe.fault = fault || undefined;
      this.#warnOf(probe);
    }
    probe.put({ place, food });
  }

  protected get isBusy() {
    return this.sessions.length > 0 || this.probes.some(({ isActive }) => isActive);
  }

  protected live(seconds: number) {
    this.#wearBattery(seconds);
    for (const probe of this.probes) probe.pass(seconds);
    if (!this.isOn) return;
    for (const session of this.sessions) {
      this.record(session.id, seconds);
      for (const { name, data } of session.pass(seconds)) {
        this.happen(name, data);
        this.changed();
      }
    }
    const running = this.sessions.filter(({ hasEnded }) => !hasEnded);
    if (running.length < this.sessions.length) this.changed();
    this.sessions = running;
  }

  protected loseRun() {
    this.sessions = [];
  }

  #warnOf(probe: Probe) {
    const system_alert = probe.fault && probeAlerts[probe.fault];
    if (!system_alert || this.sessions.some((session) => session.probe === probe)) return;
    this.happen('system', { system_component: PROBE, system_alert, probe: { address: probe.address } });
  }

  #wearBattery(seconds: number) {
    const before = this.battery;
    const change = this.situation.isPluggedIn ? seconds / CHARGE_SEC : -seconds / RUN_SEC;
    this.battery = Math.min(100, Math.max(0, before + 100 * change));
    if (before > LOW_BATTERY && this.battery <= LOW_BATTERY) {
      const battery = this.reportBattery();
      this.happen('system', { system_component: BATTERY, system_alert: BATTERY_LOW, battery });
    }
    if (before > 0 && this.battery === 0) {
      this.loseRun();
      this.tell({ type: 'reach' });
    }
  }
}
