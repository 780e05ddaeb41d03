/*
 * Keeps the firmware update status of each appliance in the cloud's store, with reads falling back
 * to a shared idle status until a change, merged into the current one, is stored.
 */
import type { Cloud } from '../cloud.ts';
import { findAppliance } from './appliances.ts';

interface FirmwareUpdate {
  ota_status: number;
  started_at: string | null;
  ended_at: string | null;
  is_new: boolean;
}

const LOADING = 1;
const noUpdate: FirmwareUpdate = { ota_status: 0, started_at: null, ended_at: null, is_new: false };
const updatesOf = (cloud: Cloud) => cloud.store.records<FirmwareUpdate>('firmware updates');

export const firmwareUpdateOf = (cloud: Cloud, deviceId: string) =>
  updatesOf(cloud).get(deviceId) ?? noUpdate;

export function changeFirmwareUpdate(cloud: Cloud, deviceId: string, change: Partial<FirmwareUpdate>) {
  findAppliance(cloud, deviceId);
  const status = { ...firmwareUpdateOf(cloud, deviceId), ...change };
  // Only a change that itself sets a status other than LOADING stamps the end time, so `{ is_new:
  // true }` leaves `ended_at` as it was.
  const hasEnded = change.ota_status !== undefined && change.ota_status !== LOADING;
  const ended_at = hasEnded ? new Date(cloud.now()).toISOString() : status.ended_at;
  return updatesOf(cloud).put(deviceId, { ...status, ended_at });
}
