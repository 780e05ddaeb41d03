import type { Campaign, EventParameters } from '@/platform/analytics/types';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { AppAnalyticsClient } from './types';

/**
 * Returns the client's functions, which then report errors instead of throwing them. So analytics never break a
 * feature.
 */
export function createAppAnalytics(client: AppAnalyticsClient) {
  async function attempt(name: string, request: Promise<void>): Promise<void> {
    try {
      await request;
    } catch (error) {
      sentryCaptureException({ error, tags: { functionName: `Firebase.${name}` } });
    }
  }
  return {
    analyticsLogEvent: (name: string, parameters?: EventParameters) =>
      attempt('analyticsLogEvent', client.logEvent(name, parameters)),
    analyticsSetUserId: (id: string | null) => attempt('analyticsSetUserId', client.setUserId(id)),
    analyticsSetUserProperty: (name: string, value: string) =>
      attempt('analyticsSetUserProperty', client.setUserProperty(name, value)),
    analyticsSetScreen: (screen: string) => attempt('analyticsSetScreen', client.logScreenView(screen)),
    analyticsLogCampaignDetails: (campaign: Campaign) =>
      attempt('analyticsLogCampaignDetails', client.logEvent('campaign_details', { ...campaign })),
  };
}
