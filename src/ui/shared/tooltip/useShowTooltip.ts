import { useCallback } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { TooltipId } from '@/state/tooltip/actions';
import { shownTooltipIdsSelector } from '@/state/tooltip/selectors';

/** Returns a function that shows a hint, unless it was shown before or another one is visible. */
export function useShowTooltip(): (id: TooltipId) => void {
  const { setId } = useSliceActions('Tooltip');
  return useCallback(
    (id) => {
      if (!shownTooltipIdsSelector(getStore().getState()).includes(id)) setId(id);
    },
    [setId],
  );
}
