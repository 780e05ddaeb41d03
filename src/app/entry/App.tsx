import { type PropsWithChildren, Suspense, useEffect, useState } from 'react';
import { enableFreeze } from 'react-native-screens';
import { Provider } from 'react-redux';
import { PersistGate } from '@/app/store/PersistGate';
import { persistor, store } from '@/app/store/store';
import { useStorageMigration } from '@/app/store/useStorageMigration';
import { sentryInit, sentryWrap } from '@/platform/crashReporting';
import { KeyboardProvider } from '@/platform/keyboard';
import { splash } from '@/platform/splash';
import { provideProfilePictures } from '@/ui/design/legacy/avatar/profilePictures';
import { loadFonts } from '@/ui/design/theme/fonts';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { profilePictures } from './profilePictures';
import { Root } from './Root';
import { themeFromState } from './themeFromState';

// The store and its workers run from here on, before any view exists. The router hides the splash screen.
splash.hold();
sentryInit();
enableFreeze(true);
provideThemeType(themeFromState(store));
provideProfilePictures(profilePictures);
const fontsLoaded = loadFonts();

/**
 * Phones keep the font that a text was first drawn in, so nothing is drawn before ours is there. React's own `use` would
 * show nothing for 300 ms even when the fonts are there at once.
 */
function FontGate({ children }: PropsWithChildren) {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    fontsLoaded.then(() => setOpen(true));
  }, []);
  return isOpen && children;
}

export const App = sentryWrap(function App() {
  useStorageMigration();
  return (
    <KeyboardProvider>
      <Provider store={store}>
        <PersistGate persistor={persistor}>
          <Suspense>
            <FontGate>
              <Root />
            </FontGate>
          </Suspense>
        </PersistGate>
      </Provider>
    </KeyboardProvider>
  );
});
