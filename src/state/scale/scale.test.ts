import { expect, test } from 'vitest';
import { scaleActionCreators } from './actions';
import { scaleReducer } from './reducer';

test('the scale shows its last weight, also an empty bowl', () => {
  const updateWeight = scaleActionCreators.updateWeight(0);
  expect(updateWeight.type).toBe('UPDATE_WEIGHT');
  expect(scaleReducer({ weight: 250 }, updateWeight)).toEqual({ weight: 0 });
});
