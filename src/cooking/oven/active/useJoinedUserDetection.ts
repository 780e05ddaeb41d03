import { useEffect, useState } from 'react';

/** How long somebody who has joined is welcomed. */
const WELCOME_MS = 5000;

interface Person {
  userId?: string;
}

interface Question<User> {
  /** Nothing while it isn't known yet which people take part: they haven't joined only now. */
  cookingUsers: readonly User[] | undefined;
}

const getIds = (people: readonly Person[] | undefined) => people?.flatMap(({ userId }) => userId ?? []);

/** Names for a moment the people who have just joined the cook. Those who were there before are nobody new. */
export function useJoinedUserDetection<User extends Person>({ cookingUsers }: Question<User>) {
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
