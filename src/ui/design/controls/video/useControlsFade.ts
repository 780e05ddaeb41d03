import type { VideoPlayer } from 'expo-video';
import { useCallback, useEffect, useRef } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useBoolean } from '@/ui/design/controls/useBoolean';

const FADE_MS = 200;
const HIDE_AFTER_MS = 2000;
/**
 * Delay before the controls appear, in ms. A repeating clip pauses for less than this between two runs. Without the
 * delay, the controls would appear each time.
 */
const SHOW_AFTER_MS = 250;

/**
 * Interval in seconds at which the player reports its position, or 0 for no reports. Reports are rare while the seek
 * bar is hidden.
 */
const TIME_UPDATES = { shown: 0.3, hidden: 3, paused: 0 };
/**
 * Time in ms after which a paused player stops reporting its position. By then the video has finished loading, and its
 * position doesn't change.
 */
const PAUSED_MS = 10_000;

/** Shows the controls while the video is paused or loading, and hides them shortly after it starts. */
export function useControlsFade(player: VideoPlayer, isRunning: boolean) {
  const controlsOpacity = useSharedValue(0);
  const { value: areShown, setTrue, setFalse } = useBoolean();
  const restTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isAtRest = useRef(false);

  const clearRestTimer = useCallback(() => {
    clearTimeout(restTimer.current);
    restTimer.current = undefined;
  }, []);

  const scheduleHideControls = useCallback(() => {
    clearRestTimer();
    restTimer.current = setTimeout(() => {
      controlsOpacity.value = withTiming(0, { duration: FADE_MS });
      player.timeUpdateEventInterval = TIME_UPDATES.hidden;
      setFalse();
    }, HIDE_AFTER_MS);
  }, [player, controlsOpacity, clearRestTimer, setFalse]);

  const showControls = useCallback(() => {
    isAtRest.current = false;
    player.timeUpdateEventInterval = TIME_UPDATES.shown;
    controlsOpacity.value = withTiming(1, { duration: FADE_MS });
    clearRestTimer();
    restTimer.current = setTimeout(() => {
      isAtRest.current = true;
      player.timeUpdateEventInterval = TIME_UPDATES.paused;
    }, PAUSED_MS);
    setTrue();
  }, [player, controlsOpacity, clearRestTimer, setTrue]);

  useEffect(() => {
    if (isRunning) {
      if (isAtRest.current) player.timeUpdateEventInterval = TIME_UPDATES.shown;
      isAtRest.current = false;
      scheduleHideControls();
      return clearRestTimer;
    }
    const timer = setTimeout(showControls, SHOW_AFTER_MS);
    return () => {
      clearTimeout(timer);
      clearRestTimer();
    };
  }, [player, isRunning, scheduleHideControls, showControls, clearRestTimer]);

  /** Call this whenever the user touches the video or its controls. */
  const keepControlsVisible = useCallback(() => {
    showControls();
    if (isRunning) scheduleHideControls();
  }, [isRunning, showControls, scheduleHideControls]);

  return { controlsOpacity, areShown, showControls, keepControlsVisible };
}
