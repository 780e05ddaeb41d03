import type { VideoPlayer } from 'expo-video';
import { useLayoutEffect, useState } from 'react';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';

/** In seconds, for the display thread. */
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

/** Follows what the player tells of itself. */
export function usePlayerReports(player: VideoPlayer) {
  const [state, setState] = useState(() => readState(player));
  const durationValue = useSharedValue(0);
  const currentTimeValue = useSharedValue(0);
  const bufferedPositionValue = useSharedValue(0);

  // In the layout phase: later the owner may have let go of the player already.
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
        // Browsers don't tell when a source has loaded.
        setDuration(player.duration);
      }),
      player.addListener('playToEnd', () => {
        // Android plays on from wherever an ended video is moved to.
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
