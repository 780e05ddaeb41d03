import { isRecord } from '@/base/isRecord';
import { getStore } from '@/state/access/store';
import { deviceSelector, getApplianceName } from '@/state/device/selectors';
import type { PostHistoryPayload } from '@/state/history/types';
import { noteStart } from './noteStart';

/** A cooker's cook as the history keeps it, which also says whose cook it is and where it was made. */
export function makeCookerEntry(deviceId: string, { data, ...rest }: PostHistoryPayload): PostHistoryPayload {
  const device_name = getApplianceName(deviceSelector(getStore().getState(), { deviceId }) ?? {});
  const session_id = isRecord(data.state) ? data.state.session_id : undefined;
  return { ...rest, data: { ...data, session_id, device_id: deviceId, device_name } };
}

/** The app may be closed before the cook has begun, and then finds it running when it is opened again. */
export function noteCookerEntry({ type, data }: PostHistoryPayload): void {
  if (data.session_id)
    noteStart(String(data.session_id), { historyData: { ...data, cooking_category: type } });
}
