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
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { hasGraphRequestFailed, mayHaveMoreReadings } from './retention';
import { getRecordSessionId } from './useCookingHistoryDetails';

/**
 * The requested period begins this long before the record's date, because an offline phone may create the record long
 * after the cook. Other cooks in this period do no harm: the cloud only returns the measurements of the requested cook.
 */
const RECORD_DELAY_MS = 24 * 3_600_000;

/** Loads the measurements of a thermometer's cook, and the probe that was used. */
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
      startTime: Number.isNaN(createdAt) ? undefined : new Date(createdAt - RECORD_DELAY_MS).toISOString(),
      endTime: new Date(Date.now() + CLOCK_MARGIN_MS).toISOString(),
    });
  }
  // Start loading before the page is rendered for the first time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, when the screen opens
  useLayoutEffect(() => {
    if (!isThermometer || !sessionId) return;
    const state = getStore().getState();
    const storedGraph = graphDataSelector(state, { sessionId });
    const requestedAt = Date.parse(graphEndSelector(state, { sessionId }) ?? '');
    if (mayHaveMoreReadings(storedGraph, Date.parse(record.created_at ?? ''), requestedAt)) load();
  }, []);
  // Load the probe's record once its address is known. Some addresses are only known after the graph has loaded.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the record of an unknown probe is requested once
  useLayoutEffect(() => {
    if (!isThermometer || !probeAddress) return;
    if (!probeSelector(getStore().getState(), { probeAddress })) getProbeByAddress(probeAddress);
  }, [probeAddress]);

  const isLoading = useAppSelector((state) => !!graphDataStateLoadingSelector(state, { sessionId }));
  const hasFailed = useAppSelector((state) => hasGraphRequestFailed(graphDataSelector(state, { sessionId })));
  const failure = useRetryOnFailure({ isLoading, hasFailed, load });
  return {
    graph,
    probeAddress,
    isLoading: isLoading && !graph.showGraph && !failure,
    /** Set if the request has failed, so that it is unknown whether there is a graph. */
    failure: graph.showGraph ? undefined : failure,
  };
}
