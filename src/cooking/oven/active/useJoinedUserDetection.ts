import { useEffect, useState } from 'react';

/** How long a new user is announced, in ms. */
const WELCOME_MS = 5000;

interface UserEntry {
  userId?: string;
}

interface DetectionOptions<User> {
  /** Users who take part in the cook. Undefined while they are loading. Nobody in the first list counts as new. */
  cookingUsers: readonly User[] | undefined;
}

const getIds = (people: readonly UserEntry[] | undefined) => people?.flatMap(({ userId }) => userId ?? []);

/** Returns the user who has just joined the cook, for a moment. */
export function useJoinedUserDetection<User extends UserEntry>({ cookingUsers }: DetectionOptions<User>) {
  const ids = getIds(cookingUsers);
  const [known, setKnown] = useState(ids);
  const [joinedUser, setJoinedUser] = useState<User>();
  if (ids?.join() !== known?.join()) {
    const newcomer = known && cookingUsers?.find(({ userId }) => userId && !known.includes(userId));
    setKnown(ids);
    if (newcomer) setJoinedUser(newcomer);
  }
  useEffect(() => {
    if (!joinedUser) return;
    const timer = setTimeout(setJoinedUser, WELCOME_MS, undefined);
    return () => clearTimeout(timer);
  }, [joinedUser]);
  return { joinedUser };
}
