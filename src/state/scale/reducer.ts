import { createReducer } from '@reduxjs/toolkit';
import { SCALE_TOLERANCE } from '@/base/weight';
import { isOwnOutcome } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { BleRequestId } from '@/state/bluetooth/types';
import { scaleActionCreators as actions } from './actions';

const TARE = 'tare_scale';

export interface ScaleSliceState {
  /** Grams, as the cooker's scale last reported; 0 from the moment in which the app zeroes it. */
  weight: number;
  /** The scale is being zeroed. Until it has done so it goes on reporting what lay on it before. */
  tare?: { requestId: BleRequestId; reported: number };
}

const initialState: ScaleSliceState = { weight: 0 };

/** The scale stays as it was. */
function giveUp(state: ScaleSliceState) {
  state.weight = state.tare?.reported ?? state.weight;
  delete state.tare;
}

export const scaleReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.updateWeight, (state, { payload }) => {
      // It may say so itself before the phone hears that the order has arrived.
      if (Math.abs(payload) <= SCALE_TOLERANCE) delete state.tare;
      if (state.tare) state.tare.reported = payload;
      else state.weight = payload;
    })
    .addCase(bluetooth.write, (state, { payload: { updates, requestId } }) => {
      if (!requestId || !updates.includes(TARE)) return;
      state.tare = { requestId, reported: state.tare?.reported ?? state.weight };
      state.weight = 0;
    })
    .addCase(bluetooth.writeSuccess, (state, action) => {
      if (!state.tare || !isOwnOutcome(action, { requestId: state.tare.requestId })) return;
      const isZeroed = action.payload.some(({ update, status }) => update === TARE && status === 'fulfilled');
      if (isZeroed) delete state.tare;
      else giveUp(state);
    })
    .addCase(bluetooth.writeFailed, (state, action) => {
      if (state.tare && isOwnOutcome(action, { requestId: state.tare.requestId })) giveUp(state);
    });
});
