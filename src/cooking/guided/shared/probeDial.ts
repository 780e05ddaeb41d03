import { DIAL_DEGREES } from './arc';

const LEAST_PERCENT = 0.1;

interface Temperatures {
  /** All in °F. Undefined until they are known. */
  initial: number | undefined;
  current: number | undefined;
  removal: number | undefined;
}

/** Returns the food's progress to its removal temperature, in percent. */
export function getProbeProgress({ initial, current, removal }: Temperatures): number {
  if (initial === undefined || current === undefined || removal === undefined) return LEAST_PERCENT;
  if (removal === initial) return current >= removal ? 100 : LEAST_PERCENT;
  return Math.min(Math.max(((current - initial) / (removal - initial)) * 100, LEAST_PERCENT), 100);
}

export const toAngle = (percent: number) => (percent / 100) * DIAL_DEGREES;

interface DialMark {
  percentage: number;
  /** Whether the food has reached this alert, or will reach it next. */
  isFilled: boolean;
  isLast: boolean;
}

/** From this percentage on, the last marks count as reached. */
const NEARLY_DONE_PERCENT = 95;

export function getDialMarks(marks: readonly { percentage: number }[], progress: number): DialMark[] {
  const sorted = marks
    .map(({ percentage }) => percentage)
    .filter((percentage) => percentage !== 0)
    .sort((one, other) => one - other);
  const next = sorted.findIndex((percentage) => percentage > progress);
  const lastFilled = next === -1 ? sorted.length - 1 : next;
  return sorted
    .map((percentage, index) => ({
      percentage,
      isFilled: progress >= Math.min(percentage, NEARLY_DONE_PERCENT) || index <= lastFilled,
      isLast: index === sorted.length - 1,
    }))
    .filter(({ percentage }) => percentage > 0 && percentage <= 100);
}
