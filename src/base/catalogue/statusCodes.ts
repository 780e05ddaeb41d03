/**
 * Why an appliance lost its Wi-Fi or found none. Codes up to 24 are from the Wi-Fi standard, those from 200 on are from
 * the appliance's chip.
 */
export const WIFI_STATUS = {
  AUTH_EXPIRE: 2,
  AUTH_LEAVE: 3,
  ASSOC_EXPIRE: 4,
  ASSOC_TOOMANY: 5,
  NOT_AUTHED: 6,
  NOT_ASSOCED: 7,
  ASSOC_LEAVE: 8,
  ASSOC_NOT_AUTHED: 9,
  DISASSOC_PWRCAP_BAD: 10,
  DISASSOC_SUPCHAN_BAD: 11,
  IE_INVALID: 13,
  MIC_FAILURE: 14,
  HANDSHAKE_TIMEOUT_4WAY: 15,
  GROUP_KEY_UPDATE_TIMEOUT: 16,
  IE_IN_4WAY_DIFFERS: 17,
  GROUP_CIPHER_INVALID: 18,
  PAIRWISE_CIPHER_INVALID: 19,
  AKMP_INVALID: 20,
  UNSUPP_RSN_IE_VERSION: 21,
  INVALID_RSN_IE_CAP: 22,
  AUTH_FAILED_802_1X: 23,
  CIPHER_SUITE_REJECTED: 24,
  BEACON_TIMEOUT: 200,
  NO_AP_FOUND: 201,
  AUTH_FAIL: 202,
  ASSOC_FAIL: 203,
  HANDSHAKE_TIMEOUT: 204,
} as const;

/** Codes in the `reason` of an appliance's network record. */
export const WifiStatus = { INTENTIONAL_DISCONNECT: 0, ...WIFI_STATUS } as const;

/** State of an appliance's own connection to the cloud. Negative codes are failures. */
export const CLOUD_STATUS = {
  CONNECTION_ACCEPTED: 1,
  ATTEMPT_CONNECTING: 0,
  FAILURE: -1,
  NULL_VALUE_ERROR: -2,
  TCP_CONNECTION_ERROR: -3,
  SSL_CONNECTION_ERROR: -4,
  TCP_SETUP_ERROR: -5,
  NETWORK_SSL_CONNECT_TIMEOUT_ERROR: -6,
  NETWORK_SSL_WRITE_ERROR: -7,
  NETWORK_SSL_INIT_ERROR: -8,
  NETWORK_SSL_CERT_ERROR: -9,
  NETWORK_SSL_WRITE_TIMEOUT_ERROR: -10,
  NETWORK_SSL_READ_TIMEOUT_ERROR: -11,
  NETWORK_SSL_READ_ERROR: -12,
  NETWORK_DISCONNECTED_ERROR: -13,
  NETWORK_RECONNECT_TIMED_OUT_ERROR: -14,
  NETWORK_ALREADY_CONNECTED_ERROR: -15,
  NETWORK_MBEDTLS_ERR_CTR_DRBG_ENTROPY_SOURCE_FAILED: -16,
  NETWORK_SSL_UNKNOWN_ERROR: -17,
  NETWORK_PHYSICAL_LAYER_DISCONNECTED: -18,
  NETWORK_X509_ROOT_CRT_PARSE_ERROR: -19,
  NETWORK_X509_DEVICE_CRT_PARSE_ERROR: -20,
  NETWORK_PK_PRIVATE_KEY_PARSE_ERROR: -21,
  NETWORK_ERR_NET_SOCKET_FAILED: -22,
  NETWORK_ERR_NET_UNKNOWN_HOST: -23,
  NETWORK_ERR_NET_CONNECT_FAILED: -24,
  NETWORK_SSL_NOTHING_TO_READ: -25,
  CONNECTION_ERROR: -26,
  CONNECT_TIMEOUT_ERROR: -27,
  REQUEST_TIMEOUT_ERROR: -28,
  UNEXPECTED_CLIENT_STATE_ERROR: -29,
  CLIENT_NOT_IDLE_ERROR: -30,
  RX_MESSAGE_PACKET_TYPE_INVALID_ERROR: -31,
  RX_BUFFER_TOO_SHORT_ERROR: -32,
  TX_BUFFER_TOO_SHORT_ERROR: -33,
  MAX_SUBSCRIPTIONS_REACHED_ERROR: -34,
  DECODE_REMAINING_LENGTH_ERROR: -35,
  CONNACK_UNKNOWN_ERROR: -36,
  CONNACK_UNACCEPTABLE_PROTOCOL_VERSION_ERROR: -37,
  CONNACK_IDENTIFIER_REJECTED_ERROR: -38,
  CONNACK_SERVER_UNAVAILABLE_ERROR: -39,
  CONNACK_BAD_USERDATA_ERROR: -40,
  CONNACK_NOT_AUTHORIZED_ERROR: -41,
  JSON_PARSE_ERROR: -42,
  SHADOW_WAIT_FOR_PUBLISH: -43,
  SHADOW_JSON_BUFFER_TRUNCATED: -44,
  SHADOW_JSON_ERROR: -45,
  MUTEX_INIT_ERROR: -46,
  MUTEX_LOCK_ERROR: -47,
  MUTEX_UNLOCK_ERROR: -48,
  MUTEX_DESTROY_ERROR: -49,
  MAX_SIZE_ERROR: -50,
  LIMIT_EXCEEDED_ERROR: -51,
  INVALID_TOPIC_TYPE_ERROR: -52,
} as const;

/** Result of a firmware update, as the appliance reports it. The analytics contain the names. */
export const OTA_STATUS = {
  OK: 0,
  FAIL: -1,
  INVALID_PARMS: -2,
  MEM_ALLOC_ERR: -3,
  FILE_OPEN_ERR: -4,
  FILE_WRITE_ERR: -5,
  FILE_READ_ERR: -6,
  FILE_NOT_FOUND: -7,
  WIFI_NOT_CONNECTED: 256,
  TIME_NOT_SYNC: 257,
  TLS_OPEN_ERR: 258,
  TLS_CONNECT_ERR: 259,
  TLS_WRITE_ERR: 260,
  TLS_READ_ERR: 261,
  TLS_CONNECTION_CLOSED: 262,
  HTTP_OPEN_ERR: 263,
  HTTP_CONNECT_ERR: 264,
  HTTP_HEADERS_ERR: 265,
  ESP_OTA_BEGIN_ERR: 512,
  ESP_OTA_WRITE_ERR: 513,
  ESP_OTA_CLOSE_ERR: 514,
  JSON_INVALID_ERR: 515,
  JSON_PARSE_ERR: 516,
  MANIFEST_ERR: 517,
  INVALID_MANIFEST_ID: 518,
  MANIFEST_EXPIRED: 519,
  MANIFEST_INFO_CORRUPT: 520,
  // Keep the misspelling: the firmware has it, too.
  INVALID_MANIFEST_VERISON: 521,
  INVALID_GENERATION: 522,
  DIGEST_MISMATCH: 768,
  DATA_RECORD_ERR: 769,
  DATA_DOWNLOAD_ERR: 770,
  UPDATE_REQUEST_ERR: 771,
  UPDATE_FILE_ERR: 772,
  UPDATE_MSP430_ERR: 773,
  UPDATE_ESP32_ERR: 774,
  ESP32_PARTITION_ERR: 775,
  UPDATE_NOT_FOUND: 776,
  ROLLBACK_ERROR: 777,
  ROLLBACK_NOT_POSSIBLE: 778,
} as const;

/** Time in ms for which the app waits for an appliance's report on its firmware update. */
export const FIRMWARE_UPDATE_TIMEOUT = 5 * 60_000;

/** State of a firmware update, as set by the app. The same field also holds the appliance's codes. */
export const OtaStatus = {
  FAILED_SEND_COMMAND: -5,
  TIMEOUT_FAILED: -4,
  CHECK_FOR_UPDATE_FAILED: -3,
  CLIENT_STATUS_FAILED: -2,
  FAILED: -1,
  SUCCESS: 0,
  LOADING: 1,
} as const;
export type OtaStatus = (typeof OtaStatus)[keyof typeof OtaStatus];

/** Whether a code means that the update has failed. Accepts the codes of the app and of appliances. */
export const hasOtaFailed = (status: number | null | undefined): status is number =>
  typeof status === 'number' && status !== OtaStatus.SUCCESS && status !== OtaStatus.LOADING;

/** State of a hub's battery. */
export const BatteryStatus = { Discharging: 0, Charging: 1 } as const;

/** Component that a hub's alert is about. Each component numbers its alerts separately. */
export const SystemComponents = { SYSTEM: 0, BATTERY: 1, PROBE: 2 } as const;
export const BatterySystemAlerts = { BATTERY_OK: 0, BATTERY_LOW: 1, BATTERY_OVERHEAT: 2 } as const;
export const ProbeSystemAlerts = { PROBE_OK: 0, PROBE_OVERHEAT: 1, PROBE_SENSOR_ERROR: 2 } as const;

/** Why an appliance can't be reached over Wi-Fi. If several reasons apply, the first one counts. */
export const WifiDisconnectionWarningType = {
  NoInternet: 'noInternet',
  TimeDrift: 'timeDrift',
  CloudDisconnected: 'cloudDisconnected',
} as const;
export type WifiDisconnectionWarningType =
  (typeof WifiDisconnectionWarningType)[keyof typeof WifiDisconnectionWarningType];

/** How an appliance is connected, or why not. "BUT_BLE" means that it can be reached over Bluetooth anyway. */
export const ConnectionConfig = {
  BLUETOOTH_OFF: 'bluetoothOff',
  NO_INTERNET: 'noInternet',
  NO_INTERNET_BUT_BLE: 'noInternetButBle',
  TIME_DRIFT: 'timeDrift',
  TIME_DRIFT_BUT_BLE: 'timeDriftButBle',
  NO_CLOUD_CONNECTION: 'noCloudConnection',
  NO_CLOUD_CONNECTION_BUT_BLE: 'noCloudConnectionButBle',
  BLE_AND_WIFI: 'bleAndWifi',
  BLE_ONLY: 'bleOnly',
  NO_CONNECTION: 'noConnection',
  WIFI_ONLY: 'wifiOnly',
} as const;
export type ConnectionConfig = (typeof ConnectionConfig)[keyof typeof ConnectionConfig];
