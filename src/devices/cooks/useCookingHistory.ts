import { useCallback } from 'react';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import type { SessionId } from '@/state/device/cookReports';
import { modelNumberSelector, recordedDataSelector } from '@/state/device/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

interface Cook {
  deviceId: string | undefined;
  sessionId: SessionId | undefined;
}

/**
 * Returns a function that adds a cook to the history. It does nothing if another phone has started the cook, or if the
 * cook is in the history already.
 */
export function useCookingHistory({ deviceId, sessionId }: Cook) {
  const dispatch = useAppDispatch();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const clientId = useAppSelector(clientIdSelector);
  const recorded = useAppSelector((state) =>
    recordedDataSelector(state, { recordedDataId: String(sessionId ?? '') }),
  );
  const { startedBy, historyData, isInHistory } = recorded ?? {};
  const handlePostHistory = useCallback(() => {
    if (!startedBy || startedBy !== clientId || !historyData || isInHistory) return;
    const data = historyData as Record<string, unknown>;
    // Set `isRepeated`, because the history may already have this entry: the app may have been closed before it
    // recorded that.
    dispatch(historyActionCreators.postHistory({ modelNumber, data, isRepeated: true }));
  }, [dispatch, modelNumber, clientId, startedBy, historyData, isInHistory]);
  return { handlePostHistory };
}
