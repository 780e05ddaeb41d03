import type { Readings } from '@/cooking/thermometer/graphs/plot/samples';

/**
 * Indexes of the samples that a graph needs: the first and last of each pixel, and the lowest and highest of each
 * series there. A ten-hour cook has twenty samples per pixel, so this saves most of the later work. The loops are
 * plain, because the function runs too rarely for the engine to optimise it.
 */
export function pickSamples(
  times: readonly number[],
  series: readonly Readings[],
  secondsPerPixel: number,
): readonly number[] {
  const picked: number[] = [];
  const lowest = series.map(() => 0);
  const highest = series.map(() => 0);
  let pixel = Number.NaN;
  let first = 0;
  const endPixel = (end: number) => {
    if (end === 0) return;
    const places = [...new Set([first, ...lowest, ...highest, end - 1])].sort((a, b) => a - b);
    for (const place of places) picked.push(place);
  };

  for (let index = 0; index < times.length; index += 1) {
    const at = Math.floor((times[index] as number) / secondsPerPixel);
    if (at !== pixel) {
      endPixel(index);
      pixel = at;
      first = index;
      lowest.fill(index);
      highest.fill(index);
    }
    for (let line = 0; line < series.length; line += 1) {
      const readings = series[line] as Readings;
      const reading = readings[index];
      if (typeof reading !== 'number') continue;
      const low = readings[lowest[line] as number];
      const high = readings[highest[line] as number];
      if (typeof low !== 'number' || reading < low) lowest[line] = index;
      if (typeof high !== 'number' || reading > high) highest[line] = index;
    }
  }
  endPixel(times.length);
  return picked;
}
