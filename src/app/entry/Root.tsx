/*
 * Builds the app's outermost view tree and runs the start-up steps that need the restored store.
 * The providers enclose everything that relies on them: overlays, screens and toasts are all
 * inside the theme, and the router is inside `ModalHost`, which gets the table of dialogs. The
 * start-up steps run in an effect after the first render, so they don't hold it up.
 */
import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { useEvents } from '@/app/events/useEvents';
import { loadCookControl } from '@/app/navigation/cookControl/cookControlTable';
import { Router } from '@/app/navigation/Router';
import { loadWithRetry } from '@/base/loadWithRetry';
import { systemLog } from '@/base/log';
import { PendingStartPrompts } from '@/cooking/cooker/setCook/PendingStartPrompts';
import { sentrySetUser } from '@/platform/crashReporting';
import { GestureRoot } from '@/platform/gestures';
import { getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { userSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';
import { ToastHost } from '@/ui/design/toast/ToastHost';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { RootOverlays } from './RootOverlays';
import { startServices } from './startServices';

/** All views of the app. Rendered once the stored state has been restored. */
export function Root() {
  useEvents();
  useEffect(() => {
    // Reads the store directly instead of through a hook: the effect needs the state once, and
    // `Root` needn't render again when the user changes.
    const { dispatch, getState } = getStore();
    sentrySetUser(userSelector(getState()));
    // Only log a failure: browsers allow locking the orientation only in full screen.
    lockAsync(OrientationLock.PORTRAIT_UP).catch((error) => systemLog.info('Orientation not locked:', error));
    dispatch(appActionCreators.getTheme());
    // Loads the cook control ahead of its use for users who are already signed in. Nothing waits
    // for it, so `startServices` runs at once.
    if (isAuthenticated()) loadWithRetry(loadCookControl);
    startServices();
  }, []);

  return (
    <SafeAreaProvider>
      <GestureRoot testID="App__GestureHandlerWrapper" style={styles.fill}>
        <ThemeProvider>
          <RootOverlays />
          <ModalHost components={modalPortalComponents}>
            <Router />
            <PendingStartPrompts />
          </ModalHost>
          <ToastHost />
        </ThemeProvider>
      </GestureRoot>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
