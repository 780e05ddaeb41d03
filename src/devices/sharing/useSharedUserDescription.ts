import { useTranslation } from '@/i18n/useTranslation';
import type { SharedCookUser } from './cookPeople';

interface Cooks {
  cookingUsers: readonly SharedCookUser[] | undefined;
  createdByMe: boolean;
  /** Has just joined: the person who began the cook is told of them. */
  joinedUser?: SharedCookUser;
}

/** One sentence about the people who share a cook; empty when nobody does. */
export function useSharedUserDescription({ cookingUsers = [], createdByMe, joinedUser }: Cooks): string {
  const { t } = useTranslation('components', { keyPrefix: 'sharedUserCooking' });
  const [first] = cookingUsers;
  if (!first) return '';
  const remainingUsers = cookingUsers.length - 1;
  const tell = (alone: 'sharedUserCooking' | 'initiatorCooking', user: SharedCookUser) => {
    const userName = user.name || t('somebody');
    if (remainingUsers === 0) return t(alone, { userName });
    const together =
      alone === 'sharedUserCooking' ? 'sharedUserAndOthersCooking' : 'initiatorAndOthersCooking';
    return t(together, { userName, remainingUsers, count: remainingUsers });
  };
  if (joinedUser && createdByMe) return tell('sharedUserCooking', joinedUser);
  const initiator = cookingUsers.find(({ isInitiator }) => isInitiator);
  return tell('initiatorCooking', createdByMe ? first : (initiator ?? first));
}
