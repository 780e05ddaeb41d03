import { isRecord } from '@/base/isRecord';
import { getStore } from '@/state/access/store';
import { deviceSelector, getApplianceName } from '@/state/device/selectors';
import type { PostHistoryPayload } from '@/state/history/types';
import { storeCookStart } from './storeCookStart';

export function createHistoryEntry(
  deviceId: string,
  { data, ...rest }: PostHistoryPayload,
): PostHistoryPayload {
  const device_name = getApplianceName(deviceSelector(getStore().getState(), { deviceId }) ?? {});
  const session_id = isRecord(data.state) ? data.state.session_id : undefined;
  return { ...rest, data: { ...data, session_id, device_id: deviceId, device_name } };
}

/**
 * Stores the history entry until the cook begins. The app may be closed before that, and only find the running cook
 * when it is opened again.
 */
export function storeHistoryEntry({ type, data }: PostHistoryPayload): void {
  if (data.session_id)
    storeCookStart(String(data.session_id), { historyData: { ...data, cooking_category: type } });
}
