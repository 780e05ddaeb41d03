import type { OnboardingRouteParams } from '../params';

/** Returns the parameters about the appliance that nearly every step passes on to the next one. */
export const getApplianceParams = ({ deviceId = '', deviceCategory, analytics }: OnboardingRouteParams) => ({
  deviceId,
  deviceCategory,
  analytics: { screen_content_id: deviceId, model_number: analytics?.model_number },
});
