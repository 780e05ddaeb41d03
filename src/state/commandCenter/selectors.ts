import type { RootState } from '@/state/slices';
import { commandResponseKey } from './actions';
import type { DeviceCommandResponse } from './types';

export interface CommandProps {
  requestId?: string | number;
  deviceId?: string;
}

export const commandObjSelector = (state: RootState) => state.CommandCenter.commandObjs;
export const deviceCommandResponseByIdSelector = (state: RootState) =>
  state.CommandCenter.deviceCommandResponseById;

export function deviceCommandResponseSelector(
  state: RootState,
  { requestId, deviceId }: CommandProps,
): DeviceCommandResponse | undefined {
  if (!requestId || !deviceId) return undefined;
  return deviceCommandResponseByIdSelector(state)[commandResponseKey(requestId, deviceId)];
}
