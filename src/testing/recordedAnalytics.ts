import { vi } from 'vitest';
import { provideAnalyticsSink } from '@/platform/analytics';
import type { AnalyticsSink, EventName, EventParameters } from '@/platform/analytics/types';

/** Stands in for the analytics services from now on, and keeps what they are told. The next recorder hears alone. */
export function recordAnalytics() {
  const sink = {
    setUserAttribute: vi.fn<AnalyticsSink['setUserAttribute']>(),
    setEndpointAttribute: vi.fn<AnalyticsSink['setEndpointAttribute']>(),
    setCampaign: vi.fn<AnalyticsSink['setCampaign']>(),
    setScreen: vi.fn<AnalyticsSink['setScreen']>(),
    logEvent: vi.fn<AnalyticsSink['logEvent']>(),
  };
  provideAnalyticsSink(sink);
  // The first one is told what has happened before.
  for (const told of Object.values(sink)) told.mockClear();
  return {
    ...sink,
    /** What came with each event of this name, in order: 'general.click' and 'general.impression' name their screen there. */
    getEvents: (name: EventName): (EventParameters | undefined)[] =>
      sink.logEvent.mock.calls.filter(([event]) => event === name).map(([, parameters]) => parameters),
  };
}
