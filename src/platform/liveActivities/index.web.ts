import { withoutLiveActivities } from './unsupported';

export const liveActivities = withoutLiveActivities('the web');
