import type { GraphPoint, GraphRange } from '@/cooking/thermometer/graphs/records';
import { getXInRange } from './samples';
import { createLinearScale } from './scale';

export interface GraphPath {
  /** SVG path commands. */
  commands: string;
  /** The line's corners from left to right. A `y` of NaN is a gap. */
  xs: readonly number[];
  ys: readonly number[];
}

type Sample = Required<GraphPoint>;

interface PathInput {
  pointsInRange: readonly GraphPoint[];
  range: GraphRange;
  horizontalPadding: number;
  verticalPadding: number;
  canvasHeight: number;
  canvasWidth: number;
}

/**
 * Returns the line through the samples, or undefined if there are none. A ten-hour cook has twenty samples per pixel.
 * Only the first, lowest, highest and last sample of each pixel are used, which looks the same and draws faster.
 */
export function createGraphPath(input: PathInput): GraphPath | undefined {
  const { pointsInRange, range, horizontalPadding, verticalPadding, canvasHeight, canvasWidth } = input;
  const drawingWidth = canvasWidth - 2 * horizontalPadding;
  const toY = createLinearScale(
    [range.y.min, range.y.max],
    [canvasHeight - verticalPadding, verticalPadding],
  );
  const toX = (time: number) => horizontalPadding + getXInRange(drawingWidth, time, range.x);
  const xs: number[] = [];
  const ys: number[] = [];
  const add = ({ time = 0, value = Number.NaN }: GraphPoint) => {
    xs.push(toX(time));
    ys.push(toY(value));
  };

  // Samples of the current pixel, which ends at `pixelEnd`.
  let pixelEnd = Number.NEGATIVE_INFINITY;
  let first: Sample | undefined;
  let lowest = first;
  let highest = first;
  let last = first;
  const endPixel = () => {
    if (!first || !lowest || !highest || !last) return;
    add(first);
    const [one, other] = lowest.time < highest.time ? [lowest, highest] : [highest, lowest];
    if (one !== first) add(one);
    if (other !== one && other !== first) add(other);
    if (last !== other && last !== one && last !== first) add(last);
  };

  let isBroken = false;
  for (const point of pointsInRange) {
    if (point.value === undefined) {
      isBroken = true;
      continue;
    }
    const sample = point as Sample;
    if (first && lowest && highest && sample.time < pixelEnd) {
      if (sample.value < lowest.value) lowest = sample;
      if (sample.value > highest.value) highest = sample;
    } else {
      endPixel();
      const x = toX(sample.time);
      if (isBroken && first) {
        xs.push(x);
        ys.push(Number.NaN);
      }
      const secondsToNext = ((Math.floor(x) + 1 - x) / drawingWidth) * (range.x.max - range.x.min);
      pixelEnd = sample.time + secondsToNext;
      first = sample;
      lowest = sample;
      highest = sample;
    }
    last = sample;
    // Ignore a gap within one pixel, because it isn't visible.
    isBroken = false;
  }
  endPixel();
  return xs.length > 0 ? { commands: toCommands(xs, ys), xs, ys } : undefined;
}

/** Returns the line, and the area between it and the bottom of the plot. */
export function createGraphPathWithGradient(input: PathInput) {
  const path = createGraphPath(input);
  if (!path) return undefined;
  const bottom = input.canvasHeight - input.verticalPadding;
  return { path, gradientPath: toCommands(path.xs, path.ys, bottom) };
}

/** Rounds to a tenth of a pixel, which is finer than any screen. */
const write = (pixels: number) => Math.round(pixels * 10) / 10;

function toCommands(xs: readonly number[], ys: readonly number[], bottom?: number): string {
  let commands = '';
  let start: number | undefined;
  const end = (next: number) => {
    if (start === undefined) return;
    // A line of length 0 shows a single sample as a dot.
    if (bottom === undefined) commands += next - start === 1 ? 'h0' : '';
    else commands += `V${write(bottom)}H${write(xs[start] as number)}Z`;
    start = undefined;
  };
  for (const [index, x] of xs.entries()) {
    const y = ys[index] as number;
    if (Number.isNaN(y)) {
      end(index);
      continue;
    }
    commands += `${start === undefined ? 'M' : 'L'}${write(x)} ${write(y)}`;
    start ??= index;
  }
  end(xs.length);
  return commands;
}

/** The line's `y` at `x`. Undefined outside the line and in its gaps. Also runs on the UI thread. */
export function getYAtX({ xs, ys }: Pick<GraphPath, 'xs' | 'ys'>, x: number): number | undefined {
  'worklet';
  let low = 0;
  let high = xs.length - 1;
  if (high < 0 || x < (xs[0] as number) || x > (xs[high] as number)) return undefined;
  // Find the last corner that isn't to the right of `x`.
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if ((xs[middle] as number) <= x) low = middle;
    else high = middle - 1;
  }
  const y = ys[low] as number;
  const left = xs[low] as number;
  if (left === x || low === xs.length - 1) return Number.isNaN(y) ? undefined : y;
  const between = y + (((ys[low + 1] as number) - y) * (x - left)) / ((xs[low + 1] as number) - left);
  return Number.isNaN(between) ? undefined : between;
}
