import { createReducer } from '@reduxjs/toolkit';
import { notificationActionCreators as actions } from './actions';
import type { NotificationSection } from './types';

export interface NotificationSliceState {
  notifications: NotificationSection[];
  /** Position at which the next page begins. Undefined if there are no more pages. */
  notificationCursor?: string;
  loadingNotification: boolean;
  loadingMore: boolean;
  /** Error of the last failed load or deletion. A later success doesn't clear it. */
  error?: string;
  /** Whether the latest attempt to load the first page failed. */
  hasFailed: boolean;
  /** Whether the latest attempt to load a further page failed. */
  hasMoreFailed: boolean;
  /** Notifications that the user has deleted, keyed by id. "done" once the service has deleted them as well. */
  deletions: Record<string, 'asked' | 'done'>;
  /** Whether the user has unread notifications. */
  hasNew: boolean;
  /** The phone's token for push notifications, as last sent to the cloud. */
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
      // Forget the deletions that the service has confirmed, because the requested list won't contain them. Unconfirmed
      // ones are kept, so that these notifications stay hidden.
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
