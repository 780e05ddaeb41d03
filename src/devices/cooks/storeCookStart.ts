import { saveStateNow } from '@/state/access/saveStateNow';
import { getStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import type { RecordedDataEntry } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

/**
 * Records that this phone has started a cook, before the appliance can answer. If the app is closed then, the cook
 * would otherwise seem to belong to someone else.
 */
export function storeCookStart(sessionId: string, data?: RecordedDataEntry): void {
  const { dispatch, getState } = getStore();
  const start = { startedBy: clientIdSelector(getState()), sentAt: Date.now() };
  dispatch(deviceActionCreators.registerRecordedData({ id: sessionId, data: { ...data, ...start } }));
  // All cooks of a recipe share one id. Delete the marks that the user has ended the previous cook. Otherwise the user
  // couldn't end the new cook at once, and wouldn't be informed if someone else ends it.
  dispatch(processActionCreators.updateUniqueProcess({ sessionId, process: { cancelledAt: undefined } }));
  dispatch(processActionCreators.setCooksEnding({ sessionIds: [sessionId], isEnding: false }));
  saveStateNow();
}
