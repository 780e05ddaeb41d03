import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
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
  /** These two only for `start`. */
  properties?: Record<string, unknown>;
  recipe?: Pick<Recipe, 'recipe_id' | 'name' | 'cover_photo'>;
  guidedId?: string;
}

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
  sendToDevice: createAction<SendToDeviceRequest>('SMART_DEVICE_SEND_TO_DEVICE'),
  sendToDeviceSuccess: createAction<true>('SMART_DEVICE_SEND_TO_DEVICE_SUCCESS'),
  sendToDeviceFailed: createAction<PromiseError>('SMART_DEVICE_SEND_TO_DEVICE_FAILED'),
};
