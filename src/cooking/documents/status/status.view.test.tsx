import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookState, DeviceRecord } from '@/state/device/types';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { salmon } from '../samples/salmon';
import { describePlaying, ids, type Playing } from '../testing';
import { useApplianceStatus } from './useApplianceStatus';
import { useDeviceCookingTime } from './useDeviceCookingTime';
import { useGCProbe } from './useGCProbe';

beforeEach(
  () => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: 1e12 }),
);
afterEach(() => void vi.useRealTimers());

const { deviceId, probeAddress } = ids;
const pass = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000));

function start(playing: Playing) {
  const app = startTestStore({ state: describePlaying(playing) });
  return {
    ...app,
    count: (type: string) => app.actions.filter((action) => action.type === type).length,
    report: (device: DeviceRecord) =>
      act(async () => {
        app.dispatch(deviceActionCreators.updateDevice({ deviceId, device }));
        // Views hear of reports with the next frame.
        await new Promise(requestAnimationFrame);
      }),
  };
}

test('the oven’s clock runs on between its reports, and ends at nothing', () => {
  const session = { state_remaining_time: 3601, state_progress_percent: 40 };
  const oven = start({ recipe: salmon, step: 3, appliance: 'oven', state: 'COOKING', session });
  const hook = drawHook(oven, useDeviceCookingTime);
  const { remainingTime, progress, formattedTime, canAdjustTime } = hook.current;
  expect([remainingTime, progress, formattedTime, canAdjustTime]).toEqual([3601, 0.6, '01:00', true]);
  pass(2);
  expect(hook.current.formattedTime).toBe('59:59');
  pass(3600);
  expect(hook.current).toMatchObject({ hasDeviceTime: false, isDeviceCooking: true });
  expect(vi.getTimerCount()).toBe(0);
});

test.each<[string, CookState, string | undefined]>([
  ['a cooker that cooks', { state_remaining_time: 90 }, '01:00'],
  ['one that was stopped', { state_remaining_time: 90, operating_state: OPERATING_STATE.STOP }, '01:30'],
  ['one that doesn’t know yet', { state_remaining_time: 356_400 }, undefined],
  ['one that does nothing', { state_remaining_time: 90, operating_state: 0 }, undefined],
])('half a minute after its report, %s has %o left: %s', (_, cook, text) => {
  const state = { operating_state: OPERATING_STATE.COOKING, time_stamp: 1e9, ...cook };
  const hook = drawHook(
    start({ recipe: braisedBeef, appliance: 'cooker', cook: state }),
    useDeviceCookingTime,
  );
  pass(30);
  expect(hook.current.formattedTime).toBe(text);
});

test.each<[string, DeviceRecord, object]>([
  ['is out of reach', { is_wifi_connected: false }, { statusText: 'Disconnected', icon: 'wifiOff' }],
  ['sears for somebody else', { state: { session_id: 'theirs' } }, { statusText: 'In Use', icon: 'cooker' }],
])('a pan that %s has no time and no switch for the recipe', async (_, news, status) => {
  const cook = {
    cooking_method: COOKING_METHOD.SEAR_SAUTE,
    operating_state: OPERATING_STATE.COOKING,
    session_id: ids.sessionId,
    state_remaining_time: 90,
    time_stamp: 1e9,
  };
  const pan = start({ recipe: braisedBeef, step: 3, appliance: 'cooker', cook });
  const hook = drawHook(pan, () => ({ ...useApplianceStatus(), ...useDeviceCookingTime() }));
  expect(hook.current).toMatchObject({ shouldShowSwitch: true, hasDeviceTime: true });
  await pan.report(news);
  expect(hook.current).toMatchObject({ ...status, shouldShowSwitch: false, hasDeviceTime: false });
});

test('a pan that is told to pause is waited for until it does, refuses or says nothing', async () => {
  const searing = { cooking_method: COOKING_METHOD.SEAR_SAUTE, operating_state: OPERATING_STATE.COOKING };
  const pan = start({ recipe: braisedBeef, step: 3, appliance: 'cooker', cook: searing });
  const hook = drawHook(pan, useApplianceStatus);
  const ask = (name: 'onPause' | 'onResume') => act(() => hook.current[name]());
  const getState = () => [hook.current.isPaused, hook.current.isSwitching];
  ask('onPause');
  expect(getState()).toEqual([false, true]);
  act(() => void pan.dispatch(v2.setError('No')));
  expect(getState()).toEqual([false, false]);

  act(() => void pan.dispatch(v2.clearError()));
  ask('onPause');
  await pan.report({ state: { ...searing, operating_state: OPERATING_STATE.STOP } });
  expect(getState()).toEqual([true, false]);
  ask('onResume');
  pass(9);
  expect(getState()).toEqual([true, true]);
  pass(1);
  expect(getState()).toEqual([true, false]);
  expect([pan.count(v2.pauseCooker.type), pan.count(v2.resumeCooker.type)]).toEqual([2, 1]);
});

const startScan = 'DEVICE_START_SCAN_PROBES';
const stopScan = 'DEVICE_STOP_SCAN_PROBES';

/** Somebody whose oven has a probe beside it. */
function lookForProbes() {
  const oven = start({ recipe: salmon, step: 3, appliance: 'oven' });
  const props = { deviceId, hasProbeInstruction: true, isDeviceConnected: true };
  const hook = drawHook(oven, () => useGCProbe(props));
  const scan = (isOn: boolean, ...scanned_probes: string[]) =>
    oven.report({ scanned_probes, system: { probe_scan_notification: Number(isOn) } });
  return {
    ...oven,
    hook,
    scan,
    turn: (changes: Partial<Parameters<typeof useGCProbe>[0]>) =>
      hook.redraw(() => useGCProbe({ ...props, ...changes })),
    isOffered: () => hook.current.isProbeCardOpen,
  };
}

test('a probe beside the oven is offered once for a step that wants one', async () => {
  const { hook, scan, turn, isOffered, count, getState } = lookForProbes();
  expect(hook.current.isWaitingForProbeScan).toBe(true);
  pass(0.9);
  expect(count(startScan)).toBe(0);
  pass(0.1);
  expect(count(startScan)).toBe(1);
  await scan(true, probeAddress);
  expect([isOffered(), hook.current.isWaitingForProbeScan]).toEqual([true, false]);

  act(hook.current.closeProbeCard);
  await scan(true);
  await scan(true, probeAddress);
  expect(isOffered()).toBe(false);
  turn({ hasProbeInstruction: false });
  turn({ hasProbeInstruction: true });
  expect(isOffered()).toBe(true);
  turn({ isViewingPastStepOrCooking: true });
  expect(isOffered()).toBe(false);

  act(() => hook.current.selectProbe({ address: probeAddress, name: 'Probe 2' }));
  expect(getState().GuidedCookingV2.session?.connectedDevice?.selectedProbe?.address).toBe(probeAddress);
  turn({ hasProbeInstruction: false });
  turn({ hasProbeInstruction: true });
  expect(isOffered()).toBe(false);
});

test('the oven looks for probes until the recipe goes to another one, and again when it has stopped by itself', async () => {
  const { hook, scan, turn, count, getState } = lookForProbes();
  turn({ hasProbeInstruction: false });
  expect(hook.current.isWaitingForProbeScan).toBe(false);
  pass(3);
  expect(count(startScan)).toBe(0);
  turn({ hasProbeInstruction: true });
  pass(1);
  await scan(true, probeAddress);
  await scan(false, probeAddress);
  expect(getState().Device.uniqueDevices[deviceId]?.scanned_probes).toEqual([]);
  pass(1);
  expect([count(startScan), count(stopScan)]).toEqual([2, 0]);
  turn({ deviceId: 'other' });
  expect(count(stopScan)).toBe(1);
});
