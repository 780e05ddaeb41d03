/*
 * Fakes the page's visibility before the event, so listeners read the new value.
 */
import { vi } from 'vitest';

export function setAppInForeground(isInFront: boolean): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isInFront ? 'visible' : 'hidden');
  document.dispatchEvent(new Event('visibilitychange'));
}
