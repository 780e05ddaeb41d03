import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';

/** Ids of the appliance categories in the devices service. */
export const categoryIds = {
  cooker: 'c8ff3aef-3de6-4a74-bba6-03e943b2762c',
  thermometer: 'a542fa25-5053-4946-8b77-e358467baa0f',
  oven: '4a3cd4f1-839b-4f45-80ea-08f594ff74c3',
};

/** Returns the category id of a model. Null for dehydrators, which have no category. */
export const categoryOf = (model: string): string | null =>
  ({
    cooker: categoryIds.cooker,
    hub: categoryIds.thermometer,
    oven: categoryIds.oven,
    dehydrator: null,
  })[kindOf(model)];

export interface Appliance {
  device_id: string;
  model_number: string;
  model_variant?: string;
  serial_number: string;
  name?: string;
  hw_version: string;
  manifest_version: string;
  esp_version: string;
  /** Signature with which the app proves to the cloud that the user is at the appliance. */
  signature: string;
  /** Account id of the owner. Undefined if nobody has registered the appliance. */
  owner?: string;
  /**
   * The last owner, who has removed the appliance from the account. The appliance still uses that owner's topics, until
   * it is reset or gets a new owner.
   */
  lastOwner?: string;
  first_connected_at?: string;
}

export function kindOf(model: string): 'cooker' | 'hub' | 'oven' | 'dehydrator' {
  if (model.startsWith('TP21')) return 'cooker';
  if (model.startsWith('TP24')) return 'dehydrator';
  return model.endsWith('HUB') ? 'hub' : 'oven';
}

interface Probe {
  probe_id: string;
  bluetooth_address: string;
  serial_number: string;
  model_number: string;
  model_variant: string;
  name: string;
  probe_number: number;
  probe_size: string;
  probe_color: string;
  appearance: { attributes: { decal_type: number; probe_type: number } };
  /** Id of the hub that the probe was sold with. */
  hub: string;
  owner?: string;
}

const versions = { hw_version: '1.0', manifest_version: '1.2.0', esp_version: '1.2.0' };

/** Ids of the new appliances. They aren't plugged in yet. */
export const COOKER = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f001';
export const HUB = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f002';
export const OVEN = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f003';
export const DEHYDRATOR = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f004';

const initialAppliances: Appliance[] = [
  {
    ...versions,
    device_id: COOKER,
    model_number: 'TP21-6-WIFI',
    serial_number: 'TP21-0000001',
    signature: 'cooker-signature',
  },
  {
    ...versions,
    device_id: HUB,
    model_number: 'TV12-4D-HUB',
    serial_number: 'TV12-0000001',
    signature: 'hub-signature',
  },
  {
    ...versions,
    device_id: OVEN,
    model_number: 'TV11',
    serial_number: 'TV11-0000001',
    signature: 'oven-signature',
  },
  {
    ...versions,
    device_id: DEHYDRATOR,
    model_number: 'TP24-SQ-WIFI',
    serial_number: 'TP24-0000001',
    signature: 'dehydrator-signature',
  },
];

/** The four probes that come with a hub. `box` must differ between hubs. */
export const createBoxedProbes = (hub: string, box: number): Probe[] =>
  [1, 2, 3, 4].map((number) => ({
    probe_id: `0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f${box}0${number}`,
    bluetooth_address: `c0:ff:ee:00:0${box - 1}:0${number}`,
    serial_number: `PRD-00000${box - 1}${number}`,
    model_number: 'TV12-PRD',
    model_variant: `TV12-PRD-0${number}`,
    name: `Probe ${number}`,
    probe_number: number,
    probe_size: 'regular',
    probe_color: ['white', 'red', 'blue', 'green'][number - 1] ?? 'white',
    appearance: { attributes: { decal_type: 1, probe_type: 1 } },
    hub,
  }));

const initialProbes = createBoxedProbes(HUB, 1);

/**
 * Returns access to the built-in records together with those in the store. A stored record replaces the built-in one
 * with the same id.
 */
function collection<Item, Key extends keyof Item>(kind: string, key: Key, built: Item[]) {
  return (cloud: Cloud) => {
    const records = cloud.store.records<Item>(kind);
    const idOf = (item: Item) => String(item[key]);
    return {
      all: () => [
        ...built.map((item) => records.get(idOf(item)) ?? item),
        ...records.all().filter((item) => !built.some((other) => idOf(other) === idOf(item))),
      ],
      put: (item: Item) => records.put(idOf(item), item),
    };
  };
}

export const appliancesOf = collection('appliances', 'device_id', initialAppliances);
export const probesOf = collection('probes', 'probe_id', initialProbes);

export function findAppliance(cloud: Cloud, deviceId: string): Appliance {
  const appliance = appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId);
  if (!appliance) throw new HttpError(404, 'NotFound', 'There is no such appliance');
  return appliance;
}

/** The newest firmware, for all models. */
export const newestFirmware = {
  level: 'optional',
  version: '1.3.0',
  description: 'Steadier Wi-Fi and quicker probe readings.',
};
