import { graphqlClient } from '@/cloud/graphql/client';
import { GetSessionsCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';

export const person = (name: string) => ({
  user: { __typename: 'User', first_name: name, last_name: 'Doe', display_name: name, picture: null },
  profile: { __typename: 'Profile', username: null, display_picture: null },
});

export interface CookPeople {
  starter: string;
  joined: readonly string[];
  /** The people who took part and don't any more. */
  left?: readonly string[];
}

/** What the cloud answers to `GetSessionsCookingHistory`. People have their names for ids. */
export function answerCookHistory({ starter, joined, left = [] }: CookPeople) {
  const { user, profile } = person(starter);
  const takePart = (name: string, status: string) => ({
    __typename: 'CookingHistoryUser',
    cooking_history_user_id: name,
    user_id: name,
    status,
    ...person(name),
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

/** The app has asked the cloud already which people take part in a cook. */
export function rememberCookHistory(session_id: string, people: CookPeople): void {
  graphqlClient.writeQuery({
    query: GetSessionsCookingHistoryDocument,
    variables: { session_id },
    data: answerCookHistory(people) as never,
  });
}
