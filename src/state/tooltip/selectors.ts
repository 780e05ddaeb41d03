import type { RootState } from '@/state/slices';
import { type TooltipCounter, TooltipCounterEnum } from './actions';

/** For each counter, the number of events after which its hint is due. */
export const TooltipCounterTargets: Readonly<Record<TooltipCounter, number>> = {
  [TooltipCounterEnum.TargetTemperatureAdjusted]: 1,
  [TooltipCounterEnum.CookControlThermometerCooks]: 3,
  [TooltipCounterEnum.CookControlEnabledProbeViewed]: 4,
  [TooltipCounterEnum.CookControlDisabledProbeViewed]: 4,
};

export const currentTooltipIdSelector = (state: RootState) => state.Tooltip.currentTooltipId;
export const shownTooltipIdsSelector = (state: RootState) => state.Tooltip.shownTooltipIds;

export const tooltipCounterTargetCheckSelector = (state: RootState, counter: TooltipCounter): boolean =>
  (state.Tooltip.counters[counter] ?? 0) >= TooltipCounterTargets[counter];
