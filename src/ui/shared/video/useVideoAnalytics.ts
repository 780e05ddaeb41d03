import { useCallback, useEffect, useRef, useState } from 'react';
import { isDeepEqual } from '@/base/isDeepEqual';
import { logEvent } from '@/platform/analytics';
import type { EventParameters } from '@/platform/analytics/types';
import type { VideoLoad } from './onVideoLoad';

export const PlaybackRateEnum = { PAUSED: 0, PLAYING: 1, 0: 'PAUSED', 1: 'PLAYING' } as const;

/** Viewings that are shorter than this aren't reported, in seconds. */
export const MINIMUM_VIDEO_VIEWED_DURATION_PLAYED = 3;

/** Returns the time since the start of a viewing, in seconds. */
export const getDurationPlayed = (startTime: number): number => (Date.now() - startTime) / 1000;

interface Viewing {
  analyticsParams: EventParameters | undefined;
  /** Length of the whole video, in seconds. */
  duration: number | undefined;
  startTime: number | undefined;
}

export function logVideoViewedEvent({ analyticsParams, duration, startTime }: Viewing): void {
  if (!analyticsParams || !startTime) return;
  const durationPlayed = getDurationPlayed(startTime);
  if (durationPlayed < MINIMUM_VIDEO_VIEWED_DURATION_PLAYED) return;
  logEvent('video.viewed', { ...analyticsParams, duration, duration_played: durationPlayed });
}

/**
 * Reports to analytics how long the user has watched a video. A viewing lasts from the start of the player to the next
 * pause.
 */
export default function useVideoAnalytics(analyticsParams?: EventParameters) {
  const rate = useRef<number>(PlaybackRateEnum.PAUSED);
  const duration = useRef<number>(undefined);
  const startTime = useRef<number>(undefined);

  // Keep the same record as long as its content is the same. Parents create a new one in each render, but only other
  // content means another video.
  const [params, setParams] = useState(analyticsParams);
  if (!isDeepEqual(params, analyticsParams)) setParams(analyticsParams);

  const log = useCallback(
    () =>
      logVideoViewedEvent({
        analyticsParams: params,
        duration: duration.current,
        startTime: startTime.current,
      }),
    [params],
  );
  useEffect(
    () => () => {
      log();
      // If the player continues with another video, the next viewing starts now.
      if (params && startTime.current) startTime.current = Date.now();
    },
    [log, params],
  );

  const handleOnLoad = useCallback((load: VideoLoad) => {
    duration.current = load.duration;
  }, []);

  const handleOnPlaybackRateChange = useCallback(
    ({ playbackRate }: { playbackRate: number }) => {
      const hasEnded = rate.current === PlaybackRateEnum.PLAYING && playbackRate === PlaybackRateEnum.PAUSED;
      rate.current = playbackRate;
      if (playbackRate === PlaybackRateEnum.PLAYING) startTime.current ??= Date.now();
      if (!hasEnded) return;
      log();
      startTime.current = undefined;
    },
    [log],
  );

  const getDurationAnalytics = useCallback(
    () =>
      startTime.current
        ? { duration: duration.current, durationPlayed: getDurationPlayed(startTime.current) }
        : {},
    [],
  );

  return { handleOnLoad, handleOnPlaybackRateChange, getDurationAnalytics };
}
