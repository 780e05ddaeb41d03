/*
 * Checks the data that repeats a past cook on a cooker or a thermometer. Records go through
 * `getCookerStartData` or `getThermometerStartData`, and the results show which fields are copied,
 * replaced or left out. The thermometer tests share one steak record and one `food` context. They
 * override `presetNode` to switch between alert rules from the record and rules from the preset.
 */
import { expect, test } from 'vitest';
import type { CookRecord } from '@/history/records/historyData';
import { getCookerStartData, getThermometerStartData, withTarget } from './startData';

/** Fields that older records contain besides the settings. */
const otherFields = {
  session_id: 's1',
  device_id: 'old',
  device_name: 'Old one',
  preset: undefined,
  note: 'x',
};

test('a cooker gets only the settings, and starts without the past cook’s delay', () => {
  // The zeros in `cooking_method` and `post_sear` are real settings and must survive, although
  // they are falsy. Only the delay changes, from 7200 to 0.
  const record: CookRecord = {
    type: 2,
    data: {
      ...otherFields,
      name: 'Broth',
      cooking_method: 0,
      cooking_time: 60,
      post_sear: 0,
      delay_time: 7200,
    },
  };
  // With no compatibilities listed, the session ID is expected to be a number instead of a UUID.
  const context = { compatibilities: [], appVersion: '1.0.0', notification: 'sam' };
  const cook = getCookerStartData(record, context);
  // `toEqual` rejects extra fields, so this also proves that `device_id`, `device_name` and `note`
  // aren't passed on.
  expect(cook).toEqual({
    name: 'Broth',
    cooking_method: 0,
    cooking_time: 60,
    post_sear: 0,
    delay_time: 0,
    category: 2,
    notification: 'sam',
    id: expect.any(String),
    session_id: expect.any(Number),
    command: expect.any(Number),
  });
});

const rule = (id: string, category: number, fields: object) => ({
  notification_id: id,
  notification_category: category,
  ...fields,
});
/**
 * The food came off the heat at 130, 5 degrees below the target of 135. Later tests rely on this
 * gap.
 */
const steak: CookRecord = {
  type: 4,
  data: {
    ...otherFields,
    name: 'Steak',
    probe_address: 'old',
    target_temp: 135,
    preset: { path: 'root|steak', version: '1', calculator_type: 'AST' },
    cooking_state_notifications: [
      rule('flip', 1, { audio_clips: ['probe_3', 'flip'], condition: { internal_temp: { gte: 92 } } }),
      rule('out', 0, { condition: { internal_temp: { gte: 130 } } }),
    ],
    session_notifications: [rule('hot', 12, { condition: { ambient_temp: { gt: 300 } } })],
  },
};
/**
 * Without a preset node, the alert rules are derived from the record's own rules.
 */
const food = {
  deviceId: 'hub',
  probe: { address: 'new', number: 2 },
  initialTemp: 100,
  notificationCategories: [],
  hasAmbientAlerts: true,
  presetNode: undefined,
};

test('a thermometer’s alerts fit the new probe and the food’s current temperature', () => {
  const { data, historyData } = getThermometerStartData(steak, food);
  expect(historyData).toEqual({ preset: steak.data.preset });
  expect(data).toMatchObject({ name: 'Steak', cooking_category: 4, target_temp: 135, probe_address: 'new' });
  expect(data).not.toHaveProperty('session_id');
  const [flip, removal] = data.cooking_state_notifications;
  // The recorded 92 is replaced by a value for food that is now at 100: 45% of the 30 degrees up
  // to removal at 130, so 113.5. The old probe's number in the clip name becomes a placeholder.
  expect(flip).toMatchObject({
    audio_clips: ['probe_{probe_number}', 'flip'],
    condition: { internal_temp: { gte: 100 + 0.45 * 30 } },
  });
  expect(removal).toMatchObject({ condition: { internal_temp: { gte: 130 } } });
  // Rules get new IDs, so that the new cook doesn't reuse those of the past one.
  expect(removal?.notification_id).not.toBe('out');
  expect(data.session_notifications).toHaveLength(1);
  // An appliance without ambient alerts must not get the `hot` rule.
  const older = getThermometerStartData(steak, { ...food, hasAmbientAlerts: false });
  expect(older.data.session_notifications).toEqual([]);
});

test('if the preset is available, its own alert rules are used with the chosen temperature', () => {
  // The preset's target is 130, but the steak was cooked to 135. Removal therefore moves to 135,
  // and the formula gives 135 - 20 = 115.
  const cook_settings = {
    target_temp: 130,
    cooking_state_notifications: [
      { notification_category: 1, condition: { internal_temp: { gte: 'expr(remove_temp - 20)' as never } } },
      { notification_category: 0, condition: { internal_temp: { gte: 130 } } },
    ],
  };
  const presetNode = { node_id: 'n', name: 'Steak', data: { results: { cook_settings } } };
  const { data } = getThermometerStartData(steak, { ...food, presetNode });
  expect(data.cooking_state_notifications.map(({ condition }) => condition)).toEqual([
    { internal_temp: { gte: 115 } },
    { internal_temp: { gte: 135 } },
  ]);
});

test.each([
  ['according to its own alert rules', undefined],
  ['according to its preset’s alert rules', { removal: 130, target: 135 }],
])('food with a higher target than last time comes off the heat later, %s', (_, preset) => {
  // Stays undefined in the first case, so that there is no preset node and the record's rules are
  // used.
  const cook_settings = preset && {
    target_temp: preset.target,
    remove_temp: preset.removal,
    cooking_state_notifications: [
      { notification_category: 0, condition: { internal_temp: { gte: preset.removal } } },
    ],
  };
  const presetNode = cook_settings && { node_id: 'n', name: 'Steak', data: { results: { cook_settings } } };
  // The target rises by 30, from 135 to 165. Removal rises equally, from 130 to 160, which keeps
  // the gap of 5.
  const { data } = getThermometerStartData(withTarget(steak, 165), { ...food, presetNode });
  expect(data.target_temp).toBe(165);
  expect(data.cooking_state_notifications.at(-1)?.condition).toEqual({ internal_temp: { gte: 160 } });
});

test('a changed preset keeps its changes each time it is cooked again', () => {
  const cook_settings = {
    target_temp: 135,
    remove_temp: 130,
    rest_time: 300,
    cooking_state_notifications: [
      { notification_category: 0, condition: { internal_temp: { gte: 130 } } },
      { notification_category: 11, timer: 300 },
    ],
  };
  const presetNode = { node_id: 'n', name: 'Steak', data: { results: { cook_settings } } };
  // These values differ from the preset's 135, 130 and 300, so a fallback to the preset would show
  // up in the alerts.
  const chosen = { target_temp: 160, remove_temp: 155, rest_time: 600 };
  let record: CookRecord = { type: 4, data: { ...steak.data, ...chosen } };
  for (const _ of ['next week', 'the week after']) {
    const { data, historyData } = getThermometerStartData(record, { ...food, presetNode });
    expect(data.cooking_state_notifications).toMatchObject([
      { condition: { internal_temp: { gte: 155 } } },
      { timer: 600 },
    ]);
    // The next round starts from this round's output. It fails if `remove_temp` or `rest_time`
    // isn't copied into the new cook, because the preset's 130 and 300 would return.
    record = { type: 4, data: { ...data, ...historyData } as CookRecord['data'] };
  }
});
