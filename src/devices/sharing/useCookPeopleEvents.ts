import { OnCookJoinedDocument, OnCookLeftDocument } from '@/cloud/graphql/documents/sharingEvents';
import { useSubscription } from '@/cloud/graphql/hooks';

/** Lets the people of a cook be asked for again when somebody joins or leaves it. */
export function useCookPeopleEvents(cookingHistoryId: string | null | undefined): void {
  const options = {
    variables: { cooking_history_id: cookingHistoryId ?? '' },
    skip: !cookingHistoryId,
    fetchPolicy: 'network-only',
    ignoreResults: true,
    onData: ({ client }: { client: { refetchQueries(options: { include: string[] }): unknown } }) =>
      void client.refetchQueries({ include: ['GetSessionsCookingHistory'] }),
  } as const;
  useSubscription(OnCookJoinedDocument, options);
  useSubscription(OnCookLeftDocument, options);
}
