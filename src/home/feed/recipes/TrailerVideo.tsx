import { memo, useEffect, useLayoutEffect } from 'react';
import { FilledVideo } from '@/home/FilledVideo';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import { onPlaybackRate } from '@/ui/shared/video/onPlaybackRate';
import type { VideoLoad } from '@/ui/shared/video/onVideoLoad';
import { useLegacyVideoPlayer } from '@/ui/shared/video/useLegacyVideoPlayer';
import { PlaybackRateEnum } from '@/ui/shared/video/useVideoAnalytics';

export interface TrailerVideoProps {
  source: VideoAddress;
  paused: boolean;
  muted: boolean;
  onLoad: (load: VideoLoad) => void;
  /** Must be the same function on every render: a new function would cause the report of a pause. */
  onPlaybackRateChange: (change: { playbackRate: number }) => void;
}

/**
 * Video that plays once, from its beginning, whenever `paused` becomes false. Loaded lazily, together with the video
 * library.
 */
export default memo(function TrailerVideo({
  source,
  paused,
  muted,
  onLoad,
  onPlaybackRateChange,
}: TrailerVideoProps) {
  const player = useLegacyVideoPlayer({ source, paused, muted, repeat: false, isWatched: false, onLoad });
  useEffect(() => {
    if (paused) player.currentTime = 0;
  }, [player, paused]);

  // A layout effect, because the player is already released when other effects are cleaned up.
  useLayoutEffect(() => onPlaybackRate(player, onPlaybackRateChange), [player, onPlaybackRateChange]);
  useLayoutEffect(() => {
    if (paused) return;
    // Report the pause here: players don't report it for a video that was waiting for the network.
    return () => onPlaybackRateChange({ playbackRate: PlaybackRateEnum.PAUSED });
  }, [paused, onPlaybackRateChange]);

  return <FilledVideo player={player} />;
});
