import { createReducer } from '@reduxjs/toolkit';
import { notificationActionCreators as actions } from './actions';
import type { NotificationSection } from './types';

export interface NotificationSliceState {
  notifications: NotificationSection[];
  /** Where the next page begins; absent on the last one. */
  notificationCursor?: string;
  loadingNotification: boolean;
  loadingMore: boolean;
  /** Of the last load or deletion that failed, for good. */
  error?: string;
  /** The latest load has failed. */
  hasFailed: boolean;
  /** The latest page after the first one has. */
  hasMoreFailed: boolean;
  /** Deleted by the person, and whether the service has done so, too. */
  deletions: Record<string, 'asked' | 'done'>;
  /** The account has unread notifications. */
  hasNew: boolean;
  /** The address for push messages that the cloud was last told. */
  fcmToken: string;
}

const initialState: NotificationSliceState = {
  notifications: [],
  loadingNotification: false,
  loadingMore: false,
  hasFailed: false,
  hasMoreFailed: false,
  deletions: {},
  hasNew: false,
  fcmToken: '',
};

export const notificationReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getNotificationsLoading, (state) => {
      state.loadingNotification = true;
      state.hasFailed = false;
      state.hasMoreFailed = false;
      // What the service has deleted can't be in the answer. What it may still have stays hidden.
      for (const [id, phase] of Object.entries(state.deletions)) {
        if (phase === 'done') delete state.deletions[id];
      }
    })
    .addCase(actions.getNotificationsLoadingMore, (state) => {
      state.loadingMore = true;
      state.hasMoreFailed = false;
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
      hasFailed: state.loadingNotification,
      hasMoreFailed: !state.loadingNotification,
      error: payload,
    }))
    .addCase(actions.deleteNotification, (state, { payload }) => {
      state.deletions[payload] = 'asked';
    })
    .addCase(actions.deleteNotificationSuccess, (state, { meta: { id } }) => {
      if (!state.deletions[id]) return;
      state.deletions[id] = 'done';
      state.notifications = state.notifications
        .map(({ title, data }) => ({ title, data: data.filter((item) => item.notification_id !== id) }))
        .filter(({ data }) => data.length > 0);
    })
    .addCase(actions.deleteNotificationFailed, (state, { payload, meta: { id = '' } }) => {
      state.error = payload;
      delete state.deletions[id];
    })
    .addCase(actions.setNotificationHasNew, (state, { payload }) => {
      state.hasNew = payload;
    })
    .addCase(actions.setFCMToken, (state, { payload }) => {
      state.fcmToken = payload;
    });
});
