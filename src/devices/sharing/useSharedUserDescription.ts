import { useTranslation } from '@/i18n/useTranslation';
import type { SharedCookUser } from './cookParticipants';

interface Cooks {
  cookingUsers: readonly SharedCookUser[] | undefined;
  createdByMe: boolean;
  /** A user who has just joined the cook. The user who started it sees a sentence about that. */
  joinedUser?: SharedCookUser;
}

/** Returns a sentence about the users who share a cook. Empty if nobody shares it. */
export function useSharedUserDescription({ cookingUsers = [], createdByMe, joinedUser }: Cooks): string {
  const { t } = useTranslation('components', { keyPrefix: 'sharedUserCooking' });
  const [first] = cookingUsers;
  if (!first) return '';
  const remainingUsers = cookingUsers.length - 1;
  const describe = (alone: 'sharedUserCooking' | 'initiatorCooking', user: SharedCookUser) => {
    const userName = user.name || t('somebody');
    if (remainingUsers === 0) return t(alone, { userName });
    const together =
      alone === 'sharedUserCooking' ? 'sharedUserAndOthersCooking' : 'initiatorAndOthersCooking';
    return t(together, { userName, remainingUsers, count: remainingUsers });
  };
  if (joinedUser && createdByMe) return describe('sharedUserCooking', joinedUser);
  const initiator = cookingUsers.find(({ isInitiator }) => isInitiator);
  return describe('initiatorCooking', createdByMe ? first : (initiator ?? first));
}
