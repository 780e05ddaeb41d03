import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import { createRequestActionFamily as family, listActionCreators } from '@/state/access/requestActionFamily';
import type { DeviceRecord } from '@/state/device/types';
import type { Recipe } from '@/state/recipe/types';

/** A hub's system alert or a probe's warning, as stored in its queue. */
export interface QueuedAlert {
  deviceId?: string;
  data?: Record<string, unknown>;
}

export interface SendToDeviceRequest {
  device: DeviceRecord;
  command: 'start' | 'link' | 'unlink' | 'cancel' | 'pause' | 'resume';
  /** `properties` and `recipe` are only used by `start`. */
  properties?: Record<string, unknown>;
  recipe?: Pick<Recipe, 'recipe_id' | 'name' | 'cover_photo'>;
  guidedId?: string;
}

/** Requests that send a guided recipe's commands to the cooker. */
export const smartDeviceRequests = {
  sendToDevice: family<SendToDeviceRequest>('SMART_DEVICE_SEND_TO_DEVICE'),
} as const;

/** The first three actions don't change the state. They inform the alert workers of changes. */
export const smartDeviceActionCreators = {
  handleNewDevicesData: createAction(
    'HANDLE_NEW_DEVICES_DATA',
    prepareAutoBatched<{ devices: DeviceRecord[]; prevDevices: DeviceRecord[] }>(),
  ),
  handleNotificationAlerts: createAction<{ alerts: QueuedAlert[]; prevAlerts: QueuedAlert[] }>(
    'HANDLE_NOTIFICATION_ALERTS',
  ),
  handleNotificationWarnings: createAction<{ warnings: QueuedAlert[]; prevWarnings: QueuedAlert[] }>(
    'HANDLE_NOTIFICATION_WARNINGS',
  ),
  ...listActionCreators(smartDeviceRequests),
};
