import type { TableOf } from '../tableOf';

export const SMART_COOKER_CATEGORY = '2';
export const SMART_THERMOMETER_CATEGORY = '3';
export const SMART_TOAF_CATEGORY = '4';

/** How the model numbers of each family begin. */
export const SMART_COOKER_MODEL_PREFIX = 'TP21';
export const SMART_THERMOMETER_MODEL_PREFIX = 'TV12';
export const SMART_TOAF_MODEL_PREFIX = 'TV11';

/** Model numbers. Which family an appliance belongs to is decided by these lists alone. */
export const smartCookerTypes: readonly string[] = ['TP21-6-WIFI'];
const hubs = [
  'TV12-1-HUB',
  'TV12-1B-HUB',
  'TV12-2B-HUB',
  'TV12-3B-HUB',
  'TV12-1C-HUB',
  'TV12-2C-HUB',
  'TV12-3C-HUB',
  'TV12-4C-HUB',
  'TV12-1D-HUB',
  'TV12-2D-HUB',
  'TV12-3D-HUB',
  'TV12-4D-HUB',
] as const;
export type HubModel = (typeof hubs)[number];
export const thermometerTypes: readonly string[] = hubs;
export const smartToafTypes: readonly string[] = ['TV11'];

/** Model numbers and their families' prefixes to category ids. */
export const DeviceModelCategoryMap: Readonly<Record<string, string | undefined>> = {
  [SMART_COOKER_MODEL_PREFIX]: SMART_COOKER_CATEGORY,
  [SMART_THERMOMETER_MODEL_PREFIX]: SMART_THERMOMETER_CATEGORY,
  [SMART_TOAF_MODEL_PREFIX]: SMART_TOAF_CATEGORY,
  ...Object.fromEntries(smartCookerTypes.map((model) => [model, SMART_COOKER_CATEGORY])),
  ...Object.fromEntries(thermometerTypes.map((model) => [model, SMART_THERMOMETER_CATEGORY])),
};

/** The family's prefix, also of a model that the app doesn't know. */
export const getModelPrefix = (modelNumber: string | undefined) =>
  [SMART_COOKER_MODEL_PREFIX, SMART_THERMOMETER_MODEL_PREFIX, SMART_TOAF_MODEL_PREFIX].find((prefix) =>
    modelNumber?.startsWith(prefix),
  );

/** How many probes a hub docks. */
export const HubInfo: Readonly<Record<string, { nestLimit: number } | undefined>> = Object.fromEntries(
  thermometerTypes.map((model) => [model, { nestLimit: Number(/\d(?=[A-D]?-HUB)/.exec(model)?.[0]) }]),
);

/** The families that somebody can add, in the order in which they are offered. */
export const selectDeviceCategories = [
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
] as const;

/** By the `category_id` of an appliance's record. */
export type ByCategory<Row> = TableOf<(typeof selectDeviceCategories)[number], Row>;

/** By the devices service's short code of the category. */
export const DEVICE_CATEGORY_NAME = {
  SC: 'Torvel Cooker',
  ST: 'Torvel Quill',
  SO: 'Torvel MiniOven',
} as const;

/** How many appliances an account may hold, owned and shared. */
export const APPLIANCE_LIMIT = 7;

type ShortCode = keyof typeof DEVICE_CATEGORY_NAME;

/** Nothing for a model that the app doesn't know. */
export function getFamily(modelNumber = ''): ShortCode | undefined {
  if (smartCookerTypes.includes(modelNumber)) return 'SC';
  if (thermometerTypes.includes(modelNumber)) return 'ST';
  return smartToafTypes.includes(modelNumber) ? 'SO' : undefined;
}

/** The display name of the model's category; empty for an unknown model. */
export function getDeviceName(modelNumber: string | undefined): string {
  const family = getFamily(modelNumber);
  return family ? DEVICE_CATEGORY_NAME[family] : '';
}

const familyIcons = { SC: 'smartCooker', ST: 'thermometer', SO: 'smartToaf' } as const;

export const getDeviceIcon = (modelNumber: string | undefined) => familyIcons[getFamily(modelNumber) ?? 'SC'];

export function checkHasThermometer(
  devices: Record<string, { device?: { model_number?: string } }> | undefined,
): boolean {
  return Object.values(devices ?? {}).some(({ device }) =>
    thermometerTypes.includes(device?.model_number ?? ''),
  );
}

/** What the catalogue knows of a model; the first fields of an appliance's record. */
export interface ModelTypeEntry {
  id: number;
  category_id: string;
  name: string;
  type: string;
  is_wifi_required: boolean;
  device: { model_number: string };
  device_content?: DeviceContent;
}

/** Videos per operating state. */
export interface DeviceContent {
  operating_state?: Record<string, DeviceVideo[]>;
}

interface DeviceVideo {
  id: number;
  name: string;
  video: string;
}

export interface DeviceCategory {
  id: string;
  name: string;
  order: number;
  /** The devices service's id of the category. */
  category_id?: string;
  types: Record<string, ModelTypeEntry>;
}
