import type { BackLayer } from './types';

interface Listener {
  hear: (() => void) | undefined;
  onEscape: (() => void) | undefined;
  layer: BackLayer;
}

/** The last one hears next. */
let listeners: readonly Listener[] = [];

export const getHearing = (): Listener | undefined => listeners.at(-1);

/** Answers how to stop. A page can change below an open dialog, and doesn't come before it by that. */
export function listen(listener: Listener): () => void {
  const isBelow = ({ layer }: Listener) => layer <= listener.layer;
  const above = listeners.filter((other) => !isBelow(other));
  listeners = [...listeners.filter(isBelow), listener, ...above];
  return () => {
    listeners = listeners.filter((other) => other !== listener);
  };
}
