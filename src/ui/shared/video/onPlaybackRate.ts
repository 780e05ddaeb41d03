import type { VideoPlayer } from 'expo-video';
import { PlaybackRateEnum } from './useVideoAnalytics';

/**
 * Calls `listener` whenever a video starts, pauses or changes its speed. While the video is paused, the reported
 * playback rate is 0. Returns a function that removes the listener.
 */
export function onPlaybackRate(
  player: VideoPlayer,
  listener: (change: { playbackRate: number }) => void,
): () => void {
  // Report 0 for a paused video, because the player's own rate doesn't change when it is paused.
  const reportRate = (isPlaying: boolean, rate = player.playbackRate) =>
    listener({ playbackRate: isPlaying ? rate : PlaybackRateEnum.PAUSED });
  const subscriptions = [
    player.addListener('playingChange', ({ isPlaying }) => {
      // Don't report a pause while the video is waiting for the network. Phones report `playingChange` then, too.
      if (isPlaying || player.status !== 'loading') reportRate(isPlaying);
    }),
    player.addListener('playbackRateChange', ({ playbackRate }) => reportRate(player.playing, playbackRate)),
  ];
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}
