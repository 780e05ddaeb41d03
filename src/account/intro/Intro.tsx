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

/** Of the splash screen in all; a person who comes for a cook waits no longer than that. */
const KNOWN_SPLASH_MS = 1000;
const FIRST_SPLASH_MS = 2000;

/** Newer versions may need everybody to sign in once more. */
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

/** Where every start lands: it leads on people who have been here before, and shows the app to everybody else. */
export const Intro = withTheme(function Intro() {
  const { feature_social_auth: hasSocialAuth } = useRemoteConfig();
  const { handlePostIntro } = useAuth({ screen: SCREENS.INTRO });
  const [isShown, setShown] = useState(false);

  useEffect(signOutOnce, []);

  // A link may open a screen over the splash; the way on waits until somebody comes back from there.
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused || isShown) return;
    // A person who lost the app while they read the mail to their new address has an account already.
    if (isIntroDone() || isAuthenticated()) {
      handlePostIntro(Math.max(splash.shownAt + KNOWN_SPLASH_MS - Date.now(), 0));
      return;
    }
    const timer = setTimeout(() => setShown(true), FIRST_SPLASH_MS);
    return () => clearTimeout(timer);
  }, [isFocused, isShown, handlePostIntro]);

  // Called when the splash screen makes way for the buttons, or for another screen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change that counts
  useEffect(() => splash.letUse, [isShown]);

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
