import { type PropsWithChildren, Suspense, useEffect, useState } from 'react';
import { enableFreeze } from 'react-native-screens';
import { Provider } from 'react-redux';
import { PersistGate } from '@/app/store/PersistGate';
import { persistor, store } from '@/app/store/store';
import { useStorageMigration } from '@/app/store/useStorageMigration';
import { sentryInit, sentryWrap } from '@/platform/crashReporting';
import { KeyboardProvider } from '@/platform/keyboard';
import { splash } from '@/platform/splash';
import { provideProfilePictureSource } from '@/ui/design/legacy/avatar/profilePictureSource';
import { loadFonts } from '@/ui/design/theme/fonts';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { createThemeSource } from './createThemeSource';
import { profilePictureSource } from './profilePictureSource';
import { Root } from './Root';

// The store and its workers (sagas) start when this module is imported, before any view exists. The splash screen stays
// until the router hides it.
splash.keepVisible();
sentryInit();
enableFreeze(true);
provideThemeType(createThemeSource(store));
provideProfilePictureSource(profilePictureSource);
const fontsLoaded = loadFonts();

/**
 * Renders its content once the app's fonts have loaded. Phones keep the font in which a text was first rendered.
 * React's `use` isn't an option: it would render nothing for 300 ms, even if the fonts are already loaded.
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
