import { randomUUID } from 'node:crypto';
import type { MessageBroker } from '../broker/broker.ts';
import type { Cloud } from '../cloud.ts';
import { Refusal } from '../frame/http.ts';
import {
  type Appliance as ApplianceRecord,
  appliancesOf,
  kindOf,
  newestFirmware,
  probesOf,
} from '../services/appliances.ts';
import { identityIdOf } from '../services/auth.ts';
import { changeFirmwareUpdate } from '../services/firmwareUpdates.ts';
import { usersOf } from '../services/userRecords.ts';
import type { Appliance, Setup } from './appliance.ts';
import { callPeople } from './cloud/calls.ts';
import { CloudLink } from './cloud/cloudLink.ts';
import { cookerCommands } from './cooker/commands.ts';
import { Cooker } from './cooker/cooker.ts';
import { hubCommands } from './hub/commands.ts';
import { Hub } from './hub/hub.ts';
import { Probe } from './hub/probe.ts';
import { ovenCommands } from './oven/commands.ts';
import { Oven } from './oven/oven.ts';

const factoryNames = {
  hub: 'Torvel Quill',
  cooker: 'Torvel Cooker',
  oven: 'Torvel MiniOven',
  dehydrator: 'Torvel Dehydrator',
};

const neighbourModels = {
  hub: 'TV12-1D-HUB',
  cooker: 'TP21-6-WIFI',
  oven: 'TV11',
  dehydrator: 'TP24-SQ-WIFI',
};

const TICK_MS = 1000;
export const MAX_SPEED = 60;

function unpackProbes(cloud: Cloud, hubId: string) {
  return probesOf(cloud)
    .all()
    .filter(({ hub }) => hub === hubId)
    .map(({ bluetooth_address, serial_number, probe_number, probe_size, probe_color, name }) => {
      const make = {
        address: bluetooth_address,
        serial_number,
        number: probe_number,
        size: probe_size,
        color: probe_color,
      };
      return new Probe(make, name);
    });
}

/** Sets up an appliance as the maker's records describe it. */
const machines: Record<
  ReturnType<typeof kindOf>,
  (setup: Setup, cloud: Cloud, kitchen: Kitchen) => Appliance
> = {
  // An oven hears every probe of the kitchen, whichever hub it belongs to.
  oven: (setup, _cloud, kitchen) => new Oven(setup, ovenCommands, () => kitchen.probes),
  cooker: (setup) => new Cooker(setup, cookerCommands, 'cooker'),
  dehydrator: (setup) => new Cooker(setup, cookerCommands, 'dehydrator'),
  hub: (setup, cloud, kitchen) =>
    new Hub(setup, hubCommands, unpackProbes(cloud, setup.make.device_id), () => kitchen.probes),
};

/** The appliances that people have at home, and the time that passes there. */
export class Kitchen {
  /** Its time runs up to 60 times faster than the clock on the wall, by which appliances still date what they say. */
  speed = 1;
  readonly #cloud: Cloud;
  readonly #broker: MessageBroker;
  readonly #appliances = new Map<string, Appliance>();
  readonly #links = new Map<string, CloudLink>();
  readonly #listeners = new Set<(seconds: number) => void>();
  #ticker?: NodeJS.Timeout;

  constructor(cloud: Cloud, broker: MessageBroker) {
    this.#cloud = cloud;
    this.#broker = broker;
    broker.onMessage(({ topic, body }) => {
      this.all();
      const link = [...this.#links].find(([id]) => topic.includes(id))?.[1];
      link?.hear(topic, body);
    });
  }

  all(): Appliance[] {
    for (const record of appliancesOf(this.#cloud).all()) {
      if (!this.#appliances.has(record.device_id)) this.#unpack(record);
    }
    return [...this.#appliances.values()];
  }

  get probes(): Probe[] {
    return [...this.#appliances.values()].flatMap((appliance) =>
      appliance instanceof Hub ? appliance.probes : [],
    );
  }

  find(id: string): Appliance {
    const appliance = this.all().find((candidate) => candidate.id === id);
    if (!appliance) throw new Refusal(404, 'NotFound', 'There is no such appliance in the kitchen');
    return appliance;
  }

  /** Makes an appliance somebody's, as if it had been set up with the app. */
  give(id: string, accountId: string) {
    const record = appliancesOf(this.#cloud)
      .all()
      .find(({ device_id }) => device_id === id);
    if (record) appliancesOf(this.#cloud).put({ ...record, owner: accountId });
    const appliance = this.find(id);
    appliance.owner = { user_id: accountId, cognito_id: identityIdOf(this.#cloud, accountId) };
    appliance.place({ isPluggedIn: true, isOnWifi: true });
    return appliance;
  }

  /**
   * Somebody next door has such an appliance too: the radio hears it, and it belongs to nobody here. A used one says so
   * still, though the maker's cloud no longer knows of it.
   */
  addNeighbour(kind: ReturnType<typeof kindOf>, isUsed = false): Appliance {
    const device_id = randomUUID();
    const model_number = neighbourModels[kind];
    // People can ask them for access; they never answer.
    usersOf(this.#cloud).put('neighbour', {
      user_id: 'neighbour',
      email: 'next.door@example.com',
      email_verified: true,
      created_at: new Date(this.#cloud.now()).toISOString(),
    });
    appliancesOf(this.#cloud).put({
      device_id,
      model_number,
      serial_number: `${model_number.slice(0, 4)}-${device_id.slice(0, 7)}`,
      name: isUsed ? `Used ${kind}` : `Next door's ${kind}`,
      hw_version: '1.0',
      manifest_version: '1.2.0',
      esp_version: '1.2.0',
      signature: device_id,
      owner: 'neighbour',
    });
    const appliance = this.find(device_id);
    if (isUsed) {
      const records = appliancesOf(this.#cloud);
      const { owner: _owner, ...record } = records
        .all()
        .find((one) => one.device_id === device_id) as ApplianceRecord;
      records.put(record);
      appliance.owner = { user_id: 'its last owner' };
      appliance.place({ isOnWifi: false });
    }
    return appliance;
  }

  /** Lets time pass: so many seconds for people, and `speed` times as many for the food. */
  pass(seconds: number) {
    for (const appliance of this.all()) appliance.pass(seconds, this.speed);
    for (const listener of this.#listeners) listener(seconds);
  }

  /** Hears how much time has passed for people. */
  onPass(listener: (seconds: number) => void) {
    this.#listeners.add(listener);
  }

  start() {
    let last = performance.now();
    this.#ticker = setInterval(() => {
      const now = performance.now();
      this.pass((now - last) / 1000);
      last = now;
    }, TICK_MS);
    this.#ticker.unref();
  }

  stop() {
    clearInterval(this.#ticker);
  }

  clear() {
    this.speed = 1;
    this.#appliances.clear();
    this.#links.clear();
  }

  #unpack(record: ApplianceRecord) {
    const make = machines[kindOf(record.model_number)];
    const {
      owner,
      name = factoryNames[kindOf(record.model_number)],
      device_id,
      model_number,
      serial_number,
    } = record;
    const appliance = make(
      {
        make: {
          device_id,
          model_number,
          serial_number,
          hw_version: record.hw_version,
          manifest_version: record.manifest_version,
          esp_rev: record.esp_version,
          generation: 2,
        },
        name,
        owner: owner ? { user_id: owner, cognito_id: identityIdOf(this.#cloud, owner) } : {},
        // A new appliance still lies in its box.
        isPluggedIn: owner !== undefined,
        now: () => Math.floor(this.#cloud.now() / 1000),
        newestFirmware: newestFirmware.version,
      },
      this.#cloud,
      this,
    );
    this.#appliances.set(appliance.id, appliance);
    this.#links.set(appliance.id, new CloudLink(appliance, this.#broker));
    callPeople(this.#cloud, appliance);
    appliance.listen((voice) => {
      if (voice.type === 'firmware' && voice.status !== undefined) this.#noteFirmware(appliance);
    });
  }

  /** Gives an appliance another firmware, as if it had never had its own. */
  setFirmware(appliance: Appliance, manifest_version: string) {
    appliance.make = { ...appliance.make, manifest_version };
    this.#noteVersion(appliance);
    appliance.changed();
  }

  #noteFirmware(appliance: Appliance) {
    changeFirmwareUpdate(this.#cloud, appliance.id, { ota_status: appliance.firmwareStatus });
    this.#noteVersion(appliance);
  }

  /** The devices service knows what runs on an appliance. */
  #noteVersion({ id, make: { manifest_version } }: Appliance) {
    const records = appliancesOf(this.#cloud);
    const record = records.all().find(({ device_id }) => device_id === id);
    if (record) records.put({ ...record, manifest_version });
  }
}
