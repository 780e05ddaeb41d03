import { createReducer } from '@reduxjs/toolkit';
import { SCALE_TOLERANCE } from '@/base/weight';
import { isOwnOutcome } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { BleRequestId } from '@/state/bluetooth/types';
import { scaleActionCreators as actions } from './actions';

const TARE = 'tare_scale';

export interface ScaleSliceState {
  /**
   * Weight to show, in grams: the last one that the cooker's scale reported, or 0 as soon as the app starts to zero the
   * scale.
   */
  weight: number;
  /**
   * Set while the scale is being zeroed. Until that is done, the scale reports the old weight, which is kept in
   * `reported`.
   */
  tare?: { requestId: BleRequestId; reported: number };
}

const initialState: ScaleSliceState = { weight: 0 };

/** Shows the weight that the scale reports, because zeroing has failed. */
function cancelTare(state: ScaleSliceState) {
  state.weight = state.tare?.reported ?? state.weight;
  delete state.tare;
}

export const scaleReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.updateWeight, (state, { payload }) => {
      // A report of 0 means that zeroing is done. It may arrive before the response to the command.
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
      else cancelTare(state);
    })
    .addCase(bluetooth.writeFailed, (state, action) => {
      if (state.tare && isOwnOutcome(action, { requestId: state.tare.requestId })) cancelTare(state);
    });
});
