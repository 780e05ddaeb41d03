import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { getRequestId } from '../requestId';
import type { Fields, ProtocolVersion, RequestId } from '../types';

interface Publication {
  topic: string;
  payload: Fields;
}

interface CookerCommand {
  update: string;
  value: unknown;
  cognitoId?: string;
  isDeviceSharingSupported?: boolean;
}

interface EnvelopeCommand {
  command: string;
  data?: Fields;
  /** Undefined if the caller doesn't wait for the response. */
  requestId?: RequestId;
  cognitoId?: string;
  clientId: string;
}

/** Format of commands for hubs and ovens, which respond on `response_topic`. */
export interface CloudCommandEnvelope extends Fields {
  version: '1.0.0';
  env: string;
  /** Time of the command in ms. */
  time_stamp: number;
  request_id: RequestId;
  client_id: string;
  response_topic: string;
  data: Fields;
}

/**
 * Returns the user's identity for the command's topic. Throws if there is none, because no appliance would receive the
 * command.
 */
function requireIdentity(cognitoId: string | undefined): string {
  if (!cognitoId) throw Errors.Unauthenticated();
  return cognitoId;
}

/** IDs of the commands that were already sent. A command that is sent again keeps its ID. */
const commandIds = new WeakMap<object, number>();

function getCommandId(value: Fields): unknown {
  if (value.command) return value.command;
  const id = commandIds.get(value) ?? getRequestId('v1');
  commandIds.set(value, id);
  return id;
}

interface ForDevice<Command> {
  deviceId: string;
  payload: Command;
}

export function processV1WifiSendData({ deviceId, payload }: ForDevice<CookerCommand>): Publication {
  const { update, value, cognitoId, isDeviceSharingSupported } = payload;
  if (!isRecord(value)) throw Errors.App.InvalidInput();
  const topic = `${deviceId}/cmd/${update}`;
  return {
    topic: isDeviceSharingSupported ? `${topic}/${requireIdentity(cognitoId)}` : topic,
    payload: { ...value, command: getCommandId(value) },
  };
}

const enveloped =
  (version: 'v2' | 'v3', commandTopic: (owner: string, command: string) => string) =>
  ({ deviceId, payload }: ForDevice<EnvelopeCommand>): Publication => {
    const { command, data = {}, requestId = getRequestId(version), cognitoId, clientId } = payload;
    const owner = `${requireIdentity(cognitoId)}~${deviceId}`;
    const envelope: CloudCommandEnvelope = {
      version: '1.0.0',
      env: config.ENV.toLowerCase(),
      time_stamp: Date.now(),
      request_id: requestId,
      client_id: clientId,
      response_topic: `tvl-${version}/cmd/app/${owner}/res/${requestId}`,
      data,
    };
    return { topic: commandTopic(owner, command), payload: envelope };
  };

export const processV2WifiSendData = enveloped(
  'v2',
  (owner, command) => `tvl-v2/cmd/thermometer/${owner}/req/${command}`,
);
export const processV3WifiSendData = enveloped(
  'v3',
  (owner, command) => `tvl-v3/cmd/oven/${owner}/${command}`,
);

type Command =
  | (ForDevice<CookerCommand> & { version: 'v1' })
  | (ForDevice<EnvelopeCommand> & { version: Exclude<ProtocolVersion, 'v1'> });

/** Returns the topic and the body of a command's message. */
export function processWifiSendData(command: Command): Publication {
  if (command.version === 'v1') return processV1WifiSendData(command);
  return command.version === 'v2' ? processV2WifiSendData(command) : processV3WifiSendData(command);
}
