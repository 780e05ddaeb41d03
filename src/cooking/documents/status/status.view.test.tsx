/*
 * Runs the hooks for an appliance's status, its cooking time and its probe search against a test
 * store. `start` builds the state of a recipe in progress, and each test renders a hook on that
 * store. The tests then move fake time with `pass`, send appliance reports with `report`, or call
 * the hook's own functions, and read `hook.current` afterwards. Counts of dispatched actions show
 * which commands went out.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { salmon } from '../samples/salmon';
import { createPlayingState, ids, type PlayingOptions } from '../testing';
import { useApplianceStatus } from './useApplianceStatus';
import { useDeviceCookingTime } from './useDeviceCookingTime';
import { useGCProbe } from './useGCProbe';

// `requestAnimationFrame` isn't in the list, so it stays real and `report` can wait for a frame.
// The clock starts at 1e12 ms, which is the same moment as the `time_stamp` of 1e9 seconds in the
// cooker tests.
beforeEach(
  () => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: 1e12 }),
);
afterEach(() => void vi.useRealTimers());

const { deviceId, probeAddress } = ids;
/**
 * Timers that fire set React state, so time moves inside `act`. Otherwise the next line could read
 * a result from before the update.
 */
const pass = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000));

function start(playing: PlayingOptions) {
  const app = startTestStore({ state: createPlayingState(playing) });
  return {
    ...app,
    // Counts from the start of the store, so a later expectation includes the earlier actions of
    // the same test.
    count: (type: string) => app.actions.filter((action) => action.type === type).length,
    report: (device: DeviceRecord) =>
      act(async () => {
        app.dispatch(deviceActionCreators.updateDevice({ deviceId, device }));
        // Wait for the next frame, with which the views receive the report.
        await new Promise(requestAnimationFrame);
      }),
  };
}

test('the oven’s time counts down between its reports, and stops at zero', () => {
  // 3601 seconds is one second over an hour, so the text changes from hours and minutes, 01:00, to
  // minutes and seconds, 59:59, when 3599 seconds remain. 40 percent done leaves a progress of 1 -
  // 40 / 100 = 0.6.
  const session = { state_remaining_time: 3601, state_progress_percent: 40 };
  const oven = start({ recipe: salmon, step: 3, appliance: 'oven', state: 'COOKING', session });
  const hook = renderHook(oven, useDeviceCookingTime);
  const { remainingTime, progress, formattedTime, canAdjustTime } = hook.current;
  expect([remainingTime, progress, formattedTime, canAdjustTime]).toEqual([3601, 0.6, '01:00', true]);
  pass(2);
  expect(hook.current.formattedTime).toBe('59:59');
  // 3602 seconds have now passed, one more than the oven reported. The time is gone, but
  // `isDeviceCooking` stays true because it follows the oven's last state and not the countdown.
  pass(3600);
  expect(hook.current).toMatchObject({ hasDeviceTime: false, isDeviceCooking: true });
  // The clock runs only while time remains, so no timer may be left behind.
  expect(vi.getTimerCount()).toBe(0);
});

// A cooking cooker shows 90 - 30 = 60 seconds. A stopped one keeps its 90. 356,400 seconds, or 99
// hours, is over the limit for a valid time and counts as none, and an idle cooker has no time
// whatever it reports.
test.each<[string, CookerState, string | undefined]>([
  ['a cooker that is cooking', { state_remaining_time: 90 }, '01:00'],
  ['a cooker that was stopped', { state_remaining_time: 90, operating_state: OPERATING_STATE.STOP }, '01:30'],
  ['a cooker that doesn’t know its time yet', { state_remaining_time: 356_400 }, undefined],
  ['an idle cooker', { state_remaining_time: 90, operating_state: 0 }, undefined],
])('30 seconds after its report, %s with %o shows the time %s', (_, cook, text) => {
  // `cook` is spread last, so that a case can replace the operating state.
  const state = { operating_state: OPERATING_STATE.COOKING, time_stamp: 1e9, ...cook };
  const hook = renderHook(
    start({ recipe: braisedBeef, appliance: 'cooker', cook: state }),
    useDeviceCookingTime,
  );
  pass(30);
  expect(hook.current.formattedTime).toBe(text);
});

// The second report carries a session id other than the recipe's, which is how a cook of someone
// else is recognised.
test.each<[string, DeviceRecord, object]>([
  ['is offline', { is_wifi_connected: false }, { statusText: 'Disconnected', icon: 'wifiOff' }],
  ['sears for another user', { state: { session_id: 'theirs' } }, { statusText: 'In Use', icon: 'cooker' }],
])('a pan that %s shows no time and no switch in the recipe', async (_, report, status) => {
  const cook = {
    cooking_method: COOKING_METHOD.SEAR_SAUTE,
    operating_state: OPERATING_STATE.COOKING,
    session_id: ids.sessionId,
    state_remaining_time: 90,
    time_stamp: 1e9,
  };
  const pan = start({ recipe: braisedBeef, step: 3, appliance: 'cooker', cook });
  const hook = renderHook(pan, () => ({ ...useApplianceStatus(), ...useDeviceCookingTime() }));
  // Both values must be true first, or the check after the report would prove nothing.
  expect(hook.current).toMatchObject({ shouldShowSwitch: true, hasDeviceTime: true });
  await pan.report(report);
  expect(hook.current).toMatchObject({ ...status, shouldShowSwitch: false, hasDeviceTime: false });
});

test('after a pause command, the switch is busy until the pan pauses, refuses or fails to answer', async () => {
  const searing = { cooking_method: COOKING_METHOD.SEAR_SAUTE, operating_state: OPERATING_STATE.COOKING };
  const pan = start({ recipe: braisedBeef, step: 3, appliance: 'cooker', cook: searing });
  const hook = renderHook(pan, useApplianceStatus);
  // Looks the function up at each press, because every render makes new ones that remember whether
  // the pan was paused at that time.
  const press = (name: 'onPause' | 'onResume') => act(() => hook.current[name]());
  const getState = () => [hook.current.isPaused, hook.current.isSwitching];
  press('onPause');
  expect(getState()).toEqual([false, true]);
  // An error counts as a refusal. It ends the wait at once, while the pan is still not paused.
  act(() => void pan.dispatch(v2.setError('No')));
  expect(getState()).toEqual([false, false]);

  // While an error is stored, the switch is never busy, so it has to go before the next command
  // can be followed.
  act(() => void pan.dispatch(v2.clearError()));
  press('onPause');
  await pan.report({ state: { ...searing, operating_state: OPERATING_STATE.STOP } });
  expect(getState()).toEqual([true, false]);
  press('onResume');
  // The wait for an answer is limited to 10 seconds: after 9 the switch is still busy, and one
  // second later it gives up with the pan still paused.
  pass(9);
  expect(getState()).toEqual([true, true]);
  pass(1);
  expect(getState()).toEqual([true, false]);
  expect([pan.count(v2.pauseCooker.type), pan.count(v2.resumeCooker.type)]).toEqual([2, 1]);
});

const startScan = 'DEVICE_START_SCAN_PROBES';
const stopScan = 'DEVICE_STOP_SCAN_PROBES';

/** Renders the hook for an oven and a step that needs a probe. */
function renderProbeScan() {
  const oven = start({ recipe: salmon, step: 3, appliance: 'oven' });
  const props = { deviceId, hasProbeInstruction: true, isDeviceConnected: true };
  const hook = renderHook(oven, () => useGCProbe(props));
  // The oven reports the probes that it found together with a flag, 1 or 0, for whether it is
  // searching.
  const scan = (isOn: boolean, ...scanned_probes: string[]) =>
    oven.report({ scanned_probes, system: { probe_scan_notification: Number(isOn) } });
  return {
    ...oven,
    hook,
    scan,
    // Changes apply to the first props and not to those of the previous call, so `turn({
    // hasProbeInstruction: true })` also undoes an earlier `isViewingPastStepOrCooking`.
    turn: (changes: Partial<Parameters<typeof useGCProbe>[0]>) =>
      hook.redraw(() => useGCProbe({ ...props, ...changes })),
    isOffered: () => hook.current.isProbeCardOpen,
  };
}

test('a probe near the oven is offered once for each step that needs one', async () => {
  const { hook, scan, turn, isOffered, count, getState } = renderProbeScan();
  expect(hook.current.isWaitingForProbeScan).toBe(true);
  // The search starts 1000 ms after it is needed, so there is none at 900 ms.
  pass(0.9);
  expect(count(startScan)).toBe(0);
  pass(0.1);
  expect(count(startScan)).toBe(1);
  await scan(true, probeAddress);
  expect([isOffered(), hook.current.isWaitingForProbeScan]).toEqual([true, false]);

  // After the user closes the card, a probe that disappears and returns isn't offered again in the
  // same step.
  act(hook.current.closeProbeCard);
  await scan(true);
  await scan(true, probeAddress);
  expect(isOffered()).toBe(false);
  // A step without a probe in between clears the memory of the first offer, so the next step that
  // needs one opens the card again.
  turn({ hasProbeInstruction: false });
  turn({ hasProbeInstruction: true });
  expect(isOffered()).toBe(true);
  turn({ isViewingPastStepOrCooking: true });
  expect(isOffered()).toBe(false);

  act(() => hook.current.selectProbe({ address: probeAddress, name: 'Probe 2' }));
  expect(getState().GuidedCookingV2.session?.connectedDevice?.selectedProbe?.address).toBe(probeAddress);
  // With a probe already chosen, even a new step makes no offer.
  turn({ hasProbeInstruction: false });
  turn({ hasProbeInstruction: true });
  expect(isOffered()).toBe(false);
});

test('an oven searches for probes until another oven is linked, and repeats a search that has ended', async () => {
  const { hook, scan, turn, count, getState } = renderProbeScan();
  // Leaving the step before the delay is over cancels both the planned search and the wait for its
  // result.
  turn({ hasProbeInstruction: false });
  expect(hook.current.isWaitingForProbeScan).toBe(false);
  pass(3);
  expect(count(startScan)).toBe(0);
  turn({ hasProbeInstruction: true });
  pass(1);
  await scan(true, probeAddress);
  // The oven ends its search but still lists the probe. The hook then empties the list itself,
  // since the probe may be gone by the next search.
  await scan(false, probeAddress);
  expect(getState().Device.uniqueDevices[deviceId]?.scanned_probes).toEqual([]);
  pass(1);
  expect([count(startScan), count(stopScan)]).toEqual([2, 0]);
  // The second search was started but not yet confirmed by the oven. It is stopped all the same,
  // because the hook remembers its own start.
  turn({ deviceId: 'other' });
  expect(count(stopScan)).toBe(1);
});
