import type { BackPresses } from './types';

type Listener = { hear: (() => void) | undefined; onEscape: (() => void) | undefined };

let listeners: readonly Listener[] = [];

function onKeyDown(event: KeyboardEvent): void {
  const latest = listeners.at(-1);
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || !latest) return;
  event.preventDefault();
  latest.onEscape?.();
}

/** People at a computer expect Escape to do it. */
export const { onBackButton }: BackPresses = {
  onBackButton(hear, onEscape = hear) {
    const listener = { hear, onEscape };
    listeners = [...listeners, listener];
    // Text fields keep their keys for themselves.
    document.addEventListener('keydown', onKeyDown, true);
    return () => {
      listeners = listeners.filter((other) => other !== listener);
    };
  },
};

/** For the browser's own button. Answers whether somebody has done something; if not, it belongs to the history. */
export function pressBackButton(): boolean {
  const hear = listeners.at(-1)?.hear;
  hear?.();
  return hear !== undefined;
}
