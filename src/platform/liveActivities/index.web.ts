import { createLiveActivitiesStub } from './unsupported';

export const liveActivities = createLiveActivitiesStub('the web');
