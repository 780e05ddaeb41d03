import { config } from '@/base/config';
import { privacyOptions } from './privacy';

/** What both platforms start the reporting library with. */
export function reportingOptions() {
  return {
    dsn: config.SENTRY_DSN,
    environment: config.ENV,
    sendDefaultPii: true,
    tracesSampleRate: 0.05,
    ...privacyOptions,
  };
}
