import { randomUUID } from 'node:crypto';
import type { Shaped } from '../../frame/shape.ts';
import {
  Appliance,
  type Command,
  CommandFailure,
  command,
  type Fields,
  type Setup,
  type Situation,
} from '../appliance.ts';
import { foodKinds } from '../heat.ts';
import { Recording } from '../recording.ts';
import { checkRule, type Rule } from './alertRules.ts';
import { type Probe, placeNames, probeFaults } from './probe.ts';
import { HubSession } from './session.ts';

const MAX_PROBES = 8;
const LOW_BATTERY = 5;
const RUN_SEC = 20 * 3600;
const CHARGE_SEC = 3 * 3600;

const BATTERY = 1;
const BATTERY_LOW = 1;

/** `{"probe": "c0:ff:…", "food": "steak", "place": "grill"}`; an empty text is no food, or no fault. */
const knobs = {
  probe: 'text?',
  place: [...placeNames, undefined],
  food: [...foodKinds, '', undefined],
  fault: [...probeFaults, '', undefined],
  battery: 'number?',
} as const;

const sessionShape = {
  session_id: 'text?',
  probe_address: 'text',
  notification_key: 'text?',
  target_temp: 'number?',
  recipe_id: 'text?',
  guided_id: 'text?',
  auto_cancel: 'boolean?',
  cooking_category: 'number?',
  image: 'text?',
  name: 'text?',
  icon: 'text?',
  estimated_cooking_time: 'number?',
  cooking_state_notifications: 'list?',
  session_notifications: 'list?',
} as const;

const groupsShape = {
  config: 'record?',
  audio: 'record?',
  ota: 'record?',
  sleep_timeout: 'number?',
} as const;

/** The thermometer's hub: it listens to its probes, watches over their cooks and speaks up in time. */
export class Hub extends Appliance {
  readonly kind = 'hub';
  protected readonly commands = commands;
  protected readonly knobs = knobs;
  readonly probes: Probe[];
  sessions: HubSession[] = [];
  config: Fields;
  audio: Fields = { mute: 0, volume: 60 };
  ota: Fields = {};
  battery = 100;
  /** A new hub sleeps in its box until it is plugged in for the first time. */
  #isAwake: boolean;

  constructor(setup: Setup, probes: Probe[]) {
    super(setup);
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

  reportProbes = (): Fields[] =>
    this.probes.filter(({ isRegistered }) => isRegistered).map((probe) => probe.report(this.now()));

  reportSessions = (): Fields[] => this.sessions.map((session) => session.report());

  show = (): Fields => ({
    battery: Math.round(this.battery),
    probes: this.probes.map((probe) => ({
      ...probe.report(this.now()),
      place: probe.place,
      food: probe.food?.kind ?? null,
      fault: probe.fault ?? null,
    })),
    sessions: this.reportSessions(),
  });

  protected turn(changes: Fields) {
    const { probe: address, battery, place, food, fault } = changes as Shaped<typeof knobs>;
    if (address === undefined) {
      if (battery !== undefined) this.battery = battery;
      return;
    }
    const probe = this.findProbe(address);
    if (battery !== undefined) probe.battery = battery;
    if (fault !== undefined) probe.fault = fault || undefined;
    probe.put({ place, food });
  }

  protected get isBusy() {
    return this.sessions.length > 0 || this.probes.some(({ isActive }) => isActive);
  }

  protected live(seconds: number) {
    this.#live(seconds);
    for (const probe of this.probes) probe.pass(seconds);
    if (!this.isOn) return;
    for (const session of this.sessions) {
      this.recordings.get(session.id)?.pass(seconds);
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

  #live(seconds: number) {
    const before = this.battery;
    const change = this.situation.isPluggedIn ? seconds / CHARGE_SEC : -seconds / RUN_SEC;
    this.battery = Math.min(100, Math.max(0, before + 100 * change));
    if (before > LOW_BATTERY && this.battery <= LOW_BATTERY) {
      this.happen('system', { system_component: BATTERY, system_alert: BATTERY_LOW });
    }
    if (before > 0 && this.battery === 0) {
      this.loseRun();
      this.tell({ type: 'reach' });
    }
  }
}

const sessionOf = { session_id: 'text' } as const;
const ruleOf = { session_id: 'text', notification_id: 'text' } as const;

/** Rules come as a list over the cloud, and one by one over the radio. */
const rulesOf = ({ session_id: _, notifications, ...rule }: Fields): Rule[] =>
  (Array.isArray(notifications) ? notifications : [rule]).map(checkRule);

/** What each kind of a cook's rules offers under the same names. */
const ruleKinds = {
  'cooking-state': (session: HubSession) => session.rules,
  session: (session: HubSession) => session.watch,
};

const anyRule = {
  session_id: 'text',
  notifications: 'list?',
  notification_id: 'text?',
  notification_category: 'number?',
  description: 'text?',
  step_index: 'number?',
  reminder: 'number?',
  audio_clips: 'list?',
  condition: 'record?',
  trigger_start: 'number?',
  trigger_cancel: 'number?',
  ignore_on_start: 'boolean?',
  timer: 'number?',
  estimated_time: 'number?',
  update: 'record?',
} as const;

const ruleCommands = Object.fromEntries(
  Object.entries(ruleKinds).flatMap(([kind, rules]) => [
    [
      `set-notification/${kind}`,
      command<Hub, typeof anyRule>(anyRule, (hub, data) => {
        const added = rulesOf(data);
        for (const rule of added) rules(hub.findSession(data.session_id)).add(rule);
        hub.changed();
      }),
    ],
    [
      `update-notification/${kind}`,
      command<Hub, typeof anyRule>(anyRule, (hub, { session_id, notification_id, update, ...flat }) => {
        rules(hub.findSession(session_id)).change(notification_id ?? '', update ?? flat);
        hub.changed();
      }),
    ],
    [
      `delete-notification/${kind}`,
      command<Hub, typeof ruleOf>(ruleOf, (hub, { session_id, notification_id }) => {
        rules(hub.findSession(session_id)).remove(notification_id);
        hub.changed();
      }),
    ],
    [
      `get-notification-ids/${kind}`,
      command<Hub, typeof sessionOf>(sessionOf, (hub, { session_id }) => ({
        notifications: rules(hub.findSession(session_id)).rules.map(({ notification_id }) => ({
          notification_id,
        })),
      })),
    ],
    [
      `get-notification/${kind}`,
      command<Hub, typeof ruleOf>(ruleOf, (hub, { session_id, notification_id }) => ({
        notifications: rules(hub.findSession(session_id)).rules.filter(
          (rule) => rule.notification_id === notification_id,
        ),
      })),
    ],
  ]),
);

const probeOf = { address: 'text?', probe_address: 'text?' } as const;

/** The hub's commands. The cloud's and the radio's have the same names; those that only read belong to the radio. */
const commands: Record<string, Command<Hub>> = {
  ...ruleCommands,
  'get-state': command({}, (hub: Hub) => ({
    device_info: hub.make,
    system_info: hub.reportSystem(),
    network_info: { ssid: 'Kitchen', rssi: -52, ip: '192.168.1.23', connected: Number(hub.isOnline) },
    user_info: hub.owner,
    probes: hub.reportProbes(),
    sessions: hub.reportSessions(),
  })),
  'get-state/probes': command({}, (hub: Hub) => ({ probes: hub.reportProbes() })),
  'get-state/sessions': command({}, (hub: Hub) => ({ sessions: hub.reportSessions() })),

  'start-session': command(sessionShape, (hub: Hub, data) => {
    const { session_id = randomUUID(), cooking_state_notifications, session_notifications, ...rest } = data;
    const probe = hub.findProbe(data.probe_address);
    if (!probe.isRegistered) throw new CommandFailure('The probe is not registered');
    if (hub.sessions.some((session) => session.probe === probe || session.id === session_id)) {
      throw new CommandFailure('The probe already has a session');
    }
    const session = new HubSession(session_id, probe, rest);
    for (const rule of (cooking_state_notifications ?? []).map(checkRule)) session.rules.add(rule);
    for (const rule of (session_notifications ?? []).map(checkRule)) session.watch.add(rule);
    hub.sessions = [...hub.sessions, session];
    hub.recordings.set(session_id, new Recording(probe, hub.now()));
    hub.changed();
    return { session_id, probe_address: probe.address };
  }),
  'update-session': command(
    { ...sessionShape, session_id: 'text', probe_address: 'text?' } as const,
    (hub: Hub, { session_id, cooking_state_notifications, session_notifications, ...changes }) => {
      const session = hub.findSession(session_id);
      for (const rule of cooking_state_notifications ?? []) {
        const { notification_id, ...update } = checkRule(rule);
        session.rules.change(notification_id, update);
      }
      for (const rule of session_notifications ?? []) {
        const { notification_id, ...update } = checkRule(rule);
        session.watch.change(notification_id, update);
      }
      session.settings = { ...session.settings, ...changes };
      hub.changed();
    },
  ),
  'cancel-session': command(sessionOf, (hub: Hub, { session_id }) => {
    hub.endSession(session_id);
  }),
  'end-session': command(sessionOf, (hub: Hub, { session_id }) => {
    hub.endSession(session_id);
  }),
  'get-session-attributes': command(sessionOf, (hub: Hub, { session_id }) =>
    hub.findSession(session_id).report(),
  ),
  'start-notification/cooking-state': command(ruleOf, (hub: Hub, { session_id, notification_id }) => {
    hub.findSession(session_id).rules.start(notification_id);
    hub.changed();
  }),
  'get-session-notification-status': command(ruleOf, (hub: Hub, { session_id }) =>
    hub.findSession(session_id).watch.report(),
  ),

  'register-probe': command(probeOf, (hub: Hub, { address, probe_address }) => {
    const probe = hub.findProbe(address ?? probe_address);
    const registered = hub.probes.filter(({ isRegistered }) => isRegistered);
    if (!probe.isRegistered && registered.length >= MAX_PROBES) {
      throw new CommandFailure('The hub takes no more probes');
    }
    probe.isRegistered = true;
    hub.changed();
    return probe.report(hub.now());
  }),
  'deregister-probe': command(probeOf, (hub: Hub, { address, probe_address }) => {
    const probe = hub.findProbe(address ?? probe_address);
    if (hub.sessions.some((session) => session.probe === probe)) {
      throw new CommandFailure('The probe has a session');
    }
    probe.isRegistered = false;
    hub.changed();
    return probe.report(hub.now());
  }),
  'update-probe': command({ ...probeOf, name: 'text' } as const, (hub: Hub, data) => {
    hub.findProbe(data.address ?? data.probe_address).name = data.name;
    hub.changed();
  }),
  'get-probe-attributes': command(probeOf, (hub: Hub, { address, probe_address }) =>
    hub.findProbe(address ?? probe_address).report(hub.now()),
  ),

  'update-system': command(groupsShape, (hub: Hub, { config = {}, audio = {}, ota = {} }) => {
    const { device_name = hub.name, ...settings } = config as { device_name?: string };
    hub.name = device_name;
    hub.config = { ...hub.config, ...settings };
    hub.audio = { ...hub.audio, ...audio };
    hub.ota = { ...hub.ota, ...ota };
    hub.reportIntervalSec = Number(hub.config.dt_update_interval) || hub.reportIntervalSec;
    hub.changed();
  }),
  'update-user': command(
    { user_id: 'text?', user_name: 'text?', cognito_id: 'text?', notification_key: 'text?' } as const,
    (hub: Hub, data) => {
      hub.owner = { ...hub.owner, ...data };
      hub.changed();
    },
  ),
  'ota-update': command(
    { version: 'text', level: 'text?', description: 'text?' } as const,
    (hub: Hub, data) => {
      hub.updateFirmware(data.version);
    },
  ),
  'factory-reset': command({}, (hub: Hub) => {
    hub.reset();
  }),
};
