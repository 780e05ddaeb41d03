import type { ApolloLink, OperationVariables } from '@apollo/client';
import type { Subscriber } from 'rxjs';
import { getBackoffDelay } from '@/base/backoff';
import { graphqlLog } from '@/base/log';
import {
  hostOf,
  isUnauthorized,
  nameRefusedToken,
  type ServerMessage,
  type ServiceError,
  SUBPROTOCOL,
  socketAddress,
} from './protocol';

/** How long the service may take to accept the connection, and then to give a sign of life. */
const ACCEPT_TIMEOUT_MS = 15_000;
const DEFAULT_SILENCE_MS = 300_000;

export interface SubscriptionRequest {
  query: string;
  variables: OperationVariables;
}

interface Entry {
  request: SubscriptionRequest;
  subscriber: Subscriber<ApolloLink.Result>;
}

interface Options {
  /** The service's address for queries. */
  endpoint: string;
  /** A token that is valid now: a subscription outlives the one it began with. */
  getToken(): Promise<string>;
  /** Called when a subscription runs after others, or itself, were interrupted. */
  onGap?(): void;
  /** Called when a subscription has begun: what happened before, it doesn't tell. */
  onStart?(request: SubscriptionRequest): void;
}

/**
 * The one socket that all subscriptions share. It is open while there are any, and comes back by itself when the
 * network was away.
 */
export class RealtimeConnection {
  readonly #options: Options;
  readonly #entries = new Map<string, Entry>();
  #socket?: WebSocket;
  #isAccepted = false;
  #isConnecting = false;
  #failures = 0;
  /** The connection was lost: all subscriptions begin anew in the same moment. */
  #hasGap = false;
  /** What the service has ended. It may come back one by one, and each has missed something then. */
  readonly #ended = new Set<string>();
  #silenceMs = DEFAULT_SILENCE_MS;
  #lastId = 0;
  #silence?: ReturnType<typeof setTimeout>;
  #reconnect?: ReturnType<typeof setTimeout>;

  constructor(options: Options) {
    this.#options = options;
  }

  /** Returns what ends the subscription. */
  subscribe(request: SubscriptionRequest, subscriber: Subscriber<ApolloLink.Result>): () => void {
    this.#lastId += 1;
    const id = String(this.#lastId);
    this.#entries.set(id, { request, subscriber });
    if (this.#isAccepted) this.#start(id);
    else this.#connect();
    return () => {
      if (!this.#entries.delete(id)) return;
      if (this.#isAccepted) this.#send({ id, type: 'stop' });
      if (this.#entries.size === 0) this.#close();
    };
  }

  /** For a network that is back: what is open may be dead without knowing it, and nobody has to wait out a pause. */
  renew() {
    if (this.#entries.size === 0) return;
    this.#close();
    this.#hasGap = true;
    this.#failures = 0;
    this.#connect();
  }

  async #authorize() {
    return { host: hostOf(this.#options.endpoint), Authorization: await this.#options.getToken() };
  }

  async #connect() {
    if (this.#socket || this.#isConnecting || this.#reconnect) return;
    this.#isConnecting = true;
    try {
      const address = socketAddress(this.#options.endpoint, await this.#authorize());
      if (this.#entries.size > 0) this.#open(address);
    } catch {
      // The reason may name the address, which holds the token.
      graphqlLog.error('Realtime connection failed');
      this.#connectLater();
    } finally {
      this.#isConnecting = false;
    }
  }

  #open(address: string) {
    const socket = new WebSocket(address, SUBPROTOCOL);
    this.#socket = socket;
    // What a socket that was given up says later counts no more.
    const whileCurrent =
      <Event>(handle: (event: Event) => void) =>
      (event: Event) => {
        if (this.#socket === socket) handle(event);
      };
    socket.onopen = whileCurrent(() => this.#send({ type: 'connection_init' }));
    socket.onmessage = whileCurrent(({ data }: MessageEvent) => this.#receive(JSON.parse(data)));
    socket.onclose = whileCurrent(() => this.#lose());
    this.#expectLife(ACCEPT_TIMEOUT_MS);
  }

  #receive(message: ServerMessage) {
    switch (message.type) {
      case 'connection_ack':
        this.#isAccepted = true;
        this.#failures = 0;
        this.#silenceMs = message.payload?.connectionTimeoutMs ?? DEFAULT_SILENCE_MS;
        for (const id of this.#entries.keys()) this.#start(id);
        break;
      case 'connection_error':
        // Only a refused token is the callers' business; a fault of the service passes.
        if (!isUnauthorized(message.payload)) return this.#lose();
        this.#close();
        this.#refuse([...this.#entries.keys()], message.payload?.errors);
        return;
      case 'start_ack':
        if (this.#isBack(message.id) || this.#hasGap) this.#options.onGap?.();
        this.#hasGap = false;
        this.#tellOfStart(message.id);
        break;
      case 'data':
        this.#entries.get(message.id)?.subscriber.next(message.payload);
        break;
      case 'error':
        if (message.id) this.#refuse([message.id], message.payload?.errors);
        break;
      case 'complete':
        this.#end(message.id);
        break;
      case 'ka':
        break;
      default:
        message satisfies never;
    }
    if (this.#entries.size > 0) this.#expectLife(this.#silenceMs);
    else this.#close();
  }

  async #start(id: string) {
    const socket = this.#socket;
    try {
      const authorization = await this.#authorize();
      const entry = this.#entries.get(id);
      if (!entry || this.#socket !== socket) return;
      const payload = { data: JSON.stringify(entry.request), extensions: { authorization } };
      this.#send({ id, type: 'start', payload });
    } catch (error) {
      graphqlLog.error('Subscription failed to start:', error);
      if (this.#socket === socket) this.#lose();
    }
  }

  #tellOfStart(id: string | undefined) {
    const entry = this.#entries.get(id ?? '');
    if (entry) this.#options.onStart?.(entry.request);
  }

  #isBack(id: string | undefined): boolean {
    const entry = this.#entries.get(id ?? '');
    return !!entry && this.#ended.delete(JSON.stringify(entry.request));
  }

  /** A subscriber that wants to hear more begins again, and has missed something then. */
  #end(id: string, lastWord?: ApolloLink.Result) {
    const entry = this.#entries.get(id);
    if (!this.#entries.delete(id)) return;
    if (entry) this.#ended.add(JSON.stringify(entry.request));
    if (lastWord) entry?.subscriber.next(lastWord);
    entry?.subscriber.complete();
  }

  /** The reason goes up as GraphQL errors, so that a refused token is refreshed as for any other operation. */
  #refuse(ids: string[], errors: ServiceError[] = [{ message: 'The subscription was refused' }]) {
    for (const id of ids) this.#end(id, { data: null, errors: errors.map(nameRefusedToken) });
  }

  #expectLife(withinMs: number) {
    clearTimeout(this.#silence);
    this.#silence = setTimeout(() => this.#lose(), withinMs);
  }

  #lose() {
    this.#close();
    this.#connectLater();
  }

  #connectLater() {
    if (this.#entries.size === 0) return;
    this.#hasGap = true;
    const delay = getBackoffDelay({ attempt: this.#failures });
    this.#failures += 1;
    this.#reconnect = setTimeout(() => {
      this.#reconnect = undefined;
      this.#connect();
    }, delay);
  }

  #close() {
    const socket = this.#socket;
    this.#socket = undefined;
    this.#isAccepted = false;
    clearTimeout(this.#silence);
    clearTimeout(this.#reconnect);
    this.#reconnect = undefined;
    socket?.close();
  }

  #send(message: object) {
    if (this.#socket?.readyState === WebSocket.OPEN) this.#socket.send(JSON.stringify(message));
  }
}
