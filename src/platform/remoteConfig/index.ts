import { connect } from './client';
import { RemoteConfigService } from './RemoteConfigService';
import { schemas } from './schemas';

/** Started once the first screen is drawn; until then the defaults hold. */
export const remoteConfigService = new RemoteConfigService(
  schemas,
  { feature_social_auth: true, feature_oven_start_live_activity: false },
  connect,
);
