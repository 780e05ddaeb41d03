import type { Shaped } from '../../frame/shape.ts';
import { Appliance, type Command, CommandFailure, command, type Fields, type Setup } from '../appliance.ts';
import { approach, ROOM } from '../heat.ts';
import type { Probe } from '../hub/probe.ts';
import { Recording } from '../recording.ts';
import { checkSettings, OvenCook } from './cook.ts';
import { deviceStates, endingNames } from './tables.ts';

const HEATER = 575;
const HEATING_INERTIA_SEC = 420;
const COOLING_INERTIA_SEC = 1800;
const DOOR_INERTIA_SEC = 240;

/** A finished cook is still shown for a while. */
const OVER_SEC = 300;

/** `ending` ends the cook badly; `adaptedSec` is how long the oven finds that the food still takes. */
const knobs = {
  door: ['open', 'closed', undefined],
  press: ['start', 'cancel', undefined],
  ending: [...endingNames, undefined],
  adaptedSec: 'number?',
} as const;

/** The mini oven: it takes whole cooks, and begins when somebody presses Start on it. */
export class Oven extends Appliance {
  readonly kind = 'oven';
  protected readonly commands = commands;
  protected readonly knobs = knobs;
  readonly #findProbes: () => Probe[];
  cook?: OvenCook;
  cavity = ROOM;
  isDoorOpen = false;
  error = 0;
  savedProbes: string[] = [];
  scanLeftSec = 0;
  /** Groups of settings as the oven reports them, by name. */
  groups: Record<string, Fields> = {
    system: {
      temp_unit: 0,
      cavity_light_mode: 0,
      use_24hour_notation: 0,
      auto_dst: 1,
      timezone: 'UTC',
      language: 'en',
    },
    audio: { mute: 0, volume: 60, voice_notification: 1 },
    display: { brightness: 80 },
    developer: { dt_update_interval: 5 },
    haptic: { sound: 1, vibration: 1 },
    oven_io: { racks: {} },
  };
  #overSec = 0;

  constructor(setup: Setup, findProbes: () => Probe[]) {
    super(setup);
    this.#findProbes = findProbes;
  }

  start(id: string, settings: Fields) {
    if (this.isBusy) throw new CommandFailure('It is cooking already');
    const checked = checkSettings(settings);
    const address = checked.probe?.probe_address;
    const probe = address
      ? this.#findProbes().find((known) => known.address === address.toLowerCase())
      : undefined;
    if (address && !probe) throw new CommandFailure('There is no such probe');
    this.cook = new OvenCook(id, checked, this.isDoorOpen, probe);
    if (probe) this.recordings.set(id, new Recording(probe, this.now()));
    this.#overSec = 0;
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

  reportProbes = (): Fields[] =>
    this.#findProbes()
      .filter(({ isActive }) => isActive)
      .map((probe) => ({
        ...probe.report(this.now()),
        is_saved: Number(this.savedProbes.includes(probe.address)),
      }));

  /** The oven's whole state: its groups stand beside what it does. */
  reportState = (isWhole: boolean): Fields => ({
    device_state: this.cook ? deviceStates.running : deviceStates.standby,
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
      network: { ssid: 'Kitchen', rssi: -55, ip: '192.168.1.22', connected: Number(this.isOnline) },
    }),
  });

  show = (): Fields => ({
    door: this.isDoorOpen ? 'open' : 'closed',
    stage: this.cook?.stage ?? null,
    cavity: Math.round(this.cavity),
    cook: this.cook?.report(this.cavity) ?? null,
  });

  protected turn(changes: Fields) {
    const { door, press, ending, adaptedSec } = changes as Shaped<typeof knobs>;
    if (door !== undefined) {
      this.isDoorOpen = door === 'open';
      this.cook?.turnDoor(this.isDoorOpen);
      this.happen('oven-io/door-status_change', { ...this.groups.oven_io, door_status: door });
    }
    if (press === 'start') this.cook?.pressStart();
    else if (press === 'cancel') this.cook = undefined;
    if (ending !== undefined) this.findCook().terminate(ending);
    if (adaptedSec !== undefined) this.#adapt(adaptedSec);
  }

  protected get isBusy() {
    return this.cook !== undefined && this.cook.stage !== 'complete' && this.cook.stage !== 'terminated';
  }

  protected live(seconds: number) {
    this.#heat(seconds);
    if (this.scanLeftSec > 0) this.scanLeftSec = Math.max(0, this.scanLeftSec - seconds);
    if (!this.cook) return;
    const before = this.cook.stage;
    this.cook.pass(seconds, this.cavity);
    if (this.isBusy) this.recordings.get(this.cook.id)?.pass(seconds);
    if (this.cook.stage !== before) this.changed();
    if (this.isBusy) return;
    this.#overSec += seconds;
    if (this.#overSec < OVER_SEC) return;
    this.cook = undefined;
    this.changed();
  }

  protected loseRun() {
    this.cook = undefined;
  }

  #heat(seconds: number) {
    const aim = this.cook?.aim ?? ROOM;
    if (this.isDoorOpen) this.cavity = approach(this.cavity, ROOM, seconds, DOOR_INERTIA_SEC);
    else if (this.cavity > aim) {
      this.cavity = Math.max(aim, approach(this.cavity, ROOM, seconds, COOLING_INERTIA_SEC));
    } else this.cavity = Math.min(aim, approach(this.cavity, HEATER, seconds, HEATING_INERTIA_SEC));
    for (const probe of this.#findProbes()) if (probe.place === 'mini oven') probe.surroundings = this.cavity;
  }

  /** The oven has seen that the food takes longer or shorter than was planned. */
  #adapt(cookingSec: number) {
    const { settings } = this.findCook();
    this.happen('cooking-session/adaptive-cook-time-change', {
      settings: structuredClone(settings),
      remaining_cooking_time: cookingSec,
    });
    this.findCook().adapt(cookingSec);
  }
}

const sessionOf = { session_id: 'text?' } as const;
const methodOf = { session_id: 'text?', method_id: 'text' } as const;
const durationOf = { session_id: 'text?', duration: 'number' } as const;

/** A command that only needs the cook. */
const steer = (run: (cook: OvenCook) => void) =>
  command(sessionOf, (oven: Oven, { session_id }) => {
    run(oven.findCook(session_id));
    oven.changed();
  });

const update = (name: string): Command<Oven> => ({
  run(oven, data) {
    oven.groups[name] = { ...oven.groups[name], ...data };
    oven.reportIntervalSec = Number(oven.groups.developer?.dt_update_interval) || oven.reportIntervalSec;
    oven.changed();
    return undefined;
  },
});

/** Others who follow the cook hear of what has been changed. */
function tellSettings(oven: Oven, { id, settings }: OvenCook) {
  const { appliance_session_id } = oven.findCook().reportAppliance(oven.cavity);
  oven.happen('cooking-session/cooking-params-adjusted', { session_id: id, appliance_session_id, settings });
  oven.changed();
}

const commands: Record<string, Command<Oven>> = {
  'state/get': command({}, (oven: Oven) => oven.reportState(true)),

  'cooking-session/start': command(
    { session_id: 'text', probe_number: 'number?', settings: 'record' } as const,
    (oven: Oven, { session_id, settings }) => {
      oven.start(session_id, settings);
      return { session_id };
    },
  ),
  'cooking-session/update': command(
    { session_id: 'text?', method_id: 'text?', settings: 'record' } as const,
    (oven: Oven, { session_id, method_id, settings }) => {
      const cook = oven.findCook(session_id);
      if (method_id) cook.changeMethod(method_id, settings);
      else {
        const probe = settings.probe
          ? { ...cook.settings.probe, ...(settings.probe as Fields) }
          : cook.settings.probe;
        cook.settings = checkSettings({ ...cook.settings, ...settings, probe }) as OvenCook['settings'];
      }
      tellSettings(oven, cook);
    },
  ),
  'cooking-session/cancel': command({ session_id: 'text' } as const, (oven: Oven, { session_id }) => {
    oven.end(session_id);
  }),
  'cooking-session/end': command({ session_id: 'text' } as const, (oven: Oven, { session_id }) => {
    oven.end(session_id);
  }),
  'cooking-session/pause': steer((cook) => cook.pause()),
  'cooking-session/resume': steer((cook) => cook.resume()),
  'cooking-session/skip-preheat': steer((cook) => cook.skipPreheat()),
  'cooking-session/keep-warm': steer((cook) => cook.keepWarm()),
  'cooking-session/acknowledge-notification': command(
    { session_id: 'text?', notification_id: 'text?' } as const,
    (oven: Oven, { session_id }) => {
      oven.findCook(session_id).acknowledge();
      oven.changed();
    },
  ),
  'cooking-session/start-method': command(methodOf, (oven: Oven, { session_id, method_id }) => {
    oven.findCook(session_id).startMethod(method_id);
    oven.changed();
  }),
  'cooking-session/add-method': command(
    { session_id: 'text?', method: 'record', before: 'text?' } as const,
    (oven: Oven, { session_id, method, before }) => {
      const cook = oven.findCook(session_id);
      cook.addMethod(method, before);
      tellSettings(oven, cook);
    },
  ),
  'cooking-session/update-method': command(
    { session_id: 'text?', method: 'record' } as const,
    (oven: Oven, { session_id, method }) => {
      const cook = oven.findCook(session_id);
      cook.changeMethod(String(method.method_id), method);
      tellSettings(oven, cook);
    },
  ),
  'cooking-session/remove-method': command(methodOf, (oven: Oven, { session_id, method_id }) => {
    const cook = oven.findCook(session_id);
    cook.removeMethod(method_id);
    tellSettings(oven, cook);
  }),
  'cooking-session/delay': command(durationOf, (oven: Oven, { session_id, duration }) => {
    oven.findCook(session_id).wait(duration);
    oven.changed();
  }),
  'cooking-session/add-time': command(durationOf, (oven: Oven, { session_id, duration }) => {
    const cook = oven.findCook(session_id);
    cook.addTime(duration);
    tellSettings(oven, cook);
  }),
  'cooking-session/adjust-time': command(
    { session_id: 'text?', adjust: 'number' } as const,
    (oven: Oven, { session_id, adjust }) => {
      const cook = oven.findCook(session_id);
      cook.addTime(adjust);
      tellSettings(oven, cook);
    },
  ),

  'probe/get': command({ probe_addresses: 'list?' } as const, (oven: Oven, { probe_addresses }) => ({
    probes: oven.reportProbes().filter(({ address }) => probe_addresses?.includes(address) ?? true),
  })),
  'probe/start-scan-notification': command({ duration: 'number' } as const, (oven: Oven, { duration }) => {
    oven.scanLeftSec = duration;
    return { probes: oven.reportProbes() };
  }),
  'probe/stop-scan-notification': command({}, (oven: Oven) => {
    oven.scanLeftSec = 0;
  }),

  'haptic/update': update('haptic'),
  'oven-io/update': update('oven_io'),
  'system/update': update('system'),
  'audio/update': update('audio'),
  'display/update': update('display'),
  'developer/update': update('developer'),
  'device/update': command({ device_name: 'text' } as const, (oven: Oven, { device_name }) => {
    oven.name = device_name;
    oven.changed();
  }),
  'system/factory-reset': command({}, (oven: Oven) => {
    oven.reset();
  }),
  'ota-session/start': command(
    { version: 'text', level: 'text?', description: 'text?' } as const,
    (oven: Oven, { version }) => {
      oven.updateFirmware(version);
    },
  ),
};
