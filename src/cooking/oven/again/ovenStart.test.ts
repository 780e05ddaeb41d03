import { expect, test } from 'vitest';
import { getOvenStart } from './ovenStart';

test('an oven cooks by the probe that is chosen now, and hears nothing of that evening', () => {
  const methods = [{ method_id: 'm', cooking_method: 'METHOD_ROAST' as const, target_cavity_temp: 400 }];
  const probe = { target_temp: 165, probe_address: 'old' };
  const data = { session_id: 's1', device_id: 'old', note: 'x', cooking_methods: methods, probe };
  expect(getOvenStart({ type: 2, data }, 'new')).toEqual({
    type: 'MANUAL',
    cooking_methods: methods,
    probe: { target_temp: 165, probe_address: 'new' },
  });
});
