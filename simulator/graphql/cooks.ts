import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import {
  type HistoryEntry,
  hasSession,
  historyOf,
  type Participant,
  participantsOf,
} from '../services/userActivity.ts';
import { publish, subscribe } from './events.ts';
import { profileOf, userOf } from './people.ts';
import { pageOf, type RequestContext, type SchemaPart, throwGraphqlError } from './schemaPart.ts';
import { maySeeAppliance } from './sharing.ts';

const named = (cloud: Cloud, { user_id }: { user_id: string }) => ({
  user: () => userOf(cloud, user_id),
  profile: () => profileOf(cloud, user_id),
});

const serializeParticipant = (cloud: Cloud, participant: Participant) => ({
  ...participant,
  ...named(cloud, participant),
  cooking_history() {
    const cook = historyOf(cloud).get(participant.cooking_history_id);
    return cook && serializeCook(cloud, cook);
  },
});

const serializeCook = (cloud: Cloud, cook: HistoryEntry) => ({
  ...cook,
  ...named(cloud, cook),
  // Return texts unchanged. Early versions of the app stored data as texts that were cut off.
  data: typeof cook.data === 'string' ? cook.data : JSON.stringify(cook.data),
  created_by: cook.user_id,
  updated_by: cook.user_id,
  cooking_history_users: () =>
    participantsOf(cloud)
      .all()
      .filter(({ cooking_history_id }) => cooking_history_id === cook.cooking_history_id)
      .map((participant) => serializeParticipant(cloud, participant)),
});

const ownParticipations = ({ cloud, caller }: RequestContext) =>
  participantsOf(cloud)
    .all()
    .filter(({ user_id }) => user_id === caller.account.id);

const maySee = (context: RequestContext, cook: HistoryEntry) =>
  cook.user_id === context.caller.account.id ||
  maySeeAppliance(context, cook.data.device_id) ||
  ownParticipations(context).some(({ cooking_history_id }) => cooking_history_id === cook.cooking_history_id);

/** An undefined or empty list allows all values. */
const isAmong = <Value>(value: Value, allowed: Value[] | null | undefined) =>
  !allowed?.length || allowed.includes(value);

function findCook(context: RequestContext, cookId: string): HistoryEntry {
  const cook = historyOf(context.cloud).get(cookId);
  return cook && maySee(context, cook) ? cook : throwGraphqlError('There is no such cook');
}

/** Joins or leaves a cook. `clientId` is the id of the user's phone, and is only given when joining. */
function changeParticipation(context: RequestContext, cookId: string, root: string, clientId?: string) {
  const { cloud, caller } = context;
  const cook = findCook(context, cookId);
  const known = ownParticipations(context).find(({ cooking_history_id }) => cooking_history_id === cookId);
  if (!known && !clientId) throwGraphqlError('You are not part of this cook');
  const participant: Participant = {
    cooking_history_user_id: known?.cooking_history_user_id ?? randomUUID(),
    cooking_history_id: cook.cooking_history_id,
    user_id: caller.account.id,
    client_id: clientId,
    status: clientId ? 'JOINED' : 'LEFT',
    created_at: known?.created_at ?? new Date(cloud.now()).toISOString(),
  };
  participantsOf(cloud).put(participant.cooking_history_user_id, participant);
  const shown = serializeParticipant(cloud, participant);
  publish(cloud, root, 'cooking_history_id', shown);
  return shown;
}

export const cooks: SchemaPart = {
  types: `
    enum CookingHistoryUserStatus { JOINED LEFT }
    type CookingHistoryUser {
      cooking_history_user_id: ID!
      cooking_history_id: ID!
      cooking_history: CookingHistory
      user_id: ID!
      user: User
      profile: Profile
      status: CookingHistoryUserStatus!
      created_at: String!
    }
    type CookingHistory {
      cooking_history_id: ID!
      cooking_history_users: [CookingHistoryUser!]!
      user_id: ID!
      user: User
      profile: Profile
      model_number: String
      type: Int!
      data: String
      created_at: String!
      created_by: ID
      updated_at: String
      updated_by: ID
    }
    type SessionCookingHistory {
      session_cooking_history_id: ID!
      cooking_history_id: ID!
      cooking_history: CookingHistory
      user_id: ID!
      user: User
      profile: Profile
      created_by: ID
      created_at: String!
    }
    type CookingHistories { after: String has_more: Boolean! cooking_history: [CookingHistory!]! }
    type CookingHistoryUsers {
      after: String
      has_more: Boolean!
      total: Int!
      cooking_history_users: [CookingHistoryUser!]!
    }

    extend type Query {
      cookingHistory(
        cooking_history_id: [ID]
        model_number: [String]
        type: [Int]
        after: String
        limit: Int
      ): CookingHistories
      cookingHistoryUsers(cooking_history_id: [ID], after: String, limit: Int): CookingHistoryUsers
      sessionsCookingHistory(cooking_history_id: ID, session_id: ID): [SessionCookingHistory!]!
    }
    extend type Mutation {
      cookJoin(client_id: ID!, cooking_history_id: ID!): CookingHistoryUser
      cookLeave(cooking_history_id: ID!): CookingHistoryUser
    }
    extend type Subscription {
      cookJoined(cooking_history_id: ID!): CookingHistoryUser
      cookLeft(cooking_history_id: ID!): CookingHistoryUser
    }`,
  fields: {
    cookingHistory({ cooking_history_id: ids, model_number, type, ...page }, context) {
      const found = historyOf(context.cloud)
        .all()
        .filter((cook) => (ids?.length ? maySee(context, cook) : cook.user_id === context.caller.account.id))
        .filter((cook) => isAmong(cook.cooking_history_id, ids))
        .filter((cook) => isAmong(cook.model_number, model_number) && isAmong(cook.type, type));
      const { items, after, has_more } = pageOf(found.toReversed(), page);
      return { after, has_more, cooking_history: items.map((cook) => serializeCook(context.cloud, cook)) };
    },
    cookingHistoryUsers({ cooking_history_id: ids, ...page }, context) {
      const found = ownParticipations(context).filter((one) => isAmong(one.cooking_history_id, ids));
      const { items, ...rest } = pageOf(found.toReversed(), page);
      return { ...rest, cooking_history_users: items.map((one) => serializeParticipant(context.cloud, one)) };
    },
    sessionsCookingHistory({ cooking_history_id: id, session_id }, context) {
      return historyOf(context.cloud)
        .all()
        .filter((cook) => cook.data.session_id && maySee(context, cook))
        .filter((cook) => isAmong(cook.cooking_history_id, id && [id]))
        .filter(({ data }) => !session_id || hasSession(data, session_id))
        .map((cook) => ({
          ...named(context.cloud, cook),
          session_cooking_history_id: cook.data.session_id,
          cooking_history_id: cook.cooking_history_id,
          cooking_history: serializeCook(context.cloud, cook),
          user_id: cook.user_id,
          created_by: cook.user_id,
          created_at: cook.created_at,
        }));
    },
    cookJoin: ({ client_id, cooking_history_id }, context) =>
      changeParticipation(context, cooking_history_id, 'cookJoined', client_id),
    cookLeave: ({ cooking_history_id }, context) =>
      changeParticipation(context, cooking_history_id, 'cookLeft'),
    cookJoined: ({ cooking_history_id }, context) =>
      subscribe(context.cloud, 'cookJoined', findCook(context, cooking_history_id).cooking_history_id),
    cookLeft: ({ cooking_history_id }, context) =>
      subscribe(context.cloud, 'cookLeft', findCook(context, cooking_history_id).cooking_history_id),
  },
};
