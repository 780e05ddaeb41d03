/*
 * Checks how a cook is completed before it is sent. The first part feeds alert rules of a hub's
 * cook through the completion and compares a short text for each resulting rule, so order,
 * temperature, start condition and step are all covered. A separate test covers the texts of a
 * created alert. The last table checks ovens and cookers, whose cooks are either returned
 * unchanged or rejected because they would never end.
 */
import { describe, expect, test } from 'vitest';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { addMissingAlerts, completeAlertRules } from './addMissingAlerts';

type Rule = CookingStateNotification;

/**
 * Without a temperature the rule has no condition at all, whereas 0 gives it a condition with the
 * temperature 0. Both count as having no temperature, and both cases occur below.
 */
const at = (notification_category: number, gte: number | undefined, more: Partial<Rule> = {}): Rule => ({
  notification_id: `${notification_category}@${gte}`,
  notification_category,
  ...(gte !== undefined && { condition: { internal_temp: { gte } } }),
  ...more,
});
/**
 * Marks the rule that opens the cook. Where a cook has no alerts, the expected 'start 10' comes
 * from the code's own default instead.
 */
const open = { trigger_start: 10 };
/**
 * Has a start condition of its own, which must survive, since only alerts before the rest get
 * theirs moved.
 */
const rest = at(11, undefined, { timer: 300, trigger_start: 6 });
/**
 * Has no category, which makes it the last timer, after which the hub ends the cook.
 */
const closing: Rule = { notification_id: 'closing', timer: 300 };

/** Describes a rule in short: category, temperature or timer, start condition, step. */
const describeRule = ({ notification_category = 'end', condition, timer, trigger_start, step_index }: Rule) =>
  [
    `${notification_category}@${condition?.internal_temp?.gte ?? timer}`,
    trigger_start && `start ${trigger_start}`,
    step_index && `step ${step_index}`,
  ]
    .filter(Boolean)
    .join(' ');

describe('a hub’s cook gets an alert to take the food off the heat', () => {
  const chicken = { target_temp: 165 };
  // The id keeps a cook without usable alerts from getting the usual start condition.
  const guided = { ...chicken, guided_id: 'g' };
  // Each row has a title, a cook and the expected rules in order. Example: with alerts at 115
  // (opening) and a removal at 95, sorting puts 95 first, 115 is dropped because it comes after
  // the removal, and its start condition moves to 95. With two removals at 110 and 150, the later
  // one is the boundary, so 130 stays and 155 goes.
  test.each<[string, Parameters<typeof completeAlertRules>[0], string[]]>([
    [
      'with complete alerts',
      { ...chicken, cooking_state_notifications: [at(1, 100, open), at(0, 160), rest] },
      ['1@100 start 10', '0@160', '11@300 start 6'],
    ],
    ['without any alerts', { ...chicken, remove_temp: 0 }, ['0@165 start 10']],
    ['with a removal temperature below its target', { ...chicken, remove_temp: 160 }, ['0@160 start 10']],
    ['with a removal temperature above its target', { ...chicken, remove_temp: 180 }, ['0@165 start 10']],
    [
      'with only an alert for its rest',
      { ...chicken, cooking_state_notifications: [rest, closing] },
      ['0@165 start 10', '11@300 start 6', 'end@300'],
    ],
    [
      'with only an alert to baste it',
      { ...chicken, cooking_state_notifications: [at(8, 113, open), rest, closing] },
      ['8@113 start 10', '0@165', '11@300 start 6', 'end@300'],
    ],
    [
      'with a removal alert without a temperature',
      { ...chicken, cooking_state_notifications: [at(1, 90, open), at(0, 0)] },
      ['1@90 start 10', '0@165'],
    ],
    [
      'whose first alert is a removal without a temperature',
      { ...chicken, cooking_state_notifications: [at(0, undefined, open), at(1, 90)] },
      ['1@90 start 10', '0@165'],
    ],
    [
      'with a rest without a duration',
      { ...chicken, cooking_state_notifications: [at(0, 160, open), at(11, 165)] },
      ['0@160 start 10'],
    ],
    [
      'whose removal temperature was lowered',
      { ...chicken, cooking_state_notifications: [at(5, 115, open), at(0, 95), rest] },
      ['0@95 start 10', '11@300 start 6'],
    ],
    [
      'with alerts in any order',
      { ...chicken, cooking_state_notifications: [at(0, 160, open), rest, at(8, 140), at(1, 90)] },
      ['1@90 start 10', '8@140', '0@160', '11@300 start 6'],
    ],
    [
      'whose first alert isn’t the first in the list',
      { ...chicken, cooking_state_notifications: [at(0, 160), at(1, 90, open)] },
      ['1@90 start 10', '0@160'],
    ],
    [
      'with two removal alerts',
      { ...chicken, cooking_state_notifications: [at(0, 110, open), at(1, 130), at(0, 150), at(8, 155)] },
      ['0@110 start 10', '1@130', '0@150'],
    ],
    [
      'with two alerts at the same temperature',
      { ...chicken, cooking_state_notifications: [at(0, 165, open), at(8, 165)] },
      ['8@165 start 10', '0@165'],
    ],
    [
      'with an alert after a set time',
      { ...chicken, cooking_state_notifications: [at(1, undefined, { timer: 600, ...open })] },
      ['1@600 start 10', '0@165'],
    ],
    [
      'of a guided recipe',
      { ...guided, cooking_state_notifications: [at(1, 100, { step_index: 3 })] },
      ['1@100 step 3', '0@165 step 3'],
    ],
    [
      'of a recipe whose alert names only its step',
      { ...guided, remove_temp: 160, cooking_state_notifications: [at(0, undefined, { step_index: 4 })] },
      ['0@160 step 4'],
    ],
    ['without a target temperature', { cooking_state_notifications: [closing] }, ['end@300']],
  ])('the alerts are right for a cook %s', (_, cook, rules) => {
    expect(completeAlertRules(cook, undefined).map(describeRule)).toEqual(rules);
  });

  test('the alert has the text of the service, or the recipe’s own text', () => {
    const categories = [{ notification_category: 0, description: 'Take it off', audio_clips: ['remove'] }];
    // Returns only the first rule, which is the removal alert, as these cooks have no other.
    const completeRule = (...ruleList: Rule[]) =>
      completeAlertRules({ ...chicken, cooking_state_notifications: ruleList }, categories)[0];
    expect(completeRule()).toMatchObject({ description: 'Take it off', audio_clips: ['remove'] });
    // Without a temperature this rule can't finish, so it is replaced by a new one at 165. Its
    // description overrides that of the service, while the audio clips, which it lacks, are still
    // filled in.
    const own = at(0, undefined, { description: 'Take the salmon out' });
    expect(completeRule(own)).toMatchObject({ description: 'Take the salmon out', audio_clips: ['remove'] });
  });
});

const probe = { probe_address: 'p', target_temp: 165 };
/**
 * Has no time, so it ends only if a row adds one or a probe decides.
 */
const bake = { cooking_method: 'METHOD_BAKE' };
// The first column tells whether the cook ends. In an oven, a probe with both an address and a
// target is enough for all functions together; otherwise each function needs a time or must be
// toasting or keeping warm. That is why baking twice with one time of 600 is rejected. A time of 0
// counts as none.
test.each<[boolean, string, string, object]>([
  [true, 'TV11', 'baking for a time', { cooking_methods: [{ ...bake, cooking_time: 600 }] }],
  [true, 'TV11', 'baking by a probe', { cooking_methods: [bake, bake], probe }],
  [true, 'TV11', 'toasting', { cooking_methods: [{ cooking_method: 'METHOD_TOAST', shade_level: 2 }] }],
  [true, 'TV11', 'keeping warm', { cooking_methods: [{ cooking_method: 'METHOD_KEEP_WARM' }] }],
  [false, 'TV11', 'baking', { cooking_methods: [bake] }],
  [false, 'TV11', 'baking for 0 minutes', { cooking_methods: [{ ...bake, cooking_time: 0 }] }],
  [
    false,
    'TV11',
    'baking twice, once for a time',
    { cooking_methods: [{ ...bake, cooking_time: 600 }, bake] },
  ],
  [false, 'TV11', 'baking with no probe chosen', { cooking_methods: [bake], probe: { target_temp: 165 } }],
  [
    false,
    'TV11',
    'baking by a probe to no target',
    { cooking_methods: [bake], probe: { probe_address: 'p' } },
  ],
  [true, 'TP21-6-WIFI', 'steaming for a time', { cooking_method: 2, cooking_time: 300 }],
  [true, 'TP21-6-WIFI', 'keeping warm', { cooking_method: 15 }],
  [false, 'TP21-6-WIFI', 'steaming', { cooking_method: 2 }],
  [false, 'TP21-6-WIFI', 'cooking for 0 minutes under pressure', { cooking_method: 0, cooking_time: 0 }],
])('detects whether a cook ever ends: %s, %s %s', (hasEnd, modelNumber, _, cook) => {
  // Passes a copy, so that a field added or changed at the top level would differ from the
  // original in the comparison.
  const withAlerts = addMissingAlerts({ ...cook }, { modelNumber, notificationCategories: undefined });
  expect(withAlerts).toEqual(hasEnd ? cook : undefined);
});
