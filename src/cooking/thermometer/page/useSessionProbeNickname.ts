import { useEffect } from 'react';
import { isRecord } from '@/base/isRecord';
import { omitUnset } from '@/base/omitUnset';
import {
  GetCookingHistoryDocument,
  GetSessionsCookingHistoryDocument,
} from '@/cloud/graphql/documents/cookingHistory';
import { createQueryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recordedDataSelector } from '@/state/device/selectors';
import { sessionDetailBySessionIdSelector } from '@/state/process/selectors';

const useSessionsCookingHistory = createQueryHook(GetSessionsCookingHistoryDocument);
const useCookingHistory = createQueryHook(GetCookingHistoryDocument);

function getNickname(details: unknown): string | undefined {
  const nickname = isRecord(details) ? details.probe_nickname : undefined;
  return typeof nickname === 'string' ? nickname : undefined;
}

/** Reads the probe's nickname from a cook's history entry. The data is JSON text, which may be "null" or invalid. */
function readNickname(data: string | undefined): string | undefined {
  if (!data) return undefined;
  try {
    return getNickname(JSON.parse(data));
  } catch {
    return undefined;
  }
}

/**
 * Returns the nickname that the probe has in this cook. It is saved in the history, but the phone that started the cook
 * knows it before that.
 */
export function useSessionProbeNickname(sessionId: string): string | undefined {
  const { updateSessionDetail } = useSliceActions('Process');
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const sessions = useNoNullQuery(useSessionsCookingHistory, {
    variables: { session_id: sessionId },
    freshness: 'stored',
    skip: !sessionId || !!detail?.cookingHistoryId,
  });
  const found = sessionId ? sessions.data.sessionsCookingHistory?.[0]?.cooking_history_id : undefined;
  const cookingHistoryId = detail?.cookingHistoryId || found;

  const history = useNoNullQuery(useCookingHistory, {
    variables: { cooking_history_id: cookingHistoryId ? [cookingHistoryId] : [] },
    freshness: 'stored',
    skip: !cookingHistoryId,
  });
  const entry = cookingHistoryId ? history.data.cookingHistory?.cooking_history?.[0] : undefined;
  const { created_at: createdAt, updated_at: updatedAt } = entry ?? {};
  const probeNickname = readNickname(entry?.data);

  const isComplete = !!(
    detail?.cookingHistoryId &&
    detail.probeNickname &&
    detail.createdAt &&
    detail.updatedAt
  );
  useEffect(() => {
    if (!sessionId || !cookingHistoryId || isComplete) return;
    // Leave out unknown values. A session without `createdAt` would count as outdated, and be deleted at the next
    // start.
    const session = omitUnset({ cookingHistoryId, createdAt, updatedAt, probeNickname });
    updateSessionDetail({ sessionId, session });
  }, [sessionId, cookingHistoryId, createdAt, updatedAt, probeNickname, isComplete, updateSessionDetail]);

  const sentNickname = useAppSelector((state) =>
    getNickname(recordedDataSelector(state, { recordedDataId: sessionId })?.historyData),
  );
  return detail?.probeNickname || probeNickname || sentNickname;
}
