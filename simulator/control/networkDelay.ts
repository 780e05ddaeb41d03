import { Duplex, Transform } from 'node:stream';

/**
 * Range of the delay for everything that the cloud sends, in ms. Each answer or message gets a random delay in this
 * range.
 */
export interface DelayRange {
  fromMs: number;
  toMs: number;
}

export class NetworkDelay {
  range: DelayRange = { fromMs: 0, toMs: 0 };

  getRandomMs(): number {
    const { fromMs, toMs } = this.range;
    // Don't use up a random number if there is no range. Otherwise tests with a fixed sequence of random numbers would
    // change.
    return toMs > fromMs ? fromMs + Math.random() * (toMs - fromMs) : fromMs;
  }

  /** Returns a connection that delays everything written to it, and keeps the order. */
  delayMessages(connection: Duplex): Duplex {
    const pendingDeliveries: (() => void)[] = [];
    const send = (deliver: () => void) => {
      const ms = this.getRandomMs();
      if (ms === 0 && pendingDeliveries.length === 0) return deliver();
      pendingDeliveries.push(deliver);
      // Deliver the oldest message whenever a delay is over. That keeps the order.
      setTimeout(() => pendingDeliveries.shift()?.(), ms);
    };
    const delayed = new Transform({
      transform(chunk, _encoding, done) {
        send(() => !this.destroyed && this.push(chunk));
        done();
      },
      flush: (done) => send(done),
    });
    delayed.pipe(connection);
    return Duplex.from({ readable: connection, writable: delayed });
  }
}
