import { Duplex, Transform } from 'node:stream';

/** How long what the cloud says is on its way, in ms: each thing takes a time of its own between the two. */
export interface Pace {
  fromMs: number;
  toMs: number;
}

/** The line between the cloud and all phones. */
export class SlowLine {
  pace: Pace = { fromMs: 0, toMs: 0 };

  draw(): number {
    const { fromMs, toMs } = this.pace;
    // A quick line leaves the dice of a test alone.
    return toMs > fromMs ? fromMs + Math.random() * (toMs - fromMs) : fromMs;
  }

  /** A connection on which everything that is written arrives late, and in order. */
  slow(connection: Duplex): Duplex {
    const onTheWay: (() => void)[] = [];
    const send = (deliver: () => void) => {
      const ms = this.draw();
      if (ms === 0 && onTheWay.length === 0) return deliver();
      onTheWay.push(deliver);
      // Whichever time is over first: what was said first comes then.
      setTimeout(() => onTheWay.shift()?.(), ms);
    };
    const late = new Transform({
      transform(chunk, _encoding, done) {
        send(() => !this.destroyed && this.push(chunk));
        done();
      },
      flush: (done) => send(done),
    });
    late.pipe(connection);
    return Duplex.from({ readable: connection, writable: late });
  }
}
