import { useVideoPlayer, type VideoPlayer } from 'expo-video';
import { useEffect } from 'react';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCachedVideoSource, type VideoAddress } from './getCachedVideoSource';
import { onVideoLoad, type VideoLoad } from './onVideoLoad';
import { useResumedStream } from './useResumedStream';

interface Settings {
  source: VideoAddress | undefined;
  paused: boolean;
  muted: boolean;
  repeat: boolean;
  /**
   * Whether the user is watching the video, which keeps the phone's screen on. False for videos that start automatically
   * in a page.
   */
  isWatched: boolean;
  onLoad: ((load: VideoLoad) => void) | undefined;
}

/** Returns a video player that always has the given settings. */
export function useLegacyVideoPlayer({
  source,
  paused,
  muted,
  repeat,
  isWatched,
  onLoad,
}: Settings): VideoPlayer {
  const player = useVideoPlayer(getCachedVideoSource(source));
  const address = source?.uri;

  useEffect(() => {
    player.muted = muted;
  }, [player, muted]);

  useEffect(() => {
    player.keepScreenOnWhilePlaying = isWatched;
  }, [player, isWatched]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: browsers start a new video at once, even if the previous one was paused
  useEffect(() => {
    if (paused) player.pause();
    else player.play();
  }, [player, paused, address]);

  const handleLoad = useStableCallback((load: VideoLoad) => {
    // Continue to play after the video's address has changed. The address changes with the network, which determines
    // the resolution. On phones, the player pauses when the new address has loaded.
    if (!paused) player.play();
    onLoad?.(load);
  });
  useEffect(() => onVideoLoad(player, handleLoad), [player, handleLoad]);
  useResumedStream(player, source, paused);

  // Restart the video here instead of using the player's own loop. In browsers, the loop doesn't report the end of a
  // playback, but playbacks are counted.
  useEffect(() => {
    if (!repeat) return;
    const subscription = player.addListener('playToEnd', () => player.replay());
    return () => subscription.remove();
  }, [player, repeat]);

  return player;
}
