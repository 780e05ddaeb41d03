import type { ApolloClient } from '@apollo/client';
import { useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { OnCookJoinedDocument, OnCookLeftDocument } from '@/cloud/graphql/documents/sharingEvents';
import { subscriptionHook } from '@/cloud/graphql/hooks';
import { onRealtimeGap } from '@/cloud/graphql/links/realtimeLink';
import { refetchActive } from '@/cloud/graphql/refetchActive';
import { useDeviceSharing } from './useDeviceSharing';

const useCookJoined = subscriptionHook(OnCookJoinedDocument);
const useCookLeft = subscriptionHook(OnCookLeftDocument);

/** The people of a cook are the answer to this query. */
const refetchPeople = (client: ApolloClient) => refetchActive(client, 'GetSessionsCookingHistory');

/** The phone that starts a cook records it when the cook has begun, and the others may have asked before. */
const RECORD_DELAYS_MS = [2000, 5000, 15_000];

/** Keeps up with the people who join and leave a cook. An empty id hears nothing. */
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
    if (isFollowed) return onRealtimeGap(() => refetchPeople(graphqlClient));
    if (!sessionId) return;
    const timers = RECORD_DELAYS_MS.map((ms) => setTimeout(() => refetchPeople(graphqlClient), ms));
    return () => timers.forEach(clearTimeout);
  }, [isFollowed, sessionId]);
}
