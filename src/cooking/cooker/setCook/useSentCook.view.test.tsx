import { act, useState } from 'react';
import { put, takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OPERATING_STATE as State, OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { commandResponseKey, commandCenterActionCreators as commands } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookState, DeviceRecord } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { type SentCook, useSentCook } from './useSentCook';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

const cook = { session_id: 77, cooking_method: 1, cooking_time: 600, command: 5 };
const historyPayload = { type: COOKING_CATEGORY.MANUAL, modelNumber: 'TP21-6-WIFI', data: { state: cook } };

/** A cook has just been sent to the pot. Its owner forgets it as soon as it hears that the dialog has closed. */
function send(device: DeviceRecord = { state: { operating_state: State.STANDBY } }) {
  /** What the pot says when it is asked, if the phone hasn't heard that yet. */
  let news: CookState | undefined;
  const app = startTestStore({
    families: [
      function* cooker() {
        yield* takeEvery(deviceActionCreators.readAppliancePromise, (action) =>
          implementPromiseAction(action, function* () {
            if (news)
              yield* put(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state: news } }));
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
  const told: string[] = [];
  const hook = drawHook(app, () => {
    const [sent, setSent] = useState<SentCook | undefined>({ checkCommand: 5, historyPayload });
    return useSentCook({
      ...sent,
      deviceId: 'pot',
      onSuccess: () => told.push('begun'),
      onClosed() {
        told.push('closed');
        setSent(undefined);
      },
    });
  });
  const answer = (commandId: number, outcome: { data?: true; error?: ReturnType<typeof silence> }) =>
    act(() => {
      const requestId = commandResponseKey(commandId, 'pot');
      app.dispatch(commands.removeCommandObj(commandId));
      app.dispatch(commands.addDeviceCommandResponse({ requestId, status: { loading: false, ...outcome } }));
    });
  return {
    told,
    answer,
    variant: () => hook.current.variant,
    press: (name: 'handleRetry' | 'handleOnClose' | 'giveUp') => act(async () => hook.current[name]()),
    startUnheard: () => {
      news = { operating_state: State.COOKING, session_id: 77, operating_error: 0 } as CookState;
    },
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    report: (operating_state: number, more: DeviceRecord = {}, session_id: unknown = 77) =>
      act(async () => {
        const state = { operating_state, session_id: session_id as number };
        app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state, ...more } }));
        await new Promise(requestAnimationFrame);
      }),
    dispatch: app.dispatch,
    sent: () => app.actions.filter(deviceActionCreators.deviceSetBulk.match).map(({ payload }) => payload),
    started: () => app.actions.filter(deviceActionCreators.startCook.match).map(({ payload }) => payload),
    /** What is there of the cook when the app is closed. */
    kept: () => app.getState().Device.recordedData[77],
    history: () => app.actions.filter(historyActionCreators.postHistory.match).map(({ payload }) => payload),
  };
}
const silence = () => Errors.RequestTimedOut().promiseError;

test('a cook enters the history once, when somebody has started it on the cooker', async () => {
  const { answer, report, variant, told, history, kept } = send();
  const data = { state: cook, session_id: 77, device_id: 'pot', device_name: 'Big Pot' };
  expect(kept()).toMatchObject({ startedBy: 'phone', historyData: { ...data, cooking_category: 2 } });
  answer(5, { data: true });
  await report(State.PENDING_COOKING);
  expect(variant()).toBe('setDevice');
  // The lid is off, so the cooker goes on waiting.
  await report(State.PENDING_COOKING, { status: { operating_error: 0, operating_warning: Warning.LID_OFF } });
  expect([variant(), history()]).toEqual(['setDevice', []]);

  await report(State.PREHEATING, { status: { operating_error: 0, operating_warning: 0 } });
  await report(State.COOKING);
  expect([variant(), told]).toEqual([undefined, ['begun', 'closed']]);
  expect(history()).toEqual([{ ...historyPayload, data }]);
  expect(kept()?.isInHistory).toBe(true);
});

test.each<[string, number, number]>([
  ['says so', State.DONE, 77],
  ['stands by again', State.STANDBY, 0],
])(
  'a cook that was done when the phone woke up is in the history, also when the pot %s',
  async (_, operating_state, session_id) => {
    const { answer, report, variant, told, history } = send();
    answer(5, { data: true });
    await report(State.PENDING_COOKING);
    await report(operating_state, { state: { operating_state, session_id, state_progress_percent: 100 } });
    expect([variant(), told, history().length]).toEqual([undefined, ['begun', 'closed'], 1]);
  },
);

test('a lost cook is sent again as it was, and enters the history all the same', async () => {
  const { answer, press, report, variant, told, started, history } = send();
  answer(5, { error: silence() });
  expect(variant()).toBe('noResponse');
  await press('handleRetry');
  expect([variant(), told]).toEqual([undefined, []]);
  const [again] = started();
  const { command } = (again?.data ?? {}) as typeof cook;
  // It named no phone, and so calls all of them again.
  const data = { ...cook, command };
  expect(again).toEqual({ deviceId: 'pot', requestId: command, data, callsAllPhones: true });
  expect(command).not.toBe(5);

  answer(command, { error: silence() });
  expect(variant()).toBe('noResponse');
  // The cooker heard it after all.
  await report(State.PENDING_COOKING);
  expect(variant()).toBe('setDevice');
  await report(State.COOKING);
  expect([told, history().length, started().length]).toEqual([['begun', 'closed'], 1, 1]);
});

test.each([
  ['an earlier cook of this phone is cleared', 'phone', [['set_operation']]],
  ['somebody else’s cook is left', 'tablet', []],
])('%s before the new one is sent again', async (_, startedBy, orders) => {
  const { answer, press, report, sent, started, dispatch } = send();
  dispatch(deviceActionCreators.registerRecordedData({ id: '12', data: { startedBy } }));
  await report(State.PENDING_COOKING, {}, 12);
  answer(5, { error: silence() });
  await press('handleRetry');
  expect(sent().map(({ setters }) => setters)).toEqual(orders);
  act(() => sent()[0]?.callback?.({ success: false } as never));
  expect(started()).toMatchObject([{ data: { session_id: 77 } }]);
});

test('a cook that another one stands in the way of is forgotten, as the person is asked about that one', () => {
  const { answer, variant, told } = send();
  answer(5, { error: Errors.RequestCanceled().promiseError });
  expect([variant(), told]).toEqual([undefined, ['closed']]);
});

test.each([{ data: true as const }, { error: silence() }])(
  'a cooker that waited already asks for Start again when it has the new cook (%j)',
  async (outcome) => {
    const { answer, report, variant } = send({
      state: { operating_state: State.PENDING_COOKING, session_id: 12 },
    });
    expect(variant()).toBeUndefined();
    await report(State.PENDING_COOKING);
    answer(5, outcome);
    expect(variant()).toBe('setDevice');
  },
);

test('a cook that runs already when its owner hears of it leaves nothing to wait for', async () => {
  const { told, history } = send({ state: { operating_state: State.COOKING, session_id: 77 } });
  expect([told, history().length]).toEqual([['closed'], 1]);
});

test('an answer that got lost is no failure while the cooker waits with the cook', async () => {
  const { answer, report, variant } = send();
  await report(State.PENDING_COOKING);
  answer(5, { error: silence() });
  expect(variant()).toBe('setDevice');
});

test('a person who declines calls the cook off, and what is cooked later is none of its business', async () => {
  const { report, press, variant, told, sent, history } = send();
  await report(State.PENDING_COOKING);
  await press('handleOnClose');
  expect(sent()).toMatchObject([{ setters: ['set_operation'], values: [{ action: 3 }] }]);
  await report(State.STANDBY, {}, 0);
  await report(State.COOKING);
  expect([variant(), told, history()]).toEqual([undefined, ['closed'], []]);
});

test('a person who declines when somebody has pressed Start, and the phone hasn’t heard of it, stops nothing', async () => {
  const { report, press, startUnheard, sent, history } = send();
  await report(State.PENDING_COOKING);
  startUnheard();
  await press('handleOnClose');
  expect([sent(), history().length]).toEqual([[], 1]);
});

test('nobody is asked to press Start for a cook that another phone has sent', async () => {
  const { report, press, variant, pass, answer, told, sent } = send();
  await report(State.PENDING_COOKING, {}, 12);
  expect(variant()).toBeUndefined();
  await report(State.STANDBY, {}, 12);
  answer(5, { data: true });
  pass(3000);
  expect(told).toEqual(['closed']);
  await report(State.PENDING_COOKING, {}, 12);
  expect(variant()).toBeUndefined();
  // One that was sent here before is still called off from here.
  await report(State.STANDBY, {}, 12);
  await report(State.PENDING_COOKING);
  expect(variant()).toBe('setDevice');
  await report(State.PENDING_COOKING, {}, 12);
  await press('handleOnClose');
  expect([variant(), sent()]).toEqual([undefined, []]);
});

test('somebody else’s cook is not taken for the one that was sent', async () => {
  const { answer, report, told, history } = send();
  await report(State.COOKING, {}, 12);
  answer(5, { error: silence() });
  expect([told, history()]).toEqual([[], []]);
});

test.each([
  ['was called off before the phone heard of it', true, 3000, ['closed'], undefined],
  ['was never sent', false, 25_000, [], 'noResponse'],
])('nobody waits for ever for a cook that %s', (_, isTaken, ms, expected, variantAfter) => {
  const { answer, pass, variant, told } = send();
  if (isTaken) answer(5, { data: true });
  pass(ms - 1);
  expect([told, variant()]).toEqual([[], undefined]);
  pass(1);
  expect([told, variant()]).toEqual([expected, variantAfter]);
});
