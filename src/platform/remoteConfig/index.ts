import { connect } from './client';
import { RemoteConfigService } from './RemoteConfigService';
import { schemas } from './schemas';

/**
 * The app's remote configuration. It is loaded after the first screen was rendered, and the defaults apply until then.
 */
export const remoteConfigService = new RemoteConfigService(
  schemas,
  { feature_social_auth: true, feature_oven_start_live_activity: false },
  connect,
);
