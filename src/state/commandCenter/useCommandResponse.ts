import { useAppSelector } from '@/state/access/hooks';
import { type CommandProps, deviceCommandResponseSelector } from './selectors';
import type { DeviceCommandResponse } from './types';

const NOTHING_YET: Partial<DeviceCommandResponse> = {};

/** The state of a command that a screen sent, to watch its `loading`, `data` and `error`. */
export function useCommandResponse(command: CommandProps): Partial<DeviceCommandResponse> {
  return useAppSelector((state) => deviceCommandResponseSelector(state, command)) ?? NOTHING_YET;
}
