/*
 * Checks how `arrangeCookInfo` divides the known texts about a cook between the heading and the
 * columns, including the order of the columns.
 */
import { expect, test } from 'vitest';
import { arrangeCookInfo } from './cookInfo';

const [targetTemp, totalCookTime, doneness, sessionName] = ['130 °F', '45m', 'Medium', 'Steak'];

test.each([
  ['nothing', {}, undefined, []],
  ['only a target', { targetTemp }, targetTemp, []],
  ['a target and a time', { targetTemp, totalCookTime }, undefined, ['appliance', 'totalTime']],
  ['a name', { sessionName, targetTemp }, sessionName, ['targetTemperature']],
  [
    'everything',
    { sessionName, targetTemp, totalCookTime, doneness },
    sessionName,
    ['doneness', 'targetTemperature', 'totalTime'],
  ],
])('the texts on a photo if %s is known about the cook', (_, info, head, labels) => {
  const arranged = arrangeCookInfo(info);
  // Undefined stands for two results here: a heading without text if nothing is known, and no
  // heading at all for a target with a time.
  expect(arranged.head?.value).toBe(head);
  expect(arranged.columns.map(({ label }) => label)).toEqual(labels);
});
