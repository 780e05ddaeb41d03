import type { FeatureCompatibility } from '@/base/catalogue/features';
import type {
  CategoryRecord,
  FirmwareManifest,
  ModelRecord,
  NotificationCategoryRecord,
  OtaSession,
} from '@/state/device/types';
import { operation } from './operation';

/** An appliance as the service stores it. */
export interface UserDevice {
  device_id: string;
  model_number: string;
  model_variant?: string;
  serial_number?: string;
  name?: string;
  hw_version?: string;
  /** Firmware version. */
  manifest_version?: string;
  esp_version?: string;
  first_connected_at?: string | null;
}

export interface ServiceProbe {
  probe_id: string;
  name?: string;
  model_number?: string;
  model_variant?: string;
  probe_number?: number;
  probe_size?: string | number;
  probe_color?: string | number;
  /** Only included on request. */
  appearance?: Record<string, unknown>;
}

/** Data for the graph of a cook: parallel lists with one item per time span. */
interface SessionGraphResponse {
  probe_address?: string;
  time?: (string | number)[];
  total_elapsed_time?: (string | number)[];
  internal_temp?: (string | number)[];
  ambient_temp?: (string | number)[];
  ic_temp?: (string | number)[];
  tip1_temp?: (string | number)[];
  tip2_temp?: (string | number)[];
  tip3_temp?: (string | number)[];
  tip4_temp?: (string | number)[];
}

/** A file in pieces, which are written to an appliance one after the other. The file's description is written first. */
export interface TransferFile {
  fileInfoBuffer: { data: number[] };
  buffer: unknown[];
}

interface DeviceRegistration {
  device_id: string;
  /** Signature by which the cloud knows that the user is at the appliance. The appliance sends it over Bluetooth. */
  signature: string;
  factory_reset: boolean;
}

interface OtaStatusUpdate {
  ota_status?: number;
  /** False once the user has seen the result. */
  is_new?: boolean;
}

/**
 * Result of a successful response without data. Unlike an empty list, it doesn't mean that the user has no appliances,
 * so it must not remove any.
 */
interface NoList {
  length?: undefined;
}

type CatalogueType = 'appliance' | 'accessory';

export const DeviceApi = {
  activateWarranty: operation<[deviceWarrantyBody: { device_id: string; signature?: string }]>({
    method: 'POST',
    path: '/activate-warranty',
    auth: 'bearer',
    body: 'deviceWarrantyBody',
  }),
  checkForUpdate: operation<
    [
      modelNumber?: string,
      manifestVersion?: string,
      generation?: string | number,
      hwVersion?: string,
      espVersion?: string,
      mspVersion?: string,
    ],
    { has_new_update?: boolean; manifest?: FirmwareManifest }
  >({
    method: 'GET',
    path: '/check-for-updates',
    auth: 'apiKey',
    query: ['model_number', 'manifest_version', 'generation', 'hw_version', 'esp_version', 'msp_version'],
  }),
  checkRegistrationStatus: operation<[deviceId: string], { is_available?: boolean; is_owner?: boolean }>({
    method: 'GET',
    path: '/devices-status/{device_id}',
    auth: 'bearer',
  }),
  deregisterDevice: operation<[deviceDeregisterBody: { device_id: string }]>({
    method: 'POST',
    path: '/deregister',
    auth: 'bearer',
    body: 'deviceDeregisterBody',
  }),
  getActionValues: operation<[], { code: string; [member: string]: unknown }[]>({
    method: 'GET',
    path: '/properties',
  }),
  getActions: operation<[], { command: string; [member: string]: unknown }[]>({
    method: 'GET',
    path: '/actions',
  }),
  getCertificates: operation<[type?: 'string' | 'buffer', fileName?: string], TransferFile>({
    method: 'GET',
    path: '/certificates',
    auth: 'apiKey',
    query: ['type', 'file_name'],
  }),
  getDevicesCategories: operation<[type?: CatalogueType], CategoryRecord[]>({
    method: 'GET',
    path: '/categories',
    query: ['type'],
  }),
  getDevicesModels: operation<[type?: CatalogueType], ModelRecord[]>({
    method: 'GET',
    path: '/models',
    query: ['type'],
  }),
  getFeatureCompatibilities: operation<[], FeatureCompatibility[]>({
    method: 'GET',
    path: '/feature-compatibilities',
  }),
  getFileTransfer: operation<
    [deviceId?: string, type?: 'string' | 'buffer', fileName?: string],
    TransferFile
  >({
    method: 'GET',
    path: '/file-transfer',
    auth: 'apiKey',
    query: ['device_id', 'type', 'file_name'],
  }),
  getNotificationCategories: operation<[], NotificationCategoryRecord[]>({
    method: 'GET',
    path: '/notification-categories',
  }),
  getOtaStatus: operation<[deviceId: string], OtaSession>({ method: 'GET', path: '/ota-status/{device_id}' }),
  getProbeByAddress: operation<[bluetoothAddress: string, includeDependencies?: string], ServiceProbe>({
    method: 'GET',
    path: '/probes-by-address/{bluetooth_address}',
    query: ['include_dependencies'],
  }),
  getProbeBySerialNumber: operation<[serialNumber: string, includeDependencies?: string], ServiceProbe>({
    method: 'GET',
    path: '/probes-by-serial-number/{serial_number}',
    query: ['include_dependencies'],
  }),
  getProbes: operation<[serialNumber: string, includeDependencies?: string], ServiceProbe[]>({
    method: 'GET',
    path: '/probes',
    auth: 'bearer',
    query: ['serial_number!', 'include_dependencies'],
  }),
  getUserDevices: operation<[hidden?: boolean, deviceId?: string], UserDevice[] | NoList>({
    method: 'GET',
    path: '/devices',
    auth: 'bearer',
    query: ['hidden', 'device_id'],
  }),
  /** Expects ids separated by ",". */
  iotThingSearchIndex: operation<[deviceIds?: string], { device_id: string; connected: boolean }[]>({
    method: 'GET',
    path: '/iot-thing-search-index',
    auth: 'bearer',
    query: ['device_ids'],
  }),
  patchOtaStatus: operation<[deviceId: string, otaStatusBody: OtaStatusUpdate]>({
    method: 'PATCH',
    path: '/ota-status/{device_id}',
    body: 'otaStatusBody',
  }),
  putOtaStatus: operation<[deviceId: string, otaStatusBody: OtaStatusUpdate], OtaSession>({
    method: 'PUT',
    path: '/ota-status/{device_id}',
    body: 'otaStatusBody',
  }),
  registerDevice: operation<[deviceRegisterBody: DeviceRegistration]>({
    method: 'POST',
    path: '/register',
    auth: 'bearer',
    body: 'deviceRegisterBody',
  }),
  registerProbe: operation<[probesRegisterBody: { serial_number: string }]>({
    method: 'POST',
    path: '/probes-register',
    auth: 'bearer',
    body: 'probesRegisterBody',
  }),
  sessionGraph: operation<
    [
      sessionId: string,
      startTime?: string,
      endTime?: string,
      measures?: string | readonly string[],
      dimensions?: string | readonly string[],
      duration?: string,
      binnedTime?: string,
    ],
    SessionGraphResponse
  >({
    method: 'GET',
    path: '/session-graph',
    auth: 'bearer',
    query: ['session_id!', 'start_time', 'end_time', 'measures', 'dimensions', 'duration', 'binned_time'],
  }),
  updateDevice: operation<[deviceId: string, deviceUpdateBody: { name: string }]>({
    method: 'PATCH',
    path: '/devices/{device_id}',
    auth: 'bearer',
    body: 'deviceUpdateBody',
  }),
  updateProbe: operation<[probeId: string, probeUpdateBody: { name: string }]>({
    method: 'PATCH',
    path: '/probes/{probe_id}',
    auth: 'bearer',
    body: 'probeUpdateBody',
  }),
};

export const DEVICES_SERVICE = { service: DeviceApi, prismaService: 'devices' } as const;
