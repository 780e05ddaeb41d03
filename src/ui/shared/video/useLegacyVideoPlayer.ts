import { useVideoPlayer, type VideoPlayer } from 'expo-video';
import { useEffect } from 'react';
import { useStable } from '@/ui/shared/useStable';
import { getCachedVideoSource, type VideoAddress } from './getCachedVideoSource';
import { onVideoLoad, type VideoLoad } from './onVideoLoad';
import { useResumedStream } from './useResumedStream';

interface Settings {
  source: VideoAddress | undefined;
  paused: boolean;
  muted: boolean;
  repeat: boolean;
  onLoad: ((load: VideoLoad) => void) | undefined;
}

/** A player that follows its settings as they change. */
export function useLegacyVideoPlayer({ source, paused, muted, repeat, onLoad }: Settings): VideoPlayer {
  const player = useVideoPlayer(getCachedVideoSource(source));
  const address = source?.uri;

  useEffect(() => {
    player.muted = muted;
  }, [player, muted]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: browsers play a new video at once, whatever was before
  useEffect(() => {
    if (paused) player.pause();
    else player.play();
  }, [player, paused, address]);

  const tellLoad = useStable((load: VideoLoad) => {
    // On phones a new address stops the film when it has loaded. Another network brings a film in another size.
    if (!paused) player.play();
    onLoad?.(load);
  });
  useEffect(() => onVideoLoad(player, tellLoad), [player, tellLoad]);
  useResumedStream(player, source, paused);

  // The player's own loop says nothing of an end in browsers, and the plays are counted.
  useEffect(() => {
    if (!repeat) return;
    const subscription = player.addListener('playToEnd', () => player.replay());
    return () => subscription.remove();
  }, [player, repeat]);

  return player;
}
