import { lazy, Suspense } from 'react';
import { Dimensions, Image, StyleSheet, View } from 'react-native';
import splashIcon from '@/assets/pictures/screens/splash_icon.svg';
import { loadPatiently } from '@/base/loadPatiently';
import { useSplash } from '@/platform/splash/index.web';
import { primatives } from '@/ui/design/tokens/primitives';

/** The texts come with the app, so that no English flashes up before the French. */
const App = lazy(async () => {
  const [{ App }, { textsReady }] = await loadPatiently(() =>
    Promise.all([import('./App'), import('@/i18n/i18n')]),
  );
  await textsReady;
  return { default: App };
});

/** Draws the splash screen at once, while the rest of the app is on its way, and over it until a screen is there. */
export function BrowserRoot() {
  const isSplashShown = useSplash();
  return (
    <>
      <Suspense>
        <App />
      </Suspense>
      {isSplashShown && (
        <View style={styles.splash}>
          <Image source={splashIcon} accessibilityLabel="Torvel" style={styles.icon} />
        </View>
      )}
    </>
  );
}

const SIZE = (100 * Dimensions.get('window').width) / 393;

const styles = StyleSheet.create({
  splash: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: primatives.colors.monochrome.poblano,
  },
  icon: { width: SIZE, height: SIZE },
});
