import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';

/**
 * Renders a view and runs its effects before it returns. Changes inside `act` are rendered immediately, too. For hooks
 * and views that need neither the theme nor the window.
 */
export function renderSync(view: ReactNode) {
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
