import { useCallback } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { TooltipId } from '@/state/tooltip/actions';
import { shownTooltipIdsSelector } from '@/state/tooltip/selectors';

/** Shows a hint now, unless it was shown before or another one is showing. */
export function useShowTooltip(): (id: TooltipId) => void {
  const { setId } = useSliceActions('Tooltip');
  return useCallback(
    (id) => {
      if (!shownTooltipIdsSelector(getStore().getState()).includes(id)) setId(id);
    },
    [setId],
  );
}
