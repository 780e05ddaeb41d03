import { Duplex } from 'node:stream';
import type { Call } from './frame/http.ts';
import { respond } from './respond.ts';
import { Simulation, type SimulationOptions } from './simulation.ts';

const HOST = 'cloud.test';

/** How a line behaves: a dead one swallows everything, and neither end notices. */
type LineState = 'working' | 'dead';

class LineEnd extends Duplex {
  readonly line: Line;
  far?: LineEnd;

  constructor(line: Line) {
    super();
    this.line = line;
  }

  override _read() {}

  override _write(chunk: Buffer, _encoding: string, done: () => void) {
    this.line.carry(() => this.far?.readable && this.far.push(chunk));
    done();
  }

  override _final(done: () => void) {
    this.line.carry(() => this.far?.readable && this.far.push(null));
    done();
  }

  override _destroy(error: Error | null, done: (error: Error | null) => void) {
    this.line.carry(() => this.far?.destroy());
    done(error);
  }
}

/** One connection between a phone and the broker. */
class Line {
  state: LineState = 'working';
  readonly phone = new LineEnd(this);
  readonly cloud = new LineEnd(this);
  readonly #latencyMs: number;
  readonly #onTraffic: () => void;

  constructor(latencyMs: number, onTraffic: () => void) {
    this.#latencyMs = latencyMs;
    this.#onTraffic = onTraffic;
    this.phone.far = this.cloud;
    this.cloud.far = this.phone;
    // A connection that breaks is no failure of the code at its end.
    for (const end of [this.phone, this.cloud]) end.on('error', () => {});
  }

  carry(deliver: () => void) {
    if (this.state === 'dead') return;
    setTimeout(() => {
      this.#onTraffic();
      if (this.state === 'working') deliver();
    }, this.#latencyMs);
  }
}

const lowerCase = (headers: HeadersInit | undefined) => Object.fromEntries(new Headers(headers));

/** Long enough for a busy machine to load what answers. */
const SETTLE_LIMIT_MS = 120_000;

interface Options extends SimulationOptions {
  /** How long a request, or whatever goes over a connection, is on its way. */
  latencyMs: () => number;
}

/**
 * The cloud without a network between it and the app, for tests whose clock also moves what is on its way: nothing
 * takes real time here, so that the same dice tell the same story.
 */
export async function openCloud({ latencyMs, ...options }: Options) {
  const cloud = new Simulation(options);
  cloud.url = `http://${HOST}`;
  await cloud.broker.open();
  const lines = new Set<Line>();
  let traffic = 0;
  let open = 0;
  let lastAsked = '';

  async function answer(call: Call): Promise<Response> {
    open += 1;
    traffic += 1;
    lastAsked = `${call.method} ${call.url.pathname}`;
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
    const answered = await respond(call, cloud, wait).finally(() => {
      open -= 1;
      traffic += 1;
    });
    if (answered === 'drop') throw new TypeError('Failed to fetch');
    if (answered === 'hang') return new Promise(() => {});
    return new Response(answered.status === 204 ? null : (answered.body as BodyInit), answered);
  }

  return {
    cloud,
    lines: lines as ReadonlySet<Line>,

    /** Stands for the global `fetch`. */
    fetch(address: string | URL | Request, { method = 'GET', headers, body, signal }: RequestInit = {}) {
      const call = {
        method,
        url: new URL(String(address)),
        headers: lowerCase(headers),
        body: Buffer.from(typeof body === 'string' ? body : ''),
      };
      const aborted = new Promise<never>((_, reject) => {
        signal?.addEventListener('abort', () => reject(signal.reason), { once: true });
      });
      return Promise.race([answer(call), aborted]);
    },

    /** The phone's end of a connection to the broker. A phone that isn't let in finds it closed. */
    dial(address: string): Duplex {
      const line = new Line(latencyMs(), () => {
        traffic += 1;
      });
      const caller = { url: address.replace(/^wss?:\/\/[^/]*/, ''), headers: { host: HOST } };
      if (cloud.broker.admits(caller)) {
        lines.add(line);
        line.phone.on('close', () => lines.delete(line));
        cloud.broker.serve(cloud.line.slow(line.cloud), caller);
      } else setImmediate(() => line.phone.destroy());
      return line.phone;
    },

    /** Waits until everything that is on its way has arrived and been answered. No clock moves. */
    async settle() {
      // This clock is the real one.
      const begin = performance.now();
      for (let seen = -1; seen !== traffic || open > 0; ) {
        if (performance.now() - begin > SETTLE_LIMIT_MS) {
          throw new Error(`The cloud never comes to rest after ${lastAsked}`);
        }
        seen = traffic;
        await new Promise((resolve) => setImmediate(resolve));
        await new Promise((resolve) => setImmediate(resolve));
      }
    },

    async close() {
      for (const line of lines) line.phone.destroy();
      await cloud.broker.close();
      cloud.store.close();
    },
  };
}
