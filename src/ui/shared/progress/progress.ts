/** Returns the widths of the segments, in proportion to their values. */
export function getAdjustedSegments(segments: readonly number[], width: number): number[] {
  const weights = segments.map((segment) => Math.max(0, segment));
  const sum = weights.reduce((total, weight) => total + weight, 0);
  const room = Math.max(0, width);
  return weights.map((weight) => (sum > 0 ? (room * weight) / sum : room / segments.length));
}

/** Whether the bar can advance between two updates. */
export const shouldEnableInterpolation = (remainingTime?: number, currentProgress?: number): boolean =>
  (remainingTime ?? 0) > 0 && currentProgress !== undefined && currentProgress < 100;

export interface ProgressUpdate {
  progress: number;
  /** Time of the update, in ms. */
  timestamp: number;
  segmentIndex: number;
}

interface Interpolation {
  lastProgressUpdate?: ProgressUpdate;
  currentProgressFromProps?: number;
  currentIndex?: number;
  /** Remaining time of the stage, in seconds. */
  remainingTime: number;
  currentTimestamp: number;
}

/** Returns the progress to show now, in percent, if the rest of the stage takes the remaining time. */
export function interpolateProgress({
  lastProgressUpdate: last,
  currentProgressFromProps,
  currentIndex,
  remainingTime,
  currentTimestamp,
}: Interpolation): number | undefined {
  if (!last || last.segmentIndex !== currentIndex) return currentProgressFromProps;
  const elapsed = Math.max(0, currentTimestamp - last.timestamp) / 1000;
  // Divide by the elapsed and the remaining time together, so that the bar is never full before the stage ends.
  const progress = last.progress + ((100 - last.progress) * elapsed) / (elapsed + remainingTime);
  return Math.min(100, progress);
}
