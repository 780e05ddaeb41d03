import { useEffect, useEffectEvent } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface Start {
  /** Of the cook that was to begin. */
  sessionId?: string;
}

const hasBegun = (state: RootState, { sessionId }: Start): boolean =>
  !!sessionId && !!uniqueProcessSelector(state, { processId: sessionId });

/** A hub whose answer got lost may have begun a cook all the same. Tells which of those that count as failed it has. */
export function useLateStarts<Failed extends Start>(
  failed: readonly Failed[],
  goOn: (begun: readonly Failed[]) => void,
): void {
  const count = useAppSelector((state) => failed.filter((start) => hasBegun(state, start)).length);
  const tell = useEffectEvent(() => {
    const state = getStore().getState();
    goOn(failed.filter((start) => hasBegun(state, start)));
  });
  useEffect(() => {
    if (count > 0) tell();
  }, [count]);
}
