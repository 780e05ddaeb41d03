import type { ScaledSize } from 'react-native';
import { getAppWidth } from './appWidth';

type Sizes = Record<'window' | 'screen', ScaledSize>;
type Listener = (sizes: Sizes) => void;

function measure(): Sizes {
  const { devicePixelRatio: scale, screen, visualViewport: viewport } = window;
  const { clientWidth, clientHeight } = document.documentElement;
  // Use the size of the visual viewport, which shrinks when a phone's keyboard opens. It also shrinks when the user
  // zooms in, so multiply it by its scale.
  const zoom = viewport?.scale ?? 1;
  const height = Math.round((viewport?.height ?? clientHeight) * zoom);
  const width = getAppWidth(Math.round((viewport?.width ?? clientWidth) * zoom));
  return {
    window: { width, height, scale, fontScale: 1 },
    screen: { width: screen.width, height: screen.height, scale, fontScale: 1 },
  };
}

const listeners = new Set<Listener>();
let sizes = measure();

(window.visualViewport ?? window).addEventListener('resize', () => {
  sizes = measure();
  for (const listener of [...listeners]) listener(sizes);
});

/**
 * Replaces the web library's `Dimensions`. The size of `window` is that of the app, which may fill only a part of the
 * browser's window.
 */
export default {
  get: (name: keyof Sizes): ScaledSize => sizes[name],
  addEventListener(_type: 'change', listener: Listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
  removeEventListener: (_type: 'change', listener: Listener) => void listeners.delete(listener),
};
