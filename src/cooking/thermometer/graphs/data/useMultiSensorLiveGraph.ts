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
  continueSamples,
  getCookSeries,
  getGraphTime,
  getSampleSec,
  isDrawable,
  type Reading,
  readSamples,
  type Sample,
} from './sessionSamples';

const MAX_WIFI_REQUESTS = 10;
const REQUEST_ATTEMPTS = 3;

interface LiveCook {
  sessionId: string;
  deviceId: string;
  /** When the phone heard of the cook, as an ISO 8601 text. */
  startTime: string | undefined;
  isFinished: boolean;
  ambientTemp: Reading;
  internalTemp: Reading;
  tip1Temp?: Reading;
  tip2Temp?: Reading;
  tip3Temp?: Reading;
  tip4Temp?: Reading;
}

/** Samples belong to one session; there are none before its first request has ended. */
interface LiveSamples {
  sessionId: string;
  samples?: readonly Sample[];
  series: CookSeries;
}

const NO_SAMPLES: readonly Sample[] = [];
const NO_SERIES = getCookSeries(NO_SAMPLES);

/** The temperatures of a running cook: what the cloud has kept, and what the probe has reported since. */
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

  // Ahead of the first request, so that what is known of the cook is drawn while the cloud is asked.
  useEffect(() => {
    if (!record || record.loading) return;
    // A failed request takes nothing away.
    const recorded = isDrawable(record) ? readSamples(record) : NO_SAMPLES;
    setLive((last) => {
      const heard = last.sessionId === sessionId ? last.samples : undefined;
      const known = continueSamples(recorded, heard);
      return { sessionId, samples: known, series: getCookSeries(known) };
    });
  }, [record, sessionId]);

  const request = useEffectEvent(() => {
    if (!sessionId) return;
    getGraphData({
      sessionId,
      ...getGraphTime(startTime, elapsed, Date.now()),
      binnedTime: `${getSampleSec(elapsed)}s`,
      retryNumber: REQUEST_ATTEMPTS,
    });
  });

  // Of this session, while the hub's Wi-Fi comes and goes.
  const wifiRequests = useRef({ count: 0, at: 0 });
  // biome-ignore lint/correctness/useExhaustiveDependencies: they belong to a session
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change counts
  useEffect(() => followWifi(), [hasWifi]);

  // The cloud's record goes as far as it was asked for, and the summary and the export need all of the cook. Phones also call
  // themselves offline where the cloud answers.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of the cook counts
  useEffect(() => {
    if (!isFocused) return undefined;
    if (!isFinished) return whenIdle(request);
    // At once: the export waits for it, as it would hold only a part of the cook.
    request();
    return undefined;
  }, [sessionId, isFocused, isFinished]);
  // The cloud also knows what this phone has missed without the internet.
  const wasOnline = useRef(isOnline);
  const catchUp = useEffectEvent(() => {
    if (isFocused && isOnline && !wasOnline.current) request();
    wasOnline.current = isOnline;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change counts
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
    if (elapsed - (samples.at(-1)?.time ?? 0) <= getSampleSec(elapsed)) return;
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
  // Before the first answer nobody knows yet whether there is a graph.
  const isWaiting = isRequesting || (!!sessionId && !samples);
  return {
    ...series,
    targetTemp: process?.target_temp || detail?.targetTemp,
    totalTime: elapsed,
    isLoading: isWaiting && !hasSamples,
    showGraph: hasRecord || hasSamples,
  };
}
