import { beforeEach, vi } from 'vitest';

export const createRestResponse = (data: unknown) => Response.json({ success: true, data });

/** Stops the clock in each test of a file and replaces `fetch` by a mock, which is returned. */
export function mockClockAndFetch(now: number) {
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
