import {
  type Appliance,
  answerCodes,
  type CommandAnswer,
  CommandFailure,
  checkFields,
  type Fields,
} from '../appliance.ts';

export interface BrokerMessage {
  topic: string;
  body: Fields;
}

/** Topics and message formats of a kind of appliance. */
export interface Dialect {
  /** Whether the topics contain the owner's identity. Without an owner, such an appliance can't send anything. */
  needsOwner: boolean;
  state(appliance: Appliance, isWhole: boolean): BrokerMessage[];
  event(appliance: Appliance, name: string, data: Fields): BrokerMessage[];
  firmware(appliance: Appliance, progress: { percent: number; status?: number }): BrokerMessage[];
  /** Handles a message to the appliance. `publish` is called with each answer, at once or later. */
  handleMessage(
    appliance: Appliance,
    topic: string,
    body: Fields,
    publish: (message: BrokerMessage) => void,
  ): void;
}

const envelopeShape = {
  version: ['1.0.0'],
  env: ['dev', 'beta', 'prod'],
  time_stamp: 'number',
  client_id: 'text?',
  response_topic: 'text',
  data: 'record',
} as const;

interface EnvelopedCommand {
  /** First level of the topic: "tvl-v2" or "tvl-v3". */
  root: string;
  command: string;
  body: Fields;
  requestIdKind: 'number' | 'text';
}

function checkEnvelope(body: Fields, requestIdKind: 'number' | 'text'): Fields {
  if (body.version !== '1.0.0') throw new CommandFailure('Unknown version', answerCodes.incompatible);
  if (!envelopeShape.env.includes(body.env as never)) {
    throw new CommandFailure('Unknown environment', answerCodes.wrongEnvironment);
  }
  return checkFields(body, { ...envelopeShape, request_id: requestIdKind }, 'envelope').data as Fields;
}

/**
 * Runs a command that came in an envelope: a message that also contains a version, a request id and the topic for the
 * answer.
 */
export function runEnvelopedCommand(
  appliance: Appliance,
  { root, command, body, requestIdKind }: EnvelopedCommand,
  publish: (message: BrokerMessage) => void,
) {
  const topic = `${root}/cmd/app/${topicKey(appliance)}/res/${body.request_id}`;
  // Ignore commands that ask for an answer on another topic: the appliance may only publish on its own topics.
  if (body.response_topic !== topic) return;
  // `data` is undefined for commands that return nothing.
  const answer = ({ code, message, data }: CommandAnswer) =>
    publish({
      topic,
      body: {
        status: message ? { code, message } : { code },
        request_id: body.request_id,
        data,
        time_stamp: appliance.now(),
      },
    });
  try {
    appliance.take(command, checkEnvelope(body, requestIdKind), answer);
  } catch (error) {
    if (!(error instanceof CommandFailure)) throw error;
    answer({ code: error.code, message: error.message });
  }
}

export const topicKey = ({ owner, id }: Appliance) => `${owner.cognito_id}~${id}`;
