import { logEvent } from '@/platform/analytics';
import type { EventName, EventParameters } from '@/platform/analytics/types';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { MultiPresetResult } from './multiPresets';
import { getThermometerResults } from './presetResults';

interface ResultEvent {
  eventName: EventName;
  /** Name of the first choice. */
  category: string;
  resultName: string;
  /** Names of the choices that led to the preset. */
  selections: readonly string[];
  modelNumber: string;
  extraParams?: EventParameters;
}

/**
 * Logs an event about a preset to both analytics services. For the one that accepts no lists, lists are joined to a
 * text.
 */
export function logResultAnalytics({
  eventName,
  category,
  resultName,
  selections,
  modelNumber,
  extraParams = {},
}: ResultEvent): void {
  const joined = Object.entries(extraParams).map(([name, value]) => [
    name,
    Array.isArray(value) ? value.join(', ') : value,
  ]);
  const common = { name: resultName, model_number: modelNumber };
  logEvent(
    eventName,
    { category, ...common, selections: selections.join(' • '), ...Object.fromEntries(joined) },
    'firebase-only',
  );
  logEvent(eventName, { ...common, selections: [...selections], ...extraParams }, 'aws-pinpoint-only');
}

interface Result extends Pick<ResultEvent, 'eventName' | 'modelNumber' | 'extraParams'> {
  result: { name?: string } | undefined;
  selectedNodes: readonly CalculatorAppTree[];
}

export function setResultAnalytics({ result, selectedNodes, ...event }: Result): void {
  const selections = selectedNodes.map(({ name }) => name ?? '');
  logResultAnalytics({
    ...event,
    selections,
    category: selections[0] ?? '',
    resultName: result?.name ?? '',
  });
}

interface FoodsEvent extends Pick<ResultEvent, 'eventName' | 'modelNumber'> {
  multiPresetResults: readonly MultiPresetResult[];
  selectedNodes: readonly CalculatorAppTree[];
}

/** Logs an event about a preset that is used for several foods, each with its own probe. */
export function logPresetResultAnalytics({ multiPresetResults, ...event }: FoodsEvent): void {
  const donenesses = multiPresetResults.flatMap(({ donenessNode }) => donenessNode?.name || []);
  setResultAnalytics({
    ...event,
    result: getThermometerResults(multiPresetResults[0]?.resultNode),
    extraParams: {
      probe_session_count: multiPresetResults.length,
      ...(new Set(donenesses).size > 1 && { multiple_doneness: donenesses }),
    },
  });
}
