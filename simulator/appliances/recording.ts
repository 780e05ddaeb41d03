import type { Probe } from './hub/probe.ts';

const INTERVAL_SEC = 5;

export interface Sample {
  /** When it was measured, in ms. */
  at: number;
  values: Record<string, number>;
}

/** What a probe measures during a cook, for the graph that the cloud keeps. */
export class Recording {
  readonly probe: Probe;
  readonly samples: Sample[] = [];
  readonly #now: () => number;
  #elapsedSec = 0;
  #nextSec = 0;

  constructor(probe: Probe, now: () => number) {
    this.probe = probe;
    this.#now = now;
  }

  pass(seconds: number, isHeard: boolean) {
    if (isHeard && this.#elapsedSec >= this.#nextSec) {
      this.#nextSec = (Math.floor(this.#elapsedSec / INTERVAL_SEC) + 1) * INTERVAL_SEC;
      const values = { total_elapsed_time: Math.round(this.#elapsedSec), ...this.probe.readings() };
      this.samples.push({ at: this.#now() * 1000, values });
    }
    this.#elapsedSec += seconds;
  }
}
