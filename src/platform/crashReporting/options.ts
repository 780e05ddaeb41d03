import { config } from '@/base/config';
import { privacyOptions } from './privacy';

/** Returns the settings that the reporting library has in common on phones and in browsers. */
export function reportingOptions() {
  return {
    dsn: config.SENTRY_DSN,
    environment: config.ENV,
    sendDefaultPii: true,
    tracesSampleRate: 0.05,
    ...privacyOptions,
  };
}
