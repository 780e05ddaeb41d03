import type { Events } from './eventNames';

/** The editor offers the known names; workers' `call` gives any text. */
type Known<Name extends string> = Name | (string & {});

/** The marketing campaign that brought somebody here; empty texts for none. */
export interface Campaign {
  source: string;
  medium: string;
  campaign: string;
}

/** The last two are older than the vocabulary. */
export type EventName = Known<Events | 'recipe_click' | 'reconnect_appliance'>;

export type EventParameters = Readonly<Record<string, unknown>>;
/** Names the only service that receives an event; usually both do. */
export type AnalyticsTarget = 'firebase-only' | 'aws-pinpoint-only';

/** What is known of the user. */
export type UserAttributes = Known<
  | 'user_id'
  | 'country_code'
  | 'temperature_unit'
  | `number_of_${'' | 'shared_'}${'smart_cookers' | 'smart_thermometers' | 'torvel_miniovens'}`
  | 'number_of_probes'
>;

/** What is known of this installation. */
export type EndpointAttributes = Known<'app_theme' | 'push_notifications' | 'critical_alerts'>;

type FeatureCode = Known<
  | 'active_cook'
  | 'cook_control'
  | 'cook_control_manual'
  | 'times_temps'
  | 'shopping'
  | 'onboarding'
  | 'homepage_feed'
  | 'oven_probe_interconnectivity'
  | 'device_sharing'
  | 'profile'
  | 'quick_settings'
  | 'comments'
  | 'user_settings'
  | 'recipes_search'
  | 'recipe_ratings'
  | 'recipes'
  | 'guided_cooking'
  | 'favorites'
  | 'export_session_graph'
  | 'session_graph'
  | 'cross_promote'
  | 'ambient_settings'
  | 'tool_tip'
  | 'probe_connectivity'
  | 'manage_appliance'
  | 'battery_optimization_modal'
  | 'app_preferences'
>;

/** What is told of a click or an impression. */
export interface ClickEventParams {
  /** Takes the place of the screen's own name. */
  screen_name?: string;
  /** Where on the screen, or the state it was reached in. */
  screen_context?: string;
  section_name?: string;
  /** The section's title. */
  section_content?: string;
  /** The component's place in its list. */
  component_index?: number;
  /** Usually one of `ComponentNames`. */
  component_name?: string;
  /** The text or state that the component shows. */
  component_content?: string;
  /** The id of what it shows. */
  component_content_id?: string | number;
  feature_code?: FeatureCode;
  model_number?: string;
  extra_attributes?: EventParameters;
  /** Of the recommendation that a recipe's card came from. */
  recommendation_id?: string;
}

/** What is known of a screen that somebody sees, beside its name. */
export interface ScreenView {
  screen_name: string;
  [field: string]: unknown;
}

/** The analytics services behind the app, told of every value. None of these calls fails. */
export interface AnalyticsSink {
  setUserAttribute(name: string, value: string): void;
  /** Of this installation rather than of its user. */
  setEndpointAttribute(name: string, value: string): void;
  setCampaign(campaign: Campaign): void;
  setScreen(view: ScreenView): void;
  /** Settles when the services have it. */
  logEvent(name: string, parameters?: EventParameters, target?: AnalyticsTarget): Promise<void> | void;
}
