const SAMPLE_SEC = 5;

/**
 * Readings of a roast in a smoker, in °F. Each reading belongs to the time, in seconds, at the same index of `times`.
 */
type SampleCook = Record<
  'times' | 'ambient' | 'internal' | 'tip1' | 'tip2' | 'tip3' | 'tip4',
  readonly number[]
>;

export function createSampleCook(seconds: number): SampleCook {
  const times = Array.from(
    { length: Math.floor(seconds / SAMPLE_SEC) + 1 },
    (_, index) => index * SAMPLE_SEC,
  );
  const wave = (time: number, period: number) => Math.sin((2 * Math.PI * time) / period);
  const inMeat = (depth: number) => (time: number) =>
    40 + 125 * (1 - Math.exp((-3 * time) / (seconds * depth))) + 0.4 * wave(time, 470 * depth);
  const read = (temperature: (time: number) => number) =>
    times.map((time) => Math.round(temperature(time) * 10) / 10);
  return {
    times,
    ambient: read((time) => 235 + 9 * wave(time, 1900) + 3 * wave(time, 610)),
    internal: read(inMeat(1.3)),
    tip1: read(inMeat(1.3)),
    tip2: read(inMeat(1.1)),
    tip3: read(inMeat(0.9)),
    tip4: read(inMeat(0.7)),
  };
}

export const takeSamples = (cook: SampleCook, count: number): SampleCook => ({
  times: cook.times.slice(0, count),
  ambient: cook.ambient.slice(0, count),
  internal: cook.internal.slice(0, count),
  tip1: cook.tip1.slice(0, count),
  tip2: cook.tip2.slice(0, count),
  tip3: cook.tip3.slice(0, count),
  tip4: cook.tip4.slice(0, count),
});
