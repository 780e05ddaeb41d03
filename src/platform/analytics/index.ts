import { sentryAddBreadcrumb } from '@/platform/crashReporting';
import type {
  AnalyticsSink,
  AnalyticsTarget,
  Campaign,
  ClickEventParams,
  EndpointAttributes,
  EventName,
  EventParameters,
  ScreenView,
  UserAttributes,
} from './types';

type Tell = (provided: AnalyticsSink) => Promise<void> | void;

/** Enough for a start; a browser that never gets the services must not collect for ever. */
const MAX_WAITING = 500;

let sink: AnalyticsSink | undefined;
/** What is told while the app starts, in order. Of an attribute only the latest value counts. */
const waiting = new Map<string | symbol, Tell>();

/** The services load after the first screen and are then told what has happened. */
export function provideAnalyticsSink(provided: AnalyticsSink): void {
  sink = provided;
  for (const tell of waiting.values()) tell(provided);
  waiting.clear();
}

function tellSink(name: string | symbol, tell: Tell): Promise<void> | void {
  if (sink) return tell(sink);
  if (waiting.size < MAX_WAITING || waiting.has(name)) waiting.set(name, tell);
}

export function setUserAttribute(name: UserAttributes, value: string): void {
  tellSink(`user ${name}`, (provided) => provided.setUserAttribute(name, value));
}

export function setEndpointAttribute(name: EndpointAttributes, value: string | boolean): void {
  tellSink(`endpoint ${name}`, (provided) => provided.setEndpointAttribute(name, String(value)));
}

export function setUtmTags({ source = '', medium = '', campaign = '' }: Partial<Campaign>): void {
  tellSink('campaign', (provided) => provided.setCampaign({ source, medium, campaign }));
}

export const removeUtmTags = () => setUtmTags({});

/** Nobody needs to wait: it settles when the services have the event, or at once while they load, and never fails. */
export async function logEvent(
  name: EventName,
  parameters?: EventParameters,
  target?: AnalyticsTarget,
): Promise<void> {
  // A crash report shows what somebody did last.
  sentryAddBreadcrumb({
    category: 'analytics',
    type: 'system',
    level: 'info',
    message: name,
    data: parameters,
  });
  await tellSink(Symbol(name), (provided) => provided.logEvent(name, parameters, target));
}

export const logClick = (screenName: string, parameters: ClickEventParams, target?: AnalyticsTarget) =>
  logEvent('general.click', { screen_name: screenName, ...parameters }, target);

export const logImpression = (screenName: string, parameters: ClickEventParams, target?: AnalyticsTarget) =>
  logEvent('general.impression', { screen_name: screenName, ...parameters }, target);

export function setScreen(view: ScreenView): void {
  tellSink(Symbol(view.screen_name), (provided) => provided.setScreen(view));
}
