import { createAction } from '@reduxjs/toolkit';

export const screenActionCreators = {
  /** Takes the name of the route that shows now. */
  setScreenLocation: createAction<string>('SCREEN_SET_SCREEN_LOCATION'),
};
