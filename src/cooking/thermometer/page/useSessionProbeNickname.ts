import { useEffect } from 'react';
import { isRecord } from '@/base/isRecord';
import { omitUnset } from '@/base/omitUnset';
import {
  GetCookingHistoryDocument,
  GetSessionsCookingHistoryDocument,
} from '@/cloud/graphql/documents/cookingHistory';
import { queryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recordedDataSelector } from '@/state/device/selectors';
import { sessionDetailBySessionIdSelector } from '@/state/process/selectors';

const useSessionsCookingHistory = queryHook(GetSessionsCookingHistoryDocument);
const useCookingHistory = queryHook(GetCookingHistoryDocument);

function getNickname(details: unknown): string | undefined {
  const nickname = isRecord(details) ? details.probe_nickname : undefined;
  return typeof nickname === 'string' ? nickname : undefined;
}

/** What a cook's entry in the history says of its probe. Its data are a text, which may be "null" or broken. */
function readNickname(data: string | undefined): string | undefined {
  if (!data) return undefined;
  try {
    return getNickname(JSON.parse(data));
  } catch {
    return undefined;
  }
}

/** The name that the probe was given for this cook. The history keeps it; the phone that sent the cook knows it before. */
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
    // Only what is known: a detail whose beginning was taken from it counts as old, and goes at the next start.
    const session = omitUnset({ cookingHistoryId, createdAt, updatedAt, probeNickname });
    updateSessionDetail({ sessionId, session });
  }, [sessionId, cookingHistoryId, createdAt, updatedAt, probeNickname, isComplete, updateSessionDetail]);

  const sentNickname = useAppSelector((state) =>
    getNickname(recordedDataSelector(state, { recordedDataId: sessionId })?.historyData),
  );
  return detail?.probeNickname || probeNickname || sentNickname;
}
