/*
 * Combines what the store knows about an appliance's cook with the cook's history record from the
 * cloud, and derives who takes part and what this user may do. The session id, either given or
 * current, selects the record; its entries, the user's id and the role then determine the
 * participants. Joining and leaving don't change the participants locally: the mutations ask for
 * the history query again, and the new record updates the result.
 */
import { useEffect, useMemo, useState } from 'react';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { graphqlLog } from '@/base/log';
import { GetSessionsCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';
import { CookJoinDocument, CookLeaveDocument } from '@/cloud/graphql/documents/sharing';
import { createMutationHook, createQueryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import type { SessionId } from '@/state/device/cookReports';
import { deviceRoleSelector, modelNumberSelector } from '@/state/device/selectors';
import { getCookOwner } from '@/state/process/cookOwner';
import { processSessionIdSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { clientIdSelector } from '@/state/userClient/selectors';
import { getCookParticipants } from './cookParticipants';
import { CookControlEnum, canWrite } from './permissions';

const useSessionsCookingHistory = createQueryHook(GetSessionsCookingHistoryDocument);
const useCookJoin = createMutationHook(CookJoinDocument);
const useCookLeave = createMutationHook(CookLeaveDocument);

/**
 * Apollo finds the queries to repeat by operation name, so this text must stay equal to the name
 * in the history document. Otherwise the participants would be out of date after joining or
 * leaving.
 */
const refetchQueries = ['GetSessionsCookingHistory'];

/** The cook's records if the response contains none. */
const NO_ENTRIES: [] = [];
const HISTORY_WAIT_MS = 3000;

/**
 * Whether the record of the cook is still being loaded. Returns false after 3 seconds, because the user must be able to
 * end a cook even if the cloud is slow or can't be reached.
 */
function useIsAwaited(session: string | undefined, isLoading: boolean): boolean {
  // Holds the session whose wait ran out, not just a flag, so that the next cook is awaited
  // afresh. If "roast" has timed out and "stew" is loading, the two ids differ and the result is
  // true again.
  const [timedOutSession, setTimedOutSession] = useState<string>();
  useEffect(() => {
    if (!isLoading) return;
    const timer = setTimeout(() => setTimedOutSession(session), HISTORY_WAIT_MS);
    // Stops the timer when loading ends or the session changes, so each session gets the full
    // waiting time.
    return () => clearTimeout(timer);
  }, [session, isLoading]);
  return isLoading && timedOutSession !== session;
}

interface Cook {
  deviceId?: string;
  /** Id of the cook. By default the current cook of the appliance. */
  sessionId?: SessionId;
}

interface CookReference {
  sessionId: SessionId | undefined;
}

/** Returns the users who take part in a cook on a shared appliance, and functions to join or leave the cook. */
export function useDeviceSharing({ deviceId, sessionId }: Cook = {}) {
  const model = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const current = useAppSelector((state) => processSessionIdSelector(state, { deviceId }));
  // Only undefined selects the current cook. An empty id stays empty, which skips the query below.
  const session = sessionId === undefined ? current : String(sessionId);
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId: session }));
  const userId = useAppSelector(userIdSelector);
  const clientId = useAppSelector(clientIdSelector);
  // Recognizes a cook that was started from this phone, whatever the history record says about it.
  const isSentHere = useAppSelector(
    (state) => !!session && getCookOwner(state, { deviceId, sessionId: session }) === 'phone',
  );
  const { startSessionLiveActivity, stopSessionLiveActivity } = useSliceActions('Process');

  const { data, loading } = useNoNullQuery(useSessionsCookingHistory, {
    variables: { session_id: session },
    freshness: 'current',
    skip: !session,
    onError: ({ message }) => graphqlLog.error(message),
  });
  const known = data.sessionsCookingHistory;
  // A refetch doesn't count as waiting once a record list is known, so the participants stay
  // visible meanwhile.
  const isAwaited = useIsAwaited(session, loading && !known);
  // Undefined means that there is no cook or that its record is still awaited; an empty list means
  // that there is no record, or that waiting was given up. The difference matters, because a cook
  // without a record belongs to any user who may control the appliance. The shared constant keeps
  // the memo below from running on each render.
  const entries = session && !isAwaited ? (known ?? NO_ENTRIES) : undefined;
  const cook = useMemo(() => getCookParticipants({ entries, userId, role }), [entries, userId, role]);
  // The store's id comes first, so joining and leaving can work even if the history hasn't been
  // loaded.
  const cookingHistoryId = detail?.cookingHistoryId ?? cook.cookingHistoryId;

  const isFollowedOnLockScreen = thermometerTypes.includes(model) || smartToafTypes.includes(model);
  const event = { model_number: model, session_id: session ?? '' };
  const [join, cookJoinResult] = useCookJoin({
    refetchQueries,
    onCompleted() {
      logEvent('device_sharing.join_cook.success', event);
      // The live activity starts only once the join has succeeded, and only for the model types
      // checked above.
      if (session && isFollowedOnLockScreen) {
        startSessionLiveActivity({ sessionId: session, isJoinedCook: true });
      }
    },
    onError: ({ message }) => logEvent('device_sharing.join_cook.failed', { ...event, error: message }),
  });
  const [leave, cookLeaveResult] = useCookLeave({
    refetchQueries,
    onCompleted() {
      logEvent('device_sharing.leave_cook.success', event);
      if (session && isFollowedOnLockScreen) stopSessionLiveActivity({ sessionId: session });
    },
    onError: ({ message }) => logEvent('device_sharing.leave_cook.failed', { ...event, error: message }),
  });

  // Reads the screen from the store at the moment of the press, so the hook doesn't render again
  // whenever the screen changes.
  const logPress = (component_name: string) =>
    logClick(screenLocationSelector(getStore().getState()), {
      feature_code: 'device_sharing',
      component_name,
      model_number: model,
      component_content_id: session,
    });

  // The following functions always refer to the cook above. They don't compare the id that they receive, but it must
  // not be empty.
  const hasFullAccess = (target: CookReference) => !!target.sessionId && cook.createdByMe;
  // Either source is enough: with a record that names somebody else as the starter, a cook sent
  // from this phone still counts as joined.
  const isJoinedCook = ({ sessionId: id }: CookReference) => !!id && (cook.isJoined || isSentHere);
  return {
    isJoinedCook,
    /** Whether the user started the cook. */
    hasFullAccess,
    getCookingHistoryId: (target: CookReference) => (target.sessionId && cookingHistoryId) || null,
    getJoinedCookUsers: (target: CookReference) => (target.sessionId ? cook.people : []),
    joinedCookUsers: cook.people,
    createdByMe: hasFullAccess({ sessionId: session }),
    showJoinCook: !isJoinedCook({ sessionId: session }) && canWrite(CookControlEnum.JoinCook, role),
    handleJoinCook() {
      // Without both ids nothing is logged or sent. The press is logged before the request, so it
      // is recorded even if joining fails.
      if (!session || !cookingHistoryId) return;
      logPress(ComponentNames.device_sharing.join_cook);
      join({ variables: { client_id: clientId, cooking_history_id: cookingHistoryId } });
    },
    handleLeaveCook() {
      if (!session || !cookingHistoryId) return;
      logPress(ComponentNames.device_sharing.leave_cook);
      leave({ variables: { cooking_history_id: cookingHistoryId } });
    },
    cookJoinResult,
    cookLeaveResult,
    /** Whether the first response is still awaited. False while known data is refreshed. */
    isLoadingSessionsCookingHistory: isAwaited,
  };
}
