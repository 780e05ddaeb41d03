import { expect, test } from 'vitest';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { scaleActionCreators } from './actions';
import { scaleReducer } from './reducer';

const { updateWeight } = scaleActionCreators;

test('the scale shows its last weight, also an empty bowl', () => {
  expect(updateWeight.type).toBe('UPDATE_WEIGHT');
  expect(scaleReducer({ weight: 250 }, updateWeight(0))).toEqual({ weight: 0 });
});

const end = (requestId: number, status: 'fulfilled' | 'rejected') =>
  withMeta(bluetooth.writeSuccess([{ update: 'tare_scale', status }]), { deviceId: 'pot', requestId });
const failure = { code: 1, message: 'Too far away' } as never;

test.each([
  ['it is zeroed', [end(7, 'fulfilled')], 0],
  ['something else is written', [end(6, 'fulfilled'), updateWeight(130)], 0],
  ['it refuses', [end(7, 'rejected')], 125],
  ['it is not reached', [withMeta(bluetooth.writeFailed(failure), { requestId: 7 })], 125],
  ['it says that it is empty', [updateWeight(0), updateWeight(40), end(7, 'fulfilled')], 40],
  ['it is zeroed and filled again', [end(7, 'fulfilled'), updateWeight(40)], 40],
])('what the scale still reports while it is being zeroed doesn’t count, until %s', (_, actions, weight) => {
  const tare = bluetooth.write({ deviceId: 'pot', updates: ['tare_scale'], values: [1], requestId: 7 });
  const start = [tare, updateWeight(125)].reduce(scaleReducer, { weight: 120 });
  expect(start.weight).toBe(0);
  expect(actions.reduce(scaleReducer, start).weight).toBe(weight);
});
