/*
 * Checks how a stored cook becomes the payload of a new one: which fields survive, and how the
 * removal and transition temperatures follow a changed target.
 */
import { expect, test } from 'vitest';
import { getRepeatedCookPayload, withProbeTarget } from './ovenStart';

test('a repeated cook uses the newly chosen probe, and no other data of the earlier cook', () => {
  const methods = [{ method_id: 'm', cooking_method: 'METHOD_ROAST' as const, target_cavity_temp: 400 }];
  const probe = { target_temp: 165, probe_address: 'old' };
  const data = { session_id: 's1', device_id: 'old', note: 'x', cooking_methods: methods, probe };
  // toEqual also fails on extra fields, which proves that session_id, device_id and note are
  // dropped. With no stored removal temperature, the target of 165 is used.
  expect(getRepeatedCookPayload({ type: 2, data }, 'new')).toEqual({
    type: 'MANUAL',
    cooking_methods: methods,
    probe: { target_temp: 165, remove_temp: 165, probe_address: 'new' },
  });
});

// Last row: 160 is 5 below the stored target of 165, so a new target of 150 gives 145, and the
// first method then ends at 125. A stored 0 counts as no offset.
test.each([
  ['at its target', {}, 165, 165],
  ['at its target, which is stored as 0,', { remove_temp: 0 }, 165, 165],
  ['at its target, which has changed since,', { remove_temp: 0 }, 150, 150],
  ['five degrees below its target, which has changed since,', { remove_temp: 160 }, 150, 145],
])(
  'food that came off the heat %s does so again in a repeated cook',
  (_, storedProbe, target, remove_temp) => {
    const roast = { cooking_method: 'METHOD_ROAST' as const };
    const broil = { cooking_method: 'METHOD_BROIL' as const };
    const probe = { target_temp: 165, probe_address: 'p', ...storedProbe };
    const cook = withProbeTarget({ type: 2, data: { probe, cooking_methods: [roast, broil] } }, target);
    expect(getRepeatedCookPayload(cook, 'p')).toMatchObject({
      probe: { target_temp: target, remove_temp },
      // The first cooking function needs a temperature at which it ends. The stored cook contained none.
      cooking_methods: [{ ...roast, transition_temp: remove_temp - 20 }, broil],
    });
  },
);
