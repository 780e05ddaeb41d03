/*
 * Checks when alert rules are sent to a hub, sent again or left alone, by looking at the
 * `writeCommand` actions that the sagas dispatch. Each test starts a store with the sagas under
 * test and, where responses matter, a small saga that plays the hub and accepts or refuses
 * commands. Plain actions such as `hub reports` trigger a step at a chosen moment.
 */
import type { Saga } from 'redux-saga';
import { takeEvery } from 'typed-redux-saga';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createPersistor } from '@/app/store/persistence';
import { Errors } from '@/base/errors';
import { authActionCreators as auth } from '@/state/auth/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { resendMissingRules, storeRulesBeforeStart, writeCommandNotifications } from './alertRuleDelivery';
import { commandRequestPromise } from './commandOutcome';

/** Simulates a hub that accepts every rule. */
function* takeRules() {
  // Answers only written commands. Other requests, such as the start of a cook, stay without a
  // response.
  yield* takeEvery(bluetooth.writeCommand, ({ payload: { deviceId, requestId } }) =>
    commandRequestPromise({ deviceId, requestId, data: {} }),
  );
}

test('each alert rule is sent in its own command, and the first one has the caller’s ID', () => {
  const { actions } = startTestStore({
    families: [
      takeRules,
      () =>
        writeCommandNotifications({
          deviceId: 'hub',
          requestId: 7,
          command: 'set-notification/cooking-state',
          sessionId: 's',
          notifications: [{ notification_id: 'a' }, { notification_id: 'b' }],
        }),
    ],
  });
  // The simulated hub responds at once, so both commands are recorded by the time `startTestStore`
  // returns, and nothing has to be awaited.
  const written = actions.filter(bluetooth.writeCommand.match).map(({ payload }) => payload);
  expect(written).toMatchObject([
    { requestId: 7, values: [{ session_id: 's', notification_id: 'a' }] },
    { requestId: expect.any(Number), values: [{ session_id: 's', notification_id: 'b' }] },
  ]);
  expect(written[1]?.requestId).not.toBe(7);
});

test('if the hub refuses the first alert rule, the others aren’t sent: the caller sends all again', () => {
  function* refuseRules() {
    yield* takeEvery(bluetooth.writeCommand, ({ payload: { deviceId, requestId } }) =>
      commandRequestPromise({ deviceId, requestId, error: Errors.Command.Failed().promiseError }),
    );
  }
  // With a `requestId`, the caller waits for the first outcome. So `sendRules` neither repeats the
  // refused rule nor goes on to `b`, but forgets both.
  const request = {
    deviceId: 'hub',
    requestId: 7,
    command: 'set-notification/cooking-state',
    sessionId: 's',
  };
  const notifications = [{ notification_id: 'a' }, { notification_id: 'b' }];
  const { actions, getState } = startTestStore({
    families: [refuseRules, () => writeCommandNotifications({ ...request, notifications })],
  });
  expect(actions.filter(bluetooth.writeCommand.match)).toHaveLength(1);
  expect(getState().Bluetooth.owedRules).toEqual({});
});

test('an alert rule isn’t dropped while there is no connection, but sent when the hub lists its rules', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const command = 'set-notification/cooking-state';
  // Without a `requestId`, a refusal would be repeated. A failed connection is not a refusal, so
  // the rule is sent once and stays pending.
  const cook = { deviceId: 'hub', command, sessionId: 'stew' };
  const { actions, dispatch } = startTestStore({
    families: [
      function* () {
        yield* takeEvery(bluetooth.writeCommand, ({ payload: { deviceId, requestId } }) =>
          commandRequestPromise({ deviceId, requestId, error: Errors.ConnectionFailed() }),
        );
        yield* takeEvery('hub reports', () => resendMissingRules({ ...cook, presentIds: [] }));
        yield* writeCommandNotifications({ ...cook, notifications: [{ notification_id: 'flip' }] });
      },
    ],
  });
  // Leaves ample time for the pause in `checkArrival`, after which the rule no longer counts as
  // being sent. Before that, `resendMissingRules` would skip it. The count of 1 also shows that
  // nothing is repeated in the meantime.
  await vi.advanceTimersByTimeAsync(60_000);
  const countSent = () => actions.filter(bluetooth.writeCommand.match).length;
  expect(countSent()).toBe(1);
  dispatch({ type: 'hub reports' });
  expect(countSent()).toBe(2);
});

test('if the phone closed the app while rules were being sent, they are sent again, except those that have arrived', async () => {
  // Simulates one start of the app with stored state. `go` follows `persist()`, because in the
  // second launch the worker looks for rules that the first one stored. `flush()` then writes the
  // state before the caller can stop the app.
  const launch = (deliver: Saga) => {
    const app = startTestStore({ families: [takeRules, () => takeEvery('go', deliver)] });
    const persistor = createPersistor(app.store, slices);
    persistor.persist();
    app.dispatch({ type: 'go' });
    persistor.flush();
    return app;
  };
  const cooking_state_notifications = ['flip', 'off', 'rest'].map((notification_id) => ({ notification_id }));
  const start = { session_id: 'roast', cooking_state_notifications };
  // Request 7 gets no response, so all three rules are still unconfirmed when the app stops.
  launch(() => storeRulesBeforeStart({ deviceId: 'hub', requestId: 7 }, start)).stop();

  // The module remembers in memory which rules are being sent. A fresh copy starts with an empty
  // set, as after a real restart, so only the stored rules count.
  vi.resetModules();
  const { resendMissingRules } = await import('./alertRuleDelivery');
  const command = 'set-notification/cooking-state';
  // The hub already has `flip`, so of the three rules only `off` and `rest` remain to be sent.
  const answer = { deviceId: 'hub', command, sessionId: 'roast', presentIds: ['flip'] };
  const { actions } = launch(function* () {
    yield* resendMissingRules(answer);
    // Before these rules have arrived, the hub may list its rules again. They must not be sent twice.
    yield* resendMissingRules(answer);
  });
  const written = actions.filter(bluetooth.writeCommand.match).map(({ payload }) => payload);
  expect(written).toMatchObject([
    { command, values: [{ session_id: 'roast', notification_id: 'off' }] },
    { command, values: [{ session_id: 'roast', notification_id: 'rest' }] },
  ]);
});

test('rules being sent when the user signed out are sent after the next sign-in', async () => {
  const command = 'set-notification/cooking-state';
  const cook = { deviceId: 'hub', command, sessionId: 'stew' };
  const flip = { notification_id: 'flip' };
  const { actions, dispatch } = startTestStore({
    state: { Auth: { user: { user_id: 'ann' } } },
    // Leave out `takeRules`, so that the commands get no response.
    families: [
      function* () {
        yield* takeEvery('cook', () => writeCommandNotifications({ ...cook, notifications: [flip] }));
        yield* takeEvery('hub tells', () => resendMissingRules({ ...cook, presentIds: [] }));
      },
    ],
  });
  const sent = () => actions.filter(bluetooth.writeCommand.match).length;
  dispatch({ type: 'cook' });
  // The first command has no response yet, so the rule still counts as being sent and isn't
  // repeated.
  dispatch({ type: 'hub tells' });
  expect(sent()).toBe(1);
  // Signing out cancels the waiting worker, which removes the mark but keeps the rule pending. If
  // the mark stayed, the rule would be skipped after the next sign-in.
  dispatch(auth.signOutUserSuccess());
  dispatch(auth.setUser({ user_id: 'ann' }));
  dispatch({ type: 'hub tells' });
  expect(sent()).toBe(2);
});
