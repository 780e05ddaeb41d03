import type { RootState } from '@/state/slices';

export const currentTooltipIdSelector = (state: RootState) => state.Tooltip.currentTooltipId;
export const shownTooltipIdsSelector = (state: RootState) => state.Tooltip.shownTooltipIds;
