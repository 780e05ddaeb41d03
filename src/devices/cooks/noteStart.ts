import { getStore } from '@/state/access/store';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { deviceActionCreators } from '@/state/device/actions';
import type { RecordedDataEntry } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

/** Notes that a cook is this phone's, before its appliance can answer: if the phone goes out then, nobody else knows. */
export function noteStart(sessionId: string, data?: RecordedDataEntry): void {
  const { dispatch, getState } = getStore();
  const start = { startedBy: clientIdSelector(getState()), sentAt: Date.now() };
  dispatch(deviceActionCreators.registerRecordedData({ id: sessionId, data: { ...data, ...start } }));
  // A person who has ended a recipe's cook and begins it anew hears if somebody else ends it then.
  dispatch(processActionCreators.updateUniqueProcess({ sessionId, process: { cancelledAt: undefined } }));
  storeAtOnce();
}
