import type { ApolloClient } from '@apollo/client';
import { useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { OnCookJoinedDocument, OnCookLeftDocument } from '@/cloud/graphql/documents/sharingEvents';
import { createSubscriptionHook } from '@/cloud/graphql/hooks';
import { onRealtimeReconnect } from '@/cloud/graphql/links/realtimeLink';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { useDeviceSharing } from './useDeviceSharing';

const useCookJoined = createSubscriptionHook(OnCookJoinedDocument);
const useCookLeft = createSubscriptionHook(OnCookLeftDocument);

/** Repeats the query that returns the users of a cook. */
const refetchPeople = (client: ApolloClient) => refetchActiveQuery(client, 'GetSessionsCookingHistory');

/**
 * Delays before the query for the cook's users is repeated. The phone that starts a cook records it a moment later, so
 * the first query of other phones may have come too early.
 */
const RECORD_DELAYS_MS = [2000, 5000, 15_000];

/** Updates the users of a cook when somebody joins or leaves it. Does nothing if the id is empty. */
export function useSharingCookSubscription(sessionId: string): void {
  const { getCookingHistoryId } = useDeviceSharing({ sessionId });
  const cookingHistoryId = getCookingHistoryId({ sessionId });
  const options = {
    variables: { cooking_history_id: cookingHistoryId ?? '' },
    fetchPolicy: 'network-only',
    skip: !cookingHistoryId,
    onData: ({ client }: { client: ApolloClient }) => refetchPeople(client),
  } as const;
  useCookJoined(options);
  useCookLeft(options);

  const isFollowed = !!cookingHistoryId;
  useEffect(() => {
    if (isFollowed) return onRealtimeReconnect(() => refetchPeople(graphqlClient));
    if (!sessionId) return;
    const timers = RECORD_DELAYS_MS.map((ms) => setTimeout(() => refetchPeople(graphqlClient), ms));
    return () => timers.forEach(clearTimeout);
  }, [isFollowed, sessionId]);
}
