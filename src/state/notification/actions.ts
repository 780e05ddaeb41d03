/*
 * Defines the actions that carry notification work through the store: loading pages, deleting,
 * marking as read and keeping the push token. A failed load doesn't say which page it was for. The
 * reducer infers that from its loading flag, so a loading action has to come before the failure.
 */
import { createAction } from '@reduxjs/toolkit';
import type { NotificationSection } from './types';

/**
 * The results of a deletion carry the id in `meta`, because a failure's payload is already its
 * message. The reducer needs the id to mark the deletion as done or to withdraw it.
 */
export const notificationActionCreators = {
  /** `true` loads the first page, `false` the next one. */
  getNotifications: createAction<boolean>('NOTIFICATION_GET'),
  getNotificationsLoading: createAction('NOTIFICATION_GET_LOADING'),
  getNotificationsLoadingMore: createAction('NOTIFICATION_GET_LOADING_MORE'),
  getNotificationsSuccess: createAction<{ notifications: NotificationSection[]; nextCursor?: string }>(
    'NOTIFICATION_GET_SUCCESS',
  ),
  getNotificationsFailed: createAction<string | undefined>('NOTIFICATION_GET_FAILED'),
  deleteNotification: createAction<string>('NOTIFICATION_DELETE'),
  deleteNotificationSuccess: createAction('NOTIFICATION_DELETE_SUCCESS', (id: string) => ({
    payload: undefined,
    meta: { id },
  })),
  deleteNotificationFailed: createAction('NOTIFICATION_DELETE_FAILED', (message?: string, id?: string) => ({
    payload: message,
    meta: { id },
  })),
  /** Marks all notifications as read. */
  updateNotification: createAction('NOTIFICATION_UPDATE'),
  updateNotificationSuccess: createAction('NOTIFICATION_UPDATE_SUCCESS'),
  updateNotificationFailed: createAction<string | undefined>('NOTIFICATION_UPDATE_FAILED'),
  getNotificationCount: createAction('NOTIFICATION_GET_COUNT'),
  setNotificationHasNew: createAction<boolean>('NOTIFICATION_SET_HAS_NEW'),
  setFCMToken: createAction<string>('NOTIFICATION_SET_FCM_TOKEN'),
};
