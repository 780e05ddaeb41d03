import type { Events } from './eventNames';

/** Accepts any text, but lets the editor suggest the known names. Sagas pass names as plain texts through `call`. */
type Known<Name extends string> = Name | (string & {});

/** Marketing campaign that brought the user to the app. Its texts are empty if there is none. */
export interface Campaign {
  source: string;
  medium: string;
  campaign: string;
}

/** Names of events. The last two are older than the naming scheme. */
export type EventName = Known<Events | 'recipe_click' | 'reconnect_appliance'>;

export type EventParameters = Readonly<Record<string, unknown>>;
/** The only service that receives an event. By default, both services do. */
export type AnalyticsTarget = 'firebase-only' | 'aws-pinpoint-only';

export type UserAttributes = Known<
  | 'user_id'
  | 'country_code'
  | 'temperature_unit'
  | `number_of_${'' | 'shared_'}${'smart_cookers' | 'smart_thermometers' | 'torvel_miniovens'}`
  | 'number_of_probes'
>;

/** Attributes of this installation of the app. */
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

/** Parameters of a click or an impression. */
export interface ClickEventParams {
  /** Logged instead of the current screen's name. */
  screen_name?: string;
  /** Part of the screen, or the state in which it was opened. */
  screen_context?: string;
  section_name?: string;
  /** Title of the section. */
  section_content?: string;
  /** Position of the component in its list. */
  component_index?: number;
  /** Usually one of `ComponentNames`. */
  component_name?: string;
  /** The text or state that the component shows. */
  component_content?: string;
  component_content_id?: string | number;
  feature_code?: FeatureCode;
  model_number?: string;
  extra_attributes?: EventParameters;
  /** Id of the recommendation that included the recipe's card. */
  recommendation_id?: string;
}

export interface ScreenViewEvent {
  screen_name: string;
  [field: string]: unknown;
}

/** Passes attributes and events to the analytics services. Its methods never fail. */
export interface AnalyticsSink {
  setUserAttribute(name: string, value: string): void;
  /** Sets an attribute of this installation, not of its user. */
  setEndpointAttribute(name: string, value: string): void;
  setCampaign(campaign: Campaign): void;
  setScreen(view: ScreenViewEvent): void;
  /** Resolves when the services have taken the event. */
  logEvent(name: string, parameters?: EventParameters, target?: AnalyticsTarget): Promise<void> | void;
}
