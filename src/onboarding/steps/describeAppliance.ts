import type { OnboardingRouteParams } from '../params';

/** What nearly every step learns of the appliance from the one before. */
export const describeAppliance = ({ deviceId = '', deviceCategory, analytics }: OnboardingRouteParams) => ({
  deviceId,
  deviceCategory,
  analytics: { screen_content_id: deviceId, model_number: analytics?.model_number },
});
