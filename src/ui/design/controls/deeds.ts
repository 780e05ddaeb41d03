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

interface Meaning extends DeedProps {
  since: number;
}

interface Press {
  control: object;
  /** What the control was for, and since when: another object with each deed. */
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
  a.control === b.control || Math.hypot(Number(a.x) - Number(b.x), Number(a.y) - Number(b.y)) < FINGER_SIZE;

function isMeant(press: Press): boolean {
  const last = deeds.lastPress;
  if (!last || last.meaning === press.meaning || !isSamePlace(last, press)) return true;
  // What has long been there may have moved to the place, or lay under what is gone.
  return press.time - Math.max(last.time, press.meaning.since) >= deeds.pauseMs;
}

type OnPress = ComponentProps<typeof Pressable>['onPress'];

/** Keeps from a deed the presses that were meant for what stood in its place. */
export function useMeantPress(deed: string | undefined, onPress: OnPress): OnPress {
  const control = useRef<Meaning>({ since: 0 });
  useLayoutEffect(() => {
    control.current = { deed, since: deeds.now() };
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
