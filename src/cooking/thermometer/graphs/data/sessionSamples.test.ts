/*
 * Checks the pure functions behind the graph: building series from samples, choosing the period to
 * request, and merging the phone's samples into the cloud's. Inputs are small lists whose results
 * can be worked out by hand.
 */
import { expect, test } from 'vitest';
import { addToSeries, getCookSeries, getGraphPeriod, mergeSamples, type Sample } from './sessionSamples';

test('adding samples one by one gives the same graph as adding them together', () => {
  const samples: Sample[] = [
    { time: 0, internal: 60 },
    { time: 5, internal: 61, ambient: 300 },
    { time: 10, ambient: 301 },
    { time: 15, internal: 62, ambient: 302, tip1: 62 },
  ];
  // `tip1` first reports in the fourth sample, so `addToSeries` has to put three gaps before it.
  // `tip2` never reports and stays empty.
  const grown = samples.reduce(addToSeries, getCookSeries([]));
  expect(grown).toEqual(getCookSeries(samples));
  expect(grown).toMatchObject({
    tip1Temperatures: [undefined, undefined, undefined, 62],
    tip2Temperatures: [],
  });
});

test('measurements are requested from the start of the cook, even if the phone learned of it late', () => {
  const start = Date.parse('2024-05-01T12:00:00.000Z');
  const now = start + 3_600_000;
  const getPeriod = (firstReportAt: number, elapsedSec: number, phone = now) => {
    const { startTime = '', endTime } = getGraphPeriod(
      new Date(firstReportAt).toISOString(),
      elapsedSec,
      phone,
    );
    return { from: Date.parse(startTime), until: Date.parse(endTime) };
  };
  // The elapsed time gives the earlier start here: 3598 s before `now` is 2 s after `start`, and
  // the margin of six minutes moves it well before.
  expect(getPeriod(now - 5000, 3598).from).toBeLessThan(start);
  // The hub hasn't reported yet how long it has been cooking.
  expect(getPeriod(start + 900, 0).from).toBeLessThan(start);
  expect(getGraphPeriod(undefined, 3600, now).startTime).toBeUndefined();

  // A slightly wrong clock cuts off neither the start nor the end.
  const off = 5 * 60_000;
  // With a clock five minutes fast, both estimates are `start` plus five minutes. Subtracting six
  // leaves one minute to spare.
  expect(getPeriod(start + off, 3600, now + off).from).toBeLessThan(start);
  expect(getPeriod(start - off, 3600, now - off).until).toBeGreaterThan(now);
});

test('the phone’s samples fill the gaps in the cloud’s data from when the hub had no Wi-Fi', () => {
  const at = (...times: number[]): Sample[] => times.map((time) => ({ time, internal: time }));
  const recorded = at(0, 5, 60, 65);
  const phoneSamples = at(0, 5, 10.5, 16, 56, 60.5, 66);
  const known = mergeSamples(recorded, phoneSamples);
  // 10.5 and 16 are each more than 5 s from their neighbours. 56 is dropped for being 4 s before
  // 60, and 60.5 for being 0.5 s after it. 66 follows the last recorded sample, where no minimum
  // gap applies.
  expect(known.map(({ time }) => time)).toEqual([0, 5, 10.5, 16, 60, 65, 66]);
  // The hook merges its known samples again after each response, so a repeated merge must change
  // nothing.
  expect(mergeSamples(recorded, known)).toEqual(known);
  expect(mergeSamples([], phoneSamples)).toEqual(phoneSamples);

  // After some hours, samples are further apart, and the phone's samples in between are ignored.
  const long = at(0, 30, 60, 20_000);
  // The last recorded time is above four hours, so the interval is 30 s. Only 100 is far enough
  // from both neighbours.
  expect(mergeSamples(long, at(5, 35, 100, 19_995, 20_005))).toEqual(at(0, 30, 60, 100, 20_000, 20_005));
});
