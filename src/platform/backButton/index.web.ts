import { addBackListener, getActiveListener } from './listeners';
import { BackLayer, type BackPresses } from './types';

function onKeyDown(event: KeyboardEvent): void {
  const listener = getActiveListener();
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || !listener) return;
  event.preventDefault();
  listener.onEscape?.();
}

/** In browsers, the Escape key works like a phone's back button. */
export const { onBackButton }: BackPresses = {
  onBackButton(onBack, { onEscape = onBack, layer = BackLayer.Screen } = {}) {
    // Listen in the capture phase, because text fields stop key events before they reach the document.
    document.addEventListener('keydown', onKeyDown, true);
    return addBackListener({ onBack, onEscape, layer });
  },
};

/**
 * Handles a press of the browser's back button. Returns false if there was no listener, so that the browser goes back
 * in its history.
 */
export function handleBackPress(): boolean {
  const listener = getActiveListener()?.onBack;
  listener?.();
  return listener !== undefined;
}
