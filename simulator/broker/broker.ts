import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Aedes, type AuthenticateError, type Client } from 'aedes';
import { createWebSocketStream, type WebSocket } from 'ws';
import type { Cloud } from '../cloud.ts';
import { readJson } from '../frame/readJson.ts';
import type { BrokerIdentity } from './identityPool.ts';
import { mayUseTopic } from './rights.ts';
import { readSignedAddress } from './signedAddress.ts';

const NOT_AUTHORIZED = 5;
const MAX_HEARD = 1000;

/**
 * "refusing" turns every new connection away; "silent" keeps the connections and carries no message, as a link does
 * whose other end has gone.
 */
type BrokerMood = 'working' | 'refusing' | 'silent';

/** A message that somebody has published. */
interface HeardMessage {
  at: number;
  /** The client's id; nothing when an appliance or the broker itself speaks. */
  from?: string;
  topic: string;
  body: unknown;
}

/** The address that somebody connects to. */
type Caller = Pick<IncomingMessage, 'url' | 'headers'>;

type Listener = (message: HeardMessage) => void;

const notAuthorized = (): AuthenticateError =>
  Object.assign(new Error('Not authorized'), { returnCode: NOT_AUTHORIZED as never });

/** Where the app and the appliances meet. The app comes by web socket, the appliances are already inside. */
export class MessageBroker {
  mood: BrokerMood = 'working';
  /** A client that subscribes to topics of these appliances loses the connection. */
  breakingAppliances: readonly string[] = [];
  readonly #cloud: Cloud;
  readonly #aedes: Aedes;
  readonly #identities = new Map<Client, BrokerIdentity>();
  readonly #listeners = new Set<Listener>();
  #heard: HeardMessage[] = [];

  constructor(cloud: Cloud) {
    this.#cloud = cloud;
    this.#aedes = new Aedes({
      authenticate: (client, _user, _password, done) => {
        // An identity's clients can't take over somebody else's connection by its id.
        const isOwnId = client.id.startsWith(`${this.#identities.get(client)?.identityId}~`);
        if (isOwnId) done(null, true);
        else done(notAuthorized(), false);
      },
      // An error ends the connection: the cloud has no gentler way to say no.
      authorizeSubscribe: (client, subscription, done) => {
        const isBreaking = this.breakingAppliances.some((id) => subscription.topic.includes(id));
        if (!isBreaking && this.#may(client, 'subscribe', subscription.topic)) done(null, subscription);
        else done(notAuthorized());
      },
      authorizePublish: (client, { topic }, done) =>
        done(!client || this.#may(client, 'publish', topic) ? null : notAuthorized()),
      authorizeForward: (_client, packet) => (this.mood === 'silent' ? null : packet),
    });
    this.#aedes.on('publish', ({ topic, payload }, client) => {
      if (client) this.#hear({ at: cloud.now(), from: client.id, topic, body: readJson(payload) });
    });
  }

  open = () => this.#aedes.listen();

  close = () => new Promise<void>((resolve) => this.#aedes.close(resolve));

  /** Whether the broker lets this address in. */
  admits = (request: Caller) => this.mood !== 'refusing' && this.#identify(request) !== undefined;

  connect(socket: WebSocket, request: IncomingMessage) {
    if (this.#identify(request)) this.serve(createWebSocketStream(socket), request);
    else socket.close(1008);
  }

  /** Speaks with a client whose address has been let in. */
  serve(stream: Duplex, request: Caller) {
    const identity = this.#identify(request);
    if (!identity) return;
    const client = this.#aedes.handle(stream, request as IncomingMessage);
    this.#identities.set(client, identity);
    stream.on('error', () => stream.destroy());
    stream.on('close', () => this.#identities.delete(client));
  }

  /** An appliance speaks. */
  publish(topic: string, body: unknown) {
    this.#hear({ at: this.#cloud.now(), topic, body });
    this.#aedes.publish(
      { cmd: 'publish', topic, payload: JSON.stringify(body), qos: 0, retain: false, dup: false },
      () => {},
    );
  }

  /** Tells those who may know that an appliance has come or gone. */
  announce(deviceId: string, isConnected: boolean) {
    const eventType = isConnected ? 'connected' : 'disconnected';
    this.publish(`$aws/events/presence/${eventType}/${deviceId}`, {
      clientId: deviceId,
      timestamp: this.#cloud.now(),
      eventType,
    });
  }

  /** Hears all that clients publish. */
  onMessage(listener: Listener) {
    this.#listeners.add(listener);
  }

  /** The latest messages whose topic holds `part`, the latest last. */
  heard = (part = ''): HeardMessage[] => this.#heard.filter(({ topic }) => topic.includes(part));

  /** The connected clients, by id. */
  clientIds = () => [...this.#identities.keys()].map(({ id }) => id);

  /** Closes the sockets of clients whose id begins so; all of them without one. */
  disconnect(idStart = '') {
    for (const client of this.#identities.keys()) {
      // A socket has no client id until its first packet has come.
      if (`${client.id ?? ''}`.startsWith(idStart)) client.conn.destroy();
    }
  }

  clear() {
    this.mood = 'working';
    this.breakingAppliances = [];
    this.#heard = [];
    this.disconnect();
  }

  #identify(request: Caller) {
    return readSignedAddress(this.#cloud, new URL(request.url ?? '/', `http://${request.headers.host}`));
  }

  #may(client: Client, deed: 'subscribe' | 'publish', topic: string) {
    const identity = this.#identities.get(client);
    return identity !== undefined && mayUseTopic(this.#cloud, identity, deed, topic);
  }

  #hear(message: HeardMessage) {
    this.#heard = [...this.#heard, message].slice(-MAX_HEARD);
    if (message.from === undefined || this.mood === 'silent') return;
    for (const listener of this.#listeners) listener(message);
  }
}
