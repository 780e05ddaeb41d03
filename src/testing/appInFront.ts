import { vi } from 'vitest';

/** People leave the app, or come back to it. */
export function setInFront(isInFront: boolean): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isInFront ? 'visible' : 'hidden');
  document.dispatchEvent(new Event('visibilitychange'));
}
