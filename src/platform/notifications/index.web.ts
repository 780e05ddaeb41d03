/*
 * Keeps the app's notifications in two maps, one for pending timers and one for visible
 * notifications, and tells the simulated phone about each change. A scheduled notification moves
 * from the first map to the second when its timer ends. A press that the simulator sends back is
 * looked up among the visible ones, passed to the listeners and then removed.
 */
import { getAppState } from '@/platform/appState';
import { getSimulatorValue, onPhoneEvent, sendToSimulator } from '@/platform/phoneWorld';
import type { LocalNotification, LocalNotifications, ShownNotification } from './types';

const displayed = new Map<string, LocalNotification>();
const scheduled = new Map<string, ReturnType<typeof setTimeout>>();

function unschedule(id: string) {
  clearTimeout(scheduled.get(id));
  scheduled.delete(id);
}

function show(notification: LocalNotification) {
  // Whether its own timer or `display` shows it, a notification is no longer pending. Otherwise an
  // older timer with the same id would show it again later.
  unschedule(notification.id);
  displayed.set(notification.id, notification);
  sendToSimulator('notification', notification);
}

function hide(id: string) {
  // Several listeners may each ask to remove the same pressed notification. Only the first request
  // finds it, so the simulator is told once.
  if (displayed.delete(id)) sendToSimulator('notificationRemoved', { id });
}

function onPress(
  shouldReport: (isInBackground: boolean) => boolean,
  listener: (pressed: ShownNotification) => void,
) {
  return onPhoneEvent('notificationPress', ({ id }) => {
    const pressed = displayed.get(id);
    // Ignore ids that aren't displayed. The app's state is read at the moment of the press:
    // `background` suits `onBackgroundPress`, and every other state `onForegroundPress`.
    if (!pressed || !shouldReport(getAppState() === 'background')) return;
    // Remove the notification only after all listeners were called.
    queueMicrotask(() => hide(id));
    listener(pressed);
  });
}

/**
 * In a browser, the simulated phone beside the app shows the notifications. Scheduled ones are lost when the page
 * closes.
 */
export const notifications: LocalNotifications = {
  createChannel: async ({ id }) => id,
  display: async (notification) => show(notification),
  async schedule(notification, time) {
    // Stop the earlier timer first. Replacing only its entry in the map would leave it running,
    // with no way to cancel it.
    unschedule(notification.id);
    scheduled.set(
      notification.id,
      setTimeout(() => show(notification), time - Date.now()),
    );
    sendToSimulator('notificationScheduled', { ...notification, time });
  },
  canUseExactAlarms: async () => true,
  requestExactAlarms: async () => {},
  getScheduledIds: async () => [...scheduled.keys()],
  getDisplayed: async () => [...displayed.values()],
  // Removes the notification whether it is still pending or already visible, unlike
  // `cancelDisplayed`, which leaves timers alone.
  async cancel(id) {
    unschedule(id);
    hide(id);
  },
  async cancelDisplayed(ids) {
    for (const id of ids) hide(id);
  },
  async getLaunchNotification() {
    const launch = await getSimulatorValue('launch');
    // If the app was launched in another way, there is no notification to return.
    return launch?.kind === 'local' ? { id: 'launch', ...launch } : undefined;
  },
  onForegroundPress: (listener) => onPress((isInBackground) => !isInBackground, listener),
  onBackgroundPress: (listener) => onPress((isInBackground) => isInBackground, listener),
  setBadgeCount: async (count) => sendToSimulator('badge', { count }),
};
