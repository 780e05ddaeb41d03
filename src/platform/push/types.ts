/** What a notification opens when it is tapped. All values are texts. */
export type AppLinkData = {
  /** "recipe" if undefined. */
  type?: 'recipe' | 'navigation' | 'device_sharing';
  /** Address to open. The other fields are then ignored. */
  url?: string;
  category?: string;
  cooking_category?: string;
  recipe_id?: string;
  /** Name and parameters of a route, as JSON. */
  navigation?: string;
  utm_source?: string;
  utm_medium?: string;
  utm_campaign?: string;
  /** JSON that can contain the `shared_device_id`. */
  data?: string;
  shared_device_id?: string;
  /**
   * The cook or the comment thread to which the notification belongs. Only set on notifications that the app itself
   * shows.
   */
  groupId?: string;
};

export interface PushMessage {
  data: AppLinkData;
  /** The visible part of the message. Undefined if the message only contains data. */
  notification?: {
    title?: string;
    body?: string;
    /** Groups notifications on an iPhone. */
    threadId?: string;
    /** Android channel on which the message is shown. */
    channelId?: string;
  };
  /**
   * Time in ms at which the cloud sent the message. Undefined if the phone doesn't know this. A phone without a network
   * receives the message later.
   */
  sentTime?: number;
}

type Listen<Value> = (listener: (value: Value) => void) => () => void;

/** Messages from the cloud. Each `on…` returns a function that stops listening. */
export interface PushMessaging {
  /** Returns the push token of this installation. Fails if the phone doesn't support push messages. */
  getToken(): Promise<string>;
  /** Deletes the push token, so that messages to it reach nobody. The next `getToken` creates a new one. */
  deleteToken(): Promise<void>;
  onTokenRefresh: Listen<string>;
  /** Returns the message whose tap started the app or reopened its screens. All callers get the same message. */
  getLaunchMessage(): Promise<PushMessage | undefined>;
  /** Calls the listener for messages that the user tapped while the app was in the background. */
  onMessageOpened: Listen<PushMessage>;
  /**
   * Calls the listener for messages that arrive while the app is in the foreground. The phone doesn't show them by
   * itself.
   */
  onMessage: Listen<PushMessage>;
  /** Must be called once, before any view is registered, because Android may start the app only to handle a message. */
  setBackgroundHandler(handler: (message: PushMessage) => Promise<void>): void;
}
