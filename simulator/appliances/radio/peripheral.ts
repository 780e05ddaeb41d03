/*
 * Plays the Bluetooth side of one appliance: it picks the services for the appliance's kind,
 * answers reads and writes, and pushes changed values to the connected phone. A connection lasts
 * from `open` to `close`, and the packet size and subscriptions live only that long. Both
 * appliance reports and writes from the phone end in `sendChanges`, which compares the subscribed
 * values with those last sent and passes differences to `#notify`. Services can also call
 * `#notify` directly. Refused requests throw a `GattError`.
 */
import type { Appliance, ApplianceReport } from '../appliance.ts';
import { Cooker } from '../cooker/cooker.ts';
import { Hub } from '../hub/hub.ts';
import type { Oven } from '../oven/oven.ts';
import { createCookerServices } from './cookerServices.ts';
import {
  type Characteristic,
  expandUuid,
  GattError,
  type GattServices,
  gattErrorCodes,
  shortenUuid,
} from './gatt.ts';
import { createHubServices } from './hubServices.ts';
import { createOvenServices } from './ovenServices.ts';
import { WifiStation } from './wifiStation.ts';

const SHORTEST_PACKET = 23;
const LONGEST_PACKET = 512;
/** Bytes of each packet that the protocol itself needs. */
const OVERHEAD = 3;
const LONGEST_VALUE = 512;

/** Id of the only service that phones can read without pairing. */
const OPEN_SERVICE = '180A';

type SendValue = (service: string, characteristic: string, value: number[]) => void;

/** The Bluetooth server of an appliance. It accepts one phone at a time. */
export class Peripheral {
  readonly id: string;
  readonly appliance: Appliance;
  readonly station: WifiStation;
  readonly #services: GattServices;
  /**
   * The characteristics of all services in one flat record, because subscriptions are stored by
   * characteristic id alone, without the service.
   */
  readonly #characteristics: Record<string, Characteristic>;
  readonly #handleReport: (report: ApplianceReport) => void = () => {};
  /** Whether the appliance still has a pairing key. A factory reset deletes it. */
  isBonded = false;
  #sendToPhone?: SendValue;
  /** Whether the appliance has lost the connection in a power cut, and the phone hasn't noticed that yet. */
  hasLostConnection = false;
  #packetSize = SHORTEST_PACKET;
  /** Last sent values of the characteristics that the phone has subscribed to. */
  readonly #subscribedValues = new Map<string, string>();
  #updatePercent = 0;
  #knownResetCount: number;

  constructor(appliance: Appliance, signature: string) {
    this.appliance = appliance;
    this.#knownResetCount = appliance.resetCount;
    // Takes the last 12 characters of the appliance id in pairs, so an ending of 0a1b2c3d4e5f
    // gives 0A:1B:2C:3D:4E:5F.
    this.id = (appliance.id.slice(-12).match(/../g) ?? []).join(':').toUpperCase();
    this.station = new WifiStation(appliance);
    const parts = {
      station: this.station,
      signature,
      // A function rather than a number, so that the services see the progress at the time of
      // reading.
      updatePercent: () => this.#updatePercent,
      notify: (characteristic: string, value: Buffer) => this.#notify(characteristic, value),
    };
    if (appliance instanceof Hub) {
      const { services, handleReport } = createHubServices({ ...parts, appliance });
      this.#services = services;
      this.#handleReport = handleReport;
    } else if (appliance instanceof Cooker) this.#services = createCookerServices({ ...parts, appliance });
    else this.#services = createOvenServices({ ...parts, appliance: appliance as Oven });
    this.#characteristics = Object.assign({}, ...Object.values(this.#services));

    appliance.listen((report) => {
      // Progress and factory resets are tracked before the check for a client, since they also
      // matter while no phone is connected.
      if (report.type === 'firmware') this.#updatePercent = report.percent;
      if (appliance.resetCount > this.#knownResetCount) this.#handleFactoryReset();
      if (!this.hasClient) return;
      // Once set, this stays set when the power returns. Only the next `open` clears it, so the
      // old connection gets no more values.
      this.hasLostConnection ||= !appliance.isOn;
      if (this.hasLostConnection) return;
      this.#handleReport(report);
      this.sendChanges();
    });
  }

  get isReachable() {
    return this.appliance.isOn && this.appliance.connectivity.isInRange;
  }

  get hasClient() {
    return this.#sendToPhone !== undefined;
  }

  get isConnectable() {
    return this.isReachable && !this.hasClient;
  }

  get services() {
    return Object.keys(this.#services).map(expandUuid);
  }

  open(client: SendValue) {
    this.#sendToPhone = client;
    // A new connection must not inherit the loss of the previous one, or `sendChanges` would stay
    // silent.
    this.hasLostConnection = false;
  }

  close() {
    this.#sendToPhone = undefined;
    this.#packetSize = SHORTEST_PACKET;
    this.#subscribedValues.clear();
  }

  /** Agrees on a packet size. The first cookers only support the smallest. */
  negotiatePacketSize(requestedSize: number): number {
    // Throwing here leaves the packet size as it was, which is 23 on a new connection.
    if (this.#hasLongWrites && this.appliance.hardware.manifest_version < '1.1.0') {
      throw new GattError(gattErrorCodes.unsupported);
    }
    // Keeps the size between 23 and 512: a request for 600 gives 512, and one for 10 gives 23.
    this.#packetSize = Math.min(LONGEST_PACKET, Math.max(SHORTEST_PACKET, requestedSize));
    return this.#packetSize;
  }

  needsPairing = (service: string) => shortenUuid(service) !== OPEN_SERVICE;

  read(service: string, uuid: string): number[] {
    const { read } = this.#findCharacteristic(service, uuid);
    if (!read) throw new GattError(gattErrorCodes.unreadable);
    return [...read().subarray(0, LONGEST_VALUE)];
  }

  write(service: string, uuid: string, value: readonly number[]) {
    const { write } = this.#findCharacteristic(service, uuid);
    if (!write) throw new GattError(gattErrorCodes.unwritable);
    // Without long writes, a value has to fit in one packet: 23 - 3 = 20 bytes before a larger
    // size is agreed.
    const longest = this.#hasLongWrites ? LONGEST_VALUE : this.#packetSize - OVERHEAD;
    if (value.length > longest) throw new GattError(gattErrorCodes.wrongLength);
    write(Buffer.from(value));
    // A write can change other values too, so subscribers hear of them without waiting for a
    // report.
    this.sendChanges();
  }

  setSubscribed(service: string, uuid: string, isSubscribed: boolean) {
    const { notifies, read } = this.#findCharacteristic(service, uuid);
    if (!notifies) throw new GattError(gattErrorCodes.unsupported);
    // The current value becomes the baseline, so subscribing sends nothing by itself. A
    // characteristic without `read` gets an empty baseline and is only sent when a service calls
    // `#notify`.
    if (isSubscribed) this.#subscribedValues.set(shortenUuid(uuid), read?.().toString('hex') ?? '');
    else this.#subscribedValues.delete(shortenUuid(uuid));
  }

  sendChanges() {
    if (this.hasLostConnection) return;
    for (const [uuid, lastValue] of this.#subscribedValues) {
      const value = this.#characteristics[uuid]?.read?.();
      if (value && value.toString('hex') !== lastValue) this.#notify(uuid, value);
    }
  }

  has = (service: string, uuid: string) =>
    this.#services[shortenUuid(service)]?.[shortenUuid(uuid)] !== undefined;

  /** Whether the appliance accepts values that are split into several packets. Only cookers do. */
  get #hasLongWrites() {
    return this.appliance.kind === 'cooker' || this.appliance.kind === 'dehydrator';
  }

  #handleFactoryReset() {
    // Without the new count, the next report would handle the same reset again and delete a
    // pairing made since.
    this.#knownResetCount = this.appliance.resetCount;
    this.isBonded = false;
    this.station.forgetAll();
  }

  #findCharacteristic(service: string, uuid: string): Characteristic {
    const found = this.#services[shortenUuid(service)]?.[shortenUuid(uuid)];
    if (!found) throw new GattError(gattErrorCodes.unsupported);
    return found;
  }

  #notify(uuid: string, value: Buffer) {
    // Returning before the value is stored means that a change missed out of range still counts as
    // unsent, and a later `sendChanges` can deliver it if the value is readable.
    if (!this.#sendToPhone || !this.#subscribedValues.has(uuid) || !this.appliance.connectivity.isInRange)
      return;
    // Stores the whole value, not the part that fits in a packet. Otherwise a long value would
    // differ from its stored copy at each comparison and be sent again and again.
    this.#subscribedValues.set(uuid, value.toString('hex'));
    const service = Object.keys(this.#services).find((name) => this.#services[name]?.[uuid]) ?? '';
    // Cut off the end of a value that is longer than a packet.
    this.#sendToPhone(expandUuid(service), expandUuid(uuid), [
      ...value.subarray(0, this.#packetSize - OVERHEAD),
    ]);
  }
}
