import { useLayoutEffect, useState } from 'react';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';

/** Returns the seconds until the next mail may be sent. `lastSentAt` and `now` are in ms. */
export function getResendDelay(lastSentAt: number | undefined, now: number): number {
  // If the last mail seems to be from the future, the phone's clock was set back. Allow the next mail at once.
  if (lastSentAt === undefined || lastSentAt > now) return 0;
  return Math.max(0, EMAIL_MAX_SEND_RATE_SECONDS - Math.floor((now - lastSentAt) / 1000));
}

/**
 * Returns the seconds until the next verification mail may be sent, and updates them every second. `lastSentAt` is in
 * ms.
 */
export function useResendDelay(lastSentAt: number | undefined): number {
  const [seconds, setSeconds] = useState(0);
  useLayoutEffect(() => {
    // Compute the remaining seconds from the clock each time: timers pause while the app is in the background.
    const update = () => {
      const left = getResendDelay(lastSentAt, Date.now());
      setSeconds(left);
      if (left === 0) clearInterval(timer);
    };
    const timer = setInterval(update, 1000);
    update();
    return () => clearInterval(timer);
  }, [lastSentAt]);
  return seconds;
}
