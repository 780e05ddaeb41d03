import { getInitials } from '@/base/text';
import type { CookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { getUserProfile } from '@/devices/sharing/cookPeople';
import type { AuthUser } from '@/state/auth/types';
import type { UserProfileSummary } from '@/ui/shared/people/UserAvatarOverlay';

/** Somebody who has cooked, as the cards and the details show them. */
export interface CookPerson extends UserProfileSummary {
  username?: string;
}

type Cook = Partial<NoNull<CookingHistory>>;

function toPerson(source: Parameters<typeof getUserProfile>[0]): CookPerson {
  const { userId = '', name, picture, initials } = getUserProfile(source);
  return { userId, username: name, picture, initials };
}

const getParticipants = ({ cooking_history_users: users = [] }: Cook) => users.map(toPerson);

interface Own {
  user: Partial<AuthUser>;
  profile: { username?: string; display_picture?: string } | undefined;
}

/** Those who have cooked along with the user, and the user; nobody where the user has cooked alone. */
export function getOwnCookPeople(cook: Cook, { user, profile }: Own): CookPerson[] {
  const participants = getParticipants(cook);
  if (participants.length === 0) return participants;
  const { user_id: userId = '', first_name = '', last_name = '' } = user;
  const own = {
    userId,
    username: profile?.username || `${first_name} ${last_name}`.trim(),
    picture: profile?.display_picture,
    initials: getInitials(first_name, last_name),
  };
  return [...participants, own];
}

/** Whose cook it was, and all who have cooked along. */
export const getJoinedCookPeople = (cook: Cook): CookPerson[] => [
  toPerson(cook as Parameters<typeof getUserProfile>[0]),
  ...getParticipants(cook),
];
