import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY, SMART_TOAF_CATEGORY } from './appliances';
import { DEHYDRATOR_CATEGORY } from './cookerProfile';

/** Company id and name in the Bluetooth advertisements of appliances and probes. */
export const COMPANY_ID = '05cd';
export const COMPANY_NAME = 'Ardelun';

/** Bluetooth names by which the app recognises a probe. Appliances advertise other names. */
export const PROBE_INSTA_READ_SUPPORTED_NAME: readonly string[] = ['TV12'];

interface AdvertisedModel {
  /** Model number. */
  device_type: string;
  category_id: string;
  has_display: boolean;
}

const hub = (device_type: string): AdvertisedModel => ({
  device_type,
  category_id: SMART_THERMOMETER_CATEGORY,
  has_display: false,
});

/** Models, keyed by the first four characters that an appliance advertises over Bluetooth. */
export const deviceTypeMap: Readonly<Record<string, AdvertisedModel | undefined>> = {
  Jf9G: { device_type: 'TP24-SQ-WIFI', category_id: DEHYDRATOR_CATEGORY, has_display: true },
  X8Bw: { device_type: 'TP21-6-WIFI', category_id: SMART_COOKER_CATEGORY, has_display: true },
  // This hub was never sold, so the catalogue doesn't list it.
  wQy7: hub('TV12-4-HUB'),
  tUL7: hub('TV12-1-HUB'),
  pApb: hub('TV12-1B-HUB'),
  '3mYe': hub('TV12-2B-HUB'),
  g1rK: hub('TV12-3B-HUB'),
  PuNB: hub('TV12-1C-HUB'),
  wfUo: hub('TV12-2C-HUB'),
  rh26: hub('TV12-3C-HUB'),
  Nmga: hub('TV12-4C-HUB'),
  pSTA: hub('TV12-1D-HUB'),
  F3sp: hub('TV12-2D-HUB'),
  gxtv: hub('TV12-3D-HUB'),
  ZLJs: hub('TV12-4D-HUB'),
  '4MoA': { device_type: 'TV11', category_id: SMART_TOAF_CATEGORY, has_display: true },
};
