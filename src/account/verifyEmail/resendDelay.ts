import { useLayoutEffect, useState } from 'react';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';

/** How long to wait for the next mail, in whole seconds. Times are in ms. */
export function getResendDelay(lastSentAt: number | undefined, now: number): number {
  // The phone's clock may have been set back since.
  if (lastSentAt === undefined || lastSentAt > now) return 0;
  return Math.max(0, EMAIL_MAX_SEND_RATE_SECONDS - Math.floor((now - lastSentAt) / 1000));
}

/** The same, counting down. */
export function useResendDelay(lastSentAt: number | undefined): number {
  const [seconds, setSeconds] = useState(0);
  useLayoutEffect(() => {
    // Asks the clock each time: no timer runs while the person reads the mail in another app.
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
