/*
 * Runs a small app of its own whose single screen is a live cook's graph, so that its drawing can
 * be measured without the rest of the app. The component gets its state, safe area, gestures and
 * theme from the providers around it.
 */
import { registerRootComponent } from 'expo';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { createStore } from '@/app/store/createStore';
import LiveCookExample from '@/devtools/componentLibrary/LiveCookExample';
import { slices } from '@/state/slices';
import { loadFonts } from '@/ui/design/theme/fonts';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';

loadFonts();
const { store } = createStore(slices);
/**
 * In seconds: 10 × 3,600.
 */
const TEN_HOURS = 36_000;

/** A page that only shows the live graph of a long cook. */
registerRootComponent(() => (
  <Provider store={store}>
    <SafeAreaProvider>
      <GestureHandlerRootView style={{ flex: 1, justifyContent: 'center', backgroundColor: 'black' }}>
        <ThemeProvider>
          <LiveCookExample startSec={TEN_HOURS} showMultiSensor={true} />
        </ThemeProvider>
      </GestureHandlerRootView>
    </SafeAreaProvider>
  </Provider>
));
