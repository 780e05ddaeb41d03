import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { getBackoffDelay } from '@/base/backoff';
import { isRecent } from '@/base/time/isRecent';
import { whenIdle } from '@/base/whenIdle';
import { getAppState } from '@/platform/appState';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isWifiConnectedSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import {
  graphDataSelector,
  sessionDetailBySessionIdSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import {
  addToSeries,
  type CookSeries,
  getCookSeries,
  getGraphPeriod,
  getSampleIntervalSec,
  isDrawable,
  mergeSamples,
  type Reading,
  readSamples,
  type Sample,
} from './sessionSamples';

const MAX_WIFI_REQUESTS = 10;
const REQUEST_ATTEMPTS = 3;

interface LiveCook {
  sessionId: string;
  deviceId: string;
  /** When the phone learned of the cook, in ISO 8601 format. */
  startTime: string | undefined;
  isFinished: boolean;
  ambientTemp: Reading;
  internalTemp: Reading;
  tip1Temp?: Reading;
  tip2Temp?: Reading;
  tip3Temp?: Reading;
  tip4Temp?: Reading;
}

/** Samples of one session. `samples` is undefined until the first request has ended. */
interface LiveSamples {
  sessionId: string;
  samples?: readonly Sample[];
  series: CookSeries;
}

const NO_SAMPLES: readonly Sample[] = [];
const NO_SERIES = getCookSeries(NO_SAMPLES);

/** Temperatures of a running cook: the cloud's data, followed by what the probe has reported since. */
export function useMultiSensorLiveGraph(cook: LiveCook) {
  const { sessionId, deviceId, startTime, isFinished } = cook;
  const { ambientTemp, internalTemp, tip1Temp, tip2Temp, tip3Temp, tip4Temp } = cook;
  const { getGraphData } = useSliceActions('Process');
  const isFocused = useIsFocused();
  const record = useAppSelector((state) => graphDataSelector(state, { sessionId }));
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const hasWifi = useAppSelector((state) => isWifiConnectedSelector(state, { deviceId }));
  const isOnline = useAppSelector(isInternetReachableSelector) !== false;
  const elapsed = process?.total_elapsed_time ?? 0;
  const isRequesting = !!record?.loading;
  const hasRecord = isDrawable(record);

  const [live, setLive] = useState<LiveSamples>({ sessionId, series: NO_SERIES });
  const { samples, series } = live.sessionId === sessionId ? live : { series: NO_SERIES };
  if (live.sessionId !== sessionId) setLive({ sessionId, series: NO_SERIES });

  // Must run before the first request, so that known samples are shown while the request is pending.
  useEffect(() => {
    if (!record || record.loading) return;
    // After a failed request, keep the known samples.
    const recorded = isDrawable(record) ? readSamples(record) : NO_SAMPLES;
    setLive((last) => {
      const appSamples = last.sessionId === sessionId ? last.samples : undefined;
      const known = mergeSamples(recorded, appSamples);
      return { sessionId, samples: known, series: getCookSeries(known) };
    });
  }, [record, sessionId]);

  const request = useEffectEvent(() => {
    if (!sessionId) return;
    getGraphData({
      sessionId,
      ...getGraphPeriod(startTime, elapsed, Date.now()),
      binnedTime: `${getSampleIntervalSec(elapsed)}s`,
      retryNumber: REQUEST_ATTEMPTS,
    });
  });

  // How many requests followed a change of the hub's Wi-Fi during this session, and when the last of them was sent.
  const wifiRequests = useRef({ count: 0, at: 0 });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each session starts a new count
  useEffect(() => {
    wifiRequests.current = { count: 0, at: 0 };
  }, [sessionId]);

  const lastWifi = useRef(hasWifi);
  const followWifi = useEffectEvent(() => {
    const before = lastWifi.current;
    lastWifi.current = hasWifi;
    if (before === undefined || hasWifi === undefined || before === hasWifi) return;
    if (hasRecord || getAppState() !== 'active') return;
    const { count, at } = wifiRequests.current;
    const now = Date.now();
    if (count >= MAX_WIFI_REQUESTS || isRecent(at, getBackoffDelay({ attempt: count }), now)) return;
    request();
    wifiRequests.current = { count: count + 1, at: now };
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever the hub's Wi-Fi connects or disconnects
  useEffect(() => followWifi(), [hasWifi]);

  // Request the data again at the end, because the summary and the export need the whole cook. Do so even if the phone
  // seems to be offline: the cloud may still be reachable.
  // biome-ignore lint/correctness/useExhaustiveDependencies: also runs at the end of the cook
  useEffect(() => {
    if (!isFocused) return undefined;
    if (!isFinished) return whenIdle(request);
    request();
    return undefined;
  }, [sessionId, isFocused, isFinished]);
  // Request the data again when the phone is back online. The cloud has what the phone has missed.
  const wasOnline = useRef(isOnline);
  const catchUp = useEffectEvent(() => {
    if (isFocused && isOnline && !wasOnline.current) request();
    wasOnline.current = isOnline;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs whenever the phone goes online or offline
  useEffect(() => catchUp(), [isOnline]);
  useAppStateChanged(
    (change) => {
      if (isFocused && ACTIVE_APP_STATE.includes(change)) request();
    },
    [isFocused],
  );

  useEffect(() => {
    if (isFinished || isRequesting || !samples || !(hasRecord || hasWifi)) return;
    if (ambientTemp === undefined && internalTemp === undefined) return;
    if (elapsed - (samples.at(-1)?.time ?? 0) <= getSampleIntervalSec(elapsed)) return;
    const sample: Sample = {
      time: elapsed,
      ambient: ambientTemp,
      internal: internalTemp,
      tip1: tip1Temp,
      tip2: tip2Temp,
      tip3: tip3Temp,
      tip4: tip4Temp,
    };
    setLive({ sessionId, samples: [...samples, sample], series: addToSeries(series, sample) });
  }, [
    ambientTemp,
    internalTemp,
    tip1Temp,
    tip2Temp,
    tip3Temp,
    tip4Temp,
    elapsed,
    samples,
    series,
    isFinished,
    isRequesting,
    hasRecord,
    hasWifi,
    sessionId,
  ]);

  const hasSamples = series.times.length > 0;
  // Whether it is still unknown if there is a graph, because the first response hasn't arrived.
  const isWaiting = isRequesting || (!!sessionId && !samples);
  return {
    ...series,
    targetTemp: process?.target_temp || detail?.targetTemp,
    totalTime: elapsed,
    isLoading: isWaiting && !hasSamples,
    showGraph: hasRecord || hasSamples,
  };
}
