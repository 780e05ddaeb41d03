/*
 * Drives the queue with a fake clock and records what it passes on, to check the spacing, the
 * order and the merging of changes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type CookEdit, createEditQueue } from './editQueue';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('changes in quick succession wait and are combined for each cooking function', () => {
  const sentEdits: CookEdit[] = [];
  const queue = createEditQueue((edit) => sentEdits.push(edit));
  queue.add({ methodId: 'bake', updates: { fan_speed: 1 } });
  expect(sentEdits).toHaveLength(1);
  queue.add({ methodId: 'bake', updates: { fan_speed: 2 } });
  queue.add({ updates: { probe: { target_temp: 150 } } });
  // Joins the waiting change for 'bake': speed 3 replaces 2, and a time of 0 is kept as a real
  // value.
  queue.add({ methodId: 'bake', updates: { fan_speed: 3, cooking_time: 0 } });
  queue.add({ updates: { probe: { remove_temp: 140 }, keep_warm: false } });
  vi.advanceTimersByTime(999);
  expect(sentEdits).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(sentEdits.slice(1)).toEqual([{ methodId: 'bake', updates: { fan_speed: 3, cooking_time: 0 } }]);
  vi.advanceTimersByTime(1000);
  expect(sentEdits.slice(2)).toEqual([
    { updates: { probe: { target_temp: 150, remove_temp: 140 }, keep_warm: false } },
  ]);
  // The timer runs out with nothing waiting, so the next change goes out at once as the fourth.
  vi.advanceTimersByTime(5000);
  queue.add({ updates: { rest_time: 60 } });
  expect(sentEdits).toHaveLength(4);
});
