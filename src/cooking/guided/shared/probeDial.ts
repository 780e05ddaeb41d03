import { DIAL_DEGREES } from './arc';

const LEAST_PERCENT = 0.1;

interface Temperatures {
  /** All in °F, and missing until they are known. */
  initial: number | undefined;
  current: number | undefined;
  removal: number | undefined;
}

/** How far the food is on its way to where it leaves the heat, in percent. */
export function getProbeProgress({ initial, current, removal }: Temperatures): number {
  if (initial === undefined || current === undefined || removal === undefined) return LEAST_PERCENT;
  if (removal === initial) return current >= removal ? 100 : LEAST_PERCENT;
  return Math.min(Math.max(((current - initial) / (removal - initial)) * 100, LEAST_PERCENT), 100);
}

export const toAngle = (percent: number) => (percent / 100) * DIAL_DEGREES;

interface DialMark {
  percentage: number;
  /** The food has come to it, or it comes next. */
  isFilled: boolean;
  isLast: boolean;
}

/** By then the last marks count as reached. */
const NEARLY = 95;

/** The alerts on the dial. */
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
      isFilled: progress >= Math.min(percentage, NEARLY) || index <= lastFilled,
      isLast: index === sorted.length - 1,
    }))
    .filter(({ percentage }) => percentage > 0 && percentage <= 100);
}
