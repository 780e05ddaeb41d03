import { useLayoutEffect } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { CLOCK_MARGIN_MS } from '@/cooking/thermometer/graphs/data/sessionSamples';
import { useGraphDetail } from '@/cooking/thermometer/graphs/data/useGraphDetail';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { probeSelector } from '@/state/device/probeSelectors';
import {
  graphDataSelector,
  graphDataStateLoadingSelector,
  graphEndSelector,
} from '@/state/process/selectors';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { isUnanswered, mayHaveMore } from './retention';
import { getRecordSessionId } from './useCookingHistoryDetails';

/** A phone without the internet records a cook when it is back. The cloud gives the measurements of this cook alone. */
const RECORDED_LATE_MS = 24 * 3_600_000;

/** Asks for what was measured of a thermometer's cook, and by which probe. */
export function useCookGraph(record: CookRecord) {
  const sessionId = getRecordSessionId(record);
  const isThermometer = thermometerTypes.includes(getModelNumber(record));
  const { getGraphData } = useSliceActions('Process');
  const { getProbeByAddress } = useSliceActions('Device');
  const graph = useGraphDetail(sessionId);
  const probeAddress = record.data.probe_address || graph.probeAddress;

  function load(): void {
    if (!sessionId) return;
    const createdAt = Date.parse(record.created_at ?? '');
    getGraphData({
      sessionId,
      startTime: Number.isNaN(createdAt) ? undefined : new Date(createdAt - RECORDED_LATE_MS).toISOString(),
      endTime: new Date(Date.now() + CLOCK_MARGIN_MS).toISOString(),
    });
  }
  // Before anything is seen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen opens
  useLayoutEffect(() => {
    if (!isThermometer || !sessionId) return;
    const state = getStore().getState();
    const held = graphDataSelector(state, { sessionId });
    const askedAt = Date.parse(graphEndSelector(state, { sessionId }) ?? '');
    if (mayHaveMore(held, Date.parse(record.created_at ?? ''), askedAt)) load();
  }, []);
  // The address may come with the graph.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a probe that nobody knows is asked for once
  useLayoutEffect(() => {
    if (!isThermometer || !probeAddress) return;
    if (!probeSelector(getStore().getState(), { probeAddress })) getProbeByAddress(probeAddress);
  }, [probeAddress]);

  const isLoading = useAppSelector((state) => !!graphDataStateLoadingSelector(state, { sessionId }));
  const hasFailed = useAppSelector((state) => isUnanswered(graphDataSelector(state, { sessionId })));
  const failure = useFailure({ isLoading, hasFailed, load });
  return {
    graph,
    probeAddress,
    isLoading: isLoading && !graph.showGraph && !failure,
    /** Whether there is a graph nobody knows. */
    failure: graph.showGraph ? undefined : failure,
  };
}
