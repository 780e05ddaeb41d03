import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadPatiently } from '@/base/loadPatiently';

/**
 * A part of a view that brings a big library and is loaded when it is first drawn:
 *
 *     const Sheet = lazyView(() => import('./Sheet'));
 */
export const lazyView = <Props>(
  load: () => Promise<{ default: ComponentType<Props> }>,
): LazyExoticComponent<ComponentType<Props>> => lazy(() => loadPatiently(load));
