import { sentryCaptureException } from '@/platform/crashReporting';
import { push } from '@/platform/push';
import { getStore } from '@/state/access/store';
import { notificationActionCreators } from '@/state/notification/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

const WINDOW_MS = 1000;
/** If the phone gets at least this many new push tokens within a second, an error is reported. */
const MAX_REFRESHES = 10;

/** Sends each new push token of this phone to the users service. Returns a function that stops watching. */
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
