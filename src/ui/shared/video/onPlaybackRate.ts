import type { VideoPlayer } from 'expo-video';
import { PlaybackRateEnum } from './useVideoAnalytics';

/** Tells how fast a video plays whenever that changes, 0 when it stands still. Answers how to stop. */
export function onPlaybackRate(
  player: VideoPlayer,
  listener: (change: { playbackRate: number }) => void,
): () => void {
  // The player's rate alone doesn't tell that it stands still.
  const tellRate = (isPlaying: boolean, rate = player.playbackRate) =>
    listener({ playbackRate: isPlaying ? rate : PlaybackRateEnum.PAUSED });
  const subscriptions = [
    player.addListener('playingChange', ({ isPlaying }) => {
      // Phones tell this of a video that waits for the network, too. It is still being watched.
      if (isPlaying || player.status !== 'loading') tellRate(isPlaying);
    }),
    player.addListener('playbackRateChange', ({ playbackRate }) => tellRate(player.playing, playbackRate)),
  ];
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}
