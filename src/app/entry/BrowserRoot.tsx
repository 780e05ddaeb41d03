import { type ComponentType, Suspense, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import splashIcon from '@/assets/pictures/screens/splash_icon.svg';
import { loadPatiently } from '@/base/loadPatiently';
import { ONBOARDING } from '@/base/onboardingKeys';
import { getAppWidth } from '@/platform/elements/appWidth';
import { readStored } from '@/platform/keyValue/browserStorage';
import { neededCode } from '@/platform/restart/neededCode';
import { useSplash } from '@/platform/splash/index.web';
import { isNewHere } from '@/platform/splash/isNewHere';
import { primatives } from '@/ui/design/tokens/primitives';

/** The texts come with the app, so that no English flashes up before the French. */
async function loadApp(): Promise<ComponentType> {
  const [{ App }, { i18n, textsReady }, { localeService }] = await loadPatiently(
    neededCode(() =>
      Promise.all([
        import('./App'),
        import('@/i18n/i18n'),
        import('@/platform/locale'),
        isNewHere || import('@/app/store/families'),
      ]),
    ),
  );
  await textsReady;
  // Screen readers would read French as if it were English.
  const tellLanguage = () => {
    document.documentElement.lang = localeService.getSupportedLanguage();
  };
  tellLanguage();
  i18n.onChange(tellLanguage);
  return App;
}
const appLoaded = loadApp();

/** A person who has been here before is signed in again at once: what that takes comes with the app. */
if (readStored(ONBOARDING.COMPLETED)) {
  for (const library of [import('firebase/app'), import('firebase/auth'), import('mqtt')]) {
    // The code that needs it asks for it again.
    library.catch(() => {});
  }
}

/** Draws the splash screen at once, while the rest of the app is on its way, and over it until a screen is there. */
export function BrowserRoot() {
  const isSplashShown = useSplash();
  const { width } = useWindowDimensions();
  // Not React's `lazy`, which shows the app no sooner than 300 ms after the splash screen.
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

/** The library's own picture would have to be downloaded before anything is drawn. */
const iconStyle = { width: getAppWidth(window.innerWidth) / 3.93 };

const styles = StyleSheet.create({
  // Pages that come in from beside it are cut off.
  app: { height: '100%', marginHorizontal: 'auto', overflow: 'hidden' },
  splash: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: primatives.colors.monochrome.poblano,
  },
});
