import { type ComponentType, Suspense, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import splashIcon from '@/assets/pictures/screens/splash_icon.svg';
import { loadWithRetry } from '@/base/loadWithRetry';
import { ONBOARDING } from '@/base/onboardingKeys';
import { getAppWidth } from '@/platform/elements/appWidth';
import { readStored } from '@/platform/keyValue/browserStorage';
import { loadOrRestart } from '@/platform/restart/loadOrRestart';
import { useIsSplashShown } from '@/platform/splash/index.web';
import { isFirstVisit } from '@/platform/splash/isFirstVisit';
import { primatives } from '@/ui/design/tokens/primitives';

/** Loads the app together with its texts. Otherwise French users would briefly see English texts. */
async function loadApp(): Promise<ComponentType> {
  const [{ App }, { i18n, textsReady }, { localeService }] = await loadWithRetry(
    loadOrRestart(() =>
      Promise.all([
        import('./App'),
        import('@/i18n/i18n'),
        import('@/platform/locale'),
        isFirstVisit || import('@/app/store/families'),
      ]),
    ),
  );
  await textsReady;
  // Sets the page's language, which screen readers need for the right pronunciation.
  const setPageLanguage = () => {
    document.documentElement.lang = localeService.getSupportedLanguage();
  };
  setPageLanguage();
  i18n.onChange(setPageLanguage);
  return App;
}
const appLoaded = loadApp();

/**
 * Returning users are signed in and connected to the cloud at once, so load the libraries for both together with the
 * app.
 */
if (readStored(ONBOARDING.COMPLETED)) {
  for (const library of [import('firebase/app'), import('firebase/auth'), import('mqtt')]) {
    // Ignore a failure here: the code that needs the library imports it again.
    library.catch(() => {});
  }
}

/** Shows the splash screen while the app loads, and above the app until its first screen is ready. */
export function BrowserRoot() {
  const isSplashShown = useIsSplashShown();
  const { width } = useWindowDimensions();
  // React's `lazy` isn't an option: it would show the app at least 300 ms after the splash screen.
  const [App, setApp] = useState<ComponentType>();
  useEffect(() => {
    appLoaded.then((app) => setApp(() => app));
  }, []);
  return (
    <>
      <View style={[styles.app, { width }]}>
        <Suspense>{App && <App />}</Suspense>
      </View>
      {isSplashShown && (
        <View style={styles.splash}>
          <img src={String(splashIcon)} alt="Torvel" style={iconStyle} />
        </View>
      )}
    </>
  );
}

/**
 * Style of the icon on the splash screen. It is a plain `img`, because the library's picture component would have to
 * load first.
 */
const iconStyle = { width: getAppWidth(window.innerWidth) / 3.93 };

const styles = StyleSheet.create({
  // Hides pages outside the app's area while they slide in.
  app: { height: '100%', marginHorizontal: 'auto', overflow: 'hidden' },
  splash: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: primatives.colors.monochrome.poblano,
  },
});
