import { createAction } from '@reduxjs/toolkit';

export const screenActionCreators = {
  /** The payload is the name of the current route. */
  setScreenLocation: createAction<string>('SCREEN_SET_SCREEN_LOCATION'),
};
