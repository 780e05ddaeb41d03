import type { PromiseError } from '@/base/errors';

type CommandId = string | number;

/** How a pending command ended. */
interface CommandResult {
  success: boolean;
  waitDuration: number;
  commandId: CommandId;
  deviceId: string;
  message: string;
}

/**
 * A cooker's command that waits for the cooker to report it as done. Its senders name its ids in two ways.
 * It counts as failed `waitDuration` ms after `timestamp`, whether or not anything was reported until then.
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
  /** What to do when the command fails: the settings to restore. */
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

/** The latest outcome of a command. */
export interface DeviceCommandResponse extends CommandStatus {
  /** The entry's whole key: see `commandResponseKey`. */
  requestId: string;
}

export interface CommandCenterSliceState {
  commandObjs: CommandObj[];
  deviceCommandResponseById: Record<string, DeviceCommandResponse>;
  /** When `commandObjs` last changed, in ms. */
  lastUpdated: number;
}
