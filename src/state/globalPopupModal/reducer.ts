import { createReducer } from '@reduxjs/toolkit';
import {
  globalPopupModalActionCreators as actions,
  type GlobalPopupCounter,
  type GlobalPopupModal,
} from './actions';

export interface GlobalPopupModalSliceState {
  counters: Record<GlobalPopupCounter, number>;
  /** The pop-up that is open now. */
  currentModal: GlobalPopupModal | null;
  /** ISO 8601. */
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
      // A record that an older version stored may lack the counter.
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
