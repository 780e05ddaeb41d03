import { getCallSites } from 'node:util';
import { vi } from 'vitest';
import { clearModuleResets } from './moduleResets';

/**
 * Cleans up before each test file. Files share a few processes, because a new process for each would take four times as
 * long. Each file gets fresh modules, without the changes and timers of the previous one.
 */
vi.useRealTimers();
vi.unstubAllGlobals();
vi.unstubAllEnvs();
vi.resetModules();
clearModuleResets();

const process = globalThis as { timers?: Set<NodeJS.Timeout> };
for (const timer of process.timers ?? []) clearTimeout(timer);
process.timers?.clear();

/** Whether Node's own request code has started the timer. Keep that one: it serves all files of the process. */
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
