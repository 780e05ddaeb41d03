import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { neededCode } from '@/platform/restart/neededCode';

interface Code<Props> {
  default: ComponentType<Props>;
}

/** React draws at once what is there already. What it waits for, be it for a moment, it shows 300 ms late. */
const atOnce = <Loaded>(code: Loaded) =>
  // biome-ignore lint/suspicious/noThenProperty: `lazy` takes any object with one
  ({ then: (take: (code: Loaded) => void) => take(code) }) as Promise<Loaded>;

/**
 * A part of a view that brings a big library and is loaded when it is first drawn, or before, by `preload`:
 *
 *     const Sheet = lazyView(() => import('./Sheet'));
 */
export function lazyView<Props>(
  load: () => Promise<Code<Props>>,
): LazyExoticComponent<ComponentType<Props>> & { preload: () => Promise<void> } {
  let loaded: Code<Props> | undefined;
  const View = lazy(() => (loaded ? atOnce(loaded) : loadPatiently(neededCode(load))));
  return Object.assign(View, {
    async preload() {
      loaded = await loadPatiently(load);
    },
  });
}
