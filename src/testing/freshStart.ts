import { getCallSites } from 'node:util';
import { vi } from 'vitest';
import { awaitModules } from './forgetters';

/**
 * Files run one after the other in a few processes, as a new one for each would take four times as long. Each file gets
 * the modules anew, and meets nothing that the one before it has changed or still waits for.
 */
vi.useRealTimers();
vi.unstubAllGlobals();
vi.unstubAllEnvs();
vi.resetModules();
awaitModules();

const process = globalThis as { timers?: Set<NodeJS.Timeout> };
for (const timer of process.timers ?? []) clearTimeout(timer);
process.timers?.clear();

/** Node's own requests go on counting their time in one timer, started by whichever file asked first. */
const isNodesOwn = () => getCallSites(4).some(({ scriptName }) => scriptName.endsWith('/undici'));

if (!process.timers) {
  const timers = new Set<NodeJS.Timeout>();
  process.timers = timers;
  const remember: ProxyHandler<typeof setTimeout | typeof setInterval> = {
    apply(start, self, args) {
      const timer = Reflect.apply(start, self, args);
      if (!isNodesOwn()) timers.add(timer);
      return timer;
    },
  };
  globalThis.setTimeout = new Proxy(setTimeout, remember) as typeof setTimeout;
  globalThis.setInterval = new Proxy(setInterval, remember) as typeof setInterval;
}
