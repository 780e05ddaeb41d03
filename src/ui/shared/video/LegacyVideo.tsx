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
  /** Ends the repeating once the plays take longer than this together. */
  autoPlayTimeLimitSeconds?: number;
  /** The address of a cover picture; it counts before `coverImage`. */
  poster?: string;
  onLoad?: (load: VideoLoad) => void;
}

/** A video that is steered by its properties. It brings the video library: load it when it is first shown. */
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
  const player = useLegacyVideoPlayer({ source, paused, muted, repeat, onLoad });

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
