import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';

/**
 * Draws a bare view, its effects included, before it returns; what changes inside `act` is drawn as soon. For hooks
 * and what else needs neither theme nor window.
 */
export function drawAtOnce(view: ReactNode) {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const element = document.body.appendChild(document.createElement('div'));
  const root = createRoot(element);
  onTestFinished(() => {
    act(() => root.unmount());
    element.remove();
  });
  const redraw = (next: ReactNode) => act(() => root.render(next));
  redraw(view);
  return { element, redraw };
}
