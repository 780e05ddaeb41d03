import { getBackoffDelay } from '@/base/backoff';
import { Errors } from '@/base/errors';
import { systemLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { wait } from '@/base/wait';
import { takeOutNulls } from '@/cloud/soundLists';
import { monotonicClock } from '@/platform/monotonicClock';
import type { CloudMessage } from '@/state/wifi/types';
import {
  type ConnectionDrop,
  type ConnectionState,
  connectionStates,
  iotOnDisconnectHandler,
} from './connectionEvents';
import type { BrokerCredentials } from './identityPool';
import type { MqttConnection } from './mqttConnection';
import { matchesTopic } from './topicFilter';

/** More than a second, so that each drop counts in the search for appliances that break the connection. */
const FIRST_PAUSE_MS = 1500;
const LONGEST_PAUSE_MS = 30_000;
const PUBLISH_LIMIT_MS = 10_000;

interface SubscriptionObserver {
  next(message: CloudMessage): void;
  error(error: unknown): void;
}

interface Subscription {
  topics: string[];
  observer: SubscriptionObserver;
}

interface Options {
  clientId?: string;
  /** Asked before each connection, so that none is made with old ones. */
  getCredentials: () => Promise<BrokerCredentials>;
}

/** The MQTT library is large, and the first screen doesn't need it. */
export const loadConnection = () => import('./mqttConnection');

/**
 * The client of the message broker. It connects when a subscription or a publication needs it, and comes back after a
 * drop as long as there are subscriptions.
 */
export class TorvelAWSIoTProvider {
  readonly clientId: string;
  readonly #getCredentials: Options['getCredentials'];
  readonly #subscriptions = new Set<Subscription>();
  readonly #publications = new Set<(connection: MqttConnection) => void>();
  /** How to fail the messages that are on their way. */
  readonly #unsent = new Set<() => void>();
  #connection?: MqttConnection;
  #isRunning = false;
  #isReplaced = false;
  #state?: ConnectionState;

  constructor({ clientId = randomUuid(), getCredentials }: Options) {
    this.clientId = clientId;
    this.#getCredentials = getCredentials;
  }

  /** Answers how to end the subscription. */
  subscribe(topics: string[], observer: SubscriptionObserver): () => void {
    const subscription = { topics, observer };
    this.#subscriptions.add(subscription);
    if (this.#connection) this.#subscribeOn(this.#connection, subscription);
    else this.#stayConnected();
    return () => {
      if (!this.#subscriptions.delete(subscription)) return;
      // A caller that subscribes again at once keeps the topics: the broker may carry out the two requests in any order.
      queueMicrotask(() => this.#leave(topics));
      this.#closeWhenReplaced();
    };
  }

  #leave(topics: string[]): void {
    const others = new Set([...this.#subscriptions].flatMap((other) => other.topics));
    const unused = topics.filter((topic) => !others.has(topic));
    if (unused.length > 0) this.#connection?.unsubscribe(unused).catch(() => {});
  }

  /**
   * Settles when the message is on its way. One that isn't within the limit fails, and never goes out late; nor does it
   * after `sendBy` (by the monotonic clock), when nobody waits for it any more, though the connection came in time.
   */
  async publish(
    topic: string,
    message: object,
    limitMs = PUBLISH_LIMIT_MS,
    sendBy = Number.POSITIVE_INFINITY,
  ): Promise<void> {
    const connection = this.#connection ?? (await this.#whenConnected(limitMs));
    if (monotonicClock.now() >= sendBy) throw Errors.RequestTimedOut();
    if (connection !== this.#connection) throw Errors.ConnectionFailed();
    await this.#send(connection, topic, JSON.stringify(message));
  }

  /** A connection that is lost says nothing of its messages: they may have come through. */
  #send(connection: MqttConnection, topic: string, message: string): Promise<void> {
    return new Promise((resolve, reject) => {
      const fail = () => reject(Errors.RequestFailed());
      this.#unsent.add(fail);
      connection
        .publish(topic, message)
        .then(() => resolve(), reject)
        .finally(() => this.#unsent.delete(fail));
    });
  }

  /** Another client takes over. This one tells nothing any more, and closes with its last subscription. */
  replace(): void {
    this.#isReplaced = true;
    this.#closeWhenReplaced();
  }

  /** Called for every drop, before the connection is made anew. */
  onDisconnect(drop: ConnectionDrop): void {
    systemLog.warn('Cloud connection dropped', { ...drop, subscriptions: this.#subscriptions.size });
    iotOnDisconnectHandler(drop);
    this.#tell('ConnectionDisrupted');
  }

  get #isNeeded(): boolean {
    return this.#subscriptions.size + this.#publications.size > 0;
  }

  #tell(state: ConnectionState): void {
    if (this.#isReplaced || this.#state === state) return;
    this.#state = state;
    connectionStates.emit(state);
  }

  #closeWhenReplaced(): void {
    if (this.#isReplaced && !this.#isNeeded) this.#connection?.close();
  }

  #whenConnected(limitMs: number): Promise<MqttConnection> {
    return new Promise((resolve, reject) => {
      const settle = (connection?: MqttConnection) => {
        clearTimeout(limit);
        this.#publications.delete(settle);
        if (connection) resolve(connection);
        else reject(Errors.ConnectionFailed());
      };
      const limit = setTimeout(settle, limitMs);
      this.#publications.add(settle);
      this.#stayConnected();
    });
  }

  /** One request for each subscription: the broker takes no more than eight topics at once. */
  #subscribeOn(connection: MqttConnection, { topics, observer }: Subscription): void {
    connection.subscribe(topics).catch((error) => {
      // After a drop everything is subscribed again.
      if (connection === this.#connection) observer.error(error);
    });
  }

  #receive = (topic: string, message: string): void => {
    let body: unknown;
    try {
      body = takeOutNulls(JSON.parse(message), { source: 'an appliance' });
    } catch {
      systemLog.warn(`Cloud message on ${topic} is no JSON`);
      return;
    }
    for (const { topics, observer } of [...this.#subscriptions]) {
      if (topics.some((filter) => matchesTopic(filter, topic))) observer.next({ topic, body });
    }
  };

  async #open(): Promise<MqttConnection | undefined> {
    try {
      const [credentials, { openConnection }] = await Promise.all([this.#getCredentials(), loadConnection()]);
      return await openConnection({ clientId: this.clientId, credentials, onMessage: this.#receive });
    } catch (error) {
      // Not the error itself, which may hold the signed address.
      systemLog.warn(`Cloud connection failed: ${(error as Error | undefined)?.message}`);
      return undefined;
    }
  }

  /** Uses a connection until it is gone. */
  async #use(connection: MqttConnection): Promise<void> {
    this.#connection = connection;
    for (const subscription of this.#subscriptions) this.#subscribeOn(connection, subscription);
    this.#tell('Connected');
    for (const settle of [...this.#publications]) settle(connection);
    this.#closeWhenReplaced();
    const errorCode = await connection.closed;
    this.#connection = undefined;
    for (const fail of this.#unsent) fail();
    this.#unsent.clear();
    const isWanted = !this.#isReplaced || this.#isNeeded;
    if (isWanted) this.onDisconnect({ clientId: this.clientId, errorCode });
  }

  async #stayConnected(): Promise<void> {
    if (this.#isRunning) return;
    this.#isRunning = true;
    for (let failures = 0; this.#isNeeded; ) {
      this.#tell('Connecting');
      const connection = await this.#open();
      if (connection) await this.#use(connection);
      else this.#tell('Disconnected');
      failures = connection ? 0 : failures + 1;
      await wait(
        getBackoffDelay({ attempt: failures, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS }),
      );
    }
    this.#isRunning = false;
    this.#tell('Disconnected');
  }
}
