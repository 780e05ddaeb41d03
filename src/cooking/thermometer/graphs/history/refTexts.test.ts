/*
 * Feeds single samples to updateRefText and compares the texts that reach a fake view handle.
 */
import { expect, test } from 'vitest';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { updateRefText } from './refTexts';

// Covers a missing time, which counts as 0, a missing value, which gives dashes, and a missing
// sample, which sends nothing.
test.each([
  [GraphKey.TIME, { time: 45 }, 'Elapsed Time: 45s'],
  [GraphKey.TIME, { time: 125 }, 'Elapsed Time: 02m 05s'],
  [GraphKey.TIME, { time: 3725 }, 'Elapsed Time: 01h 02m'],
  [GraphKey.TIME, {}, 'Elapsed Time: 00m 00s'],
  [GraphKey.INTERNAL, { value: 164.7 }, '165° F'],
  [GraphKey.TIP4, { value: 140 }, '60° C'],
  [GraphKey.IC, { time: 5 }, '---'],
  [GraphKey.TARGET, { value: 140 }, undefined],
  [GraphKey.INTERNAL, undefined, undefined],
])('the text for %s of %j is %s', (key, dataPoint, text) => {
  // All callbacks write to this list, so a second, unwanted call would fail the test too.
  const shownTexts: string[] = [];
  const recordText = (part: string) => void shownTexts.push(part);
  const handle = {
    timeTextOnChange: recordText,
    internalTextOnChange: recordText,
    icTextOnChange: recordText,
    tip4TextOnChange: recordText,
  };
  // The unit follows from the expected text: "60° C" asks for Celsius.
  const isCelsius = text?.endsWith('C') ?? false;
  updateRefText({ key, dataPoint, forwardRef: { current: handle }, isCelsius });
  expect(shownTexts).toEqual(text === undefined ? [] : [text]);
  // Without a view nothing happens.
  updateRefText({ key, dataPoint, forwardRef: { current: null }, isCelsius });
});
