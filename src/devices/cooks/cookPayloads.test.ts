/*
 * Checks the data of a cook at two exits: estimated times are cleaned before sending, and a
 * started cook is translated into an analytics event. The event cases cover a cooker, a hub and an
 * oven, each with its own form of settings.
 */
import { expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { logStartSessionEvent } from './cookAnalytics';
import { removeInvalidEstimatedTimes } from './estimatedTimes';

// The real module stays in use and its calls are recorded, so the logged event can be inspected.
vi.mock('@/platform/analytics', { spy: true });

test('estimated times of 0 or NaN are not sent', () => {
  // Strict equality demands that the invalid fields are absent, not merely undefined. Only
  // estimated times are affected: a timer of 0 stays, and so does an estimate of 0.5.
  expect(
    removeInvalidEstimatedTimes({
      session_id: 'a',
      estimated_cooking_time: 0,
      cooking_state_notifications: [{ estimated_time: Number.NaN, timer: 0 }, { estimated_time: 0.5 }],
    }),
  ).toStrictEqual({ session_id: 'a', cooking_state_notifications: [{ timer: 0 }, { estimated_time: 0.5 }] });
  const payload = { session_id: 'a' };
  // With nothing to remove, the same object comes back instead of a copy.
  expect(removeInvalidEstimatedTimes(payload)).toBe(payload);
  expect(removeInvalidEstimatedTimes(undefined)).toBeUndefined();
});

const rule = (notification_category: number, fields: object) => ({ notification_category, ...fields });

// The cooker case loses a temp_level of null but keeps a keep_warm of 0. In the hub case,
// categories 1, 0, 11 and 13 become the flip, removal, rest and ambient drop values, while the
// timer without a category adds nothing. The oven's lists have one entry per method, with null
// where a method lacks the setting.
test.each([
  [
    'TP21-6-WIFI',
    { category: 2, cooking_method: 1, cooking_time: 60, keep_warm: 0, temp_level: null, name: 'Sear' },
    {
      cooking_category: 'MANUAL',
      cooking_method: 'SEAR_SAUTE',
      cooking_params: { cooking_time: 60, keep_warm: 0 },
    },
  ],
  [
    'TV12-1-HUB',
    {
      cooking_category: 0,
      target_temp: 135,
      probe_nickname: 'Roast',
      cooking_state_notifications: [
        rule(1, { condition: { internal_temp: { gte: 90 } } }),
        rule(0, { condition: { internal_temp: { gte: 130 } } }),
        rule(11, { timer: 300 }),
        { timer: 300 },
      ],
      session_notifications: [rule(13, { condition: { ambient_temp: { lt: 225 } } })],
    },
    {
      cooking_category: 'PRESET',
      probe_nickname: 'Roast',
      cooking_params: {
        target_temp: 135,
        flip_notification: 90,
        remove_from_heat: 130,
        rest_time: 300,
        ambient_drop: 225,
      },
    },
  ],
  [
    'TV11',
    {
      cooking_methods: [
        { cooking_method: 'METHOD_BAKE', target_cavity_temp: 350, transition_temp: 125, fan_speed: 0 },
        { cooking_method: 'METHOD_BROIL', cooking_time: 600, temp_level: 1, auto_start: true },
      ],
      keep_warm: false,
      probe: { target_temp: 145 },
    },
    {
      cooking_category: 'MANUAL',
      cooking_params: {
        cooking_method: ['METHOD_BAKE', 'METHOD_BROIL'],
        target_cavity_temp: [350, null],
        cooking_time: [null, 600],
        keep_warm: false,
        transition_temp: 125,
        probe_target_temp: 145,
        fan_speed: [0, null],
        temp_level: [null, 1],
        auto_start: true,
      },
    },
  ],
])('analytics report the settings of a cook that starts on a %s', (modelNumber, data, expected) => {
  logStartSessionEvent({ modelNumber, deviceId: 'a', sessionId: 's', data, communicationMethod: 'wifi' });
  expect(vi.mocked(logEvent).mock.lastCall).toStrictEqual([
    'device.cooking_session.started',
    {
      device_id: 'a',
      model_number: modelNumber,
      communication_method: 'wifi',
      cooking_session_id: 's',
      ...expected,
    },
  ]);
});
