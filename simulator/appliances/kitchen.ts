import { randomUUID } from 'node:crypto';
import type { MessageBroker } from '../broker/broker.ts';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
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
import type { Appliance, ApplianceOptions } from './appliance.ts';
import { CloudLink } from './cloud/cloudLink.ts';
import { sendCookNotifications } from './cloud/cookNotifications.ts';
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

function createProbes(cloud: Cloud, hubId: string) {
  return probesOf(cloud)
    .all()
    .filter(({ hub }) => hub === hubId)
    .map(({ bluetooth_address, serial_number, probe_number, probe_size, probe_color, name }) => {
      const hardware = {
        address: bluetooth_address,
        serial_number,
        number: probe_number,
        size: probe_size,
        color: probe_color,
      };
      return new Probe(hardware, name);
    });
}

/** For each kind of appliance, the function that creates one. */
const applianceFactories: Record<
  ReturnType<typeof kindOf>,
  (setup: ApplianceOptions, cloud: Cloud, kitchen: Kitchen) => Appliance
> = {
  // An oven can use all probes in the kitchen, whichever hub they belong to.
  oven: (setup, _cloud, kitchen) => new Oven(setup, ovenCommands, () => kitchen.probes),
  cooker: (setup) => new Cooker(setup, cookerCommands, 'cooker'),
  dehydrator: (setup) => new Cooker(setup, cookerCommands, 'dehydrator'),
  hub: (setup, cloud, kitchen) =>
    new Hub(setup, hubCommands, createProbes(cloud, setup.hardware.device_id), () => kitchen.probes),
};

/** The simulated appliances, and the time that passes for them. */
export class Kitchen {
  /**
   * How many times faster than real time all cooking runs, up to 60. Appliances still use the real time in their
   * reports.
   */
  speed = 1;
  readonly #cloud: Cloud;
  readonly #broker: MessageBroker;
  readonly #appliances = new Map<string, Appliance>();
  readonly #cloudLinks = new Map<string, CloudLink>();
  readonly #listeners = new Set<(seconds: number) => void>();
  #tickTimer?: NodeJS.Timeout;

  constructor(cloud: Cloud, broker: MessageBroker) {
    this.#cloud = cloud;
    this.#broker = broker;
    broker.onMessage(({ topic, body }) => {
      this.all();
      const link = [...this.#cloudLinks].find(([id]) => topic.includes(id))?.[1];
      link?.handleMessage(topic, body);
    });
  }

  all(): Appliance[] {
    for (const record of appliancesOf(this.#cloud).all()) {
      if (!this.#appliances.has(record.device_id)) this.#addAppliance(record);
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
    if (!appliance) throw new HttpError(404, 'NotFound', 'There is no such appliance in the kitchen');
    return appliance;
  }

  /** Makes an account the owner of an appliance, as if the appliance had been set up with the app. */
  assignOwner(id: string, accountId: string) {
    const record = appliancesOf(this.#cloud)
      .all()
      .find(({ device_id }) => device_id === id);
    if (record) appliancesOf(this.#cloud).put({ ...record, owner: accountId });
    const appliance = this.find(id);
    appliance.owner = { user_id: accountId, cognito_id: identityIdOf(this.#cloud, accountId) };
    appliance.setConnectivity({ isPluggedIn: true, isOnWifi: true });
    return appliance;
  }

  /**
   * Adds a neighbour's appliance. Phones find it by Bluetooth, but its owner doesn't use this simulator. With `isUsed`,
   * the appliance is second-hand: the cloud knows no owner, but the appliance still reports its last owner.
   */
  addNeighbour(kind: ReturnType<typeof kindOf>, isUsed = false): Appliance {
    const device_id = randomUUID();
    const model_number = neighbourModels[kind];
    // Create the neighbour's account, so that users can request access. The neighbour never answers.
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
      appliance.setConnectivity({ isOnWifi: false });
    }
    return appliance;
  }

  /** Advances the time of all appliances by some seconds. Cooking runs `speed` times as fast. */
  pass(seconds: number) {
    for (const appliance of this.all()) appliance.pass(seconds, this.speed);
    for (const listener of this.#listeners) listener(seconds);
  }

  /** Calls the listener with the seconds that have passed in real time. */
  onPass(listener: (seconds: number) => void) {
    this.#listeners.add(listener);
  }

  start() {
    let last = performance.now();
    this.#tickTimer = setInterval(() => {
      const now = performance.now();
      this.pass((now - last) / 1000);
      last = now;
    }, TICK_MS);
    this.#tickTimer.unref();
  }

  stop() {
    clearInterval(this.#tickTimer);
  }

  clear() {
    this.speed = 1;
    this.#appliances.clear();
    this.#cloudLinks.clear();
  }

  #addAppliance(record: ApplianceRecord) {
    const createAppliance = applianceFactories[kindOf(record.model_number)];
    const {
      owner,
      name = factoryNames[kindOf(record.model_number)],
      device_id,
      model_number,
      serial_number,
    } = record;
    const appliance = createAppliance(
      {
        hardware: {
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
        // An appliance without an owner is new, and not plugged in yet.
        isPluggedIn: owner !== undefined,
        now: () => Math.floor(this.#cloud.now() / 1000),
        newestFirmware: newestFirmware.version,
      },
      this.#cloud,
      this,
    );
    this.#appliances.set(appliance.id, appliance);
    this.#cloudLinks.set(appliance.id, new CloudLink(appliance, this.#broker));
    sendCookNotifications(this.#cloud, appliance);
    appliance.listen((report) => {
      if (report.type === 'firmware' && report.status !== undefined) this.#storeUpdateResult(appliance);
    });
  }

  /** Changes an appliance's firmware version without an update. */
  setFirmware(appliance: Appliance, manifest_version: string) {
    appliance.hardware = { ...appliance.hardware, manifest_version };
    this.#storeFirmwareVersion(appliance);
    appliance.requestReport();
  }

  #storeUpdateResult(appliance: Appliance) {
    changeFirmwareUpdate(this.#cloud, appliance.id, { ota_status: appliance.firmwareStatus });
    this.#storeFirmwareVersion(appliance);
  }

  #storeFirmwareVersion({ id, hardware: { manifest_version } }: Appliance) {
    const records = appliancesOf(this.#cloud);
    const record = records.all().find(({ device_id }) => device_id === id);
    if (record) records.put({ ...record, manifest_version });
  }
}
