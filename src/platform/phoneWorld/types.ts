interface PhoneNotification {
  title?: string;
  body?: string;
  data?: Record<string, string>;
}

/** What can happen to a phone from outside the app. */
export interface PhoneEvents {
  language: { languageTag: string; regionCode: string };
  network: {
    type: 'wifi' | 'cellular' | 'none';
    /** Null while it is not yet known. */
    isInternetReachable: boolean | null;
  };
  appState: { state: 'active' | 'inactive' | 'background' };
  /** What a person answers when the app asks, by the permission's name. */
  permissions: Record<string, 'granted' | 'denied' | 'blocked'>;
  /** What the phone's cameras see: pictures, by their addresses in this world. Without one it has no such camera. */
  camera: { back?: string; front?: string };
  push: PhoneNotification & {
    threadId?: string;
    channelId?: string;
    /** The address of the phone that it is for; else all get it. */
    to?: string;
    /** In ms. A phone without a network gets it later. */
    sentTime?: number;
    /** The person tapped it. */
    isOpened?: boolean;
  };
  pushToken: { token: string };
  /** The person tapped a local notification that the app has shown. */
  notificationPress: { id: string };
  /** The app is started by tapping this: a push message or a local notification. */
  launch: PhoneNotification & { kind: 'push' | 'local' };
  url: { url: string };
  /**
   * Whether Bluetooth is on, what the person answers when an appliance wants to pair, and how many seconds a silent appliance counts
   * as connected: old phones take their time.
   */
  bluetooth: {
    adapter?: 'on' | 'off';
    pairing?: 'accepted' | 'refused' | 'unanswered';
    silenceSec?: number;
  };
  /** How a Bluetooth operation of this page has ended: with a value or an error. */
  bluetoothAnswer: { id: number; value?: unknown; error?: string };
  /** What the radio reports, by the name of the listener that hears it. */
  bluetoothEvent: { name: string; value?: unknown };
  /** The world can't be reached, and what it was asked stays without an answer. */
  lost: object;
  /** Values that the maker sets for the apps out there, as texts by their keys. */
  remoteConfig: Record<string, string>;
}

export interface PhoneMessage {
  type: string;
  data: unknown;
  /** It holds until the next of its type, also for listeners that come later. */
  isLasting?: boolean;
}

/** The way to a made-up world around a browser, which has no radio, no push messages and no permissions of its own. */
export interface PhoneWorldLink {
  /** Answers how to stop listening. */
  onPhoneEvent<Type extends keyof PhoneEvents>(
    type: Type,
    listener: (data: PhoneEvents[Type]) => void,
  ): () => void;
  tellPhoneWorld(type: string, data: unknown): void;
  /** What holds now of a type that lasts; nothing while the world hasn't said, or when there is none. */
  readPhoneWorld<Type extends keyof PhoneEvents>(type: Type): Promise<PhoneEvents[Type] | undefined>;
}
