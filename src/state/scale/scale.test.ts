import { expect, test } from 'vitest';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { scaleActionCreators } from './actions';
import { scaleReducer } from './reducer';

const { updateWeight } = scaleActionCreators;

test('the last reported weight is shown, even if it is 0', () => {
  expect(updateWeight.type).toBe('UPDATE_WEIGHT');
  expect(scaleReducer({ weight: 250 }, updateWeight(0))).toEqual({ weight: 0 });
});

const end = (requestId: number, status: 'fulfilled' | 'rejected') =>
  withMeta(bluetooth.writeSuccess([{ update: 'tare_scale', status }]), { deviceId: 'pot', requestId });
const failure = { code: 1, message: 'Too far away' } as never;

test.each([
  ['confirms that it is zeroed', [end(7, 'fulfilled')], 0],
  ['confirms another command while it is being zeroed', [end(6, 'fulfilled'), updateWeight(130)], 0],
  ['refuses to be zeroed', [end(7, 'rejected')], 125],
  ['can’t be reached to be zeroed', [withMeta(bluetooth.writeFailed(failure), { requestId: 7 })], 125],
  [
    'reports that it is empty before it confirms that it is zeroed',
    [updateWeight(0), updateWeight(40), end(7, 'fulfilled')],
    40,
  ],
  ['confirms that it is zeroed, and is filled again', [end(7, 'fulfilled'), updateWeight(40)], 40],
])('the weight that is shown if a scale %s', (_, actions, weight) => {
  const tare = bluetooth.write({ deviceId: 'pot', updates: ['tare_scale'], values: [1], requestId: 7 });
  const start = [tare, updateWeight(125)].reduce(scaleReducer, { weight: 120 });
  expect(start.weight).toBe(0);
  expect(actions.reduce(scaleReducer, start).weight).toBe(weight);
});
