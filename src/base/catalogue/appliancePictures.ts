import { imageAssets } from '@/assets/imageAssets';
import {
  type ByCategory,
  type CookerModel,
  DEVICE_CATEGORY_NAME,
  type HubModel,
  type OvenModel,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import type { TableOf } from '@/base/tableOf';
import { TORVEL_WEBSITE_URLS } from '@/base/websitePages';

const { devices, empty, placeholder } = imageAssets;

interface CategoryInfo {
  name: string;
  picture: number;
  largePicture: number;
  /**
   * Whether the appliance has a screen. During setup, users choose such an appliance from a list. Appliances without a
   * screen connect as soon as they are near the phone.
   */
  hasDisplay: boolean;
  /** Whether probes are registered in a further setup step, after the appliance itself. */
  hasAccessories: boolean;
}

/** What screens show for each appliance category. Categories that aren't listed are treated as having a display. */
export const DeviceCategoryInfo: ByCategory<CategoryInfo> = {
  [SMART_COOKER_CATEGORY]: {
    name: DEVICE_CATEGORY_NAME.SC,
    picture: devices.frontView['TP21-6-WIFI'],
    largePicture: placeholder,
    hasDisplay: true,
    hasAccessories: false,
  },
  [SMART_THERMOMETER_CATEGORY]: {
    name: DEVICE_CATEGORY_NAME.ST,
    picture: devices.frontView['TV12-1B-HUB'],
    largePicture: devices.sideView['TV12-3B-HUB'],
    hasDisplay: false,
    hasAccessories: true,
  },
  [SMART_TOAF_CATEGORY]: {
    name: DEVICE_CATEGORY_NAME.SO,
    picture: devices.frontView.TV11,
    largePicture: placeholder,
    hasDisplay: true,
    hasAccessories: false,
  },
};

const productPages: ByCategory<string> = {
  [SMART_COOKER_CATEGORY]: TORVEL_WEBSITE_URLS.DEVICE.SMART_COOKER,
  [SMART_THERMOMETER_CATEGORY]: TORVEL_WEBSITE_URLS.DEVICE.SMART_THERMOMETER,
  [SMART_TOAF_CATEGORY]: TORVEL_WEBSITE_URLS.DEVICE.SMART_TOAF,
};

/** Returns the address of the family's product page. An unknown family gets the website's front page. */
export const getDevicePageByCategory = (categoryId: string): string =>
  productPages[categoryId] ?? TORVEL_WEBSITE_URLS.HOME;

interface ApplianceModel {
  model_number?: string | null;
  model_variant?: string | null;
}

/** Returns the appliance's picture. Undefined for an unknown hub. */
export function getDeviceImage(device?: ApplianceModel | null): number | undefined {
  const model = device?.model_variant || device?.model_number || '';
  const hubs: TableOf<HubModel, number> = devices.overhead;
  const others: TableOf<CookerModel | OvenModel, number> = devices.frontView;
  return model.includes('TV12') ? hubs[model] : (others[model] ?? empty.thumbnailMissing);
}
