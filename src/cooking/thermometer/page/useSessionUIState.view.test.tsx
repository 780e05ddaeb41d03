/*
 * Checks which parts of a cook's page are open in each cooking state. The table tests the pure
 * rule alone. The later tests run the hook in a store and redraw the page with other states, so
 * they show which choices outlast a change of state.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { CookingStateCategory } from '@/cooking/thermometer/state/cookingStateCategory';
import { ids, startSteak } from '@/cooking/thermometer/testing';
import { renderHook } from '@/testing/renderHook';
import { getPartState, useSessionUIState } from './useSessionUIState';

const { Normal, WarningOrError, ActionRequired } = CookingStateCategory;

// Normal follows the saved choice and WarningOrError the temporary one, each for both results.
// ActionRequired keeps the part closed even with both choices true, while the button still looks
// on.
test.each([
  [Normal, true, false, true, true],
  [Normal, false, true, false, false],
  [WarningOrError, true, false, false, false],
  [WarningOrError, false, true, true, true],
  [ActionRequired, true, true, false, true],
])(
  'in the state %s with the choices %s (saved) and %s (temporary): open %s, button on %s',
  (category, stored, temporary, isOpen, appearance) => {
    expect(getPartState({ stored, temporary }, category)).toEqual({ isOpen, appearance });
  },
);

test('a warning closes open parts, and they open again after it', () => {
  const app = startSteak();
  const { sessionId } = ids;
  // Returns a hook callback for one state, so that redraw can change the state while the page
  // keeps its choices.
  const show = (cookingStateCategory: CookingStateCategory) => () =>
    useSessionUIState({ sessionId, cookingStateCategory });
  const page = renderHook(app, show(Normal));
  const isOpen = () => [page.current.isGraphOpen, page.current.isMultiSelectionOpen];
  act(() => page.current.toggleGraphOpen());
  expect(isOpen()).toEqual([true, false]);

  page.redraw(show(WarningOrError));
  expect(isOpen()).toEqual([false, false]);
  act(() => page.current.toggleMultiSelectionOpen());
  expect(isOpen()).toEqual([false, true]);

  page.redraw(show(ActionRequired));
  act(() => page.current.toggleGraphOpen());
  // The toggle is disabled here, and calling it anyway opens nothing.
  expect([page.current.isGraphToggleDisabled, ...isOpen()]).toEqual([true, false, false]);

  // The graph's saved choice has survived both other states. The multi-selection was only opened
  // during the warning, so it is closed.
  page.redraw(show(Normal));
  expect(isOpen()).toEqual([true, false]);
  // The second warning starts with everything closed, so the temporary choice from the first one
  // is gone.
  page.redraw(show(WarningOrError));
  expect(isOpen()).toEqual([false, false]);
});

test('a line of the graph can be hidden and shown again', () => {
  const app = startSteak();
  const page = renderHook(app, () => useSessionUIState({ ...ids, cookingStateCategory: Normal }));
  act(() => page.current.toggleSensorVisibility('ambient'));
  expect(page.current.sensorVisibility).toMatchObject({ ambient: false, target: true, tip4: true });
  act(() => page.current.toggleSensorVisibility('ambient'));
  expect(page.current.sensorVisibility.ambient).toBe(true);
});
