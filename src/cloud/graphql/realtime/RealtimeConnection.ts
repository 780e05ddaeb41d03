import type { ApolloLink, OperationVariables } from '@apollo/client';
import type { Subscriber } from 'rxjs';
import { getBackoffDelay } from '@/base/backoff';
import { getTestPeriodMs } from '@/base/connectionStability';
import { graphqlLog } from '@/base/log';
import { monotonicClock } from '@/platform/monotonicClock';
import {
  getHost,
  getSocketUrl,
  isUnauthorized,
  normalizeTokenError,
  type ServerMessage,
  type ServiceError,
  SUBPROTOCOL,
} from './protocol';

/**
 * Times without a message from the service after which the connection counts as lost. The first applies until the
 * service accepts the connection, the second afterwards.
 */
const ACCEPT_TIMEOUT_MS = 15_000;
const DEFAULT_SILENCE_MS = 300_000;
/**
 * Connections that last at least this long count as stable. If they close sooner, the pauses between reconnections keep
 * growing: a failing service or a firewall may accept every connection and close it again.
 */
const STABLE_AFTER_MS = 10_000;

export interface SubscriptionRequest {
  query: string;
  variables: OperationVariables;
}

interface Subscription {
  request: SubscriptionRequest;
  subscriber: Subscriber<ApolloLink.Result>;
}

interface Options {
  /** Address of the GraphQL service. The socket's address is derived from it. */
  endpoint: string;
  /** Returns a valid token. A subscription may outlast the token that it began with. */
  getToken(): Promise<string>;
  /** Called when a subscription starts after an interruption, during which events were lost. */
  onMissedEvents?(): void;
  /** Called when a subscription has started. The service doesn't report events from before the start. */
  onStart?(request: SubscriptionRequest): void;
}

/**
 * The WebSocket that all subscriptions share. It is open while there are subscriptions, and reconnects automatically.
 */
export class RealtimeConnection {
  readonly #options: Options;
  readonly #subscriptions = new Map<string, Subscription>();
  #socket?: WebSocket;
  #isAccepted = false;
  /** When the subscriptions were started on the current connection, in ms of the monotonic clock. */
  #acceptedAt = 0;
  /** How long the last connection was used before it failed, in ms. Infinite if it didn't fail. */
  #lastLifeMs = Number.POSITIVE_INFINITY;
  #isConnecting = false;
  #failedAttempts = 0;
  /**
   * Whether the connection was lost, so that all subscriptions have missed events. They restart at the same time, so
   * `onMissedEvents` is called only once for all of them.
   */
  #hasMissedEvents = false;
  /** Subscriptions that the service has ended. When one of them restarts, it has missed events. */
  readonly #endedRequests = new Set<string>();
  #silenceTimeoutMs = DEFAULT_SILENCE_MS;
  #lastId = 0;
  #silenceTimer?: ReturnType<typeof setTimeout>;
  #reconnectTimer?: ReturnType<typeof setTimeout>;
  #testTimer?: ReturnType<typeof setTimeout>;

  constructor(options: Options) {
    this.#options = options;
  }

  /** Returns a function that ends the subscription. */
  subscribe(request: SubscriptionRequest, subscriber: Subscriber<ApolloLink.Result>): () => void {
    this.#lastId += 1;
    const id = String(this.#lastId);
    this.#subscriptions.set(id, { request, subscriber });
    if (this.#isAccepted) this.#startSubscription(id);
    else this.#connect();
    return () => {
      if (!this.#subscriptions.delete(id)) return;
      if (this.#isAccepted) this.#send({ id, type: 'stop' });
      if (this.#subscriptions.size === 0) this.#close();
    };
  }

  /**
   * Reconnects immediately. Call it when the network is back: the old connection may be dead without notice, and the
   * next automatic retry may be far away.
   */
  reconnect() {
    if (this.#subscriptions.size === 0) return;
    this.#close();
    this.#hasMissedEvents = true;
    this.#failedAttempts = 0;
    this.#connect();
  }

  async #getAuthorization() {
    return { host: getHost(this.#options.endpoint), Authorization: await this.#options.getToken() };
  }

  async #connect() {
    if (this.#socket || this.#isConnecting || this.#reconnectTimer) return;
    this.#isConnecting = true;
    try {
      const address = getSocketUrl(this.#options.endpoint, await this.#getAuthorization());
      if (this.#subscriptions.size > 0) this.#openSocket(address);
    } catch {
      // Don't log the error. It may contain the address with the token.
      graphqlLog.error('Realtime connection failed');
      this.#scheduleReconnect();
    } finally {
      this.#isConnecting = false;
    }
  }

  #openSocket(address: string) {
    const socket = new WebSocket(address, SUBPROTOCOL);
    this.#socket = socket;
    // Ignores events of a socket that has been replaced.
    const whileCurrent =
      <Event>(handle: (event: Event) => void) =>
      (event: Event) => {
        if (this.#socket === socket) handle(event);
      };
    socket.onopen = whileCurrent(() => this.#send({ type: 'connection_init' }));
    socket.onmessage = whileCurrent(({ data }: MessageEvent) => this.#handleMessage(JSON.parse(data)));
    socket.onclose = whileCurrent(() => this.#closeAndReconnect());
    this.#restartSilenceTimer(ACCEPT_TIMEOUT_MS);
  }

  #handleMessage(message: ServerMessage) {
    switch (message.type) {
      case 'connection_ack':
        this.#silenceTimeoutMs = message.payload?.connectionTimeoutMs ?? DEFAULT_SILENCE_MS;
        this.#testConnection();
        break;
      case 'connection_error':
        // Only report a rejected token to the subscribers. Other errors are temporary.
        if (!isUnauthorized(message.payload)) return this.#closeAndReconnect();
        this.#close();
        this.#rejectSubscriptions([...this.#subscriptions.keys()], message.payload?.errors);
        return;
      case 'start_ack':
        if (this.#deleteEndedRequest(message.id) || this.#hasMissedEvents) this.#options.onMissedEvents?.();
        this.#hasMissedEvents = false;
        this.#notifyStart(message.id);
        break;
      case 'data':
        this.#subscriptions.get(message.id)?.subscriber.next(message.payload);
        break;
      case 'error':
        if (message.id) this.#rejectSubscriptions([message.id], message.payload?.errors);
        break;
      case 'complete':
        this.#endSubscription(message.id);
        break;
      case 'ka':
        break;
      default:
        message satisfies never;
    }
    if (this.#subscriptions.size > 0) this.#restartSilenceTimer(this.#silenceTimeoutMs);
    else this.#close();
  }

  /**
   * If the last connection closed at once, starts the subscriptions only after this one has lasted longer. Each start
   * makes the app load what it has missed.
   */
  #testConnection() {
    const testMs = getTestPeriodMs(this.#lastLifeMs);
    if (testMs === 0) this.#startSubscriptions();
    else this.#testTimer = setTimeout(() => this.#startSubscriptions(), testMs);
  }

  #startSubscriptions() {
    this.#isAccepted = true;
    this.#acceptedAt = monotonicClock.now();
    // This connection has lasted. Don't delay the next one, which may replace it hours later.
    this.#lastLifeMs = Number.POSITIVE_INFINITY;
    for (const id of this.#subscriptions.keys()) this.#startSubscription(id);
  }

  async #startSubscription(id: string) {
    const socket = this.#socket;
    try {
      const authorization = await this.#getAuthorization();
      const subscription = this.#subscriptions.get(id);
      if (!subscription || this.#socket !== socket) return;
      const payload = { data: JSON.stringify(subscription.request), extensions: { authorization } };
      this.#send({ id, type: 'start', payload });
    } catch (error) {
      graphqlLog.error('Subscription failed to start:', error);
      if (this.#socket === socket) this.#closeAndReconnect();
    }
  }

  #notifyStart(id: string | undefined) {
    const subscription = this.#subscriptions.get(id ?? '');
    if (subscription) this.#options.onStart?.(subscription.request);
  }

  #deleteEndedRequest(id: string | undefined): boolean {
    const subscription = this.#subscriptions.get(id ?? '');
    return !!subscription && this.#endedRequests.delete(JSON.stringify(subscription.request));
  }

  /** Ends a subscription, and records that it will have missed events if the subscriber restarts it. */
  #endSubscription(id: string, lastResult?: ApolloLink.Result) {
    const subscription = this.#subscriptions.get(id);
    if (!this.#subscriptions.delete(id)) return;
    if (subscription) this.#endedRequests.add(JSON.stringify(subscription.request));
    if (lastResult) subscription?.subscriber.next(lastResult);
    subscription?.subscriber.complete();
  }

  /**
   * Reports the service's reason to the subscribers as GraphQL errors, so that a rejected token is refreshed as for any
   * other operation.
   */
  #rejectSubscriptions(
    ids: string[],
    errors: ServiceError[] = [{ message: 'The subscription was refused' }],
  ) {
    for (const id of ids) this.#endSubscription(id, { data: null, errors: errors.map(normalizeTokenError) });
  }

  #restartSilenceTimer(withinMs: number) {
    clearTimeout(this.#silenceTimer);
    this.#silenceTimer = setTimeout(() => this.#closeAndReconnect(), withinMs);
  }

  #closeAndReconnect() {
    if (this.#isAccepted) this.#lastLifeMs = monotonicClock.now() - this.#acceptedAt;
    this.#close();
    this.#scheduleReconnect();
  }

  #scheduleReconnect() {
    if (this.#subscriptions.size === 0) return;
    this.#hasMissedEvents = true;
    const delay = getBackoffDelay({ attempt: this.#failedAttempts });
    this.#failedAttempts += 1;
    this.#reconnectTimer = setTimeout(() => {
      this.#reconnectTimer = undefined;
      this.#connect();
    }, delay);
  }

  #close() {
    const socket = this.#socket;
    this.#socket = undefined;
    if (this.#isAccepted && monotonicClock.now() - this.#acceptedAt >= STABLE_AFTER_MS)
      this.#failedAttempts = 0;
    this.#isAccepted = false;
    clearTimeout(this.#testTimer);
    clearTimeout(this.#silenceTimer);
    clearTimeout(this.#reconnectTimer);
    this.#reconnectTimer = undefined;
    socket?.close();
  }

  #send(message: object) {
    if (this.#socket?.readyState === WebSocket.OPEN) this.#socket.send(JSON.stringify(message));
  }
}
