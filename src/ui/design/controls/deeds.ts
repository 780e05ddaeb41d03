import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import type { Pressable } from 'react-native';

export interface DeedProps {
  /**
   * Names what a press ends, skips, removes, buys or begins. Where another press was made in the same place, this one only counts
   * once the control has stood there for a while: impatient people press again what is gone by then.
   */
  deed?: string;
}

/** Presses that are closer to each other are in the same place. */
const FINGER_SIZE = 44;

/** Nobody repeats a press after so long. What stands there now may have come by itself. */
const PATIENCE_MS = 10_000;

/** What a control is for, and from when to when. */
interface Meaning extends DeedProps {
  since: number;
  until?: number;
}

interface Press {
  control: object;
  meaning: Meaning;
  x?: number;
  y?: number;
  time: number;
}

interface Deeds {
  /** For how long a deed takes no press that may be meant for something else. */
  pauseMs: number;
  now: () => number;
  /** In the whole app. */
  lastPress?: Press;
}

export const deeds: Deeds = { pauseMs: 1500, now: () => performance.now() };

/** A screen reader's press, or a key's, has no place but the control. */
const isSamePlace = (a: Press, b: Press): boolean =>
  b.x === undefined
    ? a.control === b.control
    : Math.hypot(b.x - Number(a.x), Number(b.y) - Number(a.y)) < FINGER_SIZE;

function isMeant(press: Press): boolean {
  const last = deeds.lastPress;
  if (!last || last.meaning === press.meaning || !isSamePlace(last, press)) return true;
  if (press.time - last.time > PATIENCE_MS) return true;
  // What has long been there may have moved to the place, or lain under what is gone.
  const changedAt = Math.max(press.meaning.since, last.meaning.until ?? 0);
  return changedAt < last.time || press.time - changedAt >= deeds.pauseMs;
}

type OnPress = ComponentProps<typeof Pressable>['onPress'];

/** Keeps from a deed the presses that were meant for what stood in its place. */
export function useMeantPress(deed: string | undefined, onPress: OnPress): OnPress {
  const control = useRef<Meaning>({ since: 0 });
  useLayoutEffect(() => {
    const meaning: Meaning = { deed, since: deeds.now() };
    control.current = meaning;
    return () => {
      meaning.until = deeds.now();
    };
  }, [deed]);
  if (!onPress) return onPress;
  return (event) => {
    const { pageX: x, pageY: y } = event?.nativeEvent ?? {};
    const press = { control, meaning: control.current, x, y, time: deeds.now() };
    if (deed !== undefined && !isMeant(press)) return;
    deeds.lastPress = press;
    onPress(event);
  };
}
