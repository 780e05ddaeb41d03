import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { getInitials } from '@/base/text';
import type { SessionCookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import { CookingHistoryUserStatus } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';

type Entry = Partial<NoNull<SessionCookingHistory>>;
type Participant = NonNullable<NonNullable<Entry['cooking_history']>['cooking_history_users']>[number];

/** A user who takes part in a cook, with the data to show. */
export interface SharedCookUser {
  userId: string | undefined;
  name: string | undefined;
  picture: string | undefined;
  initials: string;
  /** Whether this user started the cook. */
  isInitiator?: true;
}

export function getUserProfile(participant: Partial<Participant> | Entry | undefined): SharedCookUser {
  const { user_id, user, profile } = participant ?? {};
  return {
    userId: user_id,
    name: profile?.username || user?.display_name,
    picture: profile?.display_picture,
    initials: getInitials(user?.first_name, user?.last_name),
  };
}

interface ParticipationData {
  /** The cook's records in the history. Undefined until the cloud has responded. */
  entries: Entry[] | undefined;
  userId: string | undefined;
  role: string | undefined;
}

/** Returns the users who take part in a cook, and whether the current user is one of them. */
export function getCookParticipants({ entries, userId, role }: ParticipationData) {
  const entry = entries?.[0];
  const joined = (entry?.cooking_history?.cooking_history_users ?? []).filter(
    ({ status }) => status === CookingHistoryUserStatus.Joined,
  );
  // Treat a cook without a record as started by every user who may control the appliance, but not by users who may only
  // view it.
  const isEverybodys = entries?.length === 0 && role !== DeviceAccessRoleEnum.View;
  const createdByMe = isEverybodys || (!!userId && userId === entry?.user_id);
  const people = joined.map(getUserProfile);
  if (entry && !createdByMe) people.push({ ...getUserProfile(entry), isInitiator: true });
  return {
    cookingHistoryId: entry?.cooking_history_id,
    createdByMe,
    isJoined: createdByMe || joined.some(({ user_id }) => user_id === userId),
    people,
  };
}
