import type { Appliance, Voice } from '../appliance.ts';
import { Cooker } from '../cooker/cooker.ts';
import { Hub } from '../hub/hub.ts';
import type { Oven } from '../oven/oven.ts';
import { serveCooker } from './cookerServices.ts';
import { type Characteristic, GattRefusal, lengthen, refusals, type Services, shorten } from './gatt.ts';
import { serveHub } from './hubServices.ts';
import { serveOven } from './ovenServices.ts';
import { WifiStation } from './wifiStation.ts';

const SHORTEST_PACKET = 23;
const LONGEST_PACKET = 512;
/** What the protocol itself needs of each packet. */
const OVERHEAD = 3;
const LONGEST_VALUE = 512;

/** What anybody may read without being paired. */
const OPEN_SERVICE = '180A';

type TellValue = (service: string, characteristic: string, value: number[]) => void;

/** The Bluetooth side of an appliance: a server with one client at a time. */
export class Peripheral {
  readonly id: string;
  readonly appliance: Appliance;
  readonly station: WifiStation;
  readonly #services: Services;
  readonly #characteristics: Record<string, Characteristic>;
  readonly #hear: (voice: Voice) => void = () => {};
  /** Pairing has left a key here too; a factory reset takes it away. */
  isBonded = false;
  #client?: TellValue;
  /** Without power it has forgotten the client, who only notices that after a while. */
  hasForgotten = false;
  #packet = SHORTEST_PACKET;
  /** What was told last, by the characteristics whose values the client wants. */
  readonly #wanted = new Map<string, string>();
  #updatePercent = 0;
  #resetCount: number;

  constructor(appliance: Appliance, signature: string) {
    this.appliance = appliance;
    this.#resetCount = appliance.resetCount;
    this.id = (appliance.id.slice(-12).match(/../g) ?? []).join(':').toUpperCase();
    this.station = new WifiStation(appliance);
    const parts = {
      station: this.station,
      signature,
      updatePercent: () => this.#updatePercent,
      notify: (characteristic: string, value: Buffer) => this.#notify(characteristic, value),
    };
    if (appliance instanceof Hub) {
      const { services, hear } = serveHub({ ...parts, appliance });
      this.#services = services;
      this.#hear = hear;
    } else if (appliance instanceof Cooker) this.#services = serveCooker({ ...parts, appliance });
    else this.#services = serveOven({ ...parts, appliance: appliance as Oven });
    this.#characteristics = Object.assign({}, ...Object.values(this.#services));

    appliance.listen((voice) => {
      if (voice.type === 'firmware') this.#updatePercent = voice.percent;
      if (appliance.resetCount > this.#resetCount) this.#forget();
      if (!this.hasClient) return;
      this.hasForgotten ||= !appliance.isOn;
      if (this.hasForgotten) return;
      this.#hear(voice);
      this.tellChanges();
    });
  }

  /** Its radio can be received. */
  get isHeard() {
    return this.appliance.isOn && this.appliance.situation.isInRange;
  }

  get hasClient() {
    return this.#client !== undefined;
  }

  get isConnectable() {
    return this.isHeard && !this.hasClient;
  }

  get services() {
    return Object.keys(this.#services).map(lengthen);
  }

  open(client: TellValue) {
    this.#client = client;
    this.hasForgotten = false;
  }

  close() {
    this.#client = undefined;
    this.#packet = SHORTEST_PACKET;
    this.#wanted.clear();
  }

  /** The first cookers know no other packets than the shortest. */
  agreeOnPacket(wanted: number): number {
    if (this.#takesLongWrites && this.appliance.make.manifest_version < '1.1.0') {
      throw new GattRefusal(refusals.unsupported);
    }
    this.#packet = Math.min(LONGEST_PACKET, Math.max(SHORTEST_PACKET, wanted));
    return this.#packet;
  }

  needsPairing = (service: string) => shorten(service) !== OPEN_SERVICE;

  read(service: string, uuid: string): number[] {
    const { read } = this.#find(service, uuid);
    if (!read) throw new GattRefusal(refusals.unreadable);
    return [...read().subarray(0, LONGEST_VALUE)];
  }

  write(service: string, uuid: string, value: readonly number[]) {
    const { write } = this.#find(service, uuid);
    if (!write) throw new GattRefusal(refusals.unwritable);
    const longest = this.#takesLongWrites ? LONGEST_VALUE : this.#packet - OVERHEAD;
    if (value.length > longest) throw new GattRefusal(refusals.wrongLength);
    write(Buffer.from(value));
    this.tellChanges();
  }

  want(service: string, uuid: string, isWanted: boolean) {
    const { notifies, read } = this.#find(service, uuid);
    if (!notifies) throw new GattRefusal(refusals.unsupported);
    if (isWanted) this.#wanted.set(shorten(uuid), read?.().toString('hex') ?? '');
    else this.#wanted.delete(shorten(uuid));
  }

  /** Looks for values that are others than when they were told last. */
  tellChanges() {
    if (this.hasForgotten) return;
    for (const [uuid, told] of this.#wanted) {
      const value = this.#characteristics[uuid]?.read?.();
      if (value && value.toString('hex') !== told) this.#notify(uuid, value);
    }
  }

  has = (service: string, uuid: string) => this.#services[shorten(service)]?.[shorten(uuid)] !== undefined;

  /** Cookers put values together that come in several packets. */
  get #takesLongWrites() {
    return this.appliance.kind === 'cooker' || this.appliance.kind === 'dehydrator';
  }

  #forget() {
    this.#resetCount = this.appliance.resetCount;
    this.isBonded = false;
    this.station.forgetAll();
  }

  #find(service: string, uuid: string): Characteristic {
    const found = this.#services[shorten(service)]?.[shorten(uuid)];
    if (!found) throw new GattRefusal(refusals.unsupported);
    return found;
  }

  #notify(uuid: string, value: Buffer) {
    if (!this.#client || !this.#wanted.has(uuid) || !this.appliance.situation.isInRange) return;
    this.#wanted.set(uuid, value.toString('hex'));
    const service = Object.keys(this.#services).find((name) => this.#services[name]?.[uuid]) ?? '';
    // What is longer than a packet loses its end.
    this.#client(lengthen(service), lengthen(uuid), [...value.subarray(0, this.#packet - OVERHEAD)]);
  }
}
