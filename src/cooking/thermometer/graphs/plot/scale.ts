/** Maps a value between `from` and `to` onto the pixels between `start` and `end`. */
export function createLinearScale([from, to]: [number, number], [start, end]: [number, number]) {
  const span = to - from;
  return (value: number): number => (span ? start + ((end - start) * (value - from)) / span : start);
}

/** Round values between the two, both included, about as many as asked for. */
export function getTicks(from: number, to: number, count: number): number[] {
  if (!(to > from)) return [from];
  const rawStep = (to - from) / count;
  const power = Math.floor(Math.log10(rawStep));
  const factor = getFactor(rawStep / 10 ** power);
  // Whole steps, and a division where the step is a fraction: sums of 0.1 end beside the round value.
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

/** In whole minutes, times that are closer than this wouldn't look evenly spaced. */
const CLOSE_SEC = 300;
/** Of "13m 20s" with the gap to the next. */
const EXACT_WIDTH = 42;

/** Whether the times below a graph are told to the second: those of short cooks, where there is room for it. */
export const isExactTime = (stepSec: number, stepWidth: number, growth: number): boolean =>
  stepSec < 60 || (stepSec < CLOSE_SEC && stepWidth > EXACT_WIDTH * growth);

/** As many times stand below a graph in ordinary text. */
const TIMES = 4;

export function getTimes(
  { min, max }: { min: number; max: number },
  toX: (time: number) => number,
  growth: number,
) {
  const times = getTicks(min, max, TIMES / growth);
  const step = (times[1] ?? 0) - (times[0] ?? 0);
  return { times, isExact: isExactTime(step, toX(step) - toX(0), growth) };
}
