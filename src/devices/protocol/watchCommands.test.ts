import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators as commands } from '@/state/commandCenter/actions';
import { commandObjSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { startTestStore } from '@/testing/testStore';
import { watchCommands } from './watchCommands';

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

function startWatching() {
  const { dispatch } = startTestStore({
    state: { Device: { uniqueDevices: { cooker: { device_id: 'cooker' } } } },
  });
  onTestFinished(watchCommands(getStore()));
  const report = (device: DeviceRecord) =>
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device }));
  return { dispatch, report };
}

test('a command ends at its time limit, even if no appliance sends a report', () => {
  const { dispatch, report } = startWatching();
  const callback = vi.fn();
  const pending = { deviceId: 'cooker', timestamp: 0, callback };
  dispatch(commands.addCommandObj({ ...pending, commandId: 1, waitDuration: 9000 }));
  dispatch(commands.addCommandObj({ ...pending, commandId: 2, waitDuration: 3000 }));
  dispatch(commands.addCommandObj({ ...pending, commandId: 3, waitDuration: 5000 }));

  vi.advanceTimersByTime(2999);
  expect(callback).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(callback).toHaveBeenLastCalledWith({
    success: false,
    waitDuration: 3000,
    commandId: 2,
    deviceId: 'cooker',
    message: 'More than the specified 3000 ms have passed, but the unit has not responded.',
  });

  vi.advanceTimersByTime(1000);
  report({ last_command: { id: 3, status: 0 } });
  report({ last_command: { id: 3, status: 0 }, state: { cooking_time: 60 } });
  expect(callback).toHaveBeenLastCalledWith({
    success: true,
    waitDuration: 5000,
    commandId: 3,
    deviceId: 'cooker',
    message: 'CommandId of 3 was resolved in 4000 ms.',
  });

  dispatch(commands.addCommandObj({ ...pending, commandId: 4, waitDuration: 5000 }));
  report({ last_command: { id: 4, status: 5 } });
  expect(callback).toHaveBeenLastCalledWith(expect.objectContaining({ commandId: 4, success: false }));

  vi.advanceTimersByTime(5000);
  expect(callback.mock.calls.map(([{ commandId }]) => commandId)).toEqual([2, 3, 4, 1]);
  expect(commandObjSelector(getStore().getState())).toEqual([]);
  expect(vi.getTimerCount()).toBe(0);
});

test("a command still ends in time if the phone's clock is set back by an hour", () => {
  const { dispatch } = startWatching();
  const callback = vi.fn();
  const pending = { deviceId: 'cooker', timestamp: Date.now(), waitDuration: 3000, callback };
  dispatch(commands.addCommandObj({ ...pending, commandId: 1 }));
  vi.setSystemTime(Date.now() - 3600_000);
  vi.advanceTimersByTime(3000);
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ success: false }));
});

test("a command still waits for its response if the phone's clock is corrected slightly", () => {
  const { dispatch } = startWatching();
  const callback = vi.fn();
  const pending = { deviceId: 'cooker', timestamp: Date.now(), waitDuration: 3000, callback };
  vi.setSystemTime(Date.now() - 50);
  dispatch(commands.addCommandObj({ ...pending, commandId: 1 }));
  vi.advanceTimersByTime(2900);
  expect(callback).not.toHaveBeenCalled();
  vi.advanceTimersByTime(150);
  expect(callback).toHaveBeenCalledOnce();
});
