import type { PushMessage } from '@/platform/push/types';
import { allRecordedDataSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/** A hub tells the phone and the cloud at once, and the cloud sends its message within this time. */
const SAME_ALERT_MS = 10_000;

/**
 * Whether a message of the cloud tells an alert that the phone has told by itself, as it took the cloud for lost. One that had
 * no network gets the message later. Nobody knows how the cloud names an alert, so that its time must do.
 */
export function isToldHere(state: RootState, { notification, data, sentTime = Date.now() }: PushMessage) {
  const texts = [notification?.threadId, ...Object.values(data)];
  return Object.entries(allRecordedDataSelector(state)).some(
    ([sessionId, { toldAlertAt }]) =>
      toldAlertAt !== undefined &&
      Math.abs(sentTime - toldAlertAt) < SAME_ALERT_MS &&
      texts.some((text) => text?.includes(sessionId)),
  );
}
