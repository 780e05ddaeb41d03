import { expect, test } from 'vitest';
import type { RecipeCommand } from '@/state/recipe/types';
import {
  chooseDoneness,
  pressureCook,
  readProbe,
  rest,
  sear,
  startProbe,
  steam,
  time,
} from '../../../../../simulator/content/cookbook/orders';
import { completesStep, listActions } from './stepPlan';

const probe = [readProbe, chooseDoneness({}), startProbe];
const [restAlert] = rest(5);
const note = { command: 'execute_timer', properties: { cooking_time: 60 } };

test.each<[string, RecipeCommand[], (boolean | undefined)[]]>([
  // Before its timer was started, while that runs, and when it has run out.
  ['nothing', [], [true, true, true]],
  ['an optional timer', [time(5)], [false, true, true]],
  ['the cooker’s key', [sear(5)], [false, false, false]],
  ['pressure', [pressureCook(5, 'quick')], [false, false, false]],
  ['steam', [steam(5)], [false, false, false]],
  ['steam and a timer', [steam(5), time(5)], [false, true, true]],
  ['a probe', probe, [true, true, true]],
  ['a rest', rest(5), [false, true, true]],
  ['what no appliance does', [note], [true, true, true]],
])('whether a press completes a step with %s', (_, actions, expected) => {
  const press = (isTimerFinished?: boolean) => completesStep({ actions, isTimerFinished });
  expect([press(), press(false), press(true)]).toEqual(expected);
});

test('catching up leaves the step open', () => {
  expect(completesStep({ actions: probe, isTimerFinished: undefined, isCatchingUp: true })).toBe(false);
});

test.each<[string, Partial<Parameters<typeof listActions>[0]>, unknown[]]>([
  ['its own actions', { own: [steam(5)] }, [steam(5)]],
  ['what was missed, instead of its own', { own: probe, missed: [readProbe] }, [readProbe]],
  ['what was missed, and the rest', { own: rest(5), missed: probe }, [...probe, restAlert]],
  ['the rest once', { own: rest(5) }, rest(5)],
  ['no second rest', { own: rest(5), isTimerFinished: true }, [time(5)]],
])('a press runs %s', (_, step, expected) => {
  const idle = { own: [], missed: [], isInSession: false, isTimerFinished: undefined };
  expect(listActions({ ...idle, ...step })).toEqual(expected);
});
