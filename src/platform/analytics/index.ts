import { sentryAddBreadcrumb } from '@/platform/crashReporting';
import type {
  AnalyticsSink,
  AnalyticsTarget,
  Campaign,
  ClickEventParams,
  EndpointAttributes,
  EventName,
  EventParameters,
  ScreenViewEvent,
  UserAttributes,
} from './types';

type SinkCall = (provided: AnalyticsSink) => Promise<void> | void;

/**
 * Maximum number of queued calls. Without a limit, the queue would keep growing in browsers that never load the
 * analytics services.
 */
const MAX_WAITING = 500;

let sink: AnalyticsSink | undefined;
/**
 * Queue of the calls made before the analytics services have loaded, in order. For each attribute, only the latest
 * value is kept.
 */
const waiting = new Map<string | symbol, SinkCall>();

/** Connects the analytics services, which load after the first screen, and sends them the queued calls. */
export function provideAnalyticsSink(provided: AnalyticsSink): void {
  sink = provided;
  for (const send of waiting.values()) send(provided);
  waiting.clear();
}

function sendToSink(name: string | symbol, send: SinkCall): Promise<void> | void {
  if (sink) return send(sink);
  if (waiting.size < MAX_WAITING || waiting.has(name)) waiting.set(name, send);
}

export function setUserAttribute(name: UserAttributes, value: string): void {
  sendToSink(`user ${name}`, (provided) => provided.setUserAttribute(name, value));
}

export function setEndpointAttribute(name: EndpointAttributes, value: string | boolean): void {
  sendToSink(`endpoint ${name}`, (provided) => provided.setEndpointAttribute(name, String(value)));
}

export function setUtmTags({ source = '', medium = '', campaign = '' }: Partial<Campaign>): void {
  sendToSink('campaign', (provided) => provided.setCampaign({ source, medium, campaign }));
}

export const removeUtmTags = () => setUtmTags({});

/**
 * Logs an event. Never fails. Resolves when the services have taken the event, or immediately if they haven't loaded
 * yet.
 */
export async function logEvent(
  name: EventName,
  parameters?: EventParameters,
  target?: AnalyticsTarget,
): Promise<void> {
  // Also add the event to crash reports, which show the user's last actions.
  sentryAddBreadcrumb({
    category: 'analytics',
    type: 'system',
    level: 'info',
    message: name,
    data: parameters,
  });
  await sendToSink(Symbol(name), (provided) => provided.logEvent(name, parameters, target));
}

export const logClick = (screenName: string, parameters: ClickEventParams, target?: AnalyticsTarget) =>
  logEvent('general.click', { screen_name: screenName, ...parameters }, target);

export const logImpression = (screenName: string, parameters: ClickEventParams, target?: AnalyticsTarget) =>
  logEvent('general.impression', { screen_name: screenName, ...parameters }, target);

export function setScreen(view: ScreenViewEvent): void {
  sendToSink(Symbol(view.screen_name), (provided) => provided.setScreen(view));
}
