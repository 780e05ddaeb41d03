import type { Readings } from '@/cooking/thermometer/graphs/plot/samples';

/**
 * The places of the samples that a graph needs: of those that share a pixel the first, the last, and the lowest and the
 * highest of each series. A cook of ten hours has twenty to a pixel, and all that follows takes as much less time. Plain
 * loops: this runs so seldom that the engine hasn't made it fast.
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
