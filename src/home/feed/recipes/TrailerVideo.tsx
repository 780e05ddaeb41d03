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
  /** Must stay the same. */
  onPlaybackRateChange: (change: { playbackRate: number }) => void;
}

/** A film that plays once, from its beginning, each time it is let. It brings the video library. */
export default memo(function TrailerVideo({
  source,
  paused,
  muted,
  onLoad,
  onPlaybackRateChange,
}: TrailerVideoProps) {
  const player = useLegacyVideoPlayer({ source, paused, muted, repeat: false, onLoad });
  useEffect(() => {
    if (paused) player.currentTime = 0;
  }, [player, paused]);

  // In the layout phase: later the player is gone.
  useLayoutEffect(() => onPlaybackRate(player, onPlaybackRateChange), [player, onPlaybackRateChange]);
  useLayoutEffect(() => {
    if (paused) return;
    // Of a film that waited for the network no player tells that it was paused.
    return () => onPlaybackRateChange({ playbackRate: PlaybackRateEnum.PAUSED });
  }, [paused, onPlaybackRateChange]);

  return <FilledVideo player={player} />;
});
