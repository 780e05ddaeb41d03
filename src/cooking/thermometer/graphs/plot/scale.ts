/** Maps a value between `from` and `to` onto the pixels between `start` and `end`. */
export function createLinearScale([from, to]: [number, number], [start, end]: [number, number]) {
  const span = to - from;
  return (value: number): number => (span ? start + ((end - start) * (value - from)) / span : start);
}

/** Returns about `count` round values from `from` to `to`. */
export function getTicks(from: number, to: number, count: number): number[] {
  if (!(to > from)) return [from];
  const rawStep = (to - from) / count;
  const power = Math.floor(Math.log10(rawStep));
  const factor = getFactor(rawStep / 10 ** power);
  // Multiply whole steps, and divide if the step is a fraction. Adding 0.1 repeatedly would miss the round values.
  const toValue = (step: number) =>
    power < 0 ? (step * factor) / 10 ** -power : step * factor * 10 ** power;
  const first = Math.ceil(from / toValue(1));
  const last = Math.floor(to / toValue(1));
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => toValue(first + index));
}

function getFactor(mantissa: number): number {
  if (mantissa >= Math.sqrt(50)) return 10;
  if (mantissa >= Math.sqrt(10)) return 5;
  return mantissa >= Math.sqrt(2) ? 2 : 1;
}

/** Times that are closer than this would look unevenly spaced if they were rounded to minutes. */
const CLOSE_SEC = 300;
/** Width of "13m 20s", including the gap to the next time. */
const EXACT_WIDTH = 42;

/** Whether the times below a graph include seconds. They do for short cooks, if there is enough room. */
export const areSecondsShown = (stepSec: number, stepWidth: number, growth: number): boolean =>
  stepSec < 60 || (stepSec < CLOSE_SEC && stepWidth > EXACT_WIDTH * growth);

/** Number of times below a graph at the normal text size. */
const TIMES = 4;

export function getTimeTicks(
  { min, max }: { min: number; max: number },
  toX: (time: number) => number,
  growth: number,
) {
  const times = getTicks(min, max, TIMES / growth);
  const step = (times[1] ?? 0) - (times[0] ?? 0);
  return { times, isExact: areSecondsShown(step, toX(step) - toX(0), growth) };
}
