import { beforeEach, vi } from 'vitest';

/** As a REST service answers. */
export const answerWith = (data: unknown) => Response.json({ success: true, data });

/** In each test of a file the clock stands still, and the mock that this gives takes what the app fetches. */
export function holdClockAndFetch(now: number) {
  const fetched = vi.fn();
  beforeEach(() => {
    vi.useFakeTimers({ now });
    vi.stubGlobal('fetch', fetched.mockReset());
    return () => {
      vi.unstubAllGlobals();
      vi.useRealTimers();
    };
  });
  return fetched;
}
