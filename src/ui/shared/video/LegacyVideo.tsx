import { memo, useEffect, useState } from 'react';
import Video, { type VideoProps } from '@/ui/design/controls/video/Video';
import type { VideoAddress } from './getCachedVideoSource';
import type { VideoLoad } from './onVideoLoad';
import { useLegacyVideoPlayer } from './useLegacyVideoPlayer';

export interface LegacyVideoProps extends Omit<VideoProps, 'player'> {
  source?: VideoAddress;
  paused?: boolean;
  muted?: boolean;
  repeat?: boolean;
  /** Total playing time in seconds. After that, the video no longer repeats. */
  autoPlayTimeLimitSeconds?: number;
  /** Web address of a picture that is shown before the video. Takes precedence over `coverImage`. */
  poster?: string;
  onLoad?: (load: VideoLoad) => void;
}

/**
 * A video that its parent controls with properties. This module contains the video library, so load it only when a
 * video is shown.
 */
export default memo(function LegacyVideo({
  source,
  paused = true,
  muted = false,
  repeat = true,
  autoPlayTimeLimitSeconds,
  poster,
  coverImage,
  onLoad,
  ...rest
}: LegacyVideoProps) {
  // A video without controls is part of its page. The user hasn't started it.
  const isWatched = !paused && rest.hasMediaControls !== false;
  const player = useLegacyVideoPlayer({ source, paused, muted, repeat, isWatched, onLoad });

  const [plays, setPlays] = useState(0);
  useEffect(() => {
    if (!paused) setPlays(0);
  }, [paused]);
  useEffect(() => {
    const subscription = player.addListener('playToEnd', () => setPlays((count) => count + 1));
    return () => subscription.remove();
  }, [player]);
  useEffect(() => {
    if (plays && autoPlayTimeLimitSeconds && plays * player.duration > autoPlayTimeLimitSeconds) {
      player.pause();
    }
  }, [plays, autoPlayTimeLimitSeconds, player]);

  return <Video {...rest} player={player} coverImage={poster ? { uri: poster } : coverImage} />;
});
