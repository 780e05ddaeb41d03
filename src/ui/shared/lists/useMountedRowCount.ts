import { useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/**
 * Time between two additional rows, in ms. A list renders a row a moment after it is requested. With a shorter time, it
 * would render several rows at the same time.
 */
const STEP_MS = 100;
/** Number of rows to render below the lowest visible one. */
const ROWS_AHEAD = 8;
/** Maximum number of rows. With more rows, a list mounts and unmounts them while it scrolls. */
const MAX_ROWS = 60;

interface Rows {
  /** Number of rows at first. */
  first: number;
  count: number;
  isMoving: boolean;
  /** Returns the index of the lowest visible row. */
  getLowest: () => number;
}

/**
 * Returns how many rows a list renders from its top and keeps mounted, for `initialNumToRender`. In browsers, rendering
 * a row interrupts scrolling. So the number grows by one row at a time while the list is at rest. On phones it doesn't
 * grow: they render while scrolling, and need the memory.
 */
export function useMountedRowCount({ first, count, isMoving, getLowest }: Rows): number {
  const [rows, setRows] = useState(first);
  const grow = useStableCallback(() => {
    if (rows <= getLowest() + ROWS_AHEAD) setRows(rows + 1);
  });
  const canGrow = Platform.OS === 'web' && !isMoving && rows < Math.min(count, MAX_ROWS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each row is rendered in its own step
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
  // A user who scrolls quickly may reach the last rendered row, where the movement ends anyway. Render more rows
  // immediately then.
  const reach = useStableCallback(() => {
    if (rows <= getLowest() + 2) setRows(Math.max(rows, Math.min(rows + 2, count, MAX_ROWS)));
  });
  const mayReachEnd = Platform.OS === 'web' && isMoving;
  useEffect(() => {
    if (!mayReachEnd) return;
    const timer = setInterval(reach, STEP_MS);
    return () => clearInterval(timer);
  }, [mayReachEnd, reach]);
  return rows;
}
