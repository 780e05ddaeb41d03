/*
 * Renders the toolbar switch and checks its shown position and its two callbacks under a
 * controlled clock. Each test starts from `renderSwitch`, with the switch on, and then mixes
 * presses, elapsed time and reported values, as a cooker would send them. Nothing waits for real
 * time.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { enableDoublePressFilter, pressAt } from '@/testing/doublePresses';
import { renderSync } from '@/testing/renderSync';
import ToolbarSwitch from './ToolbarSwitch';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/** Renders the switch of a pan that is heating. */
function renderSwitch() {
  const advanceClock = enableDoublePressFilter();
  const callbacks = { onPress: vi.fn(), onValueChange: vi.fn() };
  const view = (value: boolean, isPending?: boolean) => (
    <ToolbarSwitch accessibilityLabel="Heat" icon="cookSaute" {...callbacks} {...{ value, isPending }} />
  );
  const { element, redraw } = renderSync(view(true));
  const control = element.querySelector<HTMLElement>('[role="switch"]');
  return {
    ...callbacks,
    report: (value: boolean, isPending?: boolean) => redraw(view(value, isPending)),
    press() {
      // The press lands 20 pixels inside the control's top left corner. If the control were
      // missing, the press would go to (20, 20) and the expectations would fail.
      const { left = 0, top = 0 } = control?.getBoundingClientRect() ?? {};
      act(() => void pressAt(left + 20, top + 20));
    },
    pass(ms: number) {
      // Two clocks have to move together: that of the double press filter and that of the faked
      // timeouts.
      advanceClock(ms);
      act(() => void vi.advanceTimersByTime(ms));
    },
    isOn: () => control?.getAttribute('aria-checked') === 'true',
  };
}

test('the switch accepts one press a second, and none in its first second', () => {
  const { press, pass, isOn, onPress, onValueChange } = renderSwitch();
  press();
  pass(999);
  press();
  expect([isOn(), onPress.mock.calls]).toEqual([true, []]);
  pass(1);
  press();
  press();
  expect(isOn()).toBe(false);
  pass(1000);
  press();
  // The presses at 0 and 999 ms are ignored. Of the two at 1000 ms one counts and asks for false,
  // and the one at 2000 ms asks for true. `onValueChange` has one call more, as it also reports
  // the position at the first render.
  expect(onPress.mock.calls).toEqual([[false], [true]]);
  expect(onValueChange.mock.calls).toEqual([[true], [false], [true]]);
});

test('the switch returns to its old position if the pan keeps heating', () => {
  const { press, pass, report, isOn, onPress } = renderSwitch();
  pass(1000);
  press();
  report(true, true);
  pass(60_000);
  expect(isOn()).toBe(false);
  // The end of the pending command, with the value still true, moves the switch back at once. That
  // is why the next press asks for false again.
  report(true, false);
  expect(isOn()).toBe(true);
  press();
  expect(onPress.mock.calls).toEqual([[false], [false]]);
  // If no report follows the response to the command, the switch returns to its old position after 10 seconds.
  pass(9_999);
  expect(isOn()).toBe(false);
  pass(1);
  expect(isOn()).toBe(true);
});

test('the switch follows changes that are made at the cooker', () => {
  const { report, isOn, onPress, onValueChange } = renderSwitch();
  report(false);
  expect([isOn(), onPress.mock.calls]).toEqual([false, []]);
  expect(onValueChange).toHaveBeenLastCalledWith(false);
});
