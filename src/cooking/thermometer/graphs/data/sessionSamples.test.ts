import { expect, test } from 'vitest';
import { addToSeries, getCookSeries, getGraphStart, type Sample } from './sessionSamples';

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

test('the measurements are asked for from the start of the cook, however late the phone has heard of it', () => {
  const start = Date.parse('2024-05-01T12:00:00.000Z');
  const now = start + 3_600_000;
  const ask = (heardAt: number, elapsedSec: number) =>
    Date.parse(getGraphStart(new Date(heardAt).toISOString(), elapsedSec, now) ?? '');
  expect(ask(now - 5000, 3598)).toBeLessThan(start);
  // The hub hasn't told yet how long it has been cooking.
  expect(ask(start + 900, 0)).toBeLessThan(start);
  expect(getGraphStart(undefined, 3600, now)).toBeUndefined();
});
