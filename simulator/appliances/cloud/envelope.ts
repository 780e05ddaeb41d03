import {
  type Answer,
  type Appliance,
  answerCodes,
  CommandFailure,
  checkFields,
  type Fields,
} from '../appliance.ts';

export interface Message {
  topic: string;
  body: Fields;
}

/** How a kind of appliance speaks over the cloud. */
export interface Dialect {
  /** Its topics lie under its owner's identity, so nobody's appliance has nothing to say. */
  needsOwner: boolean;
  state(appliance: Appliance, isWhole: boolean): Message[];
  event(appliance: Appliance, name: string, data: Fields): Message[];
  firmware(appliance: Appliance, progress: { percent: number; status?: number }): Message[];
  /** What a message to the appliance makes it publish, at once or later. */
  hear(appliance: Appliance, topic: string, body: Fields, publish: (message: Message) => void): void;
}

const envelopeShape = {
  version: ['1.0.0'],
  env: ['dev', 'beta', 'prod'],
  time_stamp: 'number',
  client_id: 'text?',
  response_topic: 'text',
  data: 'record',
} as const;

interface Letter {
  /** "tvl-v2" or "tvl-v3". */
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

/** Hands an enveloped command to the appliance and sends its answer where the envelope says. */
export function takeLetter(
  appliance: Appliance,
  { root, command, body, requestIdKind }: Letter,
  publish: (message: Message) => void,
) {
  const topic = `${root}/cmd/app/${topicKey(appliance)}/res/${body.request_id}`;
  // An answer elsewhere would reach nobody, as the appliance may only speak on its own topics.
  if (body.response_topic !== topic) return;
  // Commands that only do something have no data to answer with.
  const answer = ({ code, message, data }: Answer) =>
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

/** The topic level that names the appliance and whose it is. */
export const topicKey = ({ owner, id }: Appliance) => `${owner.cognito_id}~${id}`;
