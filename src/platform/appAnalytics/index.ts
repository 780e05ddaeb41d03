import { getAnalytics, logEvent, setUserId, setUserProperty } from '@react-native-firebase/analytics';
import { createAppAnalytics } from './calls';

// Keep these functions `async`. The library throws immediately if a value is invalid, and `async` turns the error into
// a rejected promise.
export const appAnalytics = createAppAnalytics({
  logEvent: async (name, parameters) => logEvent(getAnalytics(), name, parameters),
  logScreenView: async (screen) =>
    logEvent(getAnalytics(), 'screen_view', { screen_name: screen, screen_class: screen }),
  setUserId: async (id) => setUserId(getAnalytics(), id),
  setUserProperty: async (name, value) => setUserProperty(getAnalytics(), name, value),
});
