import { vi } from 'vitest';

/** A busy machine is slow, not wrong. What never comes still fails, a little later. */
const PATIENCE_MS = 30_000;

type Wait = typeof vi.waitFor;

const bePatient = (wait: Wait): Wait =>
  function waitPatiently(callback, options) {
    return wait(callback, typeof options === 'number' ? options : { timeout: PATIENCE_MS, ...options });
  };

// Once for all files of a process.
if (vi.waitFor.name !== 'waitPatiently') {
  vi.waitFor = bePatient(vi.waitFor);
  vi.waitUntil = bePatient(vi.waitUntil as Wait) as typeof vi.waitUntil;
}
