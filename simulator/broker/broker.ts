import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Aedes, type AuthenticateError, type Client } from 'aedes';
import { createWebSocketStream, type WebSocket } from 'ws';
import type { Cloud } from '../cloud.ts';
import { parseJson } from '../frame/parseJson.ts';
import type { BrokerIdentity } from './identityPool.ts';
import { mayUseTopic } from './rights.ts';
import { readSignedAddress } from './signedAddress.ts';

const NOT_AUTHORIZED = 5;
const MAX_MESSAGES = 1000;

/**
 * State of the broker, which tests can change. "refusing" accepts no new connections. "silent" keeps the connections
 * but delivers nothing, as if the other end no longer existed.
 */
type BrokerMode = 'working' | 'refusing' | 'silent';

interface RecordedMessage {
  at: number;
  /** Id of the client that has published the message. Undefined for appliances and the broker itself. */
  from?: string;
  topic: string;
  body: unknown;
}

type OpeningRequest = Pick<IncomingMessage, 'url' | 'headers'>;

type Listener = (message: RecordedMessage) => void;

const notAuthorized = (): AuthenticateError =>
  Object.assign(new Error('Not authorized'), { returnCode: NOT_AUTHORIZED as never });

/**
 * The message broker between the app and the appliances. The app connects by web socket, the simulated appliances call
 * `publish`.
 */
export class MessageBroker {
  mode: BrokerMode = 'working';
  /** Clients that subscribe to topics of these appliances are disconnected. */
  blockedAppliances: readonly string[] = [];
  readonly #cloud: Cloud;
  readonly #aedes: Aedes;
  readonly #identities = new Map<Client, BrokerIdentity>();
  readonly #listeners = new Set<Listener>();
  #recentMessages: RecordedMessage[] = [];

  constructor(cloud: Cloud) {
    this.#cloud = cloud;
    this.#aedes = new Aedes({
      authenticate: (client, _user, _password, done) => {
        // Accept only client ids that start with the client's own identity. Otherwise a client could take over somebody
        // else's connection.
        const isOwnId = client.id.startsWith(`${this.#identities.get(client)?.identityId}~`);
        if (isOwnId) done(null, true);
        else done(notAuthorized(), false);
      },
      // Refuse the subscription with an error, which closes the connection as in the real cloud.
      authorizeSubscribe: (client, subscription, done) => {
        const isBreaking = this.blockedAppliances.some((id) => subscription.topic.includes(id));
        if (!isBreaking && this.#canUseTopic(client, 'subscribe', subscription.topic))
          done(null, subscription);
        else done(notAuthorized());
      },
      authorizePublish: (client, { topic }, done) =>
        done(!client || this.#canUseTopic(client, 'publish', topic) ? null : notAuthorized()),
      authorizeForward: (_client, packet) => (this.mode === 'silent' ? null : packet),
    });
    this.#aedes.on('publish', ({ topic, payload }, client) => {
      if (client) this.#handleMessage({ at: cloud.now(), from: client.id, topic, body: parseJson(payload) });
    });
  }

  open = () => this.#aedes.listen();

  close = () => new Promise<void>((resolve) => this.#aedes.close(resolve));

  /** Whether the broker accepts this connection. The request's address must contain a valid signature. */
  admits = (request: OpeningRequest) => this.mode !== 'refusing' && this.#readIdentity(request) !== undefined;

  connect(socket: WebSocket, request: IncomingMessage) {
    if (this.#readIdentity(request)) this.serve(createWebSocketStream(socket), request);
    else socket.close(1008);
  }

  /** Serves a client that `admits` has accepted. */
  serve(stream: Duplex, request: OpeningRequest) {
    const identity = this.#readIdentity(request);
    if (!identity) return;
    const client = this.#aedes.handle(stream, request as IncomingMessage);
    this.#identities.set(client, identity);
    stream.on('error', () => stream.destroy());
    stream.on('close', () => this.#identities.delete(client));
  }

  /** Publishes a message from an appliance. */
  publish(topic: string, body: unknown) {
    this.#handleMessage({ at: this.#cloud.now(), topic, body });
    this.#aedes.publish(
      { cmd: 'publish', topic, payload: JSON.stringify(body), qos: 0, retain: false, dup: false },
      () => {},
    );
  }

  publishPresence(deviceId: string, isConnected: boolean) {
    const eventType = isConnected ? 'connected' : 'disconnected';
    this.publish(`$aws/events/presence/${eventType}/${deviceId}`, {
      clientId: deviceId,
      timestamp: this.#cloud.now(),
      eventType,
    });
  }

  /** Calls the listener for each message that a client publishes. */
  onMessage(listener: Listener) {
    this.#listeners.add(listener);
  }

  /** The recent messages whose topic contains `part`, the latest last. */
  getMessages = (part = ''): RecordedMessage[] =>
    this.#recentMessages.filter(({ topic }) => topic.includes(part));

  clientIds = () => [...this.#identities.keys()].map(({ id }) => id);

  /** Disconnects the clients whose id starts with this text, or all clients. */
  disconnect(idStart = '') {
    for (const client of this.#identities.keys()) {
      // A client has no id until its first packet has arrived.
      if (`${client.id ?? ''}`.startsWith(idStart)) client.conn.destroy();
    }
  }

  clear() {
    this.mode = 'working';
    this.blockedAppliances = [];
    this.#recentMessages = [];
    this.disconnect();
  }

  #readIdentity(request: OpeningRequest) {
    return readSignedAddress(this.#cloud, new URL(request.url ?? '/', `http://${request.headers.host}`));
  }

  #canUseTopic(client: Client, access: 'subscribe' | 'publish', topic: string) {
    const identity = this.#identities.get(client);
    return identity !== undefined && mayUseTopic(this.#cloud, identity, access, topic);
  }

  #handleMessage(message: RecordedMessage) {
    this.#recentMessages = [...this.#recentMessages, message].slice(-MAX_MESSAGES);
    if (message.from === undefined || this.mode === 'silent') return;
    for (const listener of this.#listeners) listener(message);
  }
}
