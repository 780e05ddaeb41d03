import { createAction } from '@reduxjs/toolkit';

export const scaleActionCreators = {
  updateWeight: createAction<number>('UPDATE_WEIGHT'),
};
