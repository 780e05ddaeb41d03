import { readShares } from '@/devices/management/shares';
import type { AuthUser } from '@/state/auth/types';

/** Later, somebody may have been offered something more. */
const LIFE_MS = 5000;

type Answer = ReturnType<typeof readShares>;

/** What the latest sign-in has asked for, and for whom alone. */
let early: { userId: string | undefined; answer: Answer; since: number } | undefined;

/** Asks for somebody who is still signing in. Answers how to say who that is, once it is known. */
export function askWhileSigningIn(token: string): (userId: string | undefined) => void {
  const answer = readShares(token);
  // Whoever needs it asks again.
  answer.catch(() => {});
  return (userId) => {
    early = { userId, answer, since: Date.now() };
  };
}

/** The shares of whoever stands at the door: those that their sign-in asked for, or else asked for now. */
export async function readSharesAtDoor({ user_id }: Pick<AuthUser, 'user_id'>): Answer {
  const own = early;
  early = undefined;
  if (!own || own.userId !== user_id || Date.now() - own.since > LIFE_MS) return readShares();
  return own.answer.catch(() => readShares());
}
