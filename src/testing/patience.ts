import { inject, vi } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    /** How long a test waits for an expected change, in ms. Set in `vitest.config.ts`. */
    waitMs: number;
  }
}

type Wait = typeof vi.waitFor;

const withTestTimeout = (wait: Wait): Wait =>
  function waitPatiently(callback, options) {
    return wait(callback, typeof options === 'number' ? options : { timeout: inject('waitMs'), ...options });
  };

// Replace the functions only once for all files of a process.
if (vi.waitFor.name !== 'waitPatiently') {
  vi.waitFor = withTestTimeout(vi.waitFor);
  vi.waitUntil = withTestTimeout(vi.waitUntil as Wait) as typeof vi.waitUntil;
}
