import type { PushMessage } from '@/platform/push/types';
import { allRecordedDataSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/** Maximum time in ms between a hub's alert to the phone and the cloud's push message about the same alert. */
const SAME_ALERT_MS = 10_000;

/**
 * Whether a message from the cloud repeats an alert that the phone has already shown itself, while it had no connection
 * to the cloud. Messages don't contain the id of the alert, so this compares the cook and the time.
 */
export function isAlreadyShown(state: RootState, { notification, data, sentTime = Date.now() }: PushMessage) {
  const texts = [notification?.threadId, ...Object.values(data)];
  return Object.entries(allRecordedDataSelector(state)).some(
    ([sessionId, { toldAlertAt }]) =>
      toldAlertAt !== undefined &&
      Math.abs(sentTime - toldAlertAt) < SAME_ALERT_MS &&
      texts.some((text) => text?.includes(sessionId)),
  );
}
