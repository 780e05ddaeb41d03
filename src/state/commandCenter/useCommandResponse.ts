import { useAppSelector } from '@/state/access/hooks';
import { type CommandProps, deviceCommandResponseSelector } from './selectors';
import type { DeviceCommandResponse } from './types';

const NOTHING_YET: Partial<DeviceCommandResponse> = {};

/**
 * Returns the state of a command that a screen has sent: `loading`, `data` and `error`. Empty until the command is
 * recorded.
 */
export function useCommandResponse(command: CommandProps): Partial<DeviceCommandResponse> {
  return useAppSelector((state) => deviceCommandResponseSelector(state, command)) ?? NOTHING_YET;
}
