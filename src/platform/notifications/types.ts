export interface LocalNotification {
  /** A later notification with the same id replaces this one, whether it is visible or scheduled. */
  id: string;
  title: string;
  body: string;
  data: Record<string, string>;
  channelId: string;
  /** Whether the notification makes a sound even if an iPhone is muted or set to "Do Not Disturb". */
  isCritical?: boolean;
}

/** What the phone reports about a notification. Some fields may be missing if the notification came from the cloud. */
export interface ShownNotification {
  id: string;
  title?: string;
  body?: string;
  data?: Record<string, unknown>;
}

type PressListener = (notification: ShownNotification) => void;

/** Notifications that the app itself shows. Each `on…` returns a function that stops listening. */
export interface LocalNotifications {
  /**
   * Creates a channel, which Android requires for notifications, and returns its id. Users can mute a channel in the
   * settings.
   */
  createChannel(channel: { id: string; name: string }): Promise<string>;
  display(notification: LocalNotification): Promise<void>;
  /** Shows the notification at `time`, in ms, even if the app is closed by then. */
  schedule(notification: LocalNotification, time: number): Promise<void>;
  /**
   * Whether scheduled notifications appear on time. Android delays them by up to an hour unless the user allows the app
   * to set alarms.
   */
  canUseExactAlarms(): Promise<boolean>;
  /**
   * Opens the phone's settings for alarms. If the user allows them, notifications that are already scheduled are on
   * time, too.
   */
  requestExactAlarms(): Promise<void>;
  getScheduledIds(): Promise<string[]>;
  getDisplayed(): Promise<ShownNotification[]>;
  /** Cancels a scheduled notification, or removes a visible one. */
  cancel(id: string): Promise<void>;
  cancelDisplayed(ids: readonly string[]): Promise<void>;
  /**
   * Returns the notification whose tap started the app or reopened its screens. All callers get the same notification.
   */
  getLaunchNotification(): Promise<ShownNotification | undefined>;
  onForegroundPress(listener: PressListener): () => void;
  /** Calls the listener for presses that also brought the app back from the background. */
  onBackgroundPress(listener: PressListener): () => void;
  setBadgeCount(count: number): Promise<void>;
}
