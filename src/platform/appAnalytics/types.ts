import type { EventParameters } from '@/platform/analytics/types';

/** The service that counts what people do in the app. Its calls settle when it has taken them. */
export interface AppAnalyticsClient {
  logEvent(name: string, parameters?: EventParameters): Promise<void>;
  logScreenView(screen: string): Promise<void>;
  /** Nobody is `null`. */
  setUserId(id: string | null): Promise<void>;
  setUserProperty(name: string, value: string): Promise<void>;
}
