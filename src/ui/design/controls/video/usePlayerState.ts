import type { VideoPlayer } from 'expo-video';
import { useLayoutEffect, useState } from 'react';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';

/** Times of a video in seconds, as shared values that animations can read. */
export interface PlayerTimes {
  durationValue: SharedValue<number>;
  currentTimeValue: SharedValue<number>;
  bufferedPositionValue: SharedValue<number>;
}

const readState = ({ playing, muted, status }: VideoPlayer) => ({
  isPlaying: playing,
  isMuted: muted,
  isLoading: status === 'loading',
});

export function usePlayerState(player: VideoPlayer) {
  const [state, setState] = useState(() => readState(player));
  const durationValue = useSharedValue(0);
  const currentTimeValue = useSharedValue(0);
  const bufferedPositionValue = useSharedValue(0);

  // Use a layout effect, because its clean-up runs before the owner releases the player.
  useLayoutEffect(() => {
    const setDuration = (duration: number) => {
      durationValue.value = Number.isFinite(duration) ? Math.max(0, duration) : 0;
    };
    setState(readState(player));
    setDuration(player.duration);
    const subscriptions = [
      player.addListener('playingChange', ({ isPlaying }) => setState((state) => ({ ...state, isPlaying }))),
      player.addListener('mutedChange', ({ muted }) => setState((state) => ({ ...state, isMuted: muted }))),
      player.addListener('statusChange', ({ status }) =>
        setState((state) => ({ ...state, isLoading: status === 'loading' })),
      ),
      player.addListener('sourceLoad', ({ duration }) => setDuration(duration)),
      player.addListener('timeUpdate', ({ currentTime, bufferedPosition }) => {
        currentTimeValue.value = currentTime;
        bufferedPositionValue.value = bufferedPosition;
        // Read the duration here, because browsers don't report `sourceLoad`.
        setDuration(player.duration);
      }),
      player.addListener('playToEnd', () => {
        // Pause first, because Android continues to play an ended video from its new position.
        if (!player.loop) player.pause();
        player.currentTime = 0;
      }),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
      player.timeUpdateEventInterval = 0;
    };
  }, [player, durationValue, currentTimeValue, bufferedPositionValue]);

  return { ...state, durationValue, currentTimeValue, bufferedPositionValue };
}
