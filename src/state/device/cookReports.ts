/** Id of a cook: a number from cookers, a text from other appliances. Records of cooks are keyed by it as a string. */
export type SessionId = string | number;

/** An alert rule: when the appliance alerts during a cook, and what it says. */
export interface CookingStateNotification {
  notification_id: string;
  /**
   * Hubs send a number, ovens a text from `notification_category_text`. Undefined for the last rule of a hub's cook,
   * which is a timer that ends the cook without an alert.
   */
  notification_category?: number | string;
  description?: string;
  display_text?: string;
  short_display_text?: string;
  /** The step of the guided recipe that set the rule. */
  step_index?: number;
  reminder?: number;
  /** May contain the placeholder "{probe_number}". */
  audio_clips?: string[];
  condition?: NotificationCondition;
  trigger_start?: number;
  trigger_cancel?: number;
  ignore_on_start?: boolean;
  /** In seconds. */
  timer?: number;
  estimated_time?: number;
}

/**
 * When a rule fires, in °F. It has only one of these limits. Favourites may have a formula with the initial temperature
 * instead of a number.
 */
export interface NotificationCondition {
  internal_temp?: { gte: number | string };
  ambient_temp?: { gt: number } | { lt: number };
}

/** Whether the condition of one of the `session_notifications` is currently met. */
export interface AlertConditionStatus {
  notification_id?: string;
  condition_status?: boolean | number;
  is_running?: boolean | number;
}

/** The rule that has fired. */
export interface TriggeredNotification {
  notification_id?: string;
  is_reminder?: boolean | number;
}

/** The alert rule that the cook has reached. */
export interface ReachedAlertRule {
  notification_id?: string;
  /** In seconds. */
  remaining_time?: number;
  is_running?: boolean | number;
  /** For ovens: id of the fired rule that the user has to confirm, and the seconds left for that. */
  last_notification?: string;
  ack_remaining_time?: number;
}

/** What an oven is doing. `state` is a text such as "APPL_STATE_PREHEAT". */
export interface OvenActivity {
  appliance_session_id?: string;
  state?: string;
  state_elapsed_time?: number;
  state_remaining_time?: number;
  state_progress_percent?: number;
  cavity_temp?: number;
  /** Settings of the running cooking method. */
  settings?: CookingMethodSettings;
}

/** An oven's cook. `state` is a text such as "SESSION_STATE_COOKING". */
export interface OvenSession {
  session_id?: SessionId;
  state?: string;
  state_reason?: number;
  state_remaining_time?: number;
  state_progress_percent?: number;
  state_notification?: ReachedAlertRule;
  /** Id of the running cooking method. */
  method_id?: string;
  settings?: CookingSessionSettings;
  remaining_cooking_time?: number;
  /** Seconds spent in the state, and in the whole cook. */
  state_elapsed_time?: number;
  total_elapsed_time?: number;
  /** For each stage of the cook, its relative length and how many percent of it are done. */
  cooking_progress?: [length: number, percent: number][];
  cavity_temp?: number;
  /**
   * Whether the oven displays its target temperature. Until the target is reached, the oven displays its current
   * temperature.
   */
  show_target_cavity_temp?: boolean | number;
  /** A `SessionProbeStatus`. */
  probe_status?: number;
  /** Temperature of the food at the start of the cook. */
  initial_temp?: number;
  /** Whether the probe controls the cook, not the time. */
  temp_based?: boolean | number;
  operating_warning?: number;
  operating_error?: number;
  /** Seconds left for the user to confirm at the oven that somebody is there. */
  local_ack_timer?: number;
}

interface CookingSessionSettings {
  /** Name of the cooking category. */
  type?: string;
  name?: string;
  /** Path of the preset. */
  path?: string;
  cooking_methods?: CookingMethodSettings[];
  rest_time?: number;
  /** Whether the oven keeps the food warm after the last method. */
  keep_warm?: boolean;
  /** Identifies the app installation that the oven notifies. */
  notification_key?: string;
  probe?: { probe_address?: string; target_temp?: number; remove_temp?: number };
}

export interface CookingMethodSettings {
  method_id?: string;
  /** A text such as "METHOD_BAKE". Cookers use numbers instead. */
  cooking_method?: string | number;
  cooking_time?: number;
  target_cavity_temp?: number;
  /** Heat level, for methods without a temperature. */
  temp_level?: number;
  /** How dark the toast gets, from 0. */
  shade_level?: number;
  /** What a reheat is for, such as "PIZZA". */
  cooking_preset?: string;
  /** Whether the time is adjusted in seconds, because it is short. */
  adjust_in_seconds?: boolean | number;
  /** Whether the method starts automatically when the previous one ends. If not, the user has to start it. */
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
  /** Seconds since the cook began. */
  total_elapsed_time?: number;
  estimated_cooking_time?: number;
  operating_warning?: number;
  cooking_state_notifications?: CookingStateNotification[];
  session_notifications?: CookingStateNotification[];
  session_notification_status?: AlertConditionStatus[];
  triggered_notification?: TriggeredNotification;
}
