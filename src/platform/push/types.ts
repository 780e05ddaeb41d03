/** Where a notification leads when it is opened. Everything in it is text. */
export type AppLinkData = {
  /** "recipe" when absent. */
  type?: 'recipe' | 'navigation' | 'device_sharing';
  /** An address to follow instead of the rest. */
  url?: string;
  category?: string;
  cooking_category?: string;
  recipe_id?: string;
  /** JSON of a route's name and params. */
  navigation?: string;
  utm_source?: string;
  utm_medium?: string;
  utm_campaign?: string;
  /** JSON that may name the `shared_device_id`. */
  data?: string;
  shared_device_id?: string;
  /** Set on notifications that the app shows itself: the cook or the thread they belong to. */
  groupId?: string;
};

export interface PushMessage {
  data: AppLinkData;
  /** What the phone shows of the message; a message may also carry nothing but data. */
  notification?: {
    title?: string;
    body?: string;
    /** How an iPhone groups it. */
    threadId?: string;
    /** The Android channel that it is meant for. */
    channelId?: string;
  };
  /** When the cloud sent it, in ms, where the phone knows that. One that had no network gets it later. */
  sentTime?: number;
}

type Listen<Value> = (listener: (value: Value) => void) => () => void;

/** Messages from the cloud. Each `on…` answers how to stop listening. */
export interface PushMessaging {
  /** The address of this installation for the cloud. Fails where the phone offers no push messages. */
  getToken(): Promise<string>;
  /** Gives the address up: what is still sent there reaches nobody. The next `getToken` makes a new one. */
  forgetToken(): Promise<void>;
  onTokenRefresh: Listen<string>;
  /** The message whose tap started the app, or its screens anew; the same for everybody who asks. */
  getLaunchMessage(): Promise<PushMessage | undefined>;
  /** Messages tapped while the app was in the background. */
  onMessageOpened: Listen<PushMessage>;
  /** Messages that arrive while the app is in the foreground; the phone shows none of them by itself. */
  onMessage: Listen<PushMessage>;
  /** Called once, before any view is registered: Android may start the app only for this. */
  setBackgroundHandler(handler: (message: PushMessage) => Promise<void>): void;
}
