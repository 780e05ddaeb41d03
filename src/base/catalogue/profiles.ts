import {
  type ByCategory,
  type DeviceCategory,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from './appliances';
import { type CharacteristicMap, invertCharacteristics, type UpdateNameMap } from './characteristics';
import {
  cookerCategory,
  cookerCharacteristics,
  DEHYDRATOR_CATEGORY,
  dehydratorCategory,
} from './cookerProfile';
import { hubCategory, hubCharacteristics } from './hubProfile';
import { ovenCategory, ovenCharacteristics } from './ovenProfile';

export const CATEGORIES: ByCategory<DeviceCategory> = {
  [DEHYDRATOR_CATEGORY]: dehydratorCategory,
  [SMART_COOKER_CATEGORY]: cookerCategory,
  [SMART_THERMOMETER_CATEGORY]: hubCategory,
  [SMART_TOAF_CATEGORY]: ovenCategory,
};

const presence = [
  '$aws/events/presence/connected/{device_id}',
  '$aws/events/presence/disconnected/{device_id}',
];
const cookerTopics = ['{device_id}/evt/device', ...presence];

/**
 * Cloud topics to which the app subscribes for each appliance. "{cognito_id}" is the owner's identity, even if the
 * appliance is shared with the user.
 */
export const subscribers: ByCategory<readonly string[]> = {
  [DEHYDRATOR_CATEGORY]: cookerTopics,
  [SMART_COOKER_CATEGORY]: cookerTopics,
  [SMART_THERMOMETER_CATEGORY]: [
    'tvl-v2/dt/thermometer/{cognito_id}~{device_id}/+',
    'tvl-v2/cmd/app/{cognito_id}~{device_id}/res/+',
    'tvl-v2/evt/thermometer/{cognito_id}~{device_id}/ota-response',
    'tvl-v2/evt/thermometer/{cognito_id}~{device_id}/notification/+',
    ...presence,
  ],
  [SMART_TOAF_CATEGORY]: [
    'tvl-v3/evt/oven/{cognito_id}~{device_id}/#',
    'tvl-v3/cmd/app/{cognito_id}~{device_id}/res/+',
    'tvl-v3/dt/oven/{cognito_id}~{device_id}/state',
    ...presence,
  ],
};

/** Bluetooth characteristics by category. If a name is missing, appliances of the category don't offer the value. */
export const actionToCharacteristic: ByCategory<CharacteristicMap> = {
  [DEHYDRATOR_CATEGORY]: cookerCharacteristics,
  [SMART_COOKER_CATEGORY]: cookerCharacteristics,
  [SMART_THERMOMETER_CATEGORY]: hubCharacteristics,
  [SMART_TOAF_CATEGORY]: ovenCharacteristics,
};

const cookerUpdateNames = invertCharacteristics(cookerCharacteristics);

/** The reverse of `actionToCharacteristic`: names of received values by their characteristic. */
export const characteristicToAction: ByCategory<UpdateNameMap> = {
  [DEHYDRATOR_CATEGORY]: cookerUpdateNames,
  [SMART_COOKER_CATEGORY]: cookerUpdateNames,
  [SMART_THERMOMETER_CATEGORY]: invertCharacteristics(hubCharacteristics),
  [SMART_TOAF_CATEGORY]: invertCharacteristics(ovenCharacteristics),
};
