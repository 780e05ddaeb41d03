import { createLiveActivitiesStub } from './unsupported';

/** The version for Android, which has no live activities. iPhones use `index.ios.ts`. */
export const liveActivities = createLiveActivitiesStub('Android');
