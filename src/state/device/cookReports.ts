/** Cookers count their sessions; the others name them. Its text is the key of the session's records. */
export type SessionId = string | number;

/** A rule for the appliance: when to speak up during a cook, and what to say. */
export interface CookingStateNotification {
  notification_id: string;
  /** Its number at hubs, its `notification_category_text` at ovens. The timer that closes a hub's cook has none. */
  notification_category?: number | string;
  description?: string;
  display_text?: string;
  short_display_text?: string;
  /** The step of the guided recipe that set the rule. */
  step_index?: number;
  reminder?: number;
  /** May hold "{probe_number}". */
  audio_clips?: string[];
  condition?: NotificationCondition;
  trigger_start?: number;
  trigger_cancel?: number;
  ignore_on_start?: boolean;
  /** Seconds. */
  timer?: number;
  estimated_time?: number;
}

/** One of the three, in degrees Fahrenheit. Favourites may hold a formula over the initial temperature. */
export interface NotificationCondition {
  internal_temp?: { gte: number | string };
  ambient_temp?: { gt: number } | { lt: number };
}

/** Whether a session rule's condition holds now. */
export interface NotificationStatus {
  notification_id?: string;
  condition_status?: boolean | number;
  is_running?: boolean | number;
}

/** The rule that has fired. */
export interface TriggeredNotification {
  notification_id?: string;
  is_reminder?: boolean | number;
}

/** The rule that the appliance works on. */
export interface StateNotification {
  notification_id?: string;
  /** Seconds. */
  remaining_time?: number;
  is_running?: boolean | number;
  /** Ovens: the rule that has fired and waits to be acknowledged, and the seconds left for that. */
  last_notification?: string;
  ack_remaining_time?: number;
}

/** What an oven does now: `state` is a text such as "APPL_STATE_PREHEAT". */
export interface ApplianceSession {
  appliance_session_id?: string;
  state?: string;
  state_elapsed_time?: number;
  state_remaining_time?: number;
  state_progress_percent?: number;
  cavity_temp?: number;
  /** Those of the method that runs. */
  settings?: CookingMethodSettings;
}

/** An oven's cook; `state` is a text such as "SESSION_STATE_COOKING". */
export interface CookingSession {
  session_id?: SessionId;
  state?: string;
  state_reason?: number;
  state_remaining_time?: number;
  state_progress_percent?: number;
  state_notification?: StateNotification;
  /** The method that runs. */
  method_id?: string;
  settings?: CookingSessionSettings;
  remaining_cooking_time?: number;
  /** Seconds spent in the state, and in the whole cook. */
  state_elapsed_time?: number;
  total_elapsed_time?: number;
  /** The stretches of the cook: how long each is in relation to the others, and how many percent of it are done. */
  cooking_progress?: [length: number, percent: number][];
  cavity_temp?: number;
  /** Whether the oven shows the temperature that it aims at; until it is reached, it shows its own. */
  show_target_cavity_temp?: boolean | number;
  /** A `SessionProbeStatus`. */
  probe_status?: number;
  /** Of the food, as the cook began. */
  initial_temp?: number;
  /** The probe steers the cook, and not the time. */
  temp_based?: boolean | number;
  operating_warning?: number;
  operating_error?: number;
  /** Seconds left to confirm at the oven that somebody is there. */
  local_ack_timer?: number;
}

interface CookingSessionSettings {
  /** The name of the cooking category. */
  type?: string;
  name?: string;
  /** Of the preset. */
  path?: string;
  cooking_methods?: CookingMethodSettings[];
  rest_time?: number;
  /** What comes after the last method. */
  keep_warm?: boolean;
  /** Of the installation that the oven alerts. */
  notification_key?: string;
  probe?: { probe_address?: string; target_temp?: number; remove_temp?: number };
}

export interface CookingMethodSettings {
  method_id?: string;
  /** A text such as "METHOD_BAKE"; cookers have numbers for theirs. */
  cooking_method?: string | number;
  cooking_time?: number;
  target_cavity_temp?: number;
  /** Of methods that have no temperature. */
  temp_level?: number;
  /** How dark toast becomes, from 0. */
  shade_level?: number;
  /** Of a reheat, such as "PIZZA". */
  cooking_preset?: string;
  /** The time is short enough to be changed by seconds. */
  adjust_in_seconds?: boolean | number;
  /** It begins by itself when the one before it ends; else somebody has to say so. */
  auto_start?: boolean | number;
  cooking_state_notifications?: CookingStateNotification[];
}

/** A hub's cook: one probe in one piece of food. */
export interface HubSession {
  session_id?: SessionId;
  cooking_category?: number;
  probe_address?: string;
  cooking_state_notification_id?: string;
  cooking_state_is_running?: boolean | number;
  remaining_time?: number;
  target_temp?: number;
  internal_temp?: number;
  ambient_temp?: number;
  remaining_cooking_time?: number;
  /** Seconds since it began. */
  total_elapsed_time?: number;
  estimated_cooking_time?: number;
  operating_warning?: number;
  cooking_state_notifications?: CookingStateNotification[];
  session_notifications?: CookingStateNotification[];
  session_notification_status?: NotificationStatus[];
  triggered_notification?: TriggeredNotification;
}
