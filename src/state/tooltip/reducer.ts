import { createReducer } from '@reduxjs/toolkit';
import { tooltipActionCreators as actions, type TooltipCounter, type TooltipId } from './actions';

export interface TooltipSliceState {
  currentTooltipId: TooltipId | null;
  /** Hints that were shown, and hints that must never be shown. */
  shownTooltipIds: TooltipId[];
  counters: Record<TooltipCounter, number>;
}

const initialState: TooltipSliceState = {
  currentTooltipId: null,
  shownTooltipIds: [],
  counters: {
    targetTemperatureAdjusted: 0,
    cookControlThermometerCooks: 0,
    cookControlEnabledProbeViewed: 0,
    cookControlDisabledProbeViewed: 0,
  },
};

export const tooltipReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setId, (state, { payload: id }) => {
      if (state.currentTooltipId || state.shownTooltipIds.includes(id)) return;
      state.currentTooltipId = id;
      state.shownTooltipIds.push(id);
    })
    .addCase(actions.clearId, (state) => {
      state.currentTooltipId = null;
    })
    .addCase(actions.incrementCounter, ({ counters }, { payload: name }) => {
      // The counter may be missing in state that an older version has stored.
      counters[name] = (counters[name] ?? 0) + 1;
    })
    .addCase(actions.addShownTooltipId, ({ shownTooltipIds }, { payload: id }) => {
      shownTooltipIds.push(id);
    });
});
