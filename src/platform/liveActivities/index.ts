import { withoutLiveActivities } from './unsupported';

/** iPhones have `index.ios.ts`. */
export const liveActivities = withoutLiveActivities('Android');
