import { type ReactNode, useEffect, useId, useLayoutEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { ThemeContext, useTheme } from '@/ui/design/theme/ThemeProvider';
import { TopLayer } from './TopLayer';

type Layers = ReadonlyMap<string, ReactNode>;

let layers: Layers = new Map();
const listeners = new Set<() => void>();

function change(edit: (next: Map<string, ReactNode>) => void) {
  const next = new Map(layers);
  edit(next);
  layers = next;
  for (const listener of listeners) listener();
}

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};
const getLayers = () => layers;

/** Draws its children over all screens, wherever it stands itself, in the theme of that place. */
export function Overlay({ children }: { children: ReactNode }) {
  const id = useId();
  const theme = useTheme();
  useLayoutEffect(() => {
    change((next) => next.set(id, <ThemeContext value={theme}>{children}</ThemeContext>));
  }, [id, theme, children]);
  useEffect(() => () => change((next) => next.delete(id)), [id]);
  return null;
}

/** Where overlays are drawn. The root has one, above the screens and below the dialogs of the modal host. */
export function OverlayHost() {
  const shown = useSyncExternalStore(subscribe, getLayers, getLayers);
  if (!shown.size) return null;
  return (
    <TopLayer>
      {[...shown].map(([id, layer]) => (
        <View key={id} style={styles.layer}>
          {layer}
        </View>
      ))}
    </TopLayer>
  );
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
