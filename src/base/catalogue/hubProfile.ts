/*
 * Describes the thermometer hub in two tables: its category with the known models, and its
 * Bluetooth characteristics. The models come from thermometerTypes, and describeModel turns each
 * into a catalogue entry. The characteristics are grouped by service through defineService and
 * merged into one flat object keyed by name, so a name must be unique across all services. Some
 * system characteristics come from hubSettings instead of being listed here.
 */
import {
  DEVICE_CATEGORY_NAME,
  type DeviceCategory,
  type ModelTypeEntry,
  SMART_THERMOMETER_CATEGORY,
  thermometerTypes,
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
import { hubSettings } from './settings';

/**
 * Builds a key and value pair for Object.fromEntries. The id is the position in thermometerTypes
 * plus one, so the first model gets 1. Inserting or moving a model in that list changes the ids of
 * the models after it.
 */
const describeModel = (model: string, index: number): [string, ModelTypeEntry] => [
  model,
  {
    id: index + 1,
    category_id: SMART_THERMOMETER_CATEGORY,
    is_wifi_required: false,
    name: DEVICE_CATEGORY_NAME.ST,
    type: model,
    device: { model_number: model },
  },
];

/**
 * A model listed twice in thermometerTypes would end up as one entry with the id of its last
 * position.
 */
export const hubCategory: DeviceCategory = {
  id: SMART_THERMOMETER_CATEGORY,
  name: DEVICE_CATEGORY_NAME.ST,
  order: 3,
  category_id: 'a542fa25-5053-4946-8b77-e358467baa0f',
  types: Object.fromEntries(thermometerTypes.map(describeModel)),
};

/**
 * The service tells equal short codes apart: FFF0 and FFF1 occur in this service, the system
 * service and the file transfer service.
 */
const THERMOMETER_SERVICE = '048A00FF-CD06-4D57-A048-CCD5CB9F8F43';

/**
 * Short names for the types that the rows below use most often.
 */
const { String: text, Boolean: flag, UnsignedChar: byte } = DataTypeEnum;

/**
 * Settings without a `bluetooth` entry are dropped, because an empty array adds nothing. The
 * double brackets are needed: flatMap removes one level, and the inner pair must remain for
 * Object.fromEntries.
 */
const settingsOverBluetooth = Object.fromEntries(
  hubSettings.flatMap(({ name, bluetooth }) => (bluetooth ? [[name, bluetooth]] : [])),
);

/**
 * The system service is defined in two parts, first the settings and then the fixed rows. With
 * object spread the later entry wins, so a setting that has the name of a row below it would be
 * replaced without an error.
 */
export const hubCharacteristics = {
  ...defineService(DEVICE_INFO_SERVICE_UUID, {
    model_number: ['2A24', text, 'read'],
    serial_number: ['2A25', text, 'read'],
    manifest_version: ['2A26', text, 'read'],
    hw_version: ['2A27', text, 'read'],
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
  ...defineService(SYSTEM_SERVICE_UUID, settingsOverBluetooth),
  ...defineService(SYSTEM_SERVICE_UUID, {
    cloud_status: ['F050', DataTypeEnum.SignedInt32, 'read', 'notify'],
    battery_status: ['F051', byte, 'read', 'notify'],
    battery_level: ['F052', DataTypeEnum.SignedInt16, 'read', 'notify'],
    has_new_update: ['FF82', flag, 'read', 'notify'],
    ota_progress: ['FF84', byte, 'read', 'notify'],
    generation: ['FF85', byte, 'read'],
    signature: ['FFB0', text, 'read'],
    system_command_request: ['FFF0', DataTypeEnum.SystemCommandRequest, 'write'],
    system_command_response: ['FFF1', DataTypeEnum.SystemCommandResponse, 'notify'],
  }),
  ...defineService(USER_SERVICE_UUID, {
    user_name: ['FF80', text, 'read', 'write'],
    user_id: ['FF83', text, 'read', 'write'],
    cognito_id: ['FFB1', text, 'read', 'write'],
    notification_key: ['FFB2', text, 'read', 'write'],
  }),
  ...defineService(THERMOMETER_SERVICE, {
    probe_data: ['F000', DataTypeEnum.ProbeData, 'notify'],
    session_data: ['F001', DataTypeEnum.SessionData, 'notify'],
    docked_list: ['F010', DataTypeEnum.ProbeData, 'read', 'notify'],
    registered_list: ['F011', DataTypeEnum.ProbeData, 'read'],
    session_probe_list: ['F014', DataTypeEnum.SessionData, 'read', 'notify'],
    system_notification: ['F020', DataTypeEnum.Notification, 'notify'],
    session_notification: ['F021', DataTypeEnum.Notification, 'notify'],
    cooking_state_notification: ['F022', DataTypeEnum.Notification, 'notify'],
    thermometer_command_request: ['FFF0', DataTypeEnum.ThermometerCommandRequest, 'write'],
    thermometer_command_response: ['FFF1', DataTypeEnum.ThermometerCommandResponse, 'notify'],
  }),
  ...defineService(FILE_TRANSFER_SERVICE_UUID, {
    ftp_command_request: ['FFF0', DataTypeEnum.FtpCommandRequest, 'write'],
    ftp_command_response: ['FFF1', DataTypeEnum.FtpCommandResponse, 'notify'],
  }),
} satisfies CharacteristicMap;
