/*
 * Describes cookers and dehydrators as constant data that is built once, when the module loads.
 * Each category holds its models, keyed by model number, and the cooker's entry also links
 * operating states to video clips. Both kinds of appliance share one table of Bluetooth
 * characteristics, which is put together from two services.
 */
import { VIDEO_URL } from '@/base/mediaHosts';
import {
  type CookerModel,
  DEVICE_CATEGORY_NAME,
  type DeviceCategory,
  type ModelTypeEntry,
  SMART_COOKER_CATEGORY,
} from './appliances';
import { type CharacteristicMap, DEVICE_INFO_SERVICE_UUID, defineService } from './characteristics';
import { OPERATING_STATE } from './cookerCodes';
import { DataTypeEnum } from './dataTypes';

/**
 * The path leaves out the model's folder and the file extension. It is inserted unchanged, without
 * any encoding, so it must already be written as the address needs it.
 */
const video = (path: string) => `${VIDEO_URL}/device-content/TP21-6-WIFI/${path}.mp4`;

/**
 * The outer `category_id` is the id in the devices service, whereas the one in each model is the
 * app's own short id. The `satisfies` clause makes the compiler report a cooker model that has no
 * entry here. Clips are keyed by the number of the operating state, such as 3 for building
 * pressure. States without a key have no clips.
 */
export const cookerCategory: DeviceCategory = {
  id: SMART_COOKER_CATEGORY,
  name: DEVICE_CATEGORY_NAME.SC,
  order: 2,
  category_id: 'c8ff3aef-3de6-4a74-bba6-03e943b2762c',
  types: {
    'TP21-6-WIFI': {
      id: 1,
      category_id: SMART_COOKER_CATEGORY,
      is_wifi_required: true,
      name: DEVICE_CATEGORY_NAME.SC,
      type: 'TP21-6-WIFI',
      device: { model_number: 'TP21-6-WIFI' },
      device_content: {
        operating_state: {
          [OPERATING_STATE.BUILD_PRESSURE]: [
            { id: 0, name: 'build pressure', video: video('build-pressure/Pressure+Building_V2') },
          ],
          // The ids are the cooker's codes for its types of pressure release.
          [OPERATING_STATE.RELEASE_PRESSURE]: [
            { id: 0, name: 'quick', video: video('release-pressure/Pressure+Releasing_Quick') },
            { id: 1, name: 'pulse', video: video('release-pressure/Pressure+Releasing_Pulse') },
            { id: 2, name: 'natural', video: video('release-pressure/Pressure+Releasing_Natural') },
          ],
        },
      },
    },
  } satisfies Record<CookerModel, ModelTypeEntry>,
};

/**
 * This id isn't among the categories that users can add, so tables by category have no row for it.
 * For example, `getDevicePageByCategory` returns the website's front page for '1'.
 */
export const DEHYDRATOR_CATEGORY = '1';

/**
 * The app can communicate with dehydrators, but users can neither add nor share one. Sharing would need the devices
 * service's id of the category, which is missing.
 */
export const dehydratorCategory: DeviceCategory = {
  id: DEHYDRATOR_CATEGORY,
  name: 'Dehydrator',
  order: 1,
  types: {
    'TP24-SQ-WIFI': {
      id: 1,
      category_id: DEHYDRATOR_CATEGORY,
      is_wifi_required: true,
      name: 'Food Dehydrator',
      type: 'TP24-SQ-WIFI',
      device: { model_number: 'TP24-SQ-WIFI' },
    },
  },
};

/**
 * Each row below has the characteristic's id and then its encoding. Both services have four-digit
 * UUIDs, so `defineService` uses the ids unchanged: `cook` is F032 in service 00FF. Keep ids
 * unique within a service, because `invertCharacteristics` keeps only the last name for an id.
 * Names must be unique across both services, since a later spread replaces an earlier entry of the
 * same name.
 */
const { String: text, Buffer: bytes, Hex: hex } = DataTypeEnum;

/**
 * Bluetooth characteristics of cookers and dehydrators. Both appliances store nearly all values as text, including
 * numbers.
 */
export const cookerCharacteristics = {
  ...defineService(DEVICE_INFO_SERVICE_UUID, {
    model_number: ['2A24', text],
    manifest_version: ['2A26', text],
    hw_version: ['2A27', text],
  }),
  ...defineService('00FF', {
    current_preset: ['F001', text],
    operating_state: ['F002', text],
    session_id: ['F003', text],
    operating_error: ['F004', text],
    operating_warning: ['F005', text],
    elapsed_time: ['F010', text],
    keep_warm_time: ['F011', text],
    weight: ['F012', text],
    progress_percent: ['F013', text],
    lid_status: ['F014', text],
    cooking_time: ['F020', text],
    delay_start: ['F021', text],
    temp_level: ['F022', text],
    pres_level: ['F023', text],
    pres_release: ['F024', text],
    keep_warm: ['F025', text],
    set_operation: ['F030', text],
    set_cooking_params: ['F031', text],
    cook: ['F032', text],
    weight_unit: ['F040', text],
    tare_scale: ['F041', text],
    quick_scale_update: ['F042', text],
    cloud_status: ['F050', text],
    brightness: ['F051', text],
    gc_link: ['F052', text],
    sound_on: ['F053', text],
    user_name: ['FF80', text],
    device_name: ['FF81', text],
    has_new_update: ['FF82', text],
    user_id: ['FF83', text],
    ota_progress: ['FF84', text],
    generation: ['FF85', text],
    network_info: ['FFA0', text],
    scanned_network: ['FFA1', text],
    saved_network: ['FFA2', text],
    set_wifi_network: ['FFA3', text],
    wifi_mode: ['FFA4', text],
    signature: ['FFB0', text],
    file_transfer_start: ['FFC0', bytes],
    file_transfer_data: ['FFC1', hex],
    factory_reset: ['FFF0', text],
    reboot_device: ['FFF1', text],
  }),
} satisfies CharacteristicMap;
