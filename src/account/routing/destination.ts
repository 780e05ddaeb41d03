import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { AuthUser } from '@/state/auth/types';

/** While the app's starts have signed people out fewer times than this, the next start does so. */
export const FORCED_LOG_OUT_COUNTER = 2;

/** Where the app goes next: to a screen with nothing to go back to, or to one of the onboarding's. */
export type Destination =
  | { reset: ScreenName; params?: Record<string, unknown> }
  | { onboarding: ScreenName; params?: Record<string, unknown> };

/** The pages on which nobody has to be signed in. */
export const openToAll: readonly string[] = [
  SCREENS.INTRO,
  SCREENS.SIGN_IN,
  SCREENS.SIGN_UP,
  SCREENS.FORGOT_PASSWORD,
];

export const MAIN: Destination = { reset: SCREENS.MAIN };
export const SELECT_DEVICE: Destination = { onboarding: SCREENS.SELECT_DEVICE };
export const SIGN_IN: Destination = { reset: SCREENS.SIGN_IN };
const VERIFY_ACCOUNT: Destination = { onboarding: SCREENS.VERIFY_ACCOUNT, params: { origin: 'auth' } };

export const getAccountVerified = (hasProfiles: boolean): Destination =>
  hasProfiles ? { onboarding: SCREENS.SETUP_PROFILE, params: { origin: 'signup' } } : SELECT_DEVICE;

type KnownUser = Pick<AuthUser, 'email_verified' | 'isNewUser'>;

/** Invitations can't be waiting for an account that was made just now. */
export function isNewAccount(screen: ScreenName, user: KnownUser): boolean {
  if (screen === SCREENS.SIGN_UP) return true;
  return user.isNewUser === true && (screen === SCREENS.SIGN_IN || screen === SCREENS.INTRO);
}

interface SignedIn {
  screen: ScreenName;
  user: KnownUser;
  isIntroDone: boolean;
  hasAppliances: boolean;
  hasProfiles: boolean;
}

/** Where a person goes who has just signed in or up. */
export function getAfterAuth({
  screen,
  user,
  isIntroDone,
  hasAppliances,
  hasProfiles,
}: SignedIn): Destination {
  const isNew = isNewAccount(screen, user);
  if (!isNew && (isIntroDone || hasAppliances)) return MAIN;
  if (!user.email_verified) return VERIFY_ACCOUNT;
  return isNew ? getAccountVerified(hasProfiles) : SELECT_DEVICE;
}
