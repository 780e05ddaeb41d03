import { useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { useStable } from '@/ui/shared/useStable';

/** A list draws a row a moment after it is told to. Faster steps would make it draw several at once. */
const STEP_MS = 100;
/** So many below the last one that has been seen. */
const ROWS_AHEAD = 8;
/** A longer list draws and forgets the rows after these as they come and go. */
const MOST_ROWS = 60;

interface Rows {
  /** So many are drawn at first. */
  first: number;
  count: number;
  isMoving: boolean;
  /** The place of the lowest row in sight. */
  getLowest: () => number;
}

/**
 * How many rows a list keeps drawn from its top: its `initialNumToRender`. In browsers a row that is drawn while somebody
 * scrolls holds up the movement, so more are drawn while the list stands still, one after another, and stay. Phones draw
 * beside the movement, and need the memory.
 */
export function useRowsAhead({ first, count, isMoving, getLowest }: Rows): number {
  const [rows, setRows] = useState(first);
  const grow = useStable(() => {
    if (rows <= getLowest() + ROWS_AHEAD) setRows(rows + 1);
  });
  const canGrow = Platform.OS === 'web' && !isMoving && rows < Math.min(count, MOST_ROWS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each row is a step of its own
  useEffect(() => {
    if (!canGrow) return;
    let stop = () => {};
    const timer = setTimeout(() => {
      stop = whenIdle(grow);
    }, STEP_MS);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [rows, canGrow, grow]);
  // A person who turns the wheel quicker than that stands at the last row, where nothing moves that a new one could hold up.
  const reach = useStable(() => {
    if (rows <= getLowest() + 2) setRows(Math.max(rows, Math.min(rows + 2, count, MOST_ROWS)));
  });
  const mayReachEnd = Platform.OS === 'web' && isMoving;
  useEffect(() => {
    if (!mayReachEnd) return;
    const timer = setInterval(reach, STEP_MS);
    return () => clearInterval(timer);
  }, [mayReachEnd, reach]);
  return rows;
}
