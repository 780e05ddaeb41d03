import { expect, test } from 'vitest';
import { addToSeries, getCookSeries, type Sample } from './sessionSamples';

test('a graph that grows sample by sample is that of all samples, also with gaps and a sensor that reports late', () => {
  const samples: Sample[] = [
    { time: 0, internal: 60 },
    { time: 5, internal: 61, ambient: 300 },
    { time: 10, ambient: 301 },
    { time: 15, internal: 62, ambient: 302, tip1: 62 },
  ];
  const grown = samples.reduce(addToSeries, getCookSeries([]));
  expect(grown).toEqual(getCookSeries(samples));
  expect(grown).toMatchObject({
    tip1Temperatures: [undefined, undefined, undefined, 62],
    tip2Temperatures: [],
  });
});
