export interface LocalNotification {
  /** A later notification with the same id takes its place, shown or still to come. */
  id: string;
  title: string;
  body: string;
  data: Record<string, string>;
  channelId: string;
  /** Sounds on an iPhone that is muted or must not disturb. */
  isCritical?: boolean;
}

/** What the phone tells of a notification; one that came from the cloud may lack some of it. */
export interface ShownNotification {
  id: string;
  title?: string;
  body?: string;
  data?: Record<string, unknown>;
}

type PressListener = (notification: ShownNotification) => void;

/** Notifications that the app itself shows. Each `on…` answers how to stop listening. */
export interface LocalNotifications {
  /** Android shows notifications only on a channel, which people can silence in the settings. Answers its id. */
  createChannel(channel: { id: string; name: string }): Promise<string>;
  display(notification: LocalNotification): Promise<void>;
  /** Shows it at `time`, in ms, also when the app is closed by then. */
  schedule(notification: LocalNotification, time: number): Promise<void>;
  /** Whether they come at their time. Android holds them back, up to an hour, unless the person lets the app set alarms. */
  arePunctual(): Promise<boolean>;
  /** Opens the phone's page for that. After a yes, also those come at their time that wait already. */
  askForPunctuality(): Promise<void>;
  getScheduledIds(): Promise<string[]>;
  getDisplayed(): Promise<ShownNotification[]>;
  /** Whether it is shown or still to come. */
  cancel(id: string): Promise<void>;
  cancelDisplayed(ids: readonly string[]): Promise<void>;
  /** The notification whose tap started the app, or its screens anew; the same for everybody who asks. */
  getLaunchNotification(): Promise<ShownNotification | undefined>;
  onForegroundPress(listener: PressListener): () => void;
  /** The press also brought the app back. */
  onBackgroundPress(listener: PressListener): () => void;
  setBadgeCount(count: number): Promise<void>;
}
