import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadPatiently } from '@/base/loadPatiently';

/**
 * A screen whose code is loaded when it first opens:
 *
 *     lazyScreen(async () => (await import('@/help/Help')).Help)
 */
export const lazyScreen = <Props>(
  load: () => Promise<ComponentType<Props>>,
): LazyExoticComponent<ComponentType<Props>> => lazy(async () => ({ default: await loadPatiently(load) }));
