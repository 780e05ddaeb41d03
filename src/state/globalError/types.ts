import type { ImageRequireSource, ImageURISource } from 'react-native';
import type { GuidedRequest } from '@/state/guidedCooking/actions';

/** Values for an alert's texts and for the actions of its buttons. */
export interface GlobalErrorParams {
  deviceId?: string;
  recipeId?: string;
  guidedId?: string;
  /** The request to a guided recipe that failed. The alert's button can send it again. */
  press?: GuidedRequest<'handleStepActions'>;
  deviceName?: string;
  probeName?: string;
  [name: string]: unknown;
}

/** A request to show an appliance's alert. With `removeFlag`, a request to remove it. */
export interface GlobalErrorRequest {
  code: string;
  deviceId?: string;
  probeAddress?: string;
  removeFlag?: boolean;
  /** Replace the alert's default buttons. */
  buttons?: { button_text?: string }[];
  params?: GlobalErrorParams;
  /** Set if the alert is only about this recipe, not about its appliance. */
  recipeId?: string;
  /** Until this time, in ms, an unread alert is shown again whenever the app starts. */
  newsUntil?: number;
}

/** An alert as the drawer shows it, in the user's language. */
export interface GlobalErrorMessage {
  code: string;
  deviceId: string;
  probeAddress?: string;
  title?: string;
  content?: string;
  subContent?: string;
  warningContent?: string;
  /**
   * Whether the texts contain the appliance's name. This can't be found out by searching the texts, because an
   * appliance may be called "A" or "B".
   */
  isNamed?: boolean;
  image?: ImageRequireSource | ImageURISource;
  buttons: { text: string; color: 'neutral' }[];
  params?: GlobalErrorParams;
}

/** An appliance's report that hasn't become a message yet. */
export interface ErrorNotificationEntry<Data = ApplianceAlert> {
  deviceId: string;
  data: Data;
}

export interface ApplianceAlert {
  system_alert?: number;
  system_component?: number;
  probe?: { address?: string };
  [field: string]: unknown;
}

export interface ProbeWarning {
  operating_warning?: number;
  session_id?: string | number;
  probe_address?: string;
  [field: string]: unknown;
}

export interface GlobalErrorSliceState {
  /** Whether the drawer is showing a message. */
  isShow: boolean;
  /** Id of the message that the drawer is showing. */
  showKey: string;
  /** Queued and shown messages, keyed by `getMessageId`. The oldest comes first. */
  errors: Record<string, GlobalErrorMessage>;
  /** Appliances' reports that haven't become messages yet. The oldest is handled first. */
  errorNotifications: {
    systemAlerts: ErrorNotificationEntry[];
    warnings: ErrorNotificationEntry<ProbeWarning>[];
  };
}
