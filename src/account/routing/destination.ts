import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { AuthUser } from '@/state/auth/types';

/** Number of forced sign-outs up to this version. The next start signs out users whose stored counter is lower. */
export const FORCED_LOG_OUT_COUNTER = 2;

/** The screen to open next. `reset` replaces all open screens; `onboarding` opens a screen of the onboarding. */
export type Destination =
  | { reset: ScreenName; params?: Record<string, unknown> }
  | { onboarding: ScreenName; params?: Record<string, unknown> };

/** Screens that don't need a signed-in user. */
export const publicScreens: readonly string[] = [
  SCREENS.INTRO,
  SCREENS.SIGN_IN,
  SCREENS.SIGN_UP,
  SCREENS.FORGOT_PASSWORD,
];

export const MAIN: Destination = { reset: SCREENS.MAIN };
export const SELECT_DEVICE: Destination = { onboarding: SCREENS.SELECT_DEVICE };
export const SIGN_IN: Destination = { reset: SCREENS.SIGN_IN };
const VERIFY_ACCOUNT: Destination = { onboarding: SCREENS.VERIFY_ACCOUNT, params: { origin: 'auth' } };

export const getPostVerifyDestination = (hasProfiles: boolean): Destination =>
  hasProfiles ? { onboarding: SCREENS.SETUP_PROFILE, params: { origin: 'signup' } } : SELECT_DEVICE;

type KnownUser = Pick<AuthUser, 'email_verified' | 'isNewUser'>;

/** Whether the account was created just now. Such an account has no invitations. */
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

export function getPostAuthDestination({
  screen,
  user,
  isIntroDone,
  hasAppliances,
  hasProfiles,
}: SignedIn): Destination {
  const isNew = isNewAccount(screen, user);
  if (!isNew && (isIntroDone || hasAppliances)) return MAIN;
  if (!user.email_verified) return VERIFY_ACCOUNT;
  return isNew ? getPostVerifyDestination(hasProfiles) : SELECT_DEVICE;
}
