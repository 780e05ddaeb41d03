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

/** Posts a cook's history entry, from the phone that started the cook, unless that has been done. */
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
    // The phone may have gone out before it had stored that this was done.
    dispatch(historyActionCreators.postHistory({ modelNumber, data, isRepeated: true }));
  }, [dispatch, modelNumber, clientId, startedBy, historyData, isInHistory]);
  return { handlePostHistory };
}
