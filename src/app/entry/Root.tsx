import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { useEvents } from '@/app/events/useEvents';
import { Router } from '@/app/navigation/Router';
import { systemLog } from '@/base/log';
import { GestureRoot } from '@/platform/gestures';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';
import { ToastHost } from '@/ui/design/toast/ToastHost';
import { RootOverlays } from './RootOverlays';

/** Everything that is drawn; it first exists when the stored state is back. */
export function Root() {
  useEvents();
  useEffect(() => {
    // Browsers refuse the lock outside of full screen.
    lockAsync(OrientationLock.PORTRAIT_UP).catch((error) => systemLog.info('Orientation not locked:', error));
  }, []);

  return (
    <SafeAreaProvider>
      <GestureRoot style={styles.fill}>
        <ThemeProvider>
          <RootOverlays />
          <Router />
          <ToastHost />
        </ThemeProvider>
      </GestureRoot>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
