/*
 * Runs `useSentCook` against a test store in which a small saga plays the cooker. `send` starts
 * with a cook already sent as command 5 and returns helpers: some dispatch what the cooker would
 * answer or report, others read the dialog's variant, the callbacks and the dispatched actions.
 * Tests differ mainly in which messages arrive, in what order, and with which session id: 77 is
 * the sent cook, 12 another one. The clock is faked, so time limits pass only through `pass`.
 */
import { act, useState } from 'react';
import { put, takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OPERATING_STATE as State, OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { commandResponseKey, commandCenterActionCreators as commands } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { type SentCook, useSentCook } from './useSentCook';

// Only these are faked. `requestAnimationFrame` must stay real, because `report` waits for a frame
// and would hang otherwise.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/**
 * `command` is the id of the command in the store below, and `session_id` is what `isOwnCook`
 * compares with the cooker's report.
 */
const cook = { session_id: 77, cooking_method: 1, cooking_time: 600, command: 5 };
const historyPayload = { type: COOKING_CATEGORY.MANUAL, modelNumber: 'TP21-6-WIFI', data: { state: cook } };

/** Sends a cook to the cooker and follows it until the dialog has closed. */
function send(device: DeviceRecord = { state: { operating_state: State.STANDBY } }) {
  /** The cooker's state when queried, if the phone hasn't received it yet. */
  let unreportedState: CookerState | undefined;
  // The command's data lies under `commandActions.fail.params.values`, because that is where
  // `useCommandData` looks for what to send again.
  const app = startTestStore({
    families: [
      function* cooker() {
        yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
          implementPromiseAction(action, function* () {
            // The news goes into the store before the query is answered, because
            // `cancelWaitingCook` uses both the answer and the store.
            if (unreportedState)
              yield* put(
                deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state: unreportedState } }),
              );
            return app.getState().Device.uniqueDevices.pot;
          }),
        );
      },
    ],
    state: {
      UserClient: { clientId: 'phone' },
      Device: { uniqueDevices: { pot: { device: { device_name: 'Big Pot' }, ...device } } },
      CommandCenter: {
        commandObjs: [
          {
            commandId: 5,
            timestamp: 0,
            waitDuration: 3000,
            commandActions: { fail: { params: { updates: ['cook'], values: [cook] } } },
          },
        ],
      },
    },
  });
  // The callbacks in the order of their calls, so tests also notice a missing or a repeated one.
  const events: string[] = [];
  const hook = renderHook(app, () => {
    const [sent, setSent] = useState<SentCook | undefined>({ checkCommand: 5, historyPayload });
    return useSentCook({
      ...sent,
      deviceId: 'pot',
      onSuccess: () => events.push('begun'),
      onClosed() {
        events.push('closed');
        // Acts like a parent that drops the cook once the dialog has closed. The hook then gets no
        // command and no cook, and resets its own copies.
        setSent(undefined);
      },
    });
  });
  const answer = (commandId: number, outcome: { data?: true; error?: ReturnType<typeof silence> }) =>
    act(() => {
      const requestId = commandResponseKey(commandId, 'pot');
      // The command leaves the store before its response arrives, so a retry depends on the copy
      // that the hook has kept.
      app.dispatch(commands.removeCommandObj(commandId));
      app.dispatch(commands.addDeviceCommandResponse({ requestId, status: { loading: false, ...outcome } }));
    });
  return {
    events,
    answer,
    variant: () => hook.current.variant,
    // The async `act` lets the query in `cancelWaitingCook` finish before the test goes on.
    press: (name: 'handleRetry' | 'handleOnClose' | 'giveUp') => act(async () => hook.current[name]()),
    // Changes nothing in the store yet. The phone learns of this state only when it queries the
    // cooker.
    startUnreported: () => {
      unreportedState = { operating_state: State.COOKING, session_id: 77, operating_error: 0 } as CookerState;
    },
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    // `more` is spread last, so a `state` in it replaces the whole default state, including the
    // session id.
    report: (operating_state: number, more: DeviceRecord = {}, session_id: unknown = 77) =>
      act(async () => {
        const state = { operating_state, session_id: session_id as number };
        app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state, ...more } }));
        await new Promise(requestAnimationFrame);
      }),
    dispatch: app.dispatch,
    sent: () => app.actions.filter(deviceActionCreators.deviceSetBulk.match).map(({ payload }) => payload),
    started: () => app.actions.filter(deviceActionCreators.startCook.match).map(({ payload }) => payload),
    /** Returns the cook's stored record, which remains when the app is closed. */
    getRecord: () => app.getState().Device.recordedData[77],
    history: () => app.actions.filter(historyActionCreators.postHistory.match).map(({ payload }) => payload),
  };
}
/**
 * Stands for a command without a response. In contrast to a cancelled request, it leads to the
 * "noResponse" dialog unless the cooker turns out to have the cook.
 */
const silence = () => Errors.RequestTimedOut().promiseError;

test('a cook enters the history once when Start is pressed on the cooker', async () => {
  const { answer, report, variant, events, history, getRecord } = send();
  const data = { state: cook, session_id: 77, device_id: 'pot', device_name: 'Big Pot' };
  // The record exists before the cooker has answered, so the cook isn't lost if the app is closed
  // while waiting.
  expect(getRecord()).toMatchObject({ startedBy: 'phone', historyData: { ...data, cooking_category: 2 } });
  answer(5, { data: true });
  await report(State.PENDING_COOKING);
  expect(variant()).toBe('setDevice');
  // The lid is off, so the cooker keeps waiting.
  await report(State.PENDING_COOKING, { status: { operating_error: 0, operating_warning: Warning.LID_OFF } });
  expect([variant(), history()]).toEqual(['setDevice', []]);

  // Preheating already counts as started. The following report of cooking must not add a second
  // entry, which holds because the hook drops the cook at the first start.
  await report(State.PREHEATING, { status: { operating_error: 0, operating_warning: 0 } });
  await report(State.COOKING);
  // "begun" comes first because the effect for the start is declared before the one that closes
  // the dialog.
  expect([variant(), events]).toEqual([undefined, ['begun', 'closed']]);
  expect(history()).toEqual([{ ...historyPayload, data }]);
  expect(getRecord()?.isInHistory).toBe(true);
});

test.each<[string, number, number]>([
  ['reports it as done', State.DONE, 77],
  ['is on standby again', State.STANDBY, 0],
])(
  'a cook that ended while the phone slept enters the history, also when the cooker %s',
  async (_, operating_state, session_id) => {
    const { answer, report, variant, events, history } = send();
    answer(5, { data: true });
    await report(State.PENDING_COOKING);
    // The phone never sees the cook running, only the step from waiting to this state. Session id
    // 0 counts as unknown, so the second row still passes as the sent cook.
    await report(operating_state, { state: { operating_state, session_id, state_progress_percent: 100 } });
    expect([variant(), events, history().length]).toEqual([undefined, ['begun', 'closed'], 1]);
  },
);

test("a cook that the cooker didn't receive is sent again unchanged, and still enters the history", async () => {
  const { answer, press, report, variant, events, started, history } = send();
  answer(5, { error: silence() });
  expect(variant()).toBe('noResponse');
  await press('handleRetry');
  // A retry hides the dialog without "closed". Otherwise the parent would drop the cook, and its
  // start would go unnoticed.
  expect([variant(), events]).toEqual([undefined, []]);
  const [again] = started();
  const { command } = (again?.data ?? {}) as typeof cook;
  // The cook names no phone to notify, so the retry notifies all phones.
  const data = { ...cook, command };
  expect(again).toEqual({ deviceId: 'pot', requestId: command, data, notifiesAllPhones: true });
  // The retry has an id of its own, so the old failure under command 5 no longer applies to it.
  expect(command).not.toBe(5);

  answer(command, { error: silence() });
  expect(variant()).toBe('noResponse');
  // The cooker received the cook after all.
  await report(State.PENDING_COOKING);
  // The cooker's report outweighs the failure: the dialog changes from "noResponse" to asking for
  // Start, without another retry.
  expect(variant()).toBe('setDevice');
  await report(State.COOKING);
  expect([events, history().length, started().length]).toEqual([['begun', 'closed'], 1, 1]);
});

test.each([
  ['an earlier cook of this phone is cleared', 'phone', [['set_operation']]],
  ['another phone’s cook isn’t cleared', 'tablet', []],
])('%s before the new one is sent again', async (_, startedBy, expectedSetters) => {
  const { answer, press, report, sent, started, dispatch } = send();
  // Registers the owner of session 12 before the cooker reports it. The retry cancels a waiting
  // cook only if its owner is this phone.
  dispatch(deviceActionCreators.registerRecordedData({ id: '12', data: { startedBy } }));
  await report(State.PENDING_COOKING, {}, 12);
  answer(5, { error: silence() });
  await press('handleRetry');
  expect(sent().map(({ setters }) => setters)).toEqual(expectedSetters);
  // In the first row, the new cook is sent from the callback of the cancellation, even if that
  // failed. In the second row there is no cancellation, and the cook has already been sent.
  act(() => sent()[0]?.callback?.({ success: false } as never));
  expect(started()).toMatchObject([{ data: { session_id: 77 } }]);
});

test('if another cook blocks the sent one, the app stops following the sent one and asks about the other', () => {
  const { answer, variant, events } = send();
  answer(5, { error: Errors.RequestCanceled().promiseError });
  // The dialog stays hidden instead of showing "noResponse", since the command didn't get lost.
  expect([variant(), events]).toEqual([undefined, ['closed']]);
});

test.each([{ data: true as const }, { error: silence() }])(
  'if a cooker was already waiting for Start, the app asks for it when the cooker has the new cook (%j)',
  async (outcome) => {
    const { answer, report, variant } = send({
      state: { operating_state: State.PENDING_COOKING, session_id: 12 },
    });
    // Session 12 isn't the sent cook, and command 5 isn't confirmed yet, so there is nothing to
    // ask for.
    expect(variant()).toBeUndefined();
    // Only the session changes here, not the operating state, so the hook sees no transition. The
    // outcome of the command has to trigger the question, be it a confirmation or an error.
    await report(State.PENDING_COOKING);
    answer(5, outcome);
    expect(variant()).toBe('setDevice');
  },
);

test('the wait ends at once if the cook is already running', async () => {
  const { events, history } = send({ state: { operating_state: State.COOKING, session_id: 77 } });
  // "begun" is missing on purpose: the cook was running before the hook followed it, so the start
  // isn't new. It is still added to the history.
  expect([events, history().length]).toEqual([['closed'], 1]);
});

test("a missing response isn't reported as a failure if the cooker has the cook and waits for Start", async () => {
  const { answer, report, variant } = send();
  await report(State.PENDING_COOKING);
  answer(5, { error: silence() });
  expect(variant()).toBe('setDevice');
});

test('closing the dialog cancels the cook, and a later cook is ignored', async () => {
  const { report, press, variant, events, sent, history } = send();
  await report(State.PENDING_COOKING);
  // The hook stops following the cook at once, while the cancellation first queries the cooker. It
  // goes on with the cook it had when the button was pressed.
  await press('handleOnClose');
  expect(sent()).toMatchObject([{ setters: ['set_operation'], values: [{ action: 3 }] }]);
  await report(State.STANDBY, {}, 0);
  // Session 77 again, but nothing is followed any more, so neither a callback nor a history entry
  // results.
  await report(State.COOKING);
  expect([variant(), events, history()]).toEqual([undefined, ['closed'], []]);
});

test("closing the dialog doesn't cancel a cook if Start was pressed but the phone hasn't received this yet", async () => {
  const { report, press, startUnreported, sent, history } = send();
  await report(State.PENDING_COOKING);
  startUnreported();
  await press('handleOnClose');
  // The query reveals that the cook is running, so no cancellation is sent. The entry is added
  // exactly once, because the hook has already dropped the cook when the start reaches the store.
  expect([sent(), history().length]).toEqual([[], 1]);
});

test("the app doesn't ask to press Start for another phone's cook", async () => {
  const { report, press, variant, pass, answer, events, sent } = send();
  await report(State.PENDING_COOKING, {}, 12);
  expect(variant()).toBeUndefined();
  await report(State.STANDBY, {}, 12);
  answer(5, { data: true });
  // Confirmed but idle for the full 3000 ms, the cook counts as cancelled at the cooker. From here
  // on the hook follows no cook and judges by the session's owner.
  pass(3000);
  expect(events).toEqual(['closed']);
  await report(State.PENDING_COOKING, {}, 12);
  expect(variant()).toBeUndefined();
  // An earlier cook of this phone still asks for Start. If another phone's cook replaces it, closing the dialog doesn't
  // cancel the other phone's cook.
  await report(State.STANDBY, {}, 12);
  // Session 77 was recorded as this phone's when the cook was stored, so the question appears
  // although the cook isn't followed any more.
  await report(State.PENDING_COOKING);
  expect(variant()).toBe('setDevice');
  await report(State.PENDING_COOKING, {}, 12);
  await press('handleOnClose');
  expect([variant(), sent()]).toEqual([undefined, []]);
});

test("another user's cook isn't mistaken for the one that was sent", async () => {
  const { answer, report, events, history } = send();
  await report(State.COOKING, {}, 12);
  answer(5, { error: silence() });
  // The running cook has session 12, so it counts neither as a start nor as proof that the sent
  // cook arrived. Nothing is called or stored in the history.
  expect([events, history()]).toEqual([[], []]);
});

test.each([
  ['was cancelled before the phone received a report of it', true, 3000, ['closed'], undefined],
  ['got no response', false, 25_000, [], 'noResponse'],
])('the wait ends for a cook that %s', (_, isAccepted, ms, expected, variantAfter) => {
  const { answer, pass, variant, events } = send();
  if (isAccepted) answer(5, { data: true });
  // Stops 1 ms before the limit, then passes it, so a limit that is too short fails as well as one
  // that is too long. A confirmation switches from the limit for the response to the shorter one
  // for an idle cooker.
  pass(ms - 1);
  expect([events, variant()]).toEqual([[], undefined]);
  pass(1);
  // Without a response, "closed" isn't called, because the user can still retry from the dialog.
  expect([events, variant()]).toEqual([expected, variantAfter]);
});
