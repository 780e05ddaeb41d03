/*
 * Describes the oven in two tables: its category with the single model TV11, and its Bluetooth
 * characteristics. As in the hub's profile, defineService builds each service's rows and the
 * results are merged into one object keyed by name. Here the system settings, such as mute and
 * temp_unit, are written out as rows.
 */
import {
  DEVICE_CATEGORY_NAME,
  type DeviceCategory,
  type ModelTypeEntry,
  type OvenModel,
  SMART_TOAF_CATEGORY,
} from './appliances';
import {
  type CharacteristicMap,
  DEVICE_INFO_SERVICE_UUID,
  defineService,
  FILE_TRANSFER_SERVICE_UUID,
  NETWORK_SERVICE_UUID,
  SYSTEM_SERVICE_UUID,
  USER_SERVICE_UUID,
} from './characteristics';
import { DataTypeEnum } from './dataTypes';

/**
 * `satisfies` ties the models to OvenModel: if a model is added to that union, this object doesn't
 * compile until it has an entry too.
 */
export const ovenCategory: DeviceCategory = {
  id: SMART_TOAF_CATEGORY,
  name: DEVICE_CATEGORY_NAME.SO,
  order: 4,
  category_id: '4a3cd4f1-839b-4f45-80ea-08f594ff74c3',
  types: {
    TV11: {
      id: 1,
      category_id: SMART_TOAF_CATEGORY,
      is_wifi_required: true,
      name: DEVICE_CATEGORY_NAME.SO,
      type: 'TV11',
      device: { model_number: 'TV11' },
    },
  } satisfies Record<OvenModel, ModelTypeEntry>,
};

const { String: text, Boolean: flag, UnsignedChar: byte } = DataTypeEnum;

/**
 * The order of the rows matters in the system service, where two characteristics have two names
 * each. A value that arrives from its FFF1 is named reboot_device, not system_command_response,
 * because reboot_device is listed later. The same codes in the file transfer service don't clash,
 * since they belong to another service. Names must be unique across all groups, or the later
 * spread replaces the earlier row.
 */
export const ovenCharacteristics = {
  ...defineService(DEVICE_INFO_SERVICE_UUID, {
    model_number: ['2A24', text],
    serial_number: ['2A25', text],
    manifest_version: ['2A26', text],
    hw_version: ['2A27', text],
    sw_version: ['2A28', text, 'read'],
    manufacturer_name: ['2A29', text, 'read'],
  }),
  ...defineService(NETWORK_SERVICE_UUID, {
    network_info: ['FFA0', text, 'read', 'notify'],
    scanned_network: ['FFA1', text, 'read'],
    saved_network: ['FFA2', text, 'read'],
    set_wifi_network: ['FFA3', text, 'write'],
    wifi_mode: ['FFA4', text, 'read', 'write', 'notify'],
    remove_credential: ['FFA5', text, 'write'],
  }),
  ...defineService(USER_SERVICE_UUID, {
    user_name: ['FF80', text, 'read', 'write'],
    user_id: ['FF83', text, 'read', 'write'],
    cognito_id: ['FFB1', text, 'read', 'write'],
    notification_key: ['FFB2', text, 'read', 'write'],
  }),
  ...defineService(SYSTEM_SERVICE_UUID, {
    cloud_status: ['F050', DataTypeEnum.SignedInt32, 'read', 'notify'],
    mute: ['F054', flag, 'read', 'write', 'notify'],
    volume: ['F055', DataTypeEnum.SignedInt16, 'read', 'write', 'notify'],
    device_name: ['FF81', text, 'read', 'write'],
    has_new_update: ['FF82', flag, 'read', 'notify'],
    ota_progress: ['FF84', byte, 'read', 'notify'],
    generation: ['FF85', byte, 'read'],
    signature: ['FFB0', text, 'read'],
    temp_unit: ['FFC0', byte, 'read', 'write', 'notify'],
    dt_update_interval: ['FFC1', DataTypeEnum.UnsignedInt32, 'read', 'write', 'notify'],
    system_command_request: ['FFF0', DataTypeEnum.SystemCommandRequest, 'write'],
    system_command_response: ['FFF1', DataTypeEnum.SystemCommandResponse, 'notify'],
    // `factory_reset` and `reboot_device` share their characteristics with the two system commands above. Keep them
    // last: a value received from a shared characteristic gets the name that is listed last.
    factory_reset: ['FFF0', text],
    reboot_device: ['FFF1', text],
  }),
  ...defineService(FILE_TRANSFER_SERVICE_UUID, {
    ftp_command_request: ['FFF0', DataTypeEnum.FtpCommandRequest, 'write'],
    ftp_command_response: ['FFF1', DataTypeEnum.FtpCommandResponse, 'notify'],
  }),
} satisfies CharacteristicMap;
