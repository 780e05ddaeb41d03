import type { Cloud } from '../cloud.ts';
import { Refusal } from '../frame/http.ts';

/** The devices service's ids of the appliance categories. */
export const categoryIds = {
  cooker: 'c8ff3aef-3de6-4a74-bba6-03e943b2762c',
  thermometer: 'a542fa25-5053-4946-8b77-e358467baa0f',
  oven: '4a3cd4f1-839b-4f45-80ea-08f594ff74c3',
};

/** An appliance that the maker has built, and whose it is. */
export interface Appliance {
  device_id: string;
  model_number: string;
  model_variant?: string;
  serial_number: string;
  name?: string;
  hw_version: string;
  manifest_version: string;
  esp_version: string;
  /** The appliance proves with it that the person stands before it. */
  signature: string;
  /** The account's id; nobody's before the first registration. */
  owner?: string;
  first_connected_at?: string;
  /** Reached over the internet at this moment. */
  connected?: boolean;
}

export interface Probe {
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
  owner?: string;
}

const versions = { hw_version: '1.0', manifest_version: '1.2.0', esp_version: '1.2.0' };

const builtAppliances: Appliance[] = [
  {
    ...versions,
    device_id: '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f001',
    model_number: 'TP21-6-WIFI',
    serial_number: 'TP21-0000001',
    signature: 'cooker-signature',
  },
  {
    ...versions,
    device_id: '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f002',
    model_number: 'TV12-4D-HUB',
    serial_number: 'TV12-0000001',
    signature: 'hub-signature',
  },
  {
    ...versions,
    device_id: '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f003',
    model_number: 'TV11',
    serial_number: 'TV11-0000001',
    signature: 'oven-signature',
  },
];

const builtProbes: Probe[] = [1, 2, 3, 4].map((number) => ({
  probe_id: `0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f10${number}`,
  bluetooth_address: `C0:FF:EE:00:00:0${number}`,
  serial_number: `PRD-000000${number}`,
  model_number: 'TV12-PRD',
  model_variant: `TV12-PRD-0${number}`,
  name: `Probe ${number}`,
  probe_number: number,
  probe_size: 'regular',
  probe_color: ['white', 'red', 'blue', 'green'][number - 1] ?? 'white',
  appearance: { attributes: { decal_type: 1, probe_type: 1 } },
}));

/** What was built is known from the start; what has changed since is in the store. */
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

export const appliancesOf = collection('appliances', 'device_id', builtAppliances);
export const probesOf = collection('probes', 'probe_id', builtProbes);

export function findAppliance(cloud: Cloud, deviceId: string): Appliance {
  const appliance = appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === deviceId);
  if (!appliance) throw new Refusal(404, 'NotFound', 'No such appliance was built');
  return appliance;
}

/** The newest firmware of all models. */
export const newestFirmware = {
  level: 'optional',
  version: '1.3.0',
  description: 'Steadier Wi-Fi and quicker probe readings.',
};
