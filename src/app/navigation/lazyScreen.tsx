import { type ComponentType, useEffect, useState } from 'react';
import { loadPatiently } from '@/base/loadPatiently';

/**
 * A screen whose code is loaded when it first opens:
 *
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 *
 * React's own `lazy` would show it 300 ms late: so long React leaves in place what it has shown meanwhile.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined;
  let loading: Promise<ComponentType<Props>> | undefined;
  // biome-ignore lint/correctness/noComponentHookFactories: each is made once, in a table of screens
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded);
    const isLoaded = !!Screen;
    useEffect(() => {
      if (isLoaded) return;
      loading ??= loadPatiently(load);
      void loading.then((screen) => {
        loaded = screen;
        setScreen(() => screen);
      });
    }, [isLoaded]);
    return Screen ? <Screen {...props} /> : null;
  };
}
