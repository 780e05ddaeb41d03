import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { cookAt, describeSteak, ids, rules } from '@/cooking/thermometer/testing';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { getCookSummary } from '@/state/process/cookEnd';
import { sessionDetailByDeviceIdSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { type CookPeople, rememberCookHistory } from '@/testing/cookHistory';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { useThermometerCookState } from './useThermometerCookState';

const screen = { goBack: vi.fn(), isFocused: () => true };

beforeEach(() => {
  screen.goBack.mockClear();
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] });
});
afterEach(() => void vi.useRealTimers());

/** Views hear of reports once a frame, which the animation library makes of timers. */
const passFrame = () => act(() => vi.advanceTimersByTime(20));

function open(
  kitchen: Parameters<typeof describeSteak>[0],
  people: CookPeople = { starter: 'Ann', joined: [] },
) {
  rememberCookHistory(ids.sessionId, people);
  const app = startTestStore({ state: { ...describeSteak(kitchen), Auth: { user: { user_id: 'Ann' } } } });
  const { updateUniqueProcess } = processActionCreators;
  const report = (process: CookProcess) => {
    app.dispatch(updateUniqueProcess({ sessionId: ids.sessionId, process }));
    passFrame();
  };
  return { ...app, report, view: drawHook(app, () => useThermometerCookState(ids), screen) };
}

const flip = { ...rules.rest, notification_id: 'flip', notification_category: 1, timer: undefined };
const withFlip: CookProcess = {
  ...cookAt('remove', true, { remaining: 900 }),
  cooking_state_notifications: [flip, rules.remove, rules.closing],
};
const flipNow: CookProcess = { triggered_notification: { notification_id: 'flip', is_reminder: 0 } };

test('every view asks to confirm an alert for half a minute after it came, also one that is opened by it', () => {
  const { view, report, ...app } = open({ process: withFlip });
  const second = drawHook(app, () => useThermometerCookState(ids), screen);
  report(flipNow);
  passFrame();
  act(() => vi.advanceTimersByTime(10_000));
  const late = drawHook(app, () => useThermometerCookState(ids), screen);
  const asked = () => [view, second, late].map(({ current }) => current.isTapToContinue);
  expect(asked()).toEqual([true, true, true]);
  act(() => vi.advanceTimersByTime(19_800));
  expect(asked()).toEqual([true, true, true]);
  act(() => vi.advanceTimersByTime(200));
  expect(asked()).toEqual([false, false, false]);
  expect(drawHook(app, () => useThermometerCookState(ids), screen).current.isTapToContinue).toBe(false);
});

test('an alert is asked about when somebody has set the clock back, and once only', () => {
  const { view, report } = open({ process: withFlip });
  const setClock = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  setClock(-10);
  report(flipNow);
  passFrame();
  expect(view.current.isTapToContinue).toBe(true);
  act(() => vi.advanceTimersByTime(30_000));
  expect(view.current.isTapToContinue).toBe(false);
  setClock(20);
  report({ internal_temp: 91 });
  expect(view.current.isTapToContinue).toBe(false);
});

test('confirming an alert settles it in all views, and nothing is asked of the hub', () => {
  const { view, report, getState, actions } = open({ process: withFlip });
  report(flipNow);
  act(() => view.current.handleTapToContinue());
  passFrame();
  expect(view.current.isTapToContinue).toBe(false);
  expect(getState().Process.uniqueProcesses.steak?.confirmedEvent).toBe('flip');
  expect(actions.filter(({ type }) => type.startsWith('DEVICE_'))).toEqual([]);
});

test('food that has cooked on since its hub closed the cook ends with what it has when it comes off the heat', () => {
  const { view } = open({
    detail: { showCookSummary: true, isOnHeat: true, internalTemp: 135 },
    probe: { internal_temp: 177 },
  });
  act(() => view.current.handleTapToContinue());
  passFrame();
  expect([view.current.isFinished, view.current.internalTemp]).toEqual([true, 177]);
});

test('what the user does goes to the hub with the right rule', () => {
  const { view, report, actions } = open({ process: cookAt('remove', false) });
  act(() => view.current.handleStart());
  report(cookAt('rest', false, { triggered: 'remove' }));
  expect([view.current.isTapToContinue, view.current.actionNotificationCategory]).toEqual([true, 0]);
  act(() => view.current.handleTapToContinue());
  const acknowledged = actions.filter(({ type }) => type === 'DEVICE_ACK_COOK_ALERT');
  expect(acknowledged).toMatchObject([
    { payload: { deviceId: 'hub', sessionId: 'steak', alertId: 'remove' } },
    { payload: { deviceId: 'hub', sessionId: 'steak', alertId: 'rest' } },
  ]);
});

test.each([
  ['stands', false, 'Command Failed'],
  ['goes on', true, undefined],
])(
  'a person who confirms an alert without an answer to it, and whose hub %s, reads %s',
  (_, goesOn, text) => {
    toasts.hide();
    const { view, report, actions, dispatch } = open({
      process: cookAt('rest', false, { triggered: 'remove' }),
    });
    act(() => view.current.handleTapToContinue());
    report(cookAt('rest', goesOn, { remaining: goesOn ? 600 : 0, triggered: 'remove' }));
    const sent = actions.find(deviceActionCreators.ackCookAlert.match);
    const requestId = commandResponseKey(sent?.payload.requestId ?? '', ids.deviceId);
    const status = { loading: false, error: Errors.RequestTimedOut().promiseError };
    act(() => void dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status })));
    passFrame();
    expect(toasts.getShown()?.text1).toBe(text);
  },
);

test('the time of a step runs on between the reports', () => {
  const timestamp = Date.now() - 30_000;
  const { view } = open({ process: { ...cookAt('rest', true, { remaining: 600 }), timestamp } });
  expect(view.current.timerInSeconds).toBe(570);
  act(() => vi.advanceTimersByTime(2000));
  expect(view.current.timerInSeconds).toBe(568);
});

test.each([
  { what: 'the time and the air', isDrawn: false },
  { what: 'them on the way to a temperature', state: { remaining: 300 }, isDrawn: false },
  { what: 'the food, too,', changes: { internal_temp: 91 }, isDrawn: true },
  { what: 'an alert, too,', changes: flipNow, isDrawn: true },
])('a report that changes $what draws the cook anew: $isDrawn', ({ state, changes, isDrawn }) => {
  const { report, ...app } = open({ process: cookAt('remove', true, state) });
  const draw = vi.fn(() => useThermometerCookState(ids));
  drawHook(app, draw, screen);
  draw.mockClear();
  report({ timestamp: Date.now() + 1, total_elapsed_time: 61, ambient_temp: 251, ...changes });
  expect(draw.mock.calls.length > 0).toBe(isDrawn);
});

test('a time that the hub tells once more begins anew', () => {
  const { view, report } = open({
    process: { ...cookAt('rest', true, { remaining: 600 }), timestamp: Date.now() },
  });
  act(() => vi.advanceTimersByTime(5000));
  expect(view.current.timerInSeconds).toBe(595);
  report({ timestamp: Date.now() });
  expect(view.current.timerInSeconds).toBe(600);
});

test('a cook that another phone ends has ended unexpectedly, for the people who were there', () => {
  const { view, ...app } = open({ process: withFlip });
  act(() => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: ids.sessionId })));
  expect(view.current.isCookEndedUnexpectedly).toBe(true);
  expect(drawHook(app, () => useThermometerCookState(ids), screen).current.isCookEndedUnexpectedly).toBe(
    false,
  );
});

test('a finished cook is put away with its summary', () => {
  const { view, actions, getState } = open({ detail: { showCookSummary: true } });
  expect(view.current.isFinished).toBe(true);
  act(() => view.current.handleFinish());
  expect(actions).toMatchObject([
    { type: 'PROCESS_REMOVE_PROCESS' },
    { type: 'PROCESS_REMOVE_SESSION_DETAIL' },
  ]);
  expect(getState().Process.sessionDetails).toEqual({});
  expect(screen.goBack).toHaveBeenCalledOnce();
});

test('a cook that could not be ended still has a card for its summary', () => {
  const { view, report, dispatch } = open({ process: withFlip });
  act(() => view.current.handleFinish());
  report(cookAt('closing', true, { remaining: 300, triggered: 'rest' }));
  const session = getCookSummary({ ...ids, process: undefined, removeTemp: 130, restingMinutes: 10, now: 0 });
  act(() => void dispatch(processActionCreators.updateSessionDetail({ ...ids, session })));
  const card = sessionDetailByDeviceIdSelector(getStore().getState(), { subDeviceId: ids.probeAddress });
  expect(card).toMatchObject({ sessionId: ids.sessionId, showCookSummary: true });
});

test.each([
  ['OWNER', false, true],
  ['CONTROL', false, true],
  ['VIEW', false, false],
  ['VIEW', true, true],
])('%s, taking part: %s, may change the cook: %s', (role, isJoined, expected) => {
  const people = { starter: 'Bob', joined: isJoined ? ['Ann'] : [] };
  expect(open({ process: withFlip, hub: { role } }, people).view.current.canControlCook).toBe(expected);
});
