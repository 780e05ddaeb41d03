import { inject, vi } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    /** How long a test waits for what should come, as `vitest.config.ts` says. */
    waitMs: number;
  }
}

type Wait = typeof vi.waitFor;

const bePatient = (wait: Wait): Wait =>
  function waitPatiently(callback, options) {
    return wait(callback, typeof options === 'number' ? options : { timeout: inject('waitMs'), ...options });
  };

// Once for all files of a process.
if (vi.waitFor.name !== 'waitPatiently') {
  vi.waitFor = bePatient(vi.waitFor);
  vi.waitUntil = bePatient(vi.waitUntil as Wait) as typeof vi.waitUntil;
}
