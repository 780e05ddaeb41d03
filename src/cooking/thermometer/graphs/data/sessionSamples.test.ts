import { expect, test } from 'vitest';
import { addToSeries, continueSamples, getCookSeries, getGraphTime, type Sample } from './sessionSamples';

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
  const ask = (heardAt: number, elapsedSec: number, phone = now) => {
    const { startTime = '', endTime } = getGraphTime(new Date(heardAt).toISOString(), elapsedSec, phone);
    return { from: Date.parse(startTime), until: Date.parse(endTime) };
  };
  expect(ask(now - 5000, 3598).from).toBeLessThan(start);
  // The hub hasn't told yet how long it has been cooking.
  expect(ask(start + 900, 0).from).toBeLessThan(start);
  expect(getGraphTime(undefined, 3600, now).startTime).toBeUndefined();

  // A clock that is a little wrong takes nothing from either end.
  const off = 5 * 60_000;
  expect(ask(start + off, 3600, now + off).from).toBeLessThan(start);
  expect(ask(start - off, 3600, now - off).until).toBeGreaterThan(now);
});

test('what the phone has heard while the hub had no Wi-Fi stays between what the cloud has', () => {
  const at = (...times: number[]): Sample[] => times.map((time) => ({ time, internal: time }));
  const recorded = at(0, 5, 60, 65);
  const heard = at(0, 5, 10.5, 16, 56, 60.5, 66);
  const known = continueSamples(recorded, heard);
  expect(known.map(({ time }) => time)).toEqual([0, 5, 10.5, 16, 60, 65, 66]);
  expect(continueSamples(recorded, known)).toEqual(known);
  expect(continueSamples([], heard)).toEqual(heard);

  // After hours the cloud is asked for less, and what was heard in between adds nothing.
  const long = at(0, 30, 60, 20_000);
  expect(continueSamples(long, at(5, 35, 100, 19_995, 20_005))).toEqual(at(0, 30, 60, 100, 20_000, 20_005));
});
