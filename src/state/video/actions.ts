import { createAction } from '@reduxjs/toolkit';

export const videoActionCreators = {
  setInModal: createAction<{ inModal: boolean }>('VIDEO_SET_IN_MODAL'),
};
