import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { commandCenterActionCreators as actions, commandResponseKey } from './actions';
import { commandObjSelector, deviceCommandResponseSelector } from './selectors';
import type { CommandStatus } from './types';

test('action types don’t change', () => {
  expect(Object.entries(actions).map(([name, { type }]) => [name, type])).toEqual([
    ['addCommandObj', 'ADD_COMMAND_OBJ'],
    ['removeCommandObj', 'REMOVE_COMMAND_OBJ'],
    ['resetCommandObjs', 'RESET_COMMAND_OBJS'],
    ['addDeviceCommandResponse', 'COMMAND_CENTER_ADD_DEVICE_COMMAND_RESPONSE'],
  ]);
});

test('removes a pending command by its id, which may be in `commandId` or `command_id`', () => {
  const { dispatch, getState } = startTestStore();
  const wait = { timestamp: 0, waitDuration: 3000 };
  const otherCommand = { ...wait, commandId: 7, command_id: 5 };
  for (const command of [{ ...wait, commandId: 5 }, { ...wait, command_id: 5 }, otherCommand]) {
    dispatch(actions.addCommandObj(command));
  }
  dispatch(actions.removeCommandObj(5));
  expect(commandObjSelector(getState())).toEqual([otherCommand]);
});

test('keeps only the latest outcome of a command for each appliance', () => {
  const { dispatch, getState } = startTestStore();
  const answer = (deviceId: string, status: { loading: boolean; data?: unknown }) =>
    dispatch(actions.addDeviceCommandResponse({ requestId: commandResponseKey('12', deviceId), status }));
  answer('hub', { loading: true });
  answer('oven', { loading: true });
  answer('hub', { loading: false, data: true });
  answer('', { loading: true });

  const outcome = (requestId?: string, deviceId?: string) =>
    deviceCommandResponseSelector(getState(), { requestId, deviceId });
  expect(outcome('12', 'hub')).toEqual({ requestId: '12_hub', loading: false, data: true });
  expect(outcome('12', 'oven')).toEqual({ requestId: '12_oven', loading: true });
  expect(outcome('12', '')).toBeUndefined();
  expect(outcome()).toBeUndefined();
});

test('after thousands of commands, keeps the latest outcomes and the commands that are still running', () => {
  const { dispatch, getState } = startTestStore();
  const record = (id: number, loading: boolean) =>
    dispatch(
      actions.addDeviceCommandResponse({ requestId: commandResponseKey(id, 'hub'), status: { loading } }),
    );
  record(1, true);
  for (let id = 2; id <= 5000; id += 1) record(id, false);
  const findResponse = (requestId: number) =>
    deviceCommandResponseSelector(getState(), { requestId, deviceId: 'hub' });
  expect([1, 2, 4950].map((id) => findResponse(id)?.loading)).toEqual([true, undefined, false]);
});

test('returns a command’s outcome even if many other commands never end', () => {
  const { dispatch, getState } = startTestStore();
  const record = (id: number, status: CommandStatus) =>
    dispatch(actions.addDeviceCommandResponse({ requestId: commandResponseKey(id, 'hub'), status }));
  for (let id = 1; id <= 500; id += 1) record(id, { loading: true });
  const error = { code: 'request-timed-out', message: 'No answer' };
  record(1, { loading: false, error });
  expect(deviceCommandResponseSelector(getState(), { requestId: 1, deviceId: 'hub' })?.error).toBe(error);
});
