import { graphqlClient } from '@/cloud/graphql/client';
import { GetSessionsCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';

export const createParticipant = (name: string) => ({
  user: { __typename: 'User', first_name: name, last_name: 'Doe', display_name: name, picture: null },
  profile: { __typename: 'Profile', username: null, display_picture: null },
});

export interface CookParticipants {
  starter: string;
  joined: readonly string[];
  /** Users who took part in the cook and have left it. */
  left?: readonly string[];
}

/** Returns the cloud's response to `GetSessionsCookingHistory`. The users' ids are their names. */
export function createCookHistoryResponse({ starter, joined, left = [] }: CookParticipants) {
  const { user, profile } = createParticipant(starter);
  const takePart = (name: string, status: string) => ({
    __typename: 'CookingHistoryUser',
    cooking_history_user_id: name,
    user_id: name,
    status,
    ...createParticipant(name),
  });
  return {
    sessionsCookingHistory: [
      {
        __typename: 'SessionCookingHistory',
        session_cooking_history_id: 's1',
        cooking_history_id: 'h1',
        cooking_history: {
          __typename: 'CookingHistory',
          type: 2,
          cooking_history_users: [
            ...left.map((name) => takePart(name, 'LEFT')),
            ...joined.map((name) => takePart(name, 'JOINED')),
          ],
        },
        user: { ...user, user_id: starter, email: null },
        profile: { ...profile, user_id: starter },
        user_id: starter,
        created_by: starter,
        created_at: '2026-01-01T00:00:00Z',
      },
    ],
  };
}

/** Caches who takes part in a cook, as if the app had already requested it from the cloud. */
export function cacheCookHistory(session_id: string, people: CookParticipants): void {
  graphqlClient.writeQuery({
    query: GetSessionsCookingHistoryDocument,
    variables: { session_id },
    data: createCookHistoryResponse(people) as never,
  });
}
