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
  /** A caller that doesn't wait for the answer gives none. */
  requestId?: RequestId;
  cognitoId?: string;
  clientId: string;
}

/** What hubs and ovens take; they answer on the response topic. */
export interface CloudCommandEnvelope extends Fields {
  version: '1.0.0';
  env: string;
  /** In ms. */
  time_stamp: number;
  request_id: RequestId;
  client_id: string;
  response_topic: string;
  data: Fields;
}

/** Without an identity the command would go out on a topic that nobody hears. */
function requireIdentity(cognitoId: string | undefined): string {
  if (!cognitoId) throw Errors.Unauthenticated();
  return cognitoId;
}

/** The ids of commands: one that is sent again keeps its own. */
const drawnIds = new WeakMap<object, number>();

function getCommandId(value: Fields): unknown {
  if (value.command) return value.command;
  const id = drawnIds.get(value) ?? getRequestId('v1');
  drawnIds.set(value, id);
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

/** The topic and the body of one publication. */
export function processWifiSendData(command: Command): Publication {
  if (command.version === 'v1') return processV1WifiSendData(command);
  return command.version === 'v2' ? processV2WifiSendData(command) : processV3WifiSendData(command);
}
