import { type ComponentType, useEffect, useEffectEvent, useState } from 'react';
import { systemLog } from '@/base/log';
import type { AnimationDocument, AnimationPlayerProps } from './types';

interface LoadedAnimation {
  /** Number of the loaded animation. It changes with each new animation in this view. */
  id: number;
  requested: unknown;
  source: AnimationDocument;
  Player: ComponentType<AnimationPlayerProps>;
}

/**
 * Loads the animation and the player when they are first needed. The previous animation stays until the new one is
 * ready, so that the picture doesn't flicker.
 */
export function useAnimationWorkaround(
  requested: AnimationDocument | Promise<AnimationDocument> | undefined,
  onFailed: () => void,
) {
  const [loadedAnimation, setLoadedAnimation] = useState<LoadedAnimation>();
  const fail = useEffectEvent(onFailed);

  useEffect(() => {
    if (!requested) return;
    let isActive = true;
    Promise.all([requested, import('./AnimationPlayer')]).then(
      ([source, { default: Player }]) => {
        if (isActive) setLoadedAnimation((last) => ({ id: (last?.id ?? 0) + 1, requested, source, Player }));
      },
      (error: unknown) => {
        systemLog.warn('An animation could not be loaded:', error);
        if (isActive) fail();
      },
    );
    return () => {
      isActive = false;
    };
  }, [requested]);

  return {
    loadedAnimation: requested && loadedAnimation,
    isCurrent: loadedAnimation?.requested === requested,
    isEmpty: !requested,
  };
}
