import type { PromiseError } from '@/base/errors';

type CommandId = string | number;

interface CommandResult {
  success: boolean;
  waitDuration: number;
  commandId: CommandId;
  deviceId: string;
  message: string;
}

/**
 * A cooker's command, pending until the cooker reports that it has executed it. Without such a report, the command
 * fails `waitDuration` ms after `timestamp`. The ids may have either of two spellings.
 */
export interface CommandObj {
  deviceId?: string;
  device_id?: string;
  commandId?: CommandId;
  command_id?: CommandId;
  timestamp: number;
  waitDuration: number;
  /** Called once. */
  callback?: (result: CommandResult) => void;
  /** What to do when the command ends. `fail` contains the settings to restore if the command fails. */
  commandActions?: { fail?: { params: { updates: string[]; values: unknown[] } }; [action: string]: unknown };
}

export interface CommandStatus {
  loading: boolean;
  data?: unknown;
  error?: PromiseError | null;
  /** The command's name. */
  action?: string;
  protocolVersion?: 'v1' | 'v2' | 'v3';
  protocolType?: 'wifi' | 'bluetooth';
}

export interface DeviceCommandResponse extends CommandStatus {
  /** The key from `commandResponseKey`, not the request's id. */
  requestId: string;
}

export interface CommandCenterSliceState {
  commandObjs: CommandObj[];
  deviceCommandResponseById: Record<string, DeviceCommandResponse>;
  /** When `commandObjs` last changed, in ms. */
  lastUpdated: number;
}
