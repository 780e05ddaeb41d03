import { expect, test } from 'vitest';
import { follow, readShownTime } from './smoothClock';

const NOON = Date.UTC(2030, 0, 1, 12);
const at = (seconds: number) => NOON + seconds * 1000;

test.each([
  [302, 300],
  [303, 300],
  [304, 304],
  [300, 300],
  [295, 295],
])('a clock at 5:00 that hears of %i s shows %i s', (reported, expected) => {
  const first = { reading: { remainingTime: 310, processTimestamp: NOON }, offset: 0 };
  const shown = follow(first, { remainingTime: reported, processTimestamp: at(10) }, at(10));
  expect(readShownTime(shown, at(10))).toBe(expected);
  expect(readShownTime(shown, at(15))).toBe(expected - 5);
  expect(readShownTime(shown, at(400))).toBe(0);
});

test('reports that are late one after the other never turn the clock back, and added time shows', () => {
  let shown = { reading: { remainingTime: 300, processTimestamp: NOON }, offset: 0 };
  const times = [5, 10, 15].map((second) => {
    // The oven counts slower than the phone.
    const remainingTime = 300 - second + second / 5;
    shown = follow(shown, { remainingTime, processTimestamp: at(second) }, at(second));
    return readShownTime(shown, at(second));
  });
  expect(times).toEqual([295, 290, 285]);
  // Not a new report, but somebody's own change of the time.
  const longer = { ...shown.reading, remainingTime: shown.reading.remainingTime + 2 };
  expect(readShownTime(follow(shown, longer, at(15)), at(15))).toBe(290);
});
