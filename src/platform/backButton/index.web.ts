import type { BackButton } from './types';

type Listener = { hear: () => void };

let listeners: readonly Listener[] = [];

function onKeyDown(event: KeyboardEvent): void {
  const latest = listeners.at(-1);
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || !latest) return;
  event.preventDefault();
  latest.hear();
}

/** People at a computer expect Escape to do it; the browser's own button belongs to its history. */
export const { onBackButton }: BackButton = {
  onBackButton(hear) {
    const listener = { hear };
    listeners = [...listeners, listener];
    // Text fields keep their keys for themselves.
    document.addEventListener('keydown', onKeyDown, true);
    return () => {
      listeners = listeners.filter((other) => other !== listener);
    };
  },
};
