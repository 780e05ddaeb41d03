import { type ComponentType, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { loadPatiently } from '@/base/loadPatiently';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** Code mostly comes sooner, and a flash would only disturb. */
const WAITING_MS = 1000;

/** A browser without a network waits for the code until the network is back, and shows that it waits. */
function Waiting() {
  const { surfaceAccent } = useTheme().colors;
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), WAITING_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLong ? <ActivityIndicator size="large" color={surfaceAccent} style={styles.waiting} /> : null;
}

const styles = StyleSheet.create({ waiting: { flex: 1 } });

/**
 * A screen whose code is loaded when it first opens:
 *
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 *
 * React's own `lazy` would show it 300 ms late: so long React leaves in place what it has shown meanwhile.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined;
  let loading: Promise<ComponentType<Props>> | undefined;
  // biome-ignore lint/correctness/noComponentHookFactories: each is made once, in a table of screens
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded);
    const isLoaded = !!Screen;
    useEffect(() => {
      if (isLoaded) return;
      loading ??= loadPatiently(load);
      void loading.then((screen) => {
        loaded = screen;
        setScreen(() => screen);
      });
    }, [isLoaded]);
    return Screen ? <Screen {...props} /> : <Waiting />;
  };
}
