import type { EventParameters } from '@/platform/analytics/types';

/**
 * Client of the service that measures how the app is used. Its promises resolve when the service has taken the data.
 */
export interface AppAnalyticsClient {
  logEvent(name: string, parameters?: EventParameters): Promise<void>;
  logScreenView(screen: string): Promise<void>;
  /** `null` if nobody is signed in. */
  setUserId(id: string | null): Promise<void>;
  setUserProperty(name: string, value: string): Promise<void>;
}
