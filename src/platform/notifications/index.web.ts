import { getAppState } from '@/platform/appState';
import { onPhoneEvent, readPhoneWorld, tellPhoneWorld } from '@/platform/phoneWorld';
import type { LocalNotification, LocalNotifications, ShownNotification } from './types';

const displayed = new Map<string, LocalNotification>();
const scheduled = new Map<string, ReturnType<typeof setTimeout>>();

function unschedule(id: string) {
  clearTimeout(scheduled.get(id));
  scheduled.delete(id);
}

function show(notification: LocalNotification) {
  unschedule(notification.id);
  displayed.set(notification.id, notification);
  tellPhoneWorld('notification', notification);
}

function hide(id: string) {
  if (displayed.delete(id)) tellPhoneWorld('notificationRemoved', { id });
}

function onPress(isWanted: (isAway: boolean) => boolean, listener: (pressed: ShownNotification) => void) {
  return onPhoneEvent('notificationPress', ({ id }) => {
    const pressed = displayed.get(id);
    if (!pressed || !isWanted(getAppState() === 'background')) return;
    // Everybody who listens hears of it before it goes.
    queueMicrotask(() => hide(id));
    listener(pressed);
  });
}

/** There is no system to show them: the simulator hears of every notification. They end with the page. */
export const notifications: LocalNotifications = {
  createChannel: async ({ id }) => id,
  display: async (notification) => show(notification),
  async schedule(notification, time) {
    unschedule(notification.id);
    scheduled.set(
      notification.id,
      setTimeout(() => show(notification), time - Date.now()),
    );
    tellPhoneWorld('notificationScheduled', { ...notification, time });
  },
  arePunctual: async () => true,
  askForPunctuality: async () => {},
  getScheduledIds: async () => [...scheduled.keys()],
  getDisplayed: async () => [...displayed.values()],
  async cancel(id) {
    unschedule(id);
    hide(id);
  },
  async cancelDisplayed(ids) {
    for (const id of ids) hide(id);
  },
  async getLaunchNotification() {
    const launch = await readPhoneWorld('launch');
    return launch?.kind === 'local' ? { id: 'launch', ...launch } : undefined;
  },
  onForegroundPress: (listener) => onPress((isAway) => !isAway, listener),
  onBackgroundPress: (listener) => onPress((isAway) => isAway, listener),
  setBadgeCount: async (count) => tellPhoneWorld('badge', { count }),
};
