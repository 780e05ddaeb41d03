/*
 * Converts the users stored with a cook into the participants that cards show. Joined users, and
 * the owner of somebody else's cook, go through getUserProfile, while the user's own entry is
 * built from the signed-in account and its profile.
 */
import { getInitials } from '@/base/text';
import type { CookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { getUserProfile } from '@/devices/sharing/cookParticipants';
import type { AuthUser } from '@/state/auth/types';
import type { UserProfileSummary } from '@/ui/shared/people/UserAvatarOverlay';

export interface CookParticipant extends UserProfileSummary {
  username?: string;
}

type Cook = Partial<NoNull<CookingHistory>>;

function toParticipant(source: Parameters<typeof getUserProfile>[0]): CookParticipant {
  const { userId = '', name, picture, initials } = getUserProfile(source);
  return { userId, username: name, picture, initials };
}

/**
 * The default covers only an undefined list. Nulls must have been removed before, as the type
 * demands.
 */
const getJoinedUsers = ({ cooking_history_users: users = [] }: Cook) => users.map(toParticipant);

interface Own {
  user: Partial<AuthUser>;
  profile: { username?: string; display_picture?: string } | undefined;
}

/** Returns the user and the other users who joined the user's cook. Empty if nobody joined. */
export function getOwnCookParticipants(cook: Cook, { user, profile }: Own): CookParticipant[] {
  const participants = getJoinedUsers(cook);
  if (participants.length === 0) return participants;
  const { user_id: userId = '', first_name = '', last_name = '' } = user;
  // The profile's username wins. Without it, the trim keeps a missing last name from leaving a
  // space: "Ada" and "" give "Ada".
  const own = {
    userId,
    username: profile?.username || `${first_name} ${last_name}`.trim(),
    picture: profile?.display_picture,
    initials: getInitials(first_name, last_name),
  };
  // The user comes last here, whereas getJoinedCookParticipants puts the owner first.
  return [...participants, own];
}

/** Returns the owner of a cook and everybody who joined it. */
export const getJoinedCookParticipants = (cook: Cook): CookParticipant[] => [
  toParticipant(cook as Parameters<typeof getUserProfile>[0]),
  ...getJoinedUsers(cook),
];
