import type { ImageRequireSource, ImageURISource } from 'react-native';
import type { GuidedRequest } from '@/state/guidedCooking/actions';

/** Values for an alert's texts and for the actions behind its buttons. */
export interface GlobalErrorParams {
  deviceId?: string;
  recipeId?: string;
  guidedId?: string;
  /** What somebody asked of a recipe in vain. */
  press?: GuidedRequest<'handleStepActions'>;
  deviceName?: string;
  probeName?: string;
  [name: string]: unknown;
}

/** Asks to show an appliance's alert, or to take it away. */
export interface GlobalErrorRequest {
  code: string;
  deviceId?: string;
  probeAddress?: string;
  removeFlag?: boolean;
  /** Take the place of the alert's own buttons. */
  buttons?: { button_text?: string }[];
  params?: GlobalErrorParams;
  /** Of an alert that is about this recipe alone, and not about its appliance. */
  recipeId?: string;
  /** Until when somebody has to hear of it, in ms, also when the phone closes the app before anybody has read it. */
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
  /** Whether the texts say the appliance's name. To look for it there isn't enough: some call their pots "A" and "B". */
  isNamed?: boolean;
  image?: ImageRequireSource | ImageURISource;
  buttons: { text: string; color: 'neutral' }[];
  params?: GlobalErrorParams;
}

/** What an appliance reported, before it becomes a message. */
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
  /** The drawer is showing a message. */
  isShow: boolean;
  /** The id of that message. */
  showKey: string;
  /** What waits or shows, the oldest first, by `getMessageId`. */
  errors: Record<string, GlobalErrorMessage>;
  /** First in, first out. */
  errorNotifications: {
    systemAlerts: ErrorNotificationEntry[];
    warnings: ErrorNotificationEntry<ProbeWarning>[];
  };
}
