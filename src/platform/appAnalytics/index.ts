import { getAnalytics, logEvent, setUserId, setUserProperty } from '@react-native-firebase/analytics';
import { createAppAnalytics } from './calls';

// The library throws at once where a value doesn't suit it; `async` makes that a failure like any other.
export const appAnalytics = createAppAnalytics({
  logEvent: async (name, parameters) => logEvent(getAnalytics(), name, parameters),
  logScreenView: async (screen) =>
    logEvent(getAnalytics(), 'screen_view', { screen_name: screen, screen_class: screen }),
  setUserId: async (id) => setUserId(getAnalytics(), id),
  setUserProperty: async (name, value) => setUserProperty(getAnalytics(), name, value),
});
