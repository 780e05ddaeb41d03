import type { VideoPlayer } from 'expo-video';
import { useCallback, useEffect, useRef } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useBoolean } from '@/ui/design/controls/useBoolean';

const FADE_MS = 200;
const HIDE_AFTER_MS = 2000;
/** A clip that starts again stands still for less; the controls would cover it each time. */
const SHOW_AFTER_MS = 250;

/** How often (s) the player tells its time: the seek bar moves only while it is seen. */
const TIME_UPDATES = { shown: 0.3, hidden: 3, standing: 0 };
/** A film that stands still for longer has loaded what it will, and its time doesn't change. */
const STANDING_MS = 10_000;

/** Shows the controls while the video stands still or loads, and hides them a moment after it plays. */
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
      player.timeUpdateEventInterval = TIME_UPDATES.standing;
    }, STANDING_MS);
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

  /** For each sign that the user is there. */
  const keepControls = useCallback(() => {
    showControls();
    if (isRunning) scheduleHideControls();
  }, [isRunning, showControls, scheduleHideControls]);

  return { controlsOpacity, areShown, showControls, keepControls };
}
