import { type ComponentType, useEffect, useEffectEvent, useState } from 'react';
import { systemLog } from '@/base/log';
import type { AnimationDocument, PlayerProps } from './types';

interface Film {
  /** Differs for every film that this view shows. */
  id: number;
  wanted: unknown;
  source: AnimationDocument;
  Player: ComponentType<PlayerProps>;
}

/**
 * Players want a document that is there, but ours are fetched when first needed, and so is the player.
 * Until a new film has come the one before stays, so that a result doesn't blink.
 */
export function useAnimationWorkaround(
  wanted: AnimationDocument | Promise<AnimationDocument> | undefined,
  onFailed: () => void,
) {
  const [film, setFilm] = useState<Film>();
  const fail = useEffectEvent(onFailed);

  useEffect(() => {
    if (!wanted) return;
    let isWanted = true;
    Promise.all([wanted, import('./Player')]).then(
      ([source, { default: Player }]) => {
        if (isWanted) setFilm((last) => ({ id: (last?.id ?? 0) + 1, wanted, source, Player }));
      },
      (error: unknown) => {
        systemLog.warn('An animation could not be loaded:', error);
        if (isWanted) fail();
      },
    );
    return () => {
      isWanted = false;
    };
  }, [wanted]);

  return { film: wanted && film, isCurrent: film?.wanted === wanted, isEmpty: !wanted };
}
