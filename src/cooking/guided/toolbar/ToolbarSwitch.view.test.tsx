import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mindDoublePresses, pressAt } from '@/testing/doublePresses';
import { drawAtOnce } from '@/testing/drawAtOnce';
import ToolbarSwitch from './ToolbarSwitch';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/** A switch of a pan that heats. */
function draw() {
  const goOn = mindDoublePresses();
  const calls = { onPress: vi.fn(), onValueChange: vi.fn() };
  const view = (value: boolean, isPending?: boolean) => (
    <ToolbarSwitch accessibilityLabel="Heat" icon="cookSaute" {...calls} {...{ value, isPending }} />
  );
  const { element, redraw } = drawAtOnce(view(true));
  const control = element.querySelector<HTMLElement>('[role="switch"]');
  return {
    ...calls,
    report: (value: boolean, isPending?: boolean) => redraw(view(value, isPending)),
    press() {
      const { left = 0, top = 0 } = control?.getBoundingClientRect() ?? {};
      act(() => void pressAt(left + 20, top + 20));
    },
    pass(ms: number) {
      goOn(ms);
      act(() => void vi.advanceTimersByTime(ms));
    },
    isOn: () => control?.getAttribute('aria-checked') === 'true',
  };
}

test('a press counts once a second, and not in the first second', () => {
  const { press, pass, isOn, onPress, onValueChange } = draw();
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
  expect(onPress.mock.calls).toEqual([[false], [true]]);
  expect(onValueChange.mock.calls).toEqual([[true], [false], [true]]);
});

test('the switch goes back when the pan heats on after all', () => {
  const { press, pass, report, isOn, onPress } = draw();
  pass(1000);
  press();
  report(true, true);
  pass(60_000);
  expect(isOn()).toBe(false);
  report(true, false);
  expect(isOn()).toBe(true);
  press();
  expect(onPress.mock.calls).toEqual([[false], [false]]);
  // A switch that doesn't follow the request has to wait for a report, and gives up at last.
  pass(9_999);
  expect(isOn()).toBe(false);
  pass(1);
  expect(isOn()).toBe(true);
});

test('what somebody switches at the pan itself shows', () => {
  const { report, isOn, onPress, onValueChange } = draw();
  report(false);
  expect([isOn(), onPress.mock.calls]).toEqual([false, []]);
  expect(onValueChange).toHaveBeenLastCalledWith(false);
});
