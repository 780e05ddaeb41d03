interface PhoneNotification {
  title?: string;
  body?: string;
  data?: Record<string, string>;
}

/** Events that reach a phone from outside the app, keyed by type. */
export interface PhoneEvents {
  /** The phone's language and region. Empty while those of the browser apply. */
  language: { languageTag?: string; regionCode?: string };
  network: {
    type: 'wifi' | 'cellular' | 'none';
    /** Null while it is unknown. */
    isInternetReachable: boolean | null;
  };
  appState: { state: 'active' | 'inactive' | 'background' };
  /** The user's answers to permission requests, keyed by the permission's name. */
  permissions: Record<string, 'granted' | 'denied' | 'blocked'>;
  /** Addresses of the pictures that the phone's cameras see. A camera without a picture doesn't exist. */
  camera: { back?: string; front?: string };
  push: PhoneNotification & {
    threadId?: string;
    channelId?: string;
    /** Push token of the phone that gets the message. Undefined for all phones. */
    to?: string;
    /** Time in ms at which the message was sent. A phone without a network receives it later. */
    sentTime?: number;
    /** Whether the user has tapped the message. */
    isOpened?: boolean;
  };
  pushToken: { token: string };
  /** The user has tapped a notification that the app itself has shown. */
  notificationPress: { id: string };
  /** The notification that started the app when the user tapped it. */
  launch: PhoneNotification & { kind: 'push' | 'local' };
  url: { url: string };
  /**
   * Settings of the simulated Bluetooth.
   * - `adapter`: whether Bluetooth is on.
   * - `pairing`: how the user responds to pairing requests.
   * - `silenceSec`: for how many seconds a silent appliance still counts as connected. Old phones need longer to detect
   *   this.
   */
  bluetooth: {
    adapter?: 'on' | 'off';
    pairing?: 'accepted' | 'refused' | 'unanswered';
    silenceSec?: number;
  };
  /** Result of a Bluetooth operation that this page has requested. */
  bluetoothAnswer: { id: number; value?: unknown; error?: string };
  /** Event of the phone's Bluetooth. `name` is the name of its listener, such as "onDisconnect". */
  bluetoothEvent: { name: string; value?: unknown };
  /** The connection to the simulator was lost. Pending requests get no response. */
  lost: object;
  /** Values that the maker sets remotely for installed apps, as texts keyed by their names. */
  remoteConfig: Record<string, string>;
}

export interface PhoneMessage {
  type: string;
  data: unknown;
  /**
   * Whether the message stays valid until the next one of its type. Listeners that are added later then receive it,
   * too.
   */
  isLasting?: boolean;
}

/**
 * Connection from a browser to the simulator, which provides Bluetooth, push messages and permissions like those of a
 * phone.
 */
export interface SimulatorConnection {
  /** Returns a function that stops listening. */
  onPhoneEvent<Type extends keyof PhoneEvents>(
    type: Type,
    listener: (data: PhoneEvents[Type]) => void,
  ): () => void;
  sendToSimulator(type: string, data: unknown): void;
  /**
   * Returns the current value of a type whose messages are lasting. Undefined if the simulator has sent none, or there
   * is no simulator.
   */
  getSimulatorValue<Type extends keyof PhoneEvents>(type: Type): Promise<PhoneEvents[Type] | undefined>;
}
