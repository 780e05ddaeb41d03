/*
 * Runs the hook on a test store and checks the state and handlers that views of a cook get.
 * Reports of the hub are simulated by updates of the stored process, followed by one frame in
 * which the views catch up. Hooks rendered on the same store act as several open views of one
 * cook. Time is faked, so confirm windows and countdowns move only when a test advances them or
 * sets the clock.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { createCookAtRule, createSteakState, ids, steakAlertRules } from '@/cooking/thermometer/testing';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { getCookSummary } from '@/state/process/cookEnd';
import { sessionDetailByDeviceIdSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { type CookParticipants, cacheCookHistory } from '@/testing/cookHistory';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { useThermometerCookState } from './useThermometerCookState';

const screen = { goBack: vi.fn(), isFocused: () => true };

beforeEach(() => {
  screen.goBack.mockClear();
  // `Date` is faked together with the timeouts, so that the noted alert times and the timers
  // advance in step.
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] });
});
afterEach(() => void vi.useRealTimers());

/**
 * Advances the time by one frame, since views receive reports once per frame. The animation library uses timers for
 * frames.
 */
const passFrame = () => act(() => vi.advanceTimersByTime(20));

/**
 * Opens a view for the signed-in user Ann, so `people` decides whether the cook is her own.
 * `report` takes only the changed fields, and the other fields of the process stay as they were.
 */
function open(
  kitchen: Parameters<typeof createSteakState>[0],
  people: CookParticipants = { starter: 'Ann', joined: [] },
) {
  cacheCookHistory(ids.sessionId, people);
  const app = startTestStore({ state: { ...createSteakState(kitchen), Auth: { user: { user_id: 'Ann' } } } });
  const { updateUniqueProcess } = processActionCreators;
  const report = (process: CookProcess) => {
    app.dispatch(updateUniqueProcess({ sessionId: ids.sessionId, process }));
    passFrame();
  };
  return { ...app, report, view: renderHook(app, () => useThermometerCookState(ids), screen) };
}

/**
 * The timer has to be cleared explicitly, since the spread would otherwise bring along the 600
 * seconds of the rest rule.
 */
const flip = { ...steakAlertRules.rest, notification_id: 'flip', notification_category: 1, timer: undefined };
/**
 * The hub is already running the next rule, so it doesn't wait for the flip to be confirmed. This
 * is the case in which the confirm window applies.
 */
const withFlip: CookProcess = {
  ...createCookAtRule('remove', true, { remaining: 900 }),
  cooking_state_notifications: [flip, steakAlertRules.remove, steakAlertRules.closing],
};
const flipNow: CookProcess = { triggered_notification: { notification_id: 'flip', is_reminder: 0 } };

test('an alert can be confirmed for 30 seconds in all views, even in those opened later', () => {
  const { view, report, ...app } = open({ process: withFlip });
  const second = renderHook(app, () => useThermometerCookState(ids), screen);
  report(flipNow);
  passFrame();
  act(() => vi.advanceTimersByTime(10_000));
  const lateView = renderHook(app, () => useThermometerCookState(ids), screen);
  const listTapRequests = () => [view, second, lateView].map(({ current }) => current.isTapToContinue);
  expect(listTapRequests()).toEqual([true, true, true]);
  // The steps since the report now add up to 20 + 20 + 10,000 + 19,800 = 29,840 ms. The next 200
  // ms lead to 30,040, which is past the window even if a view noted the alert one frame late.
  act(() => vi.advanceTimersByTime(19_800));
  expect(listTapRequests()).toEqual([true, true, true]);
  act(() => vi.advanceTimersByTime(200));
  expect(listTapRequests()).toEqual([false, false, false]);
  // This view opens more than 30 seconds after the alert was noted, so the alert isn't recent for
  // it and no timer is started.
  expect(renderHook(app, () => useThermometerCookState(ids), screen).current.isTapToContinue).toBe(false);
});

test('an alert can be confirmed after the clock was set back, but only once', () => {
  const { view, report } = open({ process: withFlip });
  const setClock = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  // By the raw clock, the alert would now seem almost ten minutes older than the view and be
  // ignored. Subtracting the clock change from both times prevents that.
  setClock(-10);
  report(flipNow);
  passFrame();
  expect(view.current.isTapToContinue).toBe(true);
  act(() => vi.advanceTimersByTime(30_000));
  expect(view.current.isTapToContinue).toBe(false);
  // The noted time stays as it is while the clock change goes from -10 to +10 minutes. The alert
  // therefore appears 20 minutes earlier than before and no longer equals `overAt`, but it stays
  // closed because it isn't recent.
  setClock(20);
  report({ internal_temp: 91 });
  expect(view.current.isTapToContinue).toBe(false);
});

test('confirming an alert closes it in all views, without a command to the hub', () => {
  const { view, report, getState, actions } = open({ process: withFlip });
  report(flipNow);
  act(() => view.current.handleTapToContinue());
  passFrame();
  expect(view.current.isTapToContinue).toBe(false);
  expect(getState().Process.uniqueProcesses.steak?.confirmedEvent).toBe('flip');
  // Confirmations to the hub have the type `DEVICE_ACK_COOK_ALERT`, so an empty list shows that
  // none was sent.
  expect(actions.filter(({ type }) => type.startsWith('DEVICE_'))).toEqual([]);
});

test('food that was left on the heat ends with the temperature at which it is removed', () => {
  const { view } = open({
    detail: { showCookSummary: true, isOnHeat: true, internalTemp: 135 },
    probe: { internal_temp: 177 },
  });
  // Without a process, the handler writes to the session's details: the food is off the heat, and
  // the measured 177 replaces the stored 135.
  act(() => view.current.handleTapToContinue());
  passFrame();
  expect([view.current.isFinished, view.current.internalTemp]).toEqual([true, 177]);
});

test('a confirmation contains the id of the right rule', () => {
  const { view, report, actions } = open({ process: createCookAtRule('remove', false) });
  act(() => view.current.handleStart());
  // The hub has moved on to the rest rule, but the last raised alert is still `remove`. The second
  // confirmation must name `rest`.
  report(createCookAtRule('rest', false, { triggered: 'remove' }));
  expect([view.current.isTapToContinue, view.current.actionNotificationCategory]).toEqual([true, 0]);
  act(() => view.current.handleTapToContinue());
  const acknowledged = actions.filter(({ type }) => type === 'DEVICE_ACK_COOK_ALERT');
  expect(acknowledged).toMatchObject([
    { payload: { deviceId: 'hub', sessionId: 'steak', alertId: 'remove' } },
    { payload: { deviceId: 'hub', sessionId: 'steak', alertId: 'rest' } },
  ]);
});

test.each([
  ['doesn’t continue', false, 'Command Failed'],
  ['continues', true, undefined],
])('if the hub doesn’t answer a confirmation and its cook %s, the message is %s', (_, isRunning, text) => {
  // Toasts outlive a test case, so one from the previous case could be mistaken for a new one.
  toasts.hide();
  const { view, report, actions, dispatch } = open({
    process: createCookAtRule('rest', false, { triggered: 'remove' }),
  });
  act(() => view.current.handleTapToContinue());
  // The reported rule is the confirmed one in both cases, so only `isRunning` decides whether the
  // later timeout is shown.
  report(createCookAtRule('rest', isRunning, { remaining: isRunning ? 600 : 0, triggered: 'remove' }));
  // The hook creates the request id itself, so the test takes it from the recorded action to
  // address the response.
  const sent = actions.find(deviceActionCreators.ackCookAlert.match);
  const requestId = commandResponseKey(sent?.payload.requestId ?? '', ids.deviceId);
  const status = { loading: false, error: Errors.RequestTimedOut().promiseError };
  act(() => void dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status })));
  passFrame();
  expect(toasts.getShown()?.text1).toBe(text);
});

test('the time of a step continues between reports', () => {
  // The report is already 30 seconds old when the view opens, so 600 - 30 = 570 seconds are left.
  const timestamp = Date.now() - 30_000;
  const { view } = open({ process: { ...createCookAtRule('rest', true, { remaining: 600 }), timestamp } });
  expect(view.current.timerInSeconds).toBe(570);
  act(() => vi.advanceTimersByTime(2000));
  expect(view.current.timerInSeconds).toBe(568);
});

test.each([
  { what: 'only the time and the air temperature', isRendered: false },
  {
    what: 'only these during a step with a target temperature',
    state: { remaining: 300 },
    isRendered: false,
  },
  { what: 'also the food’s temperature', changes: { internal_temp: 91 }, isRendered: true },
  { what: 'also the active alert', changes: flipNow, isRendered: true },
])('a report that changes $what renders the cook again: $isDrawn', ({ state, changes, isRendered }) => {
  const { report, ...app } = open({ process: createCookAtRule('remove', true, state) });
  const renderCookState = vi.fn(() => useThermometerCookState(ids));
  renderHook(app, renderCookState, screen);
  // Forgets the first renders, so that only those caused by the report count.
  renderCookState.mockClear();
  report({ timestamp: Date.now() + 1, total_elapsed_time: 61, ambient_temp: 251, ...changes });
  expect(renderCookState.mock.calls.length > 0).toBe(isRendered);
});

test('a countdown restarts when the hub reports the same time again', () => {
  const { view, report } = open({
    process: { ...createCookAtRule('rest', true, { remaining: 600 }), timestamp: Date.now() },
  });
  act(() => vi.advanceTimersByTime(5000));
  expect(view.current.timerInSeconds).toBe(595);
  // The stored process still says 600 seconds, and only the timestamp is new. It has to reach the
  // view, or the countdown would go on from 595.
  report({ timestamp: Date.now() });
  expect(view.current.timerInSeconds).toBe(600);
});

test('if another phone ends a cook, open views show that it ended unexpectedly', () => {
  const { view, ...app } = open({ process: withFlip });
  act(() => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: ids.sessionId })));
  // The open view has seen the process, so its removal counts as unexpected. The view rendered
  // below has never seen it.
  expect(view.current.isCookEndedUnexpectedly).toBe(true);
  expect(renderHook(app, () => useThermometerCookState(ids), screen).current.isCookEndedUnexpectedly).toBe(
    false,
  );
});

test('finishing a finished cook also removes its summary', () => {
  const { view, actions, getState } = open({ detail: { showCookSummary: true } });
  expect(view.current.isFinished).toBe(true);
  act(() => view.current.handleFinish());
  // The lengths of the arrays are compared too, so no other action may be dispatched.
  expect(actions).toMatchObject([
    { type: 'PROCESS_REMOVE_PROCESS' },
    { type: 'PROCESS_REMOVE_SESSION_DETAIL' },
  ]);
  expect(getState().Process.sessionDetails).toEqual({});
  expect(screen.goBack).toHaveBeenCalledOnce();
});

test('a cook that could not be ended still has a card with its summary', () => {
  const { view, report, dispatch } = open({ process: withFlip });
  // The cook is still running, so this only asks the hub to end it and keeps the session's
  // details. The report below shows that the hub carries on.
  act(() => view.current.handleFinish());
  report(createCookAtRule('closing', true, { remaining: 300, triggered: 'rest' }));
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
])('role %s, has joined: %s, may change the cook: %s', (role, isJoined, expected) => {
  // Bob started the cook, so Ann's control comes from her role or from having joined.
  const people = { starter: 'Bob', joined: isJoined ? ['Ann'] : [] };
  expect(open({ process: withFlip, hub: { role } }, people).view.current.canControlCook).toBe(expected);
});
