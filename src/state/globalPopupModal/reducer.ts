import { createReducer } from '@reduxjs/toolkit';
import {
  globalPopupModalActionCreators as actions,
  type GlobalPopupCounter,
  type GlobalPopupModal,
} from './actions';

export interface GlobalPopupModalSliceState {
  counters: Record<GlobalPopupCounter, number>;
  currentModal: GlobalPopupModal | null;
  /** When the pop-up about battery optimization was last opened, as an ISO 8601 text. */
  batteryOptimizationLastOpened: string | null;
}

const initialState: GlobalPopupModalSliceState = {
  counters: { ignoreRegisterProbeModal: 0 },
  currentModal: null,
  batteryOptimizationLastOpened: null,
};

export const globalPopupModalReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.incrementCounter, ({ counters }, { payload: name }) => {
      // The counter may be missing in state that an older version has stored.
      counters[name] = (counters[name] ?? 0) + 1;
    })
    .addCase(actions.resetCounter, ({ counters }, { payload: name }) => {
      counters[name] = 0;
    })
    .addCase(actions.setGlobalModal, (state, { payload }) => {
      state.currentModal = payload ?? null;
    })
    .addCase(actions.setBatteryOptimizationOpened, (state) => {
      state.batteryOptimizationLastOpened = new Date().toISOString();
    });
});
