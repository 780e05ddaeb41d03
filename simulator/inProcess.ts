import { Duplex } from 'node:stream';
import type { HttpRequest } from './frame/http.ts';
import { respond } from './respond.ts';
import { Simulation, type SimulationOptions } from './simulation.ts';

const HOST = 'cloud.test';

/** "dead" delivers nothing, and neither end notices that. */
type ConnectionState = 'working' | 'dead';

class ConnectionEnd extends Duplex {
  readonly connection: Connection;
  otherEnd?: ConnectionEnd;

  constructor(connection: Connection) {
    super();
    this.connection = connection;
  }

  override _read() {}

  override _write(chunk: Buffer, _encoding: string, done: () => void) {
    this.connection.transmit(() => this.otherEnd?.readable && this.otherEnd.push(chunk));
    done();
  }

  override _final(done: () => void) {
    this.connection.transmit(() => this.otherEnd?.readable && this.otherEnd.push(null));
    done();
  }

  override _destroy(error: Error | null, done: (error: Error | null) => void) {
    this.connection.transmit(() => this.otherEnd?.destroy());
    done(error);
  }
}

/** A connection between a phone and the broker. */
class Connection {
  state: ConnectionState = 'working';
  readonly phone = new ConnectionEnd(this);
  readonly cloud = new ConnectionEnd(this);
  readonly #latencyMs: number;
  readonly #onTraffic: () => void;

  constructor(latencyMs: number, onTraffic: () => void) {
    this.#latencyMs = latencyMs;
    this.#onTraffic = onTraffic;
    this.phone.otherEnd = this.cloud;
    this.cloud.otherEnd = this.phone;
    // Ignore errors of the connection, because tests break it on purpose.
    for (const end of [this.phone, this.cloud]) end.on('error', () => {});
  }

  transmit(deliver: () => void) {
    if (this.state === 'dead') return;
    setTimeout(() => {
      this.#onTraffic();
      if (this.state === 'working') deliver();
    }, this.#latencyMs);
  }
}

const lowerCase = (headers: HeadersInit | undefined) => Object.fromEntries(new Headers(headers));

/** Timeout of `waitUntilIdle`. It is long because a busy machine may still be loading modules. */
const IDLE_TIMEOUT_MS = 120_000;

interface Options extends SimulationOptions {
  /** Duration of each request and message on the network. */
  latencyMs: () => number;
}

/**
 * Runs the cloud in the test's process, without a real network. Requests and messages follow the test's clock, so a
 * test with the same random numbers always runs in the same way.
 */
export async function startCloudInProcess({ latencyMs, ...options }: Options) {
  const cloud = new Simulation(options);
  cloud.url = `http://${HOST}`;
  await cloud.broker.open();
  const connections = new Set<Connection>();
  let traffic = 0;
  let open = 0;
  let lastRequest = '';

  async function answer(request: HttpRequest): Promise<Response> {
    open += 1;
    traffic += 1;
    lastRequest = `${request.method} ${request.url.pathname}`;
    const wait = (ms: number) => {
      open -= 1;
      return new Promise<void>((resolve) => {
        setTimeout(() => {
          open += 1;
          resolve();
        }, ms);
      });
    };
    await wait(latencyMs());
    const response = await respond(request, cloud, wait).finally(() => {
      open -= 1;
      traffic += 1;
    });
    if (response === 'drop') throw new TypeError('Failed to fetch');
    if (response === 'hang') return new Promise(() => {});
    return new Response(response.status === 204 ? null : (response.body as BodyInit), response);
  }

  return {
    cloud,
    connections: connections as ReadonlySet<Connection>,

    /** Replaces the global `fetch`. */
    fetch(address: string | URL | Request, { method = 'GET', headers, body, signal }: RequestInit = {}) {
      const request = {
        method,
        url: new URL(String(address)),
        headers: lowerCase(headers),
        body: Buffer.from(typeof body === 'string' ? body : ''),
      };
      const aborted = new Promise<never>((_, reject) => {
        signal?.addEventListener('abort', () => reject(signal.reason), { once: true });
      });
      return Promise.race([answer(request), aborted]);
    },

    /**
     * Connects a phone to the broker, and returns the phone's end. It is closed at once if the broker refuses the
     * connection.
     */
    dial(address: string): Duplex {
      const connection = new Connection(latencyMs(), () => {
        traffic += 1;
      });
      const openingRequest = { url: address.replace(/^wss?:\/\/[^/]*/, ''), headers: { host: HOST } };
      if (cloud.broker.admits(openingRequest)) {
        connections.add(connection);
        connection.phone.on('close', () => connections.delete(connection));
        cloud.broker.serve(cloud.networkDelay.delayMessages(connection.cloud), openingRequest);
      } else setImmediate(() => connection.phone.destroy());
      return connection.phone;
    },

    /** Waits until all requests and messages have arrived and been answered. The test's clock doesn't advance. */
    async waitUntilIdle() {
      // Give up after `IDLE_TIMEOUT_MS`. This only works if the test hasn't replaced `performance`, because a fake
      // clock doesn't advance here.
      const begin = performance.now();
      for (let seen = -1; seen !== traffic || open > 0; ) {
        if (performance.now() - begin > IDLE_TIMEOUT_MS) {
          throw new Error(
            `The cloud isn't idle after ${IDLE_TIMEOUT_MS / 1000} s. Last request: ${lastRequest}`,
          );
        }
        seen = traffic;
        await new Promise((resolve) => setImmediate(resolve));
        await new Promise((resolve) => setImmediate(resolve));
      }
    },

    async close() {
      for (const connection of connections) connection.phone.destroy();
      await cloud.broker.close();
      cloud.store.close();
    },
  };
}
