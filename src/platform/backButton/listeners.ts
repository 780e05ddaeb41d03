import type { BackLayer } from './types';

interface Listener {
  onBack: (() => void) | undefined;
  onEscape: (() => void) | undefined;
  layer: BackLayer;
}

/** Listeners for the back button. The last one receives the next press. */
let listeners: readonly Listener[] = [];

export const getActiveListener = (): Listener | undefined => listeners.at(-1);

/**
 * Adds a listener, and returns a function that removes it. The listener is placed below those of higher layers. So a
 * page that changes below an open dialog doesn't get priority over this dialog.
 */
export function addBackListener(listener: Listener): () => void {
  const isBelow = ({ layer }: Listener) => layer <= listener.layer;
  const above = listeners.filter((other) => !isBelow(other));
  listeners = [...listeners.filter(isBelow), listener, ...above];
  return () => {
    listeners = listeners.filter((other) => other !== listener);
  };
}
