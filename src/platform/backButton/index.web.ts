import { getHearing, listen } from './listeners';
import { BackLayer, type BackPresses } from './types';

function onKeyDown(event: KeyboardEvent): void {
  const hearing = getHearing();
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || !hearing) return;
  event.preventDefault();
  hearing.onEscape?.();
}

/** People at a computer expect Escape to do it. */
export const { onBackButton }: BackPresses = {
  onBackButton(hear, { onEscape = hear, layer = BackLayer.Screen } = {}) {
    // Text fields keep their keys for themselves.
    document.addEventListener('keydown', onKeyDown, true);
    return listen({ hear, onEscape, layer });
  },
};

/** For the browser's own button. Answers whether somebody has done something; if not, it belongs to the history. */
export function pressBackButton(): boolean {
  const hear = getHearing()?.hear;
  hear?.();
  return hear !== undefined;
}
