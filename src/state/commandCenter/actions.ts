import { createAction } from '@reduxjs/toolkit';
import type { CommandObj, CommandStatus } from './types';

/** Returns the key of a command's outcome in the state. */
export function commandResponseKey(requestId: string | number, deviceId: string): string {
  return `${requestId}_${deviceId}`;
}

export const commandCenterActionCreators = {
  addCommandObj: createAction<CommandObj>('ADD_COMMAND_OBJ'),
  /** The payload is the command's id. */
  removeCommandObj: createAction<string | number>('REMOVE_COMMAND_OBJ'),
  resetCommandObjs: createAction('RESET_COMMAND_OBJS'),
  /** `requestId` is the key from `commandResponseKey`, not the request's id. */
  addDeviceCommandResponse: createAction<{ requestId: string; status: CommandStatus }>(
    'COMMAND_CENTER_ADD_DEVICE_COMMAND_RESPONSE',
  ),
};
