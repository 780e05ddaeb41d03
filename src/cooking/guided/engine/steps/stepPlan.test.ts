/*
 * Checks the two decisions behind a press on a recipe step: listActions picks the actions to run,
 * and completesStep tells from a list of actions whether the step is then done. Both run on plain
 * action lists, without a store. An undefined timer state means not started, which differs from
 * false.
 */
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
} from '../../../../../simulator/content/cookbook/recipeCommands';
import { completesStep, listActions } from './stepPlan';

const probe = [readProbe, chooseDoneness({}), startProbe];
/**
 * The alert comes first in the rest's actions, before its timer. When missed actions replace the
 * step's own, listActions appends only this alert.
 */
const [restAlert] = rest(5);
/**
 * Without a timer_nr this doesn't count as a timer, despite its cooking time.
 */
const note = { command: 'execute_timer', properties: { cooking_time: 60 } };

// For steam and a timer, steam sets the result to false and the timer back to true, but a timer
// not yet started keeps the step open.
test.each<[string, RecipeCommand[], (boolean | undefined)[]]>([
  // For each kind of step, whether a press completes it: before the step's timer was started, while the timer runs, and
  // after its end.
  ['nothing', [], [true, true, true]],
  ['an optional timer', [time(5)], [false, true, true]],
  ['searing', [sear(5)], [false, false, false]],
  ['pressure', [pressureCook(5, 'quick')], [false, false, false]],
  ['steam', [steam(5)], [false, false, false]],
  ['steam and a timer', [steam(5), time(5)], [false, true, true]],
  ['a probe', probe, [true, true, true]],
  ['a rest', rest(5), [false, true, true]],
  ['an action that no appliance performs', [note], [true, true, true]],
])('whether a press completes a step with %s', (_, actions, expected) => {
  const press = (isTimerFinished?: boolean) => completesStep({ actions, isTimerFinished });
  expect([press(), press(false), press(true)]).toEqual(expected);
});

test('a press that only runs missed actions doesn’t complete the step', () => {
  // The same actions complete the step in the table above, so only isCatchingUp makes the
  // difference.
  expect(completesStep({ actions: probe, isTimerFinished: undefined, isCatchingUp: true })).toBe(false);
});

test.each<[string, Partial<Parameters<typeof listActions>[0]>, unknown[]]>([
  ['the step’s own actions', { own: [steam(5)] }, [steam(5)]],
  ['the missed actions instead of the step’s own', { own: probe, missed: [readProbe] }, [readProbe]],
  ['the missed actions and the step’s rest', { own: rest(5), missed: probe }, [...probe, restAlert]],
  ['the step’s rest only once', { own: rest(5) }, rest(5)],
  ['no second rest after its timer has finished', { own: rest(5), isTimerFinished: true }, [time(5)]],
])('a press runs %s', (_, step, expected) => {
  const idle = { own: [], missed: [], isInSession: false, isTimerFinished: undefined };
  expect(listActions({ ...idle, ...step })).toEqual(expected);
});
