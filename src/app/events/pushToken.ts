import { sentryCaptureException } from '@/platform/crashReporting';
import { push } from '@/platform/push';
import { getStore } from '@/state/access/store';
import { notificationActionCreators } from '@/state/notification/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

const WINDOW_MS = 1000;
/** So many refreshes within one window are a fault, and worth a report. */
const MAX_REFRESHES = 10;

/** Tells the users service where this installation now gets its messages. Answers how to stop. */
export function watchPushToken(): () => void {
  const { dispatch, getState } = getStore();
  let refreshes = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function closeWindow(): void {
    if (refreshes >= MAX_REFRESHES) {
      sentryCaptureException({
        error: new Error(`FCM token refresh called ${refreshes} times`),
        tags: { functionName: 'useNotificationEvent.onTokenRefresh' },
        extra: { clientId: clientIdSelector(getState()) },
      });
    }
    refreshes = 0;
    timer = undefined;
  }

  const stop = push.onTokenRefresh((notificationToken) => {
    if (notificationToken) {
      refreshes += 1;
      timer ??= setTimeout(closeWindow, WINDOW_MS);
      const clientId = clientIdSelector(getState());
      if (clientId) dispatch(userClientActionCreators.updateUserClient({ clientId, notificationToken }));
    }
    dispatch(notificationActionCreators.setFCMToken(notificationToken));
  });
  return () => {
    clearTimeout(timer);
    stop();
  };
}
