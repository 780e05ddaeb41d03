import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import { creatorsOf, createRequestFamily as family } from '@/state/access/requestFamily';
import type { DeviceRecord } from '@/state/device/types';
import type { Recipe } from '@/state/recipe/types';

/** A system alert of a hub or a warning of a probe, as its queue holds it. */
export interface QueuedAlert {
  deviceId?: string;
  data?: Record<string, unknown>;
}

export interface SendToDeviceRequest {
  device: DeviceRecord;
  command: 'start' | 'link' | 'unlink' | 'cancel' | 'pause' | 'resume';
  /** Only `start` has `properties` and `recipe`. */
  properties?: Record<string, unknown>;
  recipe?: Pick<Recipe, 'recipe_id' | 'name' | 'cover_photo'>;
  guidedId?: string;
}

/** Brings what a guided recipe wants to the cooker. */
export const smartDeviceRequests = {
  sendToDevice: family<SendToDeviceRequest>('SMART_DEVICE_SEND_TO_DEVICE'),
} as const;

/** The first three hand what changed to the alert workers and change no state. */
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
  ...creatorsOf(smartDeviceRequests),
};
