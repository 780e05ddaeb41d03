import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useState,
  useSyncExternalStore,
} from 'react';
import { StyleSheet } from 'react-native';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { ThemeContext, useTheme } from '@/ui/design/theme/ThemeProvider';
import { useInFront } from '../useInFront';
import { Coverable } from './Coverable';
import { TopLayer } from './TopLayer';

interface Layer {
  id: string;
  content: ReactNode;
  /** What lies below can't be used. */
  isBlocking?: boolean;
  /** Another page lies over the one that it belongs to. */
  isAway?: boolean;
}

function createLayers() {
  /** From the lowest to the highest. */
  let layers: readonly Layer[] = [];
  const listeners = new Set<() => void>();
  const put = (next: readonly Layer[]) => {
    layers = next;
    for (const listener of listeners) listener();
  };
  return {
    get: () => layers,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    draw({ id, ...drawn }: Layer) {
      const isThere = layers.some((layer) => layer.id === id);
      put(
        isThere
          ? layers.map((layer) => (layer.id === id ? { ...layer, ...drawn } : layer))
          : [...layers, { id, ...drawn }],
      );
    },
    block: (id: string, isBlocking: boolean) =>
      put(layers.map((layer) => (layer.id === id ? { ...layer, isBlocking } : layer))),
    remove: (id: string) => put(layers.filter((layer) => layer.id !== id)),
  };
}

const LayersContext = createContext(createLayers());

/** Of the overlay around a view. */
const BlockingContext = createContext<(isBlocking: boolean) => void>(() => undefined);

const AwayContext = createContext(false);

/** Whether the overlay around a view has gone out of sight with its page, and will come back with it. */
export const useIsOverlayAway = (): boolean => useContext(AwayContext);

/**
 * Draws its children over all screens, or over all of the dialog that it stands in. They keep the theme, the route and
 * the navigation of the place where it stands. While another page lies over theirs, they are out of sight; but what comes by itself
 * has to be read.
 */
export function Overlay({ isUnasked = false, children }: { isUnasked?: boolean; children: ReactNode }) {
  const id = useId();
  const layers = useContext(LayersContext);
  const theme = useTheme();
  const navigation = useContext(NavigationContext);
  const route = useContext(NavigationRouteContext);
  const isInFront = useInFront();
  const isAway = !isInFront && !isUnasked;
  const setBlocking = useMemo(() => (isBlocking: boolean) => layers.block(id, isBlocking), [layers, id]);
  useLayoutEffect(() => {
    const content = (
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={route}>
          <ThemeContext value={theme}>
            <AwayContext value={isAway}>
              <BlockingContext value={setBlocking}>{children}</BlockingContext>
            </AwayContext>
          </ThemeContext>
        </NavigationRouteContext>
      </NavigationContext>
    );
    layers.draw({ id, content, isAway });
  }, [layers, id, setBlocking, isAway, navigation, route, theme, children]);
  useEffect(() => () => layers.remove(id), [layers, id]);
  return null;
}

/** While the flag is set, neither a screen reader nor the keyboard gets below the overlay that the caller stands in. */
export function useBlocking(isBlocking: boolean): void {
  const setBlocking = useContext(BlockingContext);
  useLayoutEffect(() => {
    if (!isBlocking) return;
    setBlocking(true);
    return () => setBlocking(false);
  }, [isBlocking, setBlocking]);
}

interface HostProps {
  /** On iOS, screens that open as a sheet lie above the app's root view. Dialogs have a layer over them already. */
  isOverWindow?: boolean;
  children: ReactNode;
}

/** Draws its children, and above them the overlays that stand in them. */
export function OverlayHost({ isOverWindow = true, children }: HostProps) {
  const [layers] = useState(createLayers);
  const shown = useSyncExternalStore(layers.subscribe, layers.get, layers.get);
  const highest = shown.findLastIndex(({ isBlocking }) => isBlocking);
  return (
    <LayersContext value={layers}>
      <Coverable isCovered={highest >= 0} style={commonStyles.letsThrough}>
        {children}
      </Coverable>
      {shown.length > 0 && (
        <TopLayer isOverWindow={isOverWindow} isModal={highest >= 0}>
          {shown.map(({ id, content, isAway }, index) => (
            <Coverable key={id} isCovered={index < highest} isAway={isAway} style={styles.layer}>
              {content}
            </Coverable>
          ))}
        </TopLayer>
      )}
    </LayersContext>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
