import { createAction } from '@reduxjs/toolkit';
import type {
  ApplianceAlert,
  ErrorNotificationEntry,
  GlobalErrorMessage,
  GlobalErrorParams,
  GlobalErrorRequest,
  ProbeWarning,
} from './types';

export const globalErrorActionCreators = {
  resetError: createAction('GLOBAL_ERROR_RESET_ERROR'),
  setError: createAction<{ id: string; error: GlobalErrorMessage }>('GLOBAL_ERROR_SET_ERROR'),
  setShowKey: createAction<string>('GLOBAL_ERROR_SET_SHOW_KEY'),
  deleteError: createAction<string>('GLOBAL_ERROR_DELETE_ERROR'),
  toggleShow: createAction<boolean>('GLOBAL_ERROR_TOGGLE_SHOW'),
  pushSystemAlert: createAction<ErrorNotificationEntry>('GLOBAL_ERROR_PUSH_SYSTEM_ALERT'),
  pushWarning: createAction<ErrorNotificationEntry<ProbeWarning>>('GLOBAL_ERROR_PUSH_WARNING'),
  shiftSystemAlerts: createAction('GLOBAL_ERROR_SHIFT_SYSTEM_ALERTS'),
  shiftWarnings: createAction('GLOBAL_ERROR_SHIFT_WARNINGS'),
  /** Shows the message for an alert code, or removes it if `removeFlag` is set. */
  processErrorMessage: createAction<GlobalErrorRequest>('GLOBAL_ERROR_PROCESS_ERROR_MESSAGE'),
  /** Reports an appliance's alert, which is then queued in `systemAlerts`. */
  notifyGlobalError: createAction<{ deviceId?: string; globalError: ApplianceAlert }>(
    'GLOBAL_ERROR_NOTIFY_GLOBAL_ERROR',
  ),
  /** Runs the action of a button in the shown message. */
  processButtonTap: createAction<{ code: string; index: number; params?: GlobalErrorParams }>(
    'GLOBAL_ERROR_PROCESS_BUTTON_TAP',
  ),
};
