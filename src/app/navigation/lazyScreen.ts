import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { getBackoffDelay } from '@/base/backoff';
import { navigationLog } from '@/base/log';

const MAX_DELAY_MS = 8000;

/**
 * A screen whose code is loaded when it first opens:
 *
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 */
export function lazyScreen<Props>(
  load: () => Promise<ComponentType<Props>>,
): LazyExoticComponent<ComponentType<Props>> {
  return lazy(async () => {
    // A browser that is offline for a moment must not break the app.
    for (let attempt = 0; ; attempt += 1) {
      try {
        return { default: await load() };
      } catch (error) {
        navigationLog.error('Screen did not load:', error);
        const delay = getBackoffDelay({ attempt, maxDelay: MAX_DELAY_MS });
        await new Promise((resolve) => setTimeout(resolve, delay));
      }
    }
  });
}
