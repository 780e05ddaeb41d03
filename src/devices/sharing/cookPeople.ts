import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { getInitials } from '@/base/text';
import type { SessionCookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import { CookingHistoryUserStatus } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';

type Entry = Partial<NoNull<SessionCookingHistory>>;
type Participant = NonNullable<NonNullable<Entry['cooking_history']>['cooking_history_users']>[number];

/** Somebody who takes part in a cook, as they are shown. */
export interface SharedCookUser {
  userId: string | undefined;
  name: string | undefined;
  picture: string | undefined;
  initials: string;
  /** They started the cook. */
  isInitiator?: true;
}

export function getUserProfile(person: Partial<Participant> | Entry | undefined): SharedCookUser {
  const { user_id, user, profile } = person ?? {};
  return {
    userId: user_id,
    name: profile?.username || user?.display_name,
    picture: profile?.display_picture,
    initials: getInitials(user?.first_name, user?.last_name),
  };
}

interface Question {
  /** What the history has of the cook; nothing before it has answered. */
  entries: Entry[] | undefined;
  userId: string | undefined;
  role: string | undefined;
}

/** What the history says of a cook and the user's part in it. */
export function readCookPeople({ entries, userId, role }: Question) {
  const entry = entries?.[0];
  const joined = (entry?.cooking_history?.cooking_history_users ?? []).filter(
    ({ status }) => status === CookingHistoryUserStatus.Joined,
  );
  // Nobody recorded the cook, so any person who may control the appliance may have it. A viewer has nothing to control.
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
