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
  /** Whether the layer blocks everything below it. */
  isBlocking?: boolean;
  /** Whether the layer is hidden, because another page covers the page to which it belongs. */
  isHidden?: boolean;
}

function createLayers() {
  /** The visible layers, from bottom to top. */
  let layers: readonly Layer[] = [];
  const listeners = new Set<() => void>();
  const setLayers = (next: readonly Layer[]) => {
    layers = next;
    for (const listener of listeners) listener();
  };
  return {
    get: () => layers,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    put({ id, ...changes }: Layer) {
      const isShown = layers.some((layer) => layer.id === id);
      setLayers(
        isShown
          ? layers.map((layer) => (layer.id === id ? { ...layer, ...changes } : layer))
          : [...layers, { id, ...changes }],
      );
    },
    block: (id: string, isBlocking: boolean) =>
      setLayers(layers.map((layer) => (layer.id === id ? { ...layer, isBlocking } : layer))),
    remove: (id: string) => setLayers(layers.filter((layer) => layer.id !== id)),
  };
}

const LayersContext = createContext(createLayers());

/** Function that sets whether the overlay around a view blocks everything below. */
const BlockingContext = createContext<(isBlocking: boolean) => void>(() => undefined);

const HiddenContext = createContext(false);

/**
 * Whether the overlay around this view is hidden, because another page covers its page. It is shown again when the user
 * returns.
 */
export const useIsOverlayHidden = (): boolean => useContext(HiddenContext);

/**
 * Renders its children above all screens or, within a dialog, above the whole dialog. They keep the theme, route and
 * navigation of the component that contains the `Overlay`. While another page covers this component's page, the
 * children are hidden. With `isAutoOpened` they stay visible, because the user must read what has opened automatically.
 */
export function Overlay({ isAutoOpened = false, children }: { isAutoOpened?: boolean; children: ReactNode }) {
  const id = useId();
  const layers = useContext(LayersContext);
  const theme = useTheme();
  const navigation = useContext(NavigationContext);
  const route = useContext(NavigationRouteContext);
  const isInFront = useInFront();
  const isHidden = !isInFront && !isAutoOpened;
  const setBlocking = useMemo(() => (isBlocking: boolean) => layers.block(id, isBlocking), [layers, id]);
  useLayoutEffect(() => {
    const content = (
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={route}>
          <ThemeContext value={theme}>
            <HiddenContext value={isHidden}>
              <BlockingContext value={setBlocking}>{children}</BlockingContext>
            </HiddenContext>
          </ThemeContext>
        </NavigationRouteContext>
      </NavigationContext>
    );
    layers.put({ id, content, isHidden });
  }, [layers, id, setBlocking, isHidden, navigation, route, theme, children]);
  useEffect(() => () => layers.remove(id), [layers, id]);
  return null;
}

/**
 * While `isBlocking` is true, screen readers and the keyboard can't reach anything below the overlay around this view.
 */
export function useBlockContentBelow(isBlocking: boolean): void {
  const setBlocking = useContext(BlockingContext);
  useLayoutEffect(() => {
    if (!isBlocking) return;
    setBlocking(true);
    return () => setBlocking(false);
  }, [isBlocking, setBlocking]);
}

interface HostProps {
  /**
   * Whether overlays get a window layer of their own. On iOS they need one to be above screens that open as a sheet.
   * Dialogs already have one.
   */
  isOverWindow?: boolean;
  children: ReactNode;
}

/** Renders its children, and above them the content of every `Overlay` among them. */
export function OverlayHost({ isOverWindow = true, children }: HostProps) {
  const [layers] = useState(createLayers);
  const shown = useSyncExternalStore(layers.subscribe, layers.get, layers.get);
  const highest = shown.findLastIndex(({ isBlocking }) => isBlocking);
  return (
    <LayersContext value={layers}>
      <Coverable isCovered={highest >= 0} style={commonStyles.passesTouches}>
        {children}
      </Coverable>
      {shown.length > 0 && (
        <TopLayer isOverWindow={isOverWindow} isModal={highest >= 0}>
          {shown.map(({ id, content, isHidden }, index) => (
            <Coverable key={id} isCovered={index < highest} isHidden={isHidden} style={styles.layer}>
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
