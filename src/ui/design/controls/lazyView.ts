import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadWithRetry } from '@/base/loadWithRetry';
import { loadOrRestart } from '@/platform/restart/loadOrRestart';

interface Code<Props> {
  default: ComponentType<Props>;
}

/**
 * Wraps loaded code so that React renders it immediately. With a promise, even a resolved one, the view would appear
 * 300 ms late.
 */
const resolveSynchronously = <Loaded>(code: Loaded) =>
  // biome-ignore lint/suspicious/noThenProperty: `lazy` accepts any object with a `then`
  ({ then: (take: (code: Loaded) => void) => take(code) }) as Promise<Loaded>;

/**
 * Creates a view that is loaded when it is first rendered, or earlier with `preload`. Use it for a part that needs a
 * big library: `const Sheet = lazyView(() => import('./Sheet'))`.
 */
export function lazyView<Props>(
  load: () => Promise<Code<Props>>,
): LazyExoticComponent<ComponentType<Props>> & { preload: () => Promise<void> } {
  let loaded: Code<Props> | undefined;
  const View = lazy(() => (loaded ? resolveSynchronously(loaded) : loadWithRetry(loadOrRestart(load))));
  return Object.assign(View, {
    async preload() {
      loaded = await loadWithRetry(load);
    },
  });
}
