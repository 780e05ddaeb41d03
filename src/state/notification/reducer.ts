import { createReducer } from '@reduxjs/toolkit';
import { notificationActionCreators as actions } from './actions';
import type { NotificationSection } from './types';

export interface NotificationSliceState {
  notifications: NotificationSection[];
  /** Where the next page begins; absent on the last one. */
  notificationCursor?: string;
  loadingNotification: boolean;
  loadingMore: boolean;
  error?: string;
  /** The account has unread notifications. */
  hasNew: boolean;
  /** The address for push messages that the cloud was last told. */
  fcmToken: string;
}

const initialState: NotificationSliceState = {
  notifications: [],
  loadingNotification: false,
  loadingMore: false,
  hasNew: false,
  fcmToken: '',
};

export const notificationReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getNotificationsLoading, (state) => {
      state.loadingNotification = true;
    })
    .addCase(actions.getNotificationsLoadingMore, (state) => {
      state.loadingMore = true;
    })
    .addCase(actions.getNotificationsSuccess, (state, { payload }) => ({
      ...state,
      notifications: payload.notifications,
      notificationCursor: payload.nextCursor,
      loadingNotification: false,
      loadingMore: false,
    }))
    .addCase(actions.getNotificationsFailed, (state, { payload }) => ({
      ...state,
      loadingNotification: false,
      loadingMore: false,
      error: payload,
    }))
    .addCase(actions.deleteNotificationFailed, (state, { payload }) => {
      state.error = payload;
    })
    .addCase(actions.setNotificationHasNew, (state, { payload }) => {
      state.hasNew = payload;
    })
    .addCase(actions.setFCMToken, (state, { payload }) => {
      state.fcmToken = payload;
    });
});
