import type { TableOf } from '../tableOf';

export const SMART_COOKER_CATEGORY = '2';
export const SMART_THERMOMETER_CATEGORY = '3';
export const SMART_TOAF_CATEGORY = '4';

/** First characters of the model numbers, for each appliance family. */
export const SMART_COOKER_MODEL_PREFIX = 'TP21';
export const SMART_THERMOMETER_MODEL_PREFIX = 'TV12';
export const SMART_TOAF_MODEL_PREFIX = 'TV11';

/**
 * Model numbers of each family. Only these lists decide which family an appliance belongs to. If you add a model, the
 * compiler reports the tables that need a row for it.
 */
const cookers = ['TP21-6-WIFI'] as const;
const ovens = ['TV11'] as const;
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
export type CookerModel = (typeof cookers)[number];
export type OvenModel = (typeof ovens)[number];
export type HubModel = (typeof hubs)[number];
export const smartCookerTypes: readonly string[] = cookers;
export const smartToafTypes: readonly string[] = ovens;
export const thermometerTypes: readonly string[] = hubs;

/** Category ids, keyed by model number and by model prefix. */
export const DeviceModelCategoryMap: Readonly<Record<string, string | undefined>> = {
  [SMART_COOKER_MODEL_PREFIX]: SMART_COOKER_CATEGORY,
  [SMART_THERMOMETER_MODEL_PREFIX]: SMART_THERMOMETER_CATEGORY,
  [SMART_TOAF_MODEL_PREFIX]: SMART_TOAF_CATEGORY,
  ...Object.fromEntries(cookers.map((model) => [model, SMART_COOKER_CATEGORY])),
  ...Object.fromEntries(hubs.map((model) => [model, SMART_THERMOMETER_CATEGORY])),
  ...Object.fromEntries(ovens.map((model) => [model, SMART_TOAF_CATEGORY])),
};

/**
 * Returns the prefix of a model number, even if the rest of the number is unknown. Undefined if no family has the
 * prefix.
 */
export const getModelPrefix = (modelNumber: string | undefined) =>
  [SMART_COOKER_MODEL_PREFIX, SMART_THERMOMETER_MODEL_PREFIX, SMART_TOAF_MODEL_PREFIX].find((prefix) =>
    modelNumber?.startsWith(prefix),
  );

/** Number of probes that each hub can dock. */
export const HubInfo: Readonly<Record<string, { nestLimit: number } | undefined>> = Object.fromEntries(
  thermometerTypes.map((model) => [model, { nestLimit: Number(/\d(?=[A-D]?-HUB)/.exec(model)?.[0]) }]),
);

/** Families that the user can add, in the order in which the app lists them. */
export const selectDeviceCategories = [
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
] as const;

/** A table with a row for each category, keyed by the appliance's `category_id`. */
export type ByCategory<Row> = TableOf<(typeof selectDeviceCategories)[number], Row>;

/** Product names, keyed by the short code that the devices service uses for the category. */
export const DEVICE_CATEGORY_NAME = {
  SC: 'Torvel Cooker',
  ST: 'Torvel Quill',
  SO: 'Torvel MiniOven',
} as const;

/** Maximum number of appliances in an account, including shared ones. */
export const APPLIANCE_LIMIT = 7;

type ShortCode = keyof typeof DEVICE_CATEGORY_NAME;

/** Returns the short code of the model's family. Undefined for an unknown model. */
export function getFamily(modelNumber = ''): ShortCode | undefined {
  if (smartCookerTypes.includes(modelNumber)) return 'SC';
  if (thermometerTypes.includes(modelNumber)) return 'ST';
  return smartToafTypes.includes(modelNumber) ? 'SO' : undefined;
}

/** Returns the product name of the model's category. Empty for an unknown model. */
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

/** Catalogue data of a model. The record of each appliance of this model has the same fields. */
export interface ModelTypeEntry {
  id: number;
  category_id: string;
  name: string;
  type: string;
  is_wifi_required: boolean;
  device: { model_number: string };
  device_content?: DeviceVideos;
}

export interface DeviceVideos {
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
  /** Id of the category in the devices service. */
  category_id?: string;
  types: Record<string, ModelTypeEntry>;
}
