/*
 * Checks with tables how a cook is divided into progress segments, which segment is the current
 * one, and which range the picker for more time offers. The two segment tests share the methods
 * first and second, so the indexes of one can be read against the segments of the other.
 */
import { expect, test } from 'vitest';
import { CookingMethod as Method } from '@/base/catalogue/ovenCodes';
import { getCurrentProgressIndex, getProgressSegments } from '@/cooking/unused/progressSegments';
import type { OvenSession } from '@/state/device/cookReports';
import { getTimePickerProps } from './progress';

const alert = (notification_id: string, timer?: number) => ({ notification_id, timer });
const half = 1800;
const first = {
  method_id: 'first',
  cooking_time: half,
  cooking_state_notifications: [alert('flip', 300), alert('glaze', 600)],
};
const second = { method_id: 'second', cooking_time: half };

// The alert timers follow one another: 300 and 600 of the first method's 1800 seconds leave a
// segment of 900, then come the second method and the rest. If the alerts use up all 900 seconds,
// no empty segment is added.
test.each<[string, Parameters<typeof getProgressSegments>[0], number[] | undefined]>([
  [
    'two methods with alerts and a rest',
    { cookingMethods: [first, second], restTime: 600 },
    [300, 600, 900, half, 600],
  ],
  ['alerts that fill the whole time', { cookingMethods: [{ ...first, cooking_time: 900 }] }, [300, 600]],
  ['a first method without a time', { cookingMethods: [{}, second] }, undefined],
  ['no methods', { cookingMethods: undefined, restTime: 600 }, undefined],
])('segments of %s', (_, plan, segments) => {
  expect(getProgressSegments(plan)).toEqual(segments);
});

const settings = { cooking_methods: [first, second] };
const running = (notification_id: string) => ({ notification_id, is_running: 1, remaining_time: 60 });

// The first method covers indexes 0 to 2, two alerts and the time after them, so the second method
// starts at 3.
test.each<[string, OvenSession | undefined, number]>([
  ['nothing is reported', undefined, 0],
  ['the first alert is due next', { method_id: 'first', state_notification: running('flip') }, 0],
  ['the second alert is due next', { method_id: 'first', state_notification: running('glaze') }, 1],
  [
    'an alert has sounded',
    { method_id: 'first', state_notification: { last_notification: 'flip', remaining_time: 0 } },
    1,
  ],
  ['all alerts have sounded', { method_id: 'first', state_notification: null as never }, 2],
  ['the second method runs', { method_id: 'second' }, 3],
  ['the second method runs without alerts', { method_id: 'second', state_notification: null as never }, 3],
])('the current segment when %s', (_, session, index) => {
  expect(getCurrentProgressIndex(session && { ...session, settings })).toBe(index);
});

// Each maximum is 60 seconds short of a full 1, 72 or 24 hours. Toast and a missing method have no
// range here, so all values fall back to 0.
test.each<[string | undefined, number, number, number]>([
  [Method.AirFry, 60, 3540, 60],
  [Method.Dehydrate, 60, 259_140, 300],
  [Method.SlowCook, 60, 86_340, 60],
  [Method.Toast, 0, 0, 0],
  [undefined, 0, 0, 0],
])('%s can be continued for %i to %i seconds', (cooking_method, min, max, increment) => {
  expect(getTimePickerProps(cooking_method ? { cooking_method } : undefined)).toEqual({
    min,
    max,
    increment,
    selectedTime: min,
  });
});
