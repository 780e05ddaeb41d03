import { vi } from 'vitest';
import { provideAnalyticsSink } from '@/platform/analytics';
import type { AnalyticsSink, EventName, EventParameters } from '@/platform/analytics/types';

/** Replaces the analytics services and records what is sent to them. A later recorder replaces this one. */
export function recordAnalytics() {
  const sink = {
    setUserAttribute: vi.fn<AnalyticsSink['setUserAttribute']>(),
    setEndpointAttribute: vi.fn<AnalyticsSink['setEndpointAttribute']>(),
    setCampaign: vi.fn<AnalyticsSink['setCampaign']>(),
    setScreen: vi.fn<AnalyticsSink['setScreen']>(),
    logEvent: vi.fn<AnalyticsSink['logEvent']>(),
  };
  provideAnalyticsSink(sink);
  // Forget the events from before this call, which were waiting for an analytics service.
  for (const mock of Object.values(sink)) mock.mockClear();
  return {
    ...sink,
    /**
     * Returns the parameters of all events with this name, in order. For 'general.click' and 'general.impression' they
     * contain the screen.
     */
    getEvents: (name: EventName): (EventParameters | undefined)[] =>
      sink.logEvent.mock.calls.filter(([event]) => event === name).map(([, parameters]) => parameters),
  };
}
