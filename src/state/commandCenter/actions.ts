import { createAction } from '@reduxjs/toolkit';
import type { CommandObj, CommandStatus } from './types';

/** Under which a command's outcome is kept. */
export function commandResponseKey(requestId: string | number, deviceId: string): string {
  return `${requestId}_${deviceId}`;
}

export const commandCenterActionCreators = {
  addCommandObj: createAction<CommandObj>('ADD_COMMAND_OBJ'),
  /** The payload is the command id itself. */
  removeCommandObj: createAction<string | number>('REMOVE_COMMAND_OBJ'),
  resetCommandObjs: createAction('RESET_COMMAND_OBJS'),
  /** `requestId` is the outcome's key, not the bare request id. */
  addDeviceCommandResponse: createAction<{ requestId: string; status: CommandStatus }>(
    'COMMAND_CENTER_ADD_DEVICE_COMMAND_RESPONSE',
  ),
};
