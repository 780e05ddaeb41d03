import type { AdvertisingPeripheral } from '../../../src/platform/bluetooth/types.ts';
import type { PhoneEvents } from '../../../src/platform/phoneWorld/types.ts';
import type { Cloud } from '../../cloud.ts';
import type { PhoneWorld } from '../../control/phoneWorld.ts';
import { findAppliance } from '../../services/appliances.ts';
import type { Kitchen } from '../kitchen.ts';
import { advertiseAppliance, advertiseProbe } from './advertisements.ts';
import { type Air, Central } from './central.ts';
import { Peripheral } from './peripheral.ts';

type PhoneRadio = Required<PhoneEvents['bluetooth']>;

const usualPhone: PhoneRadio = { adapter: 'on', pairing: 'accepted', silenceSec: 5 };

interface Wait {
  condition: () => boolean;
  leftSec: number;
  end(isMet: boolean): void;
}

/** The air of the kitchen: appliances and probes that advertise, and phones that listen. */
export class Radio implements Air {
  /** What the person has set and answers, on all phones. */
  phone: PhoneRadio = usualPhone;
  /** The peripherals that the phones know; pages of one browser can't be told apart. */
  readonly bonds = new Set<string>();
  readonly #cloud: Cloud;
  readonly #kitchen: Kitchen;
  readonly #phones: PhoneWorld;
  readonly #peripherals = new Map<string, Peripheral>();
  readonly #centrals = new Set<Central>();
  #waits: Wait[] = [];

  constructor(cloud: Cloud, kitchen: Kitchen, phones: PhoneWorld) {
    this.#cloud = cloud;
    this.#kitchen = kitchen;
    this.#phones = phones;
    kitchen.onPass((seconds) => this.pass(seconds));
  }

  openCentral(): Central {
    const central = new Central(this);
    this.#centrals.add(central);
    return central;
  }

  closeCentral(central: Central) {
    central.close();
    this.#centrals.delete(central);
  }

  change(change: PhoneEvents['bluetooth']) {
    const wasAdapter = this.phone.adapter;
    this.phone = { ...this.phone, ...change };
    if (this.phone.adapter !== wasAdapter) for (const central of this.#centrals) central.turn();
    this.look();
  }

  /** An app has asked the person to switch Bluetooth on. */
  enable() {
    this.#phones.change('bluetooth', { adapter: 'on' });
  }

  find(id: string): Peripheral | undefined {
    return this.all().find((peripheral) => peripheral.id === id);
  }

  all(): Peripheral[] {
    return this.#kitchen.all().map((appliance) => {
      const known = this.#peripherals.get(appliance.id);
      if (known?.appliance === appliance) return known;
      const peripheral = new Peripheral(appliance, findAppliance(this.#cloud, appliance.id).signature);
      this.#peripherals.set(appliance.id, peripheral);
      appliance.listen(() => this.look());
      return peripheral;
    });
  }

  /** Everything that is advertised now. A connected appliance doesn't advertise. */
  listenToAir(): AdvertisingPeripheral[] {
    const appliances = this.all().filter(({ isConnectable }) => isConnectable);
    return [...appliances.map(advertiseAppliance), ...this.#kitchen.probes.flatMap(advertiseProbe)];
  }

  of(applianceId: string): Peripheral | undefined {
    return this.all().find(({ appliance }) => appliance.id === applianceId);
  }

  /** A phone is connected to the appliance. */
  hasPhone(applianceId: string): boolean {
    return this.#peripherals.get(applianceId)?.hasClient ?? false;
  }

  /** Breaks the connection to an appliance, with Android's number for the reason. */
  drop(applianceId: string, status: number) {
    const peripheral = this.of(applianceId);
    if (peripheral) for (const central of this.#centrals) central.drop(peripheral.id, status);
  }

  /** Answers whether the condition is met in time. */
  until(condition: () => boolean, seconds = Number.POSITIVE_INFINITY): Promise<boolean> {
    if (condition()) return Promise.resolve(true);
    return new Promise((end) => {
      this.#waits.push({ condition, leftSec: seconds, end });
    });
  }

  /** Something has changed that somebody may be waiting for. */
  look() {
    this.pass(0);
  }

  pass(seconds: number) {
    if (seconds > 0) {
      for (const { station } of this.#peripherals.values()) station.pass(seconds);
      for (const peripheral of this.#peripherals.values()) peripheral.tellChanges();
      for (const central of this.#centrals) central.pass(seconds);
    }
    for (const wait of this.#waits) wait.leftSec -= seconds;
    const isOver = (wait: Wait) => wait.condition() || wait.leftSec <= 0;
    const over = this.#waits.filter(isOver);
    this.#waits = this.#waits.filter((wait) => !over.includes(wait));
    for (const wait of over) wait.end(wait.condition());
  }

  clear() {
    for (const central of this.#centrals) central.close();
    this.#peripherals.clear();
    this.bonds.clear();
    this.change(usualPhone);
  }
}
