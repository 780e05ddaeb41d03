/*
 * Checks how a shown timer reacts to new reports, using fixed timestamps instead of the real
 * clock. Each test feeds readings to updateShownReading and then reads the result with
 * readShownTime.
 */
import { expect, test } from 'vitest';
import { readShownTime, updateShownReading } from './smoothClock';

const NOON = Date.UTC(2030, 0, 1, 12);
const at = (seconds: number) => NOON + seconds * 1000;

test.each([
  [302, 300],
  [303, 300],
  [304, 304],
  [300, 300],
  [295, 295],
])('a timer at 5:00 that receives a report of %i s shows %i s', (reported, expected) => {
  // After 10 s this reading shows 300 s. A report of 303 s is a rise of 3 and is hidden, while 304
  // s reaches the limit of 4 and is shown.
  const first = { reading: { remainingTime: 310, processTimestamp: NOON }, offset: 0 };
  const shown = updateShownReading(first, { remainingTime: reported, processTimestamp: at(10) }, at(10));
  expect(readShownTime(shown, at(10))).toBe(expected);
  expect(readShownTime(shown, at(15))).toBe(expected - 5);
  expect(readShownTime(shown, at(400))).toBe(0);
});

test('late reports never increase the shown time, but added time does', () => {
  let shown = { reading: { remainingTime: 300, processTimestamp: NOON }, offset: 0 };
  const times = [5, 10, 15].map((second) => {
    // The oven's timer is slower than the phone's.
    const remainingTime = 300 - second + second / 5;
    // The reports are 296, 292 and 288 s, so the offset grows from 1 to 2 to 3.
    shown = updateShownReading(shown, { remainingTime, processTimestamp: at(second) }, at(second));
    return readShownTime(shown, at(second));
  });
  expect(times).toEqual([295, 290, 285]);
  // The same report, but the user has changed the time.
  const longer = { ...shown.reading, remainingTime: shown.reading.remainingTime + 2 };
  expect(readShownTime(updateShownReading(shown, longer, at(15)), at(15))).toBe(290);
});
