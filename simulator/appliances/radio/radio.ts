import type { AdvertisingPeripheral } from '../../../src/platform/bluetooth/types.ts';
import type { PhoneEvents } from '../../../src/platform/phoneWorld/types.ts';
import type { Cloud } from '../../cloud.ts';
import type { PhoneEnvironment } from '../../control/phoneEnvironment.ts';
import { findAppliance } from '../../services/appliances.ts';
import type { Kitchen } from '../kitchen.ts';
import { advertiseAppliance, advertiseProbe } from './advertisements.ts';
import { type BluetoothEnvironment, Central } from './central.ts';
import { Peripheral } from './peripheral.ts';

type PhoneRadio = Required<PhoneEvents['bluetooth']>;

const usualPhone: PhoneRadio = { adapter: 'on', pairing: 'accepted', silenceSec: 5 };

interface Wait {
  condition: () => boolean;
  leftSec: number;
  end(isMet: boolean): void;
}

/** The Bluetooth environment: advertising appliances and probes, and the phones that receive them. */
export class Radio implements BluetoothEnvironment {
  /** Bluetooth settings of all phones, and how their users react to requests. */
  phone: PhoneRadio = usualPhone;
  /**
   * Ids of the appliances that are paired with a phone. All phones share this list, because the simulator can't tell
   * the pages of a browser apart.
   */
  readonly bonds = new Set<string>();
  readonly #cloud: Cloud;
  readonly #kitchen: Kitchen;
  readonly #phones: PhoneEnvironment;
  readonly #peripherals = new Map<string, Peripheral>();
  readonly #centrals = new Set<Central>();
  #pendingWaits: Wait[] = [];

  constructor(cloud: Cloud, kitchen: Kitchen, phones: PhoneEnvironment) {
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
    if (this.phone.adapter !== wasAdapter)
      for (const central of this.#centrals) central.handleAdapterChange();
    this.checkWaits();
  }

  /** Switches Bluetooth on, as if the user had agreed to the app's request. */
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
      appliance.listen(() => this.checkWaits());
      return peripheral;
    });
  }

  /** Everything that is advertised now. Connected appliances don't advertise. */
  listAdvertisements(): AdvertisingPeripheral[] {
    const appliances = this.all().filter(({ isConnectable }) => isConnectable);
    return [...appliances.map(advertiseAppliance), ...this.#kitchen.probes.flatMap(advertiseProbe)];
  }

  findByAppliance(applianceId: string): Peripheral | undefined {
    return this.all().find(({ appliance }) => appliance.id === applianceId);
  }

  hasPhone(applianceId: string): boolean {
    return this.#peripherals.get(applianceId)?.hasClient ?? false;
  }

  /** Ends the connection to an appliance, with Android's code for the reason. */
  drop(applianceId: string, status: number) {
    const peripheral = this.findByAppliance(applianceId);
    if (peripheral) for (const central of this.#centrals) central.drop(peripheral.id, status);
  }

  /** Waits for a condition. Resolves to whether it was met in time. */
  waitFor(condition: () => boolean, seconds = Number.POSITIVE_INFINITY): Promise<boolean> {
    if (condition()) return Promise.resolve(true);
    return new Promise((end) => {
      this.#pendingWaits.push({ condition, leftSec: seconds, end });
    });
  }

  /** Resolves the pending `waitFor` calls whose conditions are now met. Call this after a change. */
  checkWaits() {
    this.pass(0);
  }

  pass(seconds: number) {
    if (seconds > 0) {
      for (const { station } of this.#peripherals.values()) station.pass(seconds);
      for (const peripheral of this.#peripherals.values()) peripheral.sendChanges();
      for (const central of this.#centrals) central.pass(seconds);
    }
    for (const wait of this.#pendingWaits) wait.leftSec -= seconds;
    const isOver = (wait: Wait) => wait.condition() || wait.leftSec <= 0;
    const over = this.#pendingWaits.filter(isOver);
    this.#pendingWaits = this.#pendingWaits.filter((wait) => !over.includes(wait));
    for (const wait of over) wait.end(wait.condition());
  }

  clear() {
    for (const central of this.#centrals) central.close();
    this.#peripherals.clear();
    this.bonds.clear();
    this.change(usualPhone);
  }
}
