import type { DEVICE_CATEGORY_NAME } from '@/base/catalogue/appliances';
import type {
  COOKING_METHOD,
  CookerErrorCode,
  OPERATING_WARNING,
  OvenErrorCode,
} from '@/base/catalogue/cookerCodes';
import type { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import type {
  CavityLightMode,
  CookingMethod,
  FanSpeed,
  ReheatPresets,
  TempLevel,
} from '@/base/catalogue/ovenCodes';
import type { ApplianceSessionState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import type { TempUnit } from '@/base/temperatureUnit';
import common from './resources/en/common.json';
import components from './resources/en/components.json';
import errors from './resources/en/errors.json';
import portal from './resources/en/portal.json';
import screens from './resources/en/screens.json';

export const english = { common, components, errors, portal, screens };

type ValueOf<Codes> = Codes[keyof Codes];
type Alert = typeof NOTIFICATION_CATEGORY_NUM;
type Family = keyof typeof DEVICE_CATEGORY_NAME;
type ProbeTrouble = Exclude<ValueOf<typeof SessionProbeStatus>, 0>;

/**
 * Groups of texts in `common.json` whose keys are codes. The type of each group is the union of the codes that need a
 * text.
 */
interface Coded {
  cavityLightMode: CavityLightMode;
  cookingMethod: ValueOf<typeof COOKING_METHOD>;
  deviceCategoryName: Family;
  deviceShortName: Family;
  fanSpeed: FanSpeed;
  notificationCategory: ValueOf<Alert>;
  notificationCategoryApplianceCards: ValueOf<Omit<Alert, 'AMBIENT_RISE' | 'AMBIENT_DROP'>>;
  notificationCategoryDescription: ValueOf<Alert>;
  notificationCategoryShortDisplayText: ValueOf<Alert>;
  operatingError: OvenErrorCode;
  operatingErrorDescription: OvenErrorCode;
  operatingErrorSC: CookerErrorCode;
  operatingWarning: ValueOf<typeof OPERATING_WARNING>;
  ovenApplianceState: ValueOf<typeof ApplianceSessionState>;
  ovenCookingMethod: CookingMethod;
  ovenMethod: CookingMethod;
  ovenReheatPreset: ReheatPresets;
  sessionProbeStatusDescription: ProbeTrouble;
  sessionProbeStatusTitle: ProbeTrouble;
  tempLevel: TempLevel;
  temperatureUnit: TempUnit;
}

type Missing = {
  [Group in keyof Coded]: `${Group}.${Exclude<`${Coded[Group]}`, keyof (typeof common)[Group]>}`;
}[keyof Coded];

// If a code has no text, this line doesn't compile, and the error names the missing key. `resources.ts` compares the
// other languages with English.
({}) satisfies Record<Missing, never>;
