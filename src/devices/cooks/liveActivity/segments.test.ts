/*
 * Checks the widths of the progress bar's segments, rounded to two decimals, for various rules.
 */
import { expect, test } from 'vitest';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getSegmentsForProgressBar } from './segments';

const at = (notification_category: number, gte: number): CookingStateNotification => ({
  notification_id: `${notification_category}`,
  notification_category,
  condition: { internal_temp: { gte } },
});
const flip = at(1, 60);
const remove = at(0, 70);
/**
 * Has a timer but no temperature, so without an estimated time it counts as a tenth of the bar
 * before the minimum widths apply.
 */
const rest = { notification_id: 'rest', notification_category: 11, timer: 600 };
/**
 * Has no category, which marks it as the closing timer.
 */
const closing = { notification_id: 'end', timer: 300 };

test.each<[string, CookingStateNotification[], object, number[]]>([
  ['each step’s share of the temperature rise', [flip, remove], {}, [75, 25]],
  ['a rest', [flip, remove, rest], {}, [60, 20, 20]],
  ['estimated times', [flip, remove, rest], { estimated_cooking_time: 3600 }, [60, 20, 20]],
  ['no segment for the timer that closes the cook', [flip, remove, rest, closing], {}, [60, 20, 20]],
  ['a single step', [remove], {}, [100]],
  ['food that is done already', [remove, rest], { internal_temp: 70 }, [50, 50]],
  ['many steps', Array(12).fill(flip), {}, Array(12).fill(8.33)],
  ['no steps', [], {}, []],
])('the progress bar shows %s', (_, rules, cook, widths) => {
  // The rise starts at 20 unless a case overrides it. Starting at 70, the removal has no rise
  // left, no step exceeds the minimum, and both get 50.
  const process = { internal_temp: 20, cooking_state_notifications: rules, ...cook };
  const shown = getSegmentsForProgressBar(process);
  expect(shown.map((width) => Math.round(width * 100) / 100)).toEqual(widths);
});
