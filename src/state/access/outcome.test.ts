/*
 * Lets a saga wait for the outcome of request 2 of the hub, sends it actions that it must pass
 * over, and then the one it must take.
 */
import { call, put } from 'typed-redux-saga';
import { expect, test } from 'vitest';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { startTestStore } from '@/testing/testStore';
import { takeOutcome, withMeta } from './outcome';

const error = { code: 'request-failed', message: 'Request failed' };

// The second and third outcomes lack some or all ids. They still count, because only ids that are
// set on both sides are compared.
test.each([
  ['of its own request', withMeta(bluetooth.rebootSuccess(true), { deviceId: 'hub', requestId: 2 }), true],
  ['of its appliance', withMeta(bluetooth.rebootFailed(error), { deviceId: 'hub' }), error],
  ['that names no appliance', bluetooth.rebootSuccess(true), true],
])('ignores the outcomes of other requests and takes the one %s', (_case, own, payload) => {
  const outcomes: unknown[] = [];
  function* waiter() {
    const outcome = yield* call(takeOutcome, bluetooth.rebootSuccess, bluetooth.rebootFailed, {
      deviceId: 'hub',
      requestId: 2,
    });
    outcomes.push(outcome);
    yield* put({ type: 'DONE' });
  }
  const { dispatch } = startTestStore({ families: [waiter] });

  // Each of these fails differently: the first has another appliance, the second another request,
  // and the third is a request rather than an outcome.
  dispatch(withMeta(bluetooth.rebootFailed(error), { deviceId: 'oven', requestId: 2 }));
  dispatch(withMeta(bluetooth.rebootSuccess(true), { deviceId: 'hub', requestId: 1 }));
  dispatch(bluetooth.reboot({ deviceId: 'hub' }));
  expect(outcomes).toEqual([]);
  dispatch(own);
  // Only the success cases carry `true`, so the payload also tells which result to expect.
  expect(outcomes).toEqual([{ succeeded: payload === true, payload }]);
});
