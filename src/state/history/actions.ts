import { createAction } from '@reduxjs/toolkit';
import type { CookAgainEntry, PostHistoryPayload } from './types';

export const historyActionCreators = {
  getCookAgain: createAction<{ modelNumber?: string }>('GET_COOK_AGAIN'),
  getCookAgainSuccess: createAction<{ modelNumber?: string; data?: CookAgainEntry[] | null }>(
    'GET_COOK_AGAIN_SUCCESS',
  ),
  /** The payload is the record's id. */
  deleteHistory: createAction<string>('DELETE_HISTORY'),
  deleteHistorySuccess: createAction('DELETE_HISTORY_SUCCESS'),
  deleteHistoryFailed: createAction('DELETE_HISTORY_FAILED', (message: string | null, id?: string) => ({
    payload: message,
    meta: { id },
  })),
  /** Adds a cook to the user's history. Retries until the service has responded, even after a restart of the app. */
  postHistory: createAction<PostHistoryPayload>('POST_HISTORY'),
  postUnsentHistory: createAction('POST_UNSENT_HISTORY'),
  postHistorySuccess: createAction('POST_HISTORY_SUCCESS'),
  postHistoryFailed: createAction<string | null>('POST_HISTORY_FAILED'),
};
