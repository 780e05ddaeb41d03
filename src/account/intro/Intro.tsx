import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { FORCED_LOG_OUT_COUNTER, SIGN_IN } from '@/account/routing/destination';
import { useAuth } from '@/account/routing/useAuth';
import { open } from '@/account/routing/useNavigateTo';
import { SocialAuthButton } from '@/account/signIn/SocialAuthButton';
import { systemLog } from '@/base/log';
import { ONBOARDING } from '@/base/onboardingKeys';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { navigationService } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useRemoteConfig } from '@/platform/remoteConfig/useRemoteConfig';
import { splash } from '@/platform/splash';
import { getStorageString } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { logoutCounterSelector } from '@/state/app/selectors';
import { authActionCreators } from '@/state/auth/actions';
import { isAuthenticated } from '@/state/auth/user';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { IntroBackground } from './background/IntroBackground';
import { IntroView } from './IntroView';
import { SplashScreen } from './SplashScreen';
import { withTheme } from './withTheme';

/**
 * Total time that the splash screen shows, for returning and for new users. Returning users may be in the middle of a
 * cook, so their time is short.
 */
const KNOWN_SPLASH_MS = 1000;
const FIRST_SPLASH_MS = 2000;

/** Signs users out once if this version of the app needs a new sign-in. */
function signOutOnce(): void {
  const { dispatch, getState } = getStore();
  if ((logoutCounterSelector(getState()) ?? 0) >= FORCED_LOG_OUT_COUNTER) return;
  dispatch(authActionCreators.signOutUser(false));
  dispatch(appActionCreators.setAppState({ logoutCounter: FORCED_LOG_OUT_COUNTER }));
}

function isIntroDone(): boolean {
  try {
    return Boolean(getStorageString(ONBOARDING.COMPLETED));
  } catch (error) {
    systemLog.error('error getting onboarding flag', error);
    return false;
  }
}

function openPage(title: string, url: string): void {
  const analytics = { screen_context: url, screen_content: title };
  navigationService.navigate(SCREENS.WEB_VIEW, { title, url, analytics });
}

const actions = {
  onSignUp: () => navigationService.navigate(SCREENS.SIGN_UP),
  onLogIn: () => open(SIGN_IN),
  onOpenTerms: () => openPage('Terms of Service', TORVEL_URL_CONSTANTS.TOS),
  onOpenPrivacy: () => openPage('Privacy Policy', TORVEL_URL_CONSTANTS.PRIVACY),
};

/**
 * First screen of each start. Shows the splash screen, then navigates returning users onwards and shows the intro to
 * all others.
 */
export const Intro = withTheme(function Intro() {
  const { feature_social_auth: hasSocialAuth } = useRemoteConfig();
  const { handlePostIntro } = useAuth({ screen: SCREENS.INTRO });
  const [isShown, setShown] = useState(false);

  useEffect(signOutOnce, []);

  // Wait while another screen covers the splash screen, for example one that a link has opened.
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused || isShown) return;
    // Skip the intro for signed-in users, even if they haven't finished it: a new user may have closed the app to read
    // the verification mail.
    if (isIntroDone() || isAuthenticated()) {
      handlePostIntro(Math.max(splash.shownAt + KNOWN_SPLASH_MS - Date.now(), 0));
      return;
    }
    const timer = setTimeout(() => setShown(true), FIRST_SPLASH_MS);
    return () => clearTimeout(timer);
  }, [isFocused, isShown, handlePostIntro]);

  // Calls `splash.markUsable` in the effect's cleanup, which runs when the intro or another screen replaces the splash
  // screen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the cleanup must run when isShown changes
  useEffect(() => splash.markUsable, [isShown]);

  if (!isShown) return <SplashScreen />;
  return (
    <IntroView
      {...actions}
      hasSocialAuth={hasSocialAuth}
      SocialButton={SocialAuthButton}
      background={<IntroBackground />}
    />
  );
}, ThemeTypes.DARK);
